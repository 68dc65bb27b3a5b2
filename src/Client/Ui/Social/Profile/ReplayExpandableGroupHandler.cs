using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Social;

/// <summary>How a replay's row looks for one number of players.</summary>
public sealed class ReplayExpandableGroupHandler : Component
{
    private const int RoundText = 20;

    public APlayerUI[] players = [];
    public Label lbRound = null!;
    public Label? lbViewTimes;
    public SceneObject btnReplay = null!;
    public SceneObject? btnShare;

    /// <summary>The place of the button that plays when it is alone.</summary>
    public Vector2 posBtnReplay;

    /// <summary>The places of both buttons.</summary>
    public Vector2[] posBtnReplayShare = [];

    public Widget outline => Get<Widget>()!;

    public static void SetHeroInfo(HeroBigHandler handler, int heroID, int skinIndex, int rank)
    {
        handler.Object.Active = heroID >= 1;
        if (heroID < 1)
            return;
        handler.SetHero(heroID, skinIndex);
        handler.SetRank(rank);
        handler.isLock = false;
        handler.ShowName(false);
    }

    public void SetInfo(SingleReplay Data)
    {
        var hasBoss = StageManager.Instance.GetItem(Data.StageID) is { } stage && (stage.IsAdventureStage(-1) || stage.IsWeaponHuntStage);
        foreach (var (entry, player) in players.Zip(Data.PlayerList.OrderBy(static player => player.TeamID)))
        {
            if (hasBoss && player.PlayerID == 0)
                entry.SetBoss(Data.StageID);
            else
                entry.SetInfo(player);
        }
        lbRound.Text = GameData.GetUIString(PanelUiDefine.PANEL_PLAYER_INFO, RoundText, $"{Data.Round}");
        if (lbViewTimes is null)
            return;
        // Only the masters' watchers are counted.
        lbViewTimes.Object.Active = Data.MasterIndex >= 0;
        Standing.ShowNumber(lbViewTimes, Data.Views);
    }

    public void SetActive(bool value) => Object.Active = value;

    public void SetShareButtonActive(bool value)
    {
        if (btnShare is null)
            return;
        btnShare.Active = value;
        btnShare.LocalPosition = new Vector3(posBtnReplayShare[1], 0);
        btnReplay.LocalPosition = new Vector3(value ? posBtnReplayShare[0] : posBtnReplay, 0);
    }

    /// <summary>One of those who fought.</summary>
    [SavedRecord]
    public sealed class APlayerUI
    {
        private const float WithoutGuild = 16;
        private const int HighestGrade = 5;

        public HeroBigHandler handler = null!;
        public Sprite spRank = null!;
        public Label lbName = null!;
        public Label lbGuildName = null!;
        public Label? lbMasterCount;

        /// <summary>Where the template has put the name.</summary>
        private Vector3? NamePos;

        public void SetInfo(MatchPlayer player)
        {
            Show(player.PlayerName, player.GuildName, PlayerRank.GetGrade(player.Rank), player.MasterCount);
            SetHeroInfo(handler, player.HeroID[0], player.SkinIndex[0], -1);
        }

        public void SetBoss(int stageID)
        {
            if (GameData.Instance.GetStageData(stageID) is not { showboss: [var skin, ..] } stage)
                return;
            Show(GameData.Instance.GetSkinData(skin)?.SkinName ?? "", "", stage.showboss_rank, 0);
            handler.Object.Active = true;
            handler.SetSkin(skin);
            handler.ShowName(false);
        }

        private void Show(string name, string guild, int grade, int masterCount)
        {
            (lbName.Text, lbGuildName.Text) = (name, guild);
            NamePos ??= lbName.Object.LocalPosition;
            lbName.Object.LocalPosition = NamePos.Value - new Vector3(0, guild.Length == 0 ? WithoutGuild : 0, 0);
            Standing.ShowCount(lbMasterCount, masterCount);
            if (grade is >= 0 and <= HighestGrade)
                Standing.ShowGrade(spRank, grade);
        }
    }
}
