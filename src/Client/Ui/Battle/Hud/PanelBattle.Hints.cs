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

    public Label lbHint = null!;

    private int shownHint;
    private bool hasDrawnPath;

    private void UpdateHint()
    {
        var isCovered = lbPingHint.Object.Active || (lbSkillTip.Object.Active && lbSkillTip.Alpha > 0);
        lbHint.Object.Active = !isCovered && Battle.isGamePlaying && !ManagerMatch.Instance.isTutorial;
        if (!lbHint.Object.Active || ChooseHint() is var hint && hint == shownHint)
            return;
        shownHint = hint;
        lbHint.Text = GetUIString(hint);
    }

    /// <summary>Players may act now or no longer, a skill was put away by the board, a drawn path is to be confirmed: that can't wait.</summary>
    private void WatchHero()
    {
        if (_curPlayer is not { } hero)
            return;
        if (hero.activeSkillIndex != _skillActiveState || Battle.isPlayerControl != hasControl)
            MarkUIDirty();
        if (hasDrawnPath == hero._pathRecord.Count > 1)
            return;
        hasDrawnPath = !hasDrawnPath;
        UpdateHint();
    }

    private int ChooseHint()
    {
        var battle = BattleGlobal.Instance;
        if (!battle.IsMyTurn || Battle.CurBattleState > PhaseState.Hero)
            return TheirTurnHint;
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
