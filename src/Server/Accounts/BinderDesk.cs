using System.Globalization;
using System.Net;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Runemarch.Client;
using Runemarch.Client.Boot;
using Runemarch.Client.Platform;
using Runemarch.Server.People;
using Runemarch.Server.Web;

namespace Runemarch.Server.Accounts;

/// <summary>Tells a game that starts how things stand, and turns an account's token into the code that the game server takes.</summary>
public sealed partial class BinderDesk
{
    // The client chooses its text by function and code.
    private static readonly (string Function, int Code) unknownToken = ("IsWebUIDExist", 1);
    private static readonly (string Function, int Code) unknownPlatform = ("LoginAccountByExternalAcc", 7);
    private static readonly (string Function, int Code) unknownCommand = ("Service", 404);
    private static readonly (string Function, int Code) wrongBindToken = ("BindAccount", 1);
    private static readonly (string Function, int Code) unusableName = ("BindAccount", 101);

    private readonly Realm _realm;
    private readonly string _patchAddress;

    public BinderDesk(Realm realm)
    {
        _realm = realm;
        var setup = realm.Rules.World.Assets.Load<byte[]>(PyxConfigAsset.CONFIG_RESOURCE_PATH);
        _patchAddress = realm.Options.PatchAddress ?? (setup is null ? null : PyxConfigAsset.Read(setup)?.patchServerUrl) ?? "";
        realm.Web.On(PYXPluginDefine.BinderPath, Answer);
    }

    [GeneratedRegex(@"^[a-zA-Z][a-zA-Z0-9_.]{5,31}\z")]
    private static partial Regex BindableName { get; }

    private AccountDesk Accounts => _realm.Desk<AccountDesk>();

    private static JsonObject Say(string ack) => new() { ["ack"] = ack };

    private static JsonObject Refuse((string Function, int Code) why) =>
        new() { ["ack"] = "refused", ["func"] = why.Function, ["code"] = why.Code, ["ret"] = 0, ["msg"] = "refused" };

    /// <summary>Two versions would fight two different battles. Where patches are offered, they bring the same tables to all.</summary>
    private bool IsOtherVersion(JsonObject asked) => WebUtility.UrlDecode(asked.Text("szAppVer")) is var version
        && (_patchAddress.Length > 0 ? !version.StartsWith(Product.VersionOfRules + "-", StringComparison.Ordinal) : version != Product.VersionOfBattles);

    private async Task<WebReply> Answer(WebCall call)
    {
        _ = ushort.TryParse(call["k"], CultureInfo.InvariantCulture, out var command);
        var asked = JsonMembers.Parse(call["p"]) ?? [];
        var reply = (ePYXLoginProtocol)command switch
        {
            ePYXLoginProtocol.SERVICE_ASKING_APK_VERSION => LaunchNotice(asked),
            ePYXLoginProtocol.SERVICE_LOGIN_USE_TOKEN => await _realm.Call(() => LogIn(asked, call)).ConfigureAwait(false),
            ePYXLoginProtocol.SERVICE_BIND_ACCOUNT_BY_TOKEN => await _realm.Call(() => Bind(asked)).ConfigureAwait(false),
            _ => Refuse(unknownCommand),
        };
        reply["replyID"] = command + 1;
        return WebReply.Of(reply);
    }

    private JsonObject LaunchNotice(JsonObject asked) => new()
    {
        ["ack"] = "ok",
        ["update"] = IsOtherVersion(asked),
        ["maintenance"] = _realm.Options.IsInMaintenance,
        ["patch"] = _patchAddress,
        ["module_name"] = "",
        ["base_url"] = "",
        ["banner_url"] = string.Join(' ', _realm.Options.News.Select(PageDesk.AddressOf)),
        ["extras"] = new JsonObject { ["mobile"] = _realm.Options.ChecksTelephones, ["customer"] = true, ["fb_share"] = true }.ToJsonString(),
    };

    private JsonObject LogIn(JsonObject asked, WebCall call)
    {
        if (IsOtherVersion(asked))
            return Say("update");
        if (_realm.Options.IsInMaintenance)
            return Say("maintenance");
        return asked.Number("1") switch
        {
            PYXPlugin.TOKEN_TYPE_PYX => Admit(Accounts.Redeem(asked.Text("0")), "szLoginWebUID", call),
            PYXPlugin.TOKEN_TYPE_INPUT when _realm.Options.AllowsTypedLogin => Admit(FindTyped(WebUtility.UrlDecode(asked.Text("szWebLoginUID"))), "szWebLoginUID", call),
            PYXPlugin.TOKEN_TYPE_QQ_GAME when _realm.Options.AllowsTypedLogin => Admit(FindInPracticeHall(asked), "szLoginWebUID", call),
            _ => Refuse(unknownPlatform),
        };
    }

    private Player? FindTyped(string account) =>
        LoginDesk.IsAccount(account) ? Accounts.FindByBoundName(account) ?? _realm.People.FindOrMake(account) : null;

    private Player? FindInPracticeHall(JsonObject asked) =>
        Accounts.Redeem(asked.Text("openkey")) is { } player && player.Account == asked.Text("0") ? player : null;

    private JsonObject Admit(Player? player, string accountMember, WebCall call)
    {
        if (player is null)
            return Refuse(unknownToken);
        var code = AccountDesk.NewSecret();
        _realm.People.IssueCode(player, code);
        return new JsonObject
        {
            ["ack"] = "ok",
            [accountMember] = player.Account,
            ["szPXN"] = player.AccountNumber,
            ["authcode"] = code,
            ["data"] = _realm.Options.PublicName ?? call.Host,
            ["data2"] = call.GamePort,
            ["data3"] = _realm.Options.AllowsTypedLogin || player.IsGameMaster,
        };
    }

    /// <summary>Only the token that the game server gave that player proves anything.</summary>
    private JsonObject Bind(JsonObject asked)
    {
        _ = uint.TryParse(asked.Text("game_account_id"), CultureInfo.InvariantCulture, out var id);
        if (_realm.People.Find(id) is not { } player || !Accounts.RedeemBindToken(player, asked.Text("bind_token")))
            return Refuse(wrongBindToken);
        var name = asked.Text("szSocialWebUID");
        if (!BindableName.IsMatch(name) || (Accounts.FindByBoundName(name) ?? _realm.People.FindKnown(name) ?? player) != player)
            return Refuse(unusableName);
        Accounts.KeysOf(player).BoundName = name;
        return Say("ok");
    }
}
