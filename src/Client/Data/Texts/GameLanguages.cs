namespace Runemarch.Client.Data;

/// <summary>The languages of the design tables: their mode numbers, folder codes, and which a player can choose.</summary>
public static class GameLanguages
{
    public const int BIG5 = 0;
    public const int ENG = 1;
    public const int CHS = 3;

    /// <summary>The code of mode n at n.</summary>
    public static readonly string[] Codes = ["big5", "en", "jp", "cn", "ko", "id"];

    public static bool CanUse(int mode) => mode is BIG5 or ENG or CHS;
}
