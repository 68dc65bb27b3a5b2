/*
 * Draws the figures around the hero that is being prepared: the enemies, the partner and the
 * player's own card. UpdateHeroInfo runs at each redraw of the panel and looks the units up on the
 * board anew, so a hero that has arrived since replaces its announcement. ShowEnemy decides
 * between the two views of an enemy, and UpdateHero2DHandler fills a card from a living unit.
 * Nothing is drawn while _pvpParm is null.
 */
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Heroes;

// Who stands on the other side, and who beside the player.
public sealed partial class PanelHeroPrepare
{
    /// <summary>
    /// One enemy's place with two views: handler with lbPlayerName for an announced hero,
    /// handlerModel2D for one on the board. ShowEnemy shows one of them, or none when the place has
    /// nobody.
    /// </summary>
    [SavedRecord]
    public sealed class EnemyPlayer
    {
        /// <summary>Shown while the hero isn't on the board yet.</summary>
        public HeroBigHandler handler = null!;
        public Hero2DHandler handlerModel2D = null!;
        public Label lbPlayerName = null!;
    }

    private const int FirstMinionBorder = 10000;

    public EnemyPlayer[] _enemyPlayer = [];
    public Hero2DHandler _friendPlayer = null!;

    /// <summary>The hero that is being prepared.</summary>
    public Hero2DHandler? _ownPlayer;

    private void UpdateHeroInfo()
    {
        if (_pvpParm is not { } parm)
            return;
        var battle = SceneBattle.Instance;
        var units = battle.chessFactory.CharList;
        var myTeam = BattleGlobal.Instance.MyPlayerTeamID;
        // The order by player ID keeps each enemy in the same place from one redraw to the next.
        var enemies = units.Where(unit => unit.isHero() && unit.ownTeamID != myTeam).OrderBy(static unit => unit.ownPlayerID).ToArray();
        if (enemies.Length > 0)
            battle.UpdateCurrentEnemy(enemies[0], false);
        for (var i = 0; i < _enemyPlayer.Length; i++)
            ShowEnemy(_enemyPlayer[i], i, enemies.ElementAtOrDefault(i), parm);

        _friendPlayer.Object.Active = ManagerMatch.Instance.FightType is not
            (ManagerMatch.FIGHT_FRIEND_1V1 or ManagerMatch.FIGHT_RANK_1V1 or ManagerMatch.FIGHT_FREE_1V1 or ManagerMatch.FIGHT_1V1_AI);
        var partner = units.Find(unit => unit.isHero() && unit.ownTeamID == myTeam && unit.ownPlayerID != BattleGlobal.Instance.MyPlayerID);
        // This settles whether the partner's card is seen, whatever was set above:
        // UpdateHero2DHandler switches it on when it finds a unit.
        if (!UpdateHero2DHandler(partner, _friendPlayer))
            _friendPlayer.Object.Active = false;
        else if (partner!.GetBattlePlayer() is { playerID: not 0 } mate)
            _friendPlayer.SetName(mate.playerName);
        // Found by the unit's objID, as the same kind of hero may stand on the board more than
        // once.
        var own = units.Find(unit => unit.objID == parm.objID);
        if (UpdateHero2DHandler(own, _ownPlayer))
            _ownPlayer!.SetName(own!.GetBattlePlayer()?.playerName ?? "");
    }

    private static void ShowEnemy(EnemyPlayer place, int index, CharObject? unit, PanelHeroEqParm parm)
    {
        place.handlerModel2D.Object.Active = UpdateHero2DHandler(unit, place.handlerModel2D);
        // The living figure has its player's name on it.
        var isAwaited = unit is null && index < parm.enemyID.Count;
        place.handler.Object.Active = place.lbPlayerName.Object.Active = isAwaited;
        if (!isAwaited)
            return;
        // The four lists are read with one index, but just the length of enemyID was checked, so
        // the others must be at least as long.
        place.handler.SetHero(parm.enemyID[index], parm.enemySkinIndex[index]);
        place.handler.SetRank(PlayerRank.GetGrade(parm.enemyRank[index]));
        place.handler.isLock = false;
        place.lbPlayerName.Text = parm.enemyName[index];
    }

    /// <summary>False when there is nobody to show.</summary>
    private static bool UpdateHero2DHandler(CharObject? unit, Hero2DHandler? card)
    {
        if (unit is null || card is null)
            return false;
        var owner = unit.GetBattlePlayer();
        // In PVE the title from the unit is used, and UpdateHeroInfo then puts the player's name
        // over it for its own card.
        var name = !unit.isHero() ? ""
            : ManagerMatch.Instance.isPVEMode ? unit.AITitle
            : owner?.playerName ?? "";
        card.SetHero(unit.dataID, unit.ownTeamID != BattleGlobal.Instance.MyPlayerTeamID, name);
        card.SetQQVip(owner?.isYearVip ?? false, owner?.isSuperVip ?? false, owner?.blueVip ?? 0);
        // Players get their grade from the rank score. Other units take it from the monster's
        // border: 10003 gives rank 3. Without a monster row no rank is set.
        if (owner is not null && (owner.isPlayer() || owner.isServerPlayer()))
            card.SetRank(PlayerRank.GetGrade(owner.rankScore));
        else if (GameData.Instance.GetMonsterData(unit.dataID) is { } row)
            card.SetRank(row.borderid - FirstMinionBorder);
        card.Object.Active = true;
        return true;
    }
}
