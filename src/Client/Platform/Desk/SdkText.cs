/*
 * Numbers the texts of the SDK's screens and looks them up among the game's interface strings. A
 * member's value is the index that Read passes on under THIRD_PARTY_ZELK_MESSAGE, so it has to
 * agree with the entry there. Gaps do no harm, but a changed number would bring up another text.
 */
using Runemarch.Client.Data;

namespace Runemarch.Client.Platform;

/// <summary>What the account SDK of this machine says on its own screens.</summary>
public enum SdkText
{
    NotAvailable = 1,
    AskMicrophone = 2,
    Allow = 3,
    Refuse = 4,
    PageElsewhere = 5,
    OpenInBrowser = 6,
    PageMissing = 7,
    NoServer = 8,
    WrongPassword = 9,
    NoAccount = 10,
    TooManyAttempts = 11,
    PasswordForm = 12,
    PasswordsDiffer = 13,
    IdForm = 14,
    AccountMade = 15,
    Nameless = 16,
    Level = 17,
    NoPasswordHere = 18,
    PasswordChanged = 19,
    SigningIn = 21,
    Noted = 22,
    InOutbox = 40,
    WrongCode = 41,
    NumberTaken = 42,
    NumberConfirmed = 43,
    NotNow = 44,
    AddressForm = 45,
    AddressTaken = 46,
    ConfirmFirst = 47,
    SignInFirst = 48,
    NewPasswordByMail = 49,
    NumberBound = 50,
    NumberForm = 51,
    CodeGoodFor = 52,
    PictureSaved = 53,
    PictureNotSaved = 54,
    NewAccount = 201,
    SignIn = 202,
    ChangePassword = 209,
    ForgotPassword = 213,
    ForMembers = 304,
    ForSuperMembers = 305,
    ForYearlyMembers = 306,
    ForThatGrade = 307,
}

public static class SdkTexts
{
    /// <summary>
    /// The value goes along to the lookup: InOutbox.Read(file) asks for entry 40 with the file's
    /// name, and a text that needs none leaves it empty.
    /// </summary>
    public static string Read(this SdkText text, string value = "") =>
        GameData.GetUIString(PanelUiDefine.THIRD_PARTY_ZELK_MESSAGE, (int)text, value);
}
