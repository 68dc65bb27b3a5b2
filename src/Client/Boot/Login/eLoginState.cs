namespace Runemarch.Client.Boot;

/// <summary>How far a login has come. The order counts.</summary>
public enum eLoginState
{
    Init = 0,
    Title = 1,
    Title_Ok = 2,
    Preload = 3,
    SelectServer = 4,
    SelectServer_Ok = 5,
    Account_Fail = 6,
    Account = 7,
    Account_Ok = 8,
    Login_Fail = 9,
    Login = 10,
    Login_Ok = 11,
    API_Fail = 12,
    API = 13,
    API_Ok = 14,
    Scene = 15,
    Scene_Ok = 16,
    Map = 17,
    Map_Ok = 18,
}
