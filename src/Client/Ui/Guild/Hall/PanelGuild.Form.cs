using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Heroes;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Guild;

// The form on which a guild is founded, and later changed.
public sealed partial class PanelGuild
{
    private const int NoNameText = 15;
    private const int UsualMessageText = 61;
    private const int PurseText = 249;
    private const int UsualNameText = 54;
    private const int BadLettersText = 20;
    private const string FilterWithoutType = "過濾字沒type";

    /// <summary>What is said of a match of the word filter, for its types from 1.</summary>
    private static readonly int[] filterTexts = [66, 68, 67];

    public SceneObject goNameInput = null!;
    public TextInput InputName = null!;
    public SceneObject InputNameBlock = null!;
    public Label lbNameTip = null!;

    /// <summary>Stands for the name that can't be changed any more.</summary>
    public Label lbSettledName = null!;

    public TextInput InputMsg = null!;
    public SceneObject InputMsgBlock = null!;
    public Label lbMsgTip = null!;
    public UISwitch[] Group_btnAdd = [];
    public UISwitch[] Group_btnRank = [];
    public Sprite spGuildPicConfig = null!;
    public SceneObject GuildPicBack = null!;
    public SceneObject heroSkinPrev = null!;
    public SceneObject heroSkinNext = null!;
    public SceneObject btnDiamonBuild = null!;
    public Label lbDiamonPrice = null!;
    public SceneObject btnMoneyBuild = null!;
    public Label lbMoneyPrice = null!;

    /// <summary>What the player has to pay with.</summary>
    public Label lbPurse = null!;
    public SceneObject btnSetting = null!;

    /// <summary>The bought skins of the picture's hero.</summary>
    private List<SingleSkin> SkinList = [];

    private RuleSwitches FormRules => new(Group_btnAdd, Group_btnRank);

    private static bool HasSpace(string text) => text.AsSpan().ContainsAny(' ', '\u3000');

    /// <summary>Null for a text that passes the word filter; empty for a match of which nothing can be said.</summary>
    private static string? ObjectionTo(string text)
    {
        var type = GameData.CheckStrFilterType(text);
        if (type != 0)
            return type >= 1 && type <= filterTexts.Length ? GameData.GetUIString(PanelUiDefine.PANEL_CONFIG, filterTexts[type - 1]) : null;
        Log.Error(FilterWithoutType);
        return "";
    }

    private static IEnumerator coLogRefusal(int ack)
    {
        Log.Warn("Guild Error : {0}", ack);
        yield break;
    }

    private static IEnumerator coShowRefusal(int ack)
    {
        yield return coLogRefusal(ack);
        yield return MsgboxCase.Instance.coShowMsgBoxAck(ack);
    }

    private void BindForm()
    {
        UIEvent(btnDiamonBuild).onClick = _ => OnBuild(GameDef.REWARD_TYPE_GOLD);
        UIEvent(btnMoneyBuild).onClick = _ => OnBuild(GameDef.REWARD_TYPE_MONEY);
        UIEvent(btnSetting).onClick = _ => OnSet();
        UIEvent(GuildPicBack).onClick = static _ => LobbyWays.Go("hero", new PanelHeroParm { PanelHeroMode = ePanelHeroMode.ChangeGuildPic });
        UIEvent(heroSkinPrev).onClick = _ => ShowSkinAt(static at => at < 1 ? ^1 : at - 1);
        UIEvent(heroSkinNext).onClick = _ => ShowSkinAt(at => (at + 1) % SkinList.Count);
        (InputName.byteLimit, InputName.onChange) = (ManagerGuild.MostNameBytes, onCBUINameInput);
        (InputMsg.byteLimit, InputMsg.onChange) = (ManagerGuild.MostMessageBytes, onCBUIMsgInput);
        FormRules.Bind(this);
    }

    private void UpdateForm()
    {
        if (Guilds.HasGuild() && Guilds.Self?.GuildGrade > GUILD_GRADE.VICECHIEF)
            OnBack();
        if (TakeInit())
            InitForm(Guilds.SelfGuild);
        if (GameData.Instance.GetSkinData(Guilds.ShowSkin) is { } skin && ManagerHero.Instance.GetItem(skin.HeroID) is { } hero)
            SkinList = [.. hero.SkinList.Where(static one => one.isBought)];
        heroSkinPrev.Active = heroSkinNext.Active = SkinList.Count > 1;
        GuildHandler.ShowPicture(spGuildPicConfig, Guilds.ShowSkin);
        lbPurse.Text = btnMoneyBuild.Active ? GetUIString(PurseText, PlayerGlobal.Instance.Money.ToText(), ManagerPayStore.Instance.nTotalPoint.ToText()) : "";
    }

