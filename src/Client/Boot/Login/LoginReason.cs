/*
 * Carries a kind of reason and a text to the login; OnRefused in SceneGlobal passes one of kind
 * LoginError to SwitchLogin.
 */
namespace Runemarch.Client.Boot;

public enum LoginReasonType
{
    None = 0,
    ChangeLanguage = 1,
    AccbinderError = 2,
    LoginError = 3,
    AuthFail = 4,
    Maintenance = 5,
    LoginBind = 6,
}

/// <summary>Why the player stands before the login again.</summary>
public sealed class LoginReason(LoginReasonType type, string msg = "")
{
    public LoginReasonType type { get; } = type;

    public string msg { get; } = msg;

    public override string ToString() => $"{type} {msg}";
}
