using Runemarch.Engine;

namespace Runemarch.Client.Framework;

/// <summary>
/// Everything that the client remembers on this device. A setting with a default stores it when it is first read;
/// from then on the stored value holds.
/// </summary>
public static partial class ClientPrefs
{
    public const string CONFIG_PREFIX = "VynConf_";

    private static Preferences Store => Host.Current.Preferences;

    private static ICredentialStore Credentials => Host.Current.Credentials;

    public static string GetPlayerPrefName(ConfigVar var) => GetPlayerPrefName(var.ToString());

    public static string GetPlayerPrefName(string var) => CONFIG_PREFIX + var;

    /// <summary>Writes everything to the disk. Otherwise that happens when the game ends.</summary>
    public static void Save() => Store.Save();

    public static void Delete(ConfigVar var)
    {
        Store.Delete(GetPlayerPrefName(var));
        if (IsCredential(var))
            Credentials.Delete(GetPlayerPrefName(var));
    }

    /// <summary>Forgets all settings. Loadouts, replays and volumes stay.</summary>
    public static void DeleteAll()
    {
        foreach (var var in Enum.GetValues<ConfigVar>())
            Delete(var);
    }

    public static void CheckDefaultInt(ConfigVar var, int defValue)
    {
        if (!Store.Has(GetPlayerPrefName(var)))
            SetConfigVarInt(var, defValue);
    }

    public static void CheckDefaultBool(ConfigVar var, bool defValue) => CheckDefaultInt(var, defValue ? 1 : 0);

    public static void CheckDefaultStr(ConfigVar var, string defValue)
    {
        if (!Store.Has(GetPlayerPrefName(var)))
            SetConfigVarStr(var, defValue);
    }

    public static void CheckDefaultFloat(ConfigVar var, float defValue)
    {
        if (!Store.Has(GetPlayerPrefName(var)))
            SetConfigVarFloat(var, defValue);
    }

    public static int GetConfigVarInt(ConfigVar var) => Store.GetInt(GetPlayerPrefName(var));

    public static void SetConfigVarInt(ConfigVar var, int value) => Store.Set(GetPlayerPrefName(var), value);

    public static bool GetConfigVarBool(ConfigVar var) => GetConfigVarInt(var) == 1;

    public static void SetConfigVarBool(ConfigVar var, bool value) => SetConfigVarInt(var, value ? 1 : 0);

    public static float GetConfigVarFloat(ConfigVar var) => Store.GetFloat(GetPlayerPrefName(var));

    public static void SetConfigVarFloat(ConfigVar var, float value) => Store.Set(GetPlayerPrefName(var), value);

    public static string GetConfigVarStr(ConfigVar var) =>
        IsCredential(var) ? GetCredential(GetPlayerPrefName(var)) : Store.GetText(GetPlayerPrefName(var));

    public static void SetConfigVarStr(ConfigVar var, string value)
    {
        if (!IsCredential(var))
        {
            Store.Set(GetPlayerPrefName(var), value);
            return;
        }
        SetCredential(GetPlayerPrefName(var), value);
    }

    public static byte[]? GetConfigVarBytes(ConfigVar var) => GetBytes(GetPlayerPrefName(var));

    public static void SetConfigVarBytes(ConfigVar var, byte[] value) => SetBytes(GetPlayerPrefName(var), value);

    private static bool IsCredential(ConfigVar var) =>
        var is ConfigVar.LoginAuthCode or ConfigVar.LoginPXNPwd or ConfigVar.LoginGuessPwd;

    // An older installation may have left the value in the plain store.
    private static string GetCredential(string key)
    {
        if (Store.Has(key))
            SetCredential(key, Store.GetText(key));
        return Credentials.Get(key) ?? "";
    }

    private static void SetCredential(string key, string value)
    {
        Credentials.Set(key, value);
        if (!Store.Has(key))
            return;
        Store.Delete(key);
        Store.Save();
    }

    private static byte[]? GetBytes(string key)
    {
        var text = Store.GetText(key);
        var bytes = new byte[text.Length];
        return text.Length > 0 && Convert.TryFromBase64String(text, bytes, out var length) ? bytes[..length] : null;
    }

    private static void SetBytes(string key, ReadOnlySpan<byte> value) => Store.Set(key, Convert.ToBase64String(value));
}
