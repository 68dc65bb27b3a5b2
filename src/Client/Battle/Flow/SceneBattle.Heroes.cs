using System.Collections;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;

namespace Runemarch.Client.Battle.Flow;

// Before the first turn everybody equips their heroes. The battle starts when nobody's set-up is missing any more.
public sealed partial class SceneBattle
{
    private static HashSet<int> Missing => ManagerMatch.Instance.PlayerHeroSetting;

    private IEnumerator SetSinglePlayerHero()
    {
        _curState = PhaseState.SetHero;
        yield return Prepare(new PanelHeroEqParm(), waitsForOthers: false);
    }

    private IEnumerator SetMultiPlayerHero()
    {
        _curState = PhaseState.SetHero;
        yield return Prepare(WithOpponents(), waitsForOthers: true);
    }

    private IEnumerator SetTestHero()
    {
        _curState = PhaseState.SetHero;
        yield return ManagerMatch.Instance.isTutorial ? WaitForAll() : Prepare(new PanelHeroEqParm(), waitsForOthers: false);
    }

    /// <summary>The recorded set-ups arrive like those of other players.</summary>
    private static IEnumerator SetReplayHero() => WaitForAll();

    private IEnumerator Prepare(PanelHeroEqParm opponents, bool waitsForOthers)
    {
        var panels = PanelManager.Instance;
        foreach (var hero in chessFactory.GetHeroByPID(BattleGlobal.Instance.MyPlayerID))
        {
            while (!waitsForOthers && panels.PanelIsActive(PanelPrepare))
                yield return null;
            if (!Missing.Contains(hero.objID))
                continue;
            panels.SetPanelActive(PanelPrepare, true, new PanelHeroEqParm
            {
                objID = hero.objID,
                heroID = hero.heroID,
                skinIndex = hero.skinIndex,
                enemyID = opponents.enemyID,
                enemySkinIndex = opponents.enemySkinIndex,
                enemyName = opponents.enemyName,
                enemyRank = opponents.enemyRank,
            });
            UpdateCurrentPlayer(hero);
            while (Missing.Contains(hero.objID))
                yield return null;
            if (waitsForOthers)
                panels.GetPanel<IHeroPreparation>(PanelPrepare)?.ShowWaitOtherPlayers();
            else
                panels.SetPanelActive(PanelPrepare, false);
        }
        yield return WaitForAll();
        if (panels.PanelIsExist(PanelPrepare))
            panels.SetPanelActive(PanelPrepare, false);
    }

    private static IEnumerator WaitForAll()
    {
        while (Missing.Count > 0)
            yield return null;
    }

    /// <summary>Whom the player sees beside the set-up: the enemies, or the partners when the computer is the enemy.</summary>
    private static PanelHeroEqParm WithOpponents()
    {
        var match = ManagerMatch.Instance;
        var others = match.GetMatchEnemies().ToList();
        if (others.Count == 0)
            others = [.. match.GetMatchPartners().Where(player => player != match.Self)];
        var parm = new PanelHeroEqParm();
        foreach (var player in others.Take(match.isTwoPlayer ? 1 : match.isFourPlayer ? 2 : 0))
        {
            parm.enemyID.Add(player.HeroID[0]);
            parm.enemySkinIndex.Add(player.SkinIndex[0]);
            parm.enemyName.Add(player.PlayerName);
            parm.enemyRank.Add(player.Rank);
        }
        return parm;
    }
}
