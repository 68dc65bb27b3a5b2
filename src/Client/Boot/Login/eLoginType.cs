namespace Runemarch.Client.Boot;

/// <summary>By what the player signed in; the numbers go to the server.</summary>
public enum eLoginType
{
    NONE = 0,

    /// <summary>A developer typed the account.</summary>
    INPUT_LOGIN = 1,

    GUEST_LOGIN = 2,
    PYX_LOGIN = 3,
    PXN_LOGIN = 4,
    QQGAME_LOGIN = 5,
    LINE_LOGIN = 6,
    STEAM_LOGIN = 7,
    MRN_STEAM_LOGIN = 8,
}
