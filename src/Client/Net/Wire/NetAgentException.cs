using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Net;

/// <summary>Numbered failures of the connection layer. They only make log lines; nothing throws them.</summary>
public sealed class NetAgentException(int no, params object?[] args) : ExceptionBase(no, args)
{
    public const int ConnectRefused = 1;
    public const int Unregistered = 2;
    public const int Duplicate = 3;
    public const int UnknownSubType = 4;

    public override string ToMessage(int no, params object?[] args) => TextOf(no, args);

    public static string TextOf(int no, params object?[] args) => no switch
    {
        ConnectRefused => Log.Format("ip({0}:{1})connect failure, target reject connent", args),
        Unregistered => Log.Format("type({0}) unregister recvd fun", args),
        Duplicate => Log.Format("net cb fun duplicate , type is ({0})", args),
        UnknownSubType => Log.Format("unknown protocol sub type ({0}), args[0]={1}, args[1]= {2}", args),
        _ => "",
    };
}
