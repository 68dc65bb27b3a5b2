/*
 * Lists scripted states of the battle screens, each with a name, a time and an action that brings
 * it about through the game's panels and managers. Nothing happens until an action is called, and
 * then a battle must be running, since Display and Hero look up the live panel and player on each
 * use. Order matters: later entries close what earlier ones opened or click on it, so moving one
 * can leave a panel in the way or a button missing. Load and Rank prepare what the loading and
 * result panels show.
 */
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Ui.Battle;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Tests.Gallery;

/// <summary>What a battle's display shows now and then, all at once where it doesn't overlap.</summary>
internal static class BattleMoments
{
    public static readonly (string Name, float After, Action Begin)[] All =
    [
        ("tips", 0.5f, static () =>
        {
            Display.SetBigTip("Nothing to aim at there.");
            Display.ShowComboKill(12);
            Display.ShowTowerTip(true);
        }),
        ("tumbling", 0.9f, static () =>
        {
            foreach (var unit in SceneBattle.Instance.chessFactory.CharList.Where(static unit => unit.isHero()))
                unit.AddBuff(141, unit);
        }),
        ("coins", 0.7f, static () => Display.PlayCoinFlyAnimation(Hero, Map.Instance.MapToWorldPoint(new MapVector(1, 5), 1), 40, Hero.Money - 40, Hero.Money)),
        ("texts", 0.2f, static () =>
        {
            // The cells are spread over two rows, so that five texts can be seen at once.
            UIHUDManager.Instance.AddText(new MapVector(0, 3), 1, "-120", new Color(1, 0, 0), UITextType.Damage);
            UIHUDManager.Instance.AddText(new MapVector(2, 3), 1, "+35", new Color(0, 1, 0), UITextType.Normal);
            UIHUDManager.Instance.AddText(new MapVector(4, 3), 1, "Shut the Gate", new Color(1, 0.92f, 0.016f), UITextType.Skill);
            UIHUDManager.Instance.AddText(new MapVector(1, 5), 1, "-15", new Color(0, 0, 1), UITextType.Normal);
            UIHUDManager.Instance.AddText(new MapVector(4, 5), 1, "Miss!!", new Color(0, 1, 1), UITextType.Skill);
        }),
        ("phrases", 0.4f, static () =>
        {
            // The player's own hero gets one phrase and the other heroes another, so the two can
            // be told apart.
            foreach (var unit in SceneBattle.Instance.chessFactory.CharList.Where(static unit => unit.isHero()))
                Display.AddChat(unit, unit == Hero ? 6 : 4);
        }),
        ("unique", 0.35f, static () => UIHUDManager.Instance.AddWeaponIcon(new MapVector(2, 4), 1, 111)),
        ("last_seconds", 0.3f, static () => SceneBattle.Instance.SetTurnRemainSeconds(4)),
        ("sudden_death", 0.5f, static () =>
        {
            // Switched on directly, so the battle needn't have come that far.
            Display.suddenDeath.Active = Display.suddenDeathModeFx.Active = Display.CountDown.Active = true;
        }),
        ("choice", 0.5f, static () => PanelManager.Instance.SetPanelActive(ShowRewardParam.PanelName, true, new ShowRewardParam { rewardType = GameDef.REWARD_TYPE_DROP, rewardID = 1001 })),
        ("chest", 0.5f, static () => PanelManager.Instance.SetPanelActive(ShowRewardParam.PanelName, true, new ShowRewardParam { rewardType = GameDef.REWARD_TYPE_CHEST, rewardID = 1, rewardCount = 1 })),
        // Last: they cover the others.
        ("minion_page", 0.5f, static () =>
        {
            // The reward window from the moments before is still open and would cover the page.
            PanelManager.Instance.SetPanelActive(ShowRewardParam.PanelName, false);
            // First throws if no minion stands on the board.
            SceneBattle.Instance.UpdateCurrentEnemy(SceneBattle.Instance.chessFactory.CharList.First(static unit => unit.isCharType(TARGET_TYPE.MINION)), false);
            PanelManager.Instance.GetPanel<PanelBattleInfo>("Panel_battle_info")!.SetClickHeroData(2);
        }),
    ];

