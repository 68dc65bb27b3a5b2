/*
 * Keeps the plug-in's settings in one table, from which Define picks the real or the test value by
 * PYXPlugin.TestMode. ImportDefine writes the defaults, either when called or on the first Define,
 * and replaces what those keys held before. A value of one's own for such a key therefore has to
 * be added after the import.
 */
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Platform;

/// <summary>The plug-in's settings: for each key a real value and one for tests.</summary>
public static class PYXPluginDefine
{
    public const string GameName = "GameName";
    public const string BinderAddress = "ACC_BINDER_API_PATH";
    public const string BinderPath = "/entry/service.php";

    private static readonly WorldValue<Dictionary<string, (string ValueReal, string ValueTest)>> entries = new(static () => []);
    private static readonly WorldValue<bool> inited = new();

    public static int defineNum => entries.Value.Count;

    public static void AddDefnie(string key, string value) => AddDefnie(key, value, value);

    public static void AddDefnie(string key, string valueReal, string valueTest) => entries.Value[key] = (valueReal, valueTest);

    public static void ImportDefine()
    {
        var setup = VynGlobal.Instance.Setup;
        AddDefnie("PYX_gameid", "113");
        AddDefnie("PYX_pc_facebook_key", setup.facebookKey);
        AddDefnie("PYX_MP_API_URL_FB_LOGIN", setup.facebookLoginUrl, setup.facebookTestLoginUrl);
        AddDefnie(GameName, "davuvaz");
        AddDefnie(BinderAddress, ServiceDoor.Current.Address + BinderPath);
        inited.Value = true;
    }

    /// <summary>Empty for a key that nobody has set.</summary>
    public static string Define(string key)
    {
        // AddDefnie doesn't set this flag, so a first Define imports even if the table already has
        // entries.
        if (!inited.Value)
            ImportDefine();
        return !entries.Value.TryGetValue(key, out var entry) ? "" : PYXPlugin.TestMode ? entry.ValueTest : entry.ValueReal;
    }
}
