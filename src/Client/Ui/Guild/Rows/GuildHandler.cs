using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Guild;

/// <summary>A guild as a row of the ranking or of what a search has found.</summary>
public sealed class GuildHandler : Component
{
    private const int CountText = 4;
    private const int NeedsRankText = 46;
    private const int JoinText = 204;
    private const int AskedText = 250;

    private static readonly Color climbed = new(0, 0, 1);
    private static readonly Color fell = new(1, 0, 0);

    public RankNum Rank = null!;
    public Label lbRankChange = null!;
    public Sprite spRankChange = null!;
    public Sprite spHero = null!;
    public Label lbGuildName = null!;
    public Label lbPower = null!;
    public Label lbMember = null!;
    public SceneObject btnAdd = null!;

    /// <summary>Stands in the button's place when the player's grade is too low, with one badge for each grade that can be asked for.</summary>
    public SceneObject tf = null!;

    public SceneObject[] tf1v1Rank = [];

    /// <summary>Stands there when the guild takes nobody.</summary>
    public SceneObject block = null!;

    private SingleGuildBase _Data = new();

    /// <summary>"12 / 30".</summary>
    public static string CountOf(int some, int all) => GameData.GetUIString(PanelUiDefine.PANEL_FRIEND, CountText, some.ToText(), all.ToText());

    /// <summary>A skin that isn't known leaves the sprite as it is.</summary>
    public static void ShowPicture(Sprite sprite, int skinID)
    {
        if (GameData.Instance.GetSkinData(skinID) is { } skin)
            PanelBase.SetUIIcon(sprite, IconDefineGameData.ICON_DEF_HERO_SKIN, skin.Icon);
    }

    /// <summary>After a request the button says so, and can still be pressed.</summary>
    public static void ShowAsked(SceneObject button, uint guildID) =>
        button.GetBelow<PYXLabel>(true)!.SetUIStringID(ManagerGuild.Instance.AskedGuilds.Contains(guildID) ? AskedText : JoinText);

    public void SetInfo(SingleGuildBase Data)
    {
        _Data = Data;
        lbGuildName.Text = Data.GuildName;
        lbPower.Text = ((int)Data.GuildPower).ToText();
        lbMember.Text = CountOf((int)Data.GuildMemberCount, (int)ManagerGuild.GUILD_MEMBER_MAX);
        lbRankChange.Object.Active = false;
        ShowPicture(spHero, (int)Data.GuildPicture);
        ShowWayIn();
    }

    public uint GetGuildID() => _Data.GuildID;

    public void SetRank(int rank)
    {
        Rank.Object.Active = true;
        Rank.SetInfo(rank);
        var change = _Data.GuildLastRank - _Data.GuildRank;
        lbRankChange.Object.Active = spRankChange.Object.Active = change != 0;
        (lbRankChange.Text, lbRankChange.Color) = (change.ToText(), change > 0 ? climbed : fell);
        spRankChange.SpriteName = change > 0 ? "guild_rankUp" : "guild_rankDown";
    }

    public void SetSearchRankShow() => lbRankChange.Object.Active = spRankChange.Object.Active = Rank.Object.Active = false;

    protected override void OnStart() => PyxEventListener.Get(tf).onClick = OnJoinTip;

    private bool AsksFor(int grade) => (_Data.GuildConfig & ManagerGuild.GUILD_CONFIG_RANK_0 << grade) != 0;

    private void ShowWayIn()
    {
        var isLooking = !ManagerGuild.Instance.HasGuild();
        block.Active = isLooking && (_Data.GuildConfig & ManagerGuild.GUILD_CONFIG_CLOSE) != 0;
        btnAdd.Active = isLooking && ManagerGuild.Admits(_Data.GuildConfig, PlayerGlobal.Instance.Rank_Grade);
        ShowAsked(btnAdd, _Data.GuildID);
        tf.Active = isLooking && !block.Active && !btnAdd.Active;
        foreach (var (grade, badge) in tf1v1Rank.Index())
            badge.Active = AsksFor(grade);
    }

    private void OnJoinTip(SceneObject btn)
    {
        var grade = GameData.GetUIString(PanelUiDefine.RANK_NAME, 1 + Enumerable.Range(0, tf1v1Rank.Length).LastOrDefault(AsksFor, -1));
        SceneGlobal.RequestMsgbox_Confirm(GameData.GetUIString(PanelUiDefine.PANEL_GUILD, NeedsRankText, grade));
    }
}