    /// <summary>What only matches against players bring, before and after them.</summary>
    public static readonly (string Name, float After, Action Begin)[] Matches =
    [
        ("preparation", 1.5f, static () =>
        {
            // The panel's parameter doesn't carry the fight type, so it is set before the panel
            // opens.
            ManagerMatch.Instance.FightType = ManagerMatch.FIGHT_FRIEND_1V1;
            PanelManager.Instance.SetPanelActive("Panel_hero_prepare", true, new PanelHeroEqParm { heroID = Hero.heroID, objID = Hero.objID });
        }),
        ("preparation_skills", 1, static () => Input.SendClick(Host.Current.FindObject("gridBtn")!.Children[^1])),
        ("borrowed_weapon", 0.8f, static () =>
        {
            PanelManager.Instance.SetPanelActive("Panel_hero_prepare", false);
            // The rented weapon and the store's parameter name the same weapon, 221.
            Hero.rentWeapon = new CharObject.BattleStoreItem { weaponID = 221 };
            PanelManager.Instance.SetPanelActive("Panel_battle_store", true, 221);
        }),
        ("players", 1.5f, static () =>
        {
            PanelManager.Instance.SetPanelActive("Panel_battle_store", false);
            ManagerMatch.Instance.FightType = ManagerMatch.FIGHT_RANK_1V1;
            // Off and on again, so that the display opens anew under the fight type set above.
            Display.SetActive(false);
            Display.SetActive(true);
        }),
        ("phrases", 0.5f, static () => Input.SendClick(Display.btnOpenChatMsg.Object)),
        ("pings", 0.5f, static () => Input.SendClick(Display.btnSwithChatMsg)),
        ("ping_where", 0.5f, static () => Input.SendClick(Display.lbPingMsg[1].Object)),
        ("please_wait", 0.5f, static () => SceneGlobal.Instance.ShowLoadingRabbit("")),
        ("duel", 3.2f, static () =>
        {
            // Clears away the waiting sign and the chat window of the entries before, ahead of the
            // loading panel.
            SceneGlobal.Instance.HideLoadingRabbit();
            Input.SendClick(Display.btnCloseChatMsg);
            Load(ManagerMatch.FIGHT_RANK_1V1);
        }),
        ("four", 3.2f, static () => Load(ManagerMatch.FIGHT_RANK_2V2)),
        ("rank_before", 3.5f, static () => Rank(38, 41, 1460, 70)),
        ("rank_after", 8.5f, static () => { }),
        ("rank_lost", 11, static () => Rank(20, 19, 1010, -30)),
        ("four_results", 3, static () =>
        {
            Next();
            ManagerMatch.Instance.FightType = ManagerMatch.FIGHT_RANK_2V2;
        }),
    ];

    /// <summary>
    /// Shows the loading screen for a fight type, with the match filled up to four players whatever
    /// the type.
    /// </summary>
    private static void Load(int fightType)
    {
        var match = ManagerMatch.Instance;
        match.FightType = fightType;
        // Runs before the filling, so newcomers keep their rank of 90 in this call. If the list is
        // still the same at a second call, they get 38 like the rest.
        foreach (var player in match.PlayerList)
            (player.Rank, player.Score, player.GuildName, player.Loading) = (38, 1460, "The Old Table", 50);
        // With two players in the list this adds 901 in team 1 with hero 4 and 902 in team 2 with
        // hero 5; a list of four or more gets none.
        for (var team = 1; match.PlayerList.Count < 4; team++)
        {
            var player = new MatchPlayer { PlayerID = (uint)(900 + team), PlayerName = "Wilhelmina Long", GuildName = "Bridge Watch", TeamID = team, Rank = 90, Score = 2750 };
            player.HeroID[0] = 3 + team;
            match.PlayerList.Add(player);
        }
        PanelManager.Instance.SetPanelActive("Panel_loading", false);
        SceneGlobal.Instance.ShowTransitionsPanel("battle")!.DoFlyIn();
    }

    /// <summary>
    /// Opens the result panel for a ranked duel. The panel is closed first, so that a second call
    /// starts it anew with the new numbers, and the loading panel that Load may have left goes too.
    /// </summary>
    private static void Rank(int before, int after, int score, int change)
    {
        PanelManager.Instance.SetPanelActive("Panel_loading", false);
        PanelManager.Instance.SetPanelActive("Panel_battle_sub", false);
        ManagerMatch.Instance.FightType = ManagerMatch.FIGHT_RANK_1V1;
        // A negative change makes winType 1 and anything else 2: -30 gives 1, 70 gives 2, and 0
        // would give 2 as well.
        PanelManager.Instance.SetPanelActive("Panel_battle_sub", true, new BattleSubPram { winType = change < 0 ? 1 : 2, oldrank = before, newrank = after, oldScore = score, addScore = change });
    }

    private static void Next() => Input.SendClick(PanelManager.Instance.GetPanel<PanelBattleSub>("Panel_battle_sub")!.btnNext);

    private static PanelBattle Display => PanelManager.Instance.GetPanel<PanelBattle>(PanelBattle.PanelName)!;

    private static CharObject Hero => SceneBattle.Instance.CurrentPlayer!;
}