    /// <param name="guild">Null for one that is to be founded.</param>
    private void InitForm(SingleGuildBase? guild)
    {
        InputName.Enabled = goNameInput.Active = btnDiamonBuild.Active = btnMoneyBuild.Active = guild is null;
        btnSetting.Active = lbSettledName.Object.Active = guild is not null;
        InputName.Text = lbSettledName.Text = guild?.GuildName ?? GameData.GetUIString(PanelUiDefine.PANEL_CONFIG, UsualNameText);
        InputMsg.Text = MessageOf(guild);
        Guilds.ShowSkin = (int)(guild?.GuildPicture ?? 0);
        FormRules.Show(guild?.GuildConfig ?? ManagerGuild.GUILD_CONFIG_CHECK | ManagerGuild.GUILD_CONFIG_RANK_0);
        lbDiamonPrice.Text = GameData.GetUseNumValue(UseNumGameData.USE_NUM_TYPE_BUILD_GUILD_GOLD, 0).ToText();
        lbMoneyPrice.Text = GameData.GetUseNumValue(UseNumGameData.USE_NUM_TYPE_BUILD_GUILD_MONEY, 0).ToText();
    }

    private string MessageOf(SingleGuildBase? guild) => guild is { GuildMsg.Length: > 0 } ? guild.GuildMsg : GetUIString(UsualMessageText);

    /// <param name="step">From the place of the shown skin, -1 when it isn't among them.</param>
    private void ShowSkinAt(Func<int, Index> step)
    {
        Guilds.ShowSkin = SkinList[step(SkinList.FindIndex(static skin => skin.ID == Guilds.ShowSkin))].ID;
        MarkUIDirty();
    }

    private void onCBUINameInput()
    {
        InputNameBlock.Active = InputName.Text.Length == 0;
        lbNameTip.Text = HasSpace(InputName.Text) ? GameData.GetCommonString(BadLettersText) : ObjectionTo(InputName.Text) ?? "";
    }

    private void onCBUIMsgInput()
    {
        InputMsgBlock.Active = InputMsg.Text.Length == 0;
        lbMsgTip.Text = ObjectionTo(InputMsg.Text) ?? "";
    }

    /// <summary>What is wrong with a text stands under it already.</summary>
    private bool IsFormSound()
    {
        var name = InputName.Text;
        if (name.Length == 0)
            SceneGlobal.RequestMsgbox_Confirm(GetUIString(NoNameText));
        if (name.Length == 0 || HasSpace(name))
            return false;
        var objection = GameData.CheckStrFilter(name) ? ObjectionTo(name) ?? GameData.GetCommonString(BadLettersText) : ObjectionTo(InputMsg.Text);
        if (objection is { Length: > 0 })
            Log.Error(objection);
        return objection is null && FormRules.IsComplete;
    }

    private void WriteSettings(FlashAsyncRequest request)
    {
        request.WriteString(InputMsg.Text);
        request.WriteUInt32(FormRules.Config);
        request.WriteInt32(Guilds.ShowSkin);
    }

    private void OnBuild(int costType)
    {
        if (!IsFormSound())
            return;
        var request = ManagerGuild.Request(GUILD_ACK.GUILD_CMD_CREATE);
        request.WriteString(InputName.Text);
        WriteSettings(request);
        request.WriteInt32(costType);
        _ = CoroutineWorker + MsgboxCase.coAskServer(request, () => ChangePage(eGuildMode.Chat, false), coShowRefusal);
    }

    private void OnSet()
    {
        if (!IsFormSound() || !ManagerGuild.MayAsk() || Guilds.SelfGuild is not { } guild)
            return;
        if (guild.GuildConfig == FormRules.Config && guild.GuildPicture == Guilds.ShowSkin && guild.GuildMsg == InputMsg.Text)
            ChangePage(eGuildMode.MemberList, false);
        var request = ManagerGuild.Request(GUILD_ACK.GUILD_CMD_CONFIG);
        WriteSettings(request);
        _ = CoroutineWorker + MsgboxCase.coAskServer(request, () => ChangePage(eGuildMode.MemberList, false), coLogRefusal);
    }
}
