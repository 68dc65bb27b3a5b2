using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

// One line that always says what the player can do now, or for whom they wait.
public sealed partial class PanelBattle
{
    private const int WalkHint = 220;
    private const int ConfirmHint = 221;
    private const int StrikeHint = 222;
    private const int DoneHint = 223;
    private const int TheirTurnHint = 224;
    private const int TroopsHint = 225;
    private const int FallenHint = 226;
    private const int SkillHint = 227;
    private const int ConfirmSkillHint = 228;
    private const int TheirTurnSkillHint = 229;

    public Label lbHint = null!;

    private bool hasDrawnPath;
    private bool hasChosenTarget;

    private void UpdateHint()
    {
        var isCovered = lbPingHint.Object.Active || (lbSkillTip.Object.Active && lbSkillTip.Alpha > 0);
        lbHint.Object.Active = !isCovered && Battle.isGamePlaying && !ManagerMatch.Instance.isTutorial;
        if (lbHint.Object.Active)
            lbHint.Text = _curPlayer is { isDead: false, IsActionDone: true } hero && hero.IsSkillActived() ? HintWhileAiming(hero) : GetUIString(ChooseHint());
    }

    /// <summary>Players may act now or no longer, a skill was put away by the board, a drawn path is to be confirmed: that can't wait.</summary>
    private void WatchHero()
    {
        if (_curPlayer is not { } hero)
            return;
        if (hero.activeSkillIndex != _skillActiveState || Battle.isPlayerControl != hasControl)
            MarkUIDirty();
        if (hasDrawnPath == hero._pathRecord.Count > 1 && hasChosenTarget == hero.HasSkillTarget)
            return;
        hasDrawnPath = hero._pathRecord.Count > 1;
        hasChosenTarget = hero.HasSkillTarget;
        if (hasChosenTarget)
            _skillTipTime = 0;
        UpdateSkillTip();
        UpdateHint();
    }

    private string HintWhileAiming(CharObject hero) =>
        hero.HasSkillTarget ? GetUIString(ConfirmSkillHint) : hero.activeSkillState?.GetTip() ?? "";

    /// <summary>Some of the hero's helpers may be called while the others act.</summary>
    private bool CanHelpInTheirTurn()
    {
        if (!Battle.isPlayerControl || SceneBattle.isNotMainPlayer || _curPlayer is not { isDead: false } hero)
            return false;
        for (var i = 0; i < btnSummonSkill.Length; i++)
        {
            if (hero.GetSummonerSkill(i)?.CanUseSkill() == true)
                return true;
        }
        return false;
    }

    private int ChooseHint()
    {
        var battle = BattleGlobal.Instance;
        if (!battle.IsMyTurn || Battle.CurBattleState > PhaseState.Hero)
            return !battle.IsMyTurn && CanHelpInTheirTurn() ? TheirTurnSkillHint : TheirTurnHint;
        if (SceneBattle.isNotMainPlayer)
            return TroopsHint;
        if (_curPlayer is null or { isDead: true })
            return FallenHint;
        if (!Battle.isPlayerControl || !_curPlayer.IsActionDone)
            return TroopsHint;
        if (hasDrawnPath)
            return ConfirmHint;
        if (_curPlayer.CanActionAttack(true))
            return StrikeHint;
        return _curPlayer.CanActionMove(0) ? WalkHint : _curPlayer.CanActionSkill(true) ? SkillHint : DoneHint;
    }
}
