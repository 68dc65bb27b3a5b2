namespace Runemarch.Client.State;

/// <summary>The platforms as the account and payment services number them.</summary>
public static class PlatformDefine
{
    public const string Android = "1";
    public const string Mycard = "2";
    public const string Ios = "3";
}
