namespace Runemarch.Client.Platform;

/// <summary>A social network. It has three answers, and the first argument of each names the call that it answers.</summary>
public abstract class SocialPlatform<T> : SdkPlatform<T> where T : SocialPlatform<T>, new()
{
    public dMsgProcess? doMsgProcessCallbackOnSuccess;
    public dMsgProcess? doMsgProcessCallbackOnCancel;
    public dMsgProcess? doMsgProcessCallbackOnError;

    protected SocialPlatform(string success, string cancel, string error)
    {
        Messages[success] = MsgProcessOnSuccess;
        Messages[cancel] = MsgProcessOnCancel;
        Messages[error] = MsgProcessOnError;
    }

    protected virtual void MsgProcessOnSuccess(string[] args) => Raise(doMsgProcessCallbackOnSuccess, args);

    private void MsgProcessOnCancel(string[] args) => Raise(doMsgProcessCallbackOnCancel, args);

    private void MsgProcessOnError(string[] args) => Raise(doMsgProcessCallbackOnError, args);
}
