using System.Collections;
using System.Numerics;
using Runemarch.Client.Framework;
using Runemarch.Client.Fx;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Stages;

// What a battle or a purchase has changed is played out once, and nothing can be touched meanwhile.
public sealed partial class PanelLobby_Adventure
{
    private const float Beat = 0.1f;
    private const float ScrollSeconds = 0.5f;

    public SceneObject blockTouchObj = null!;
    public SceneObject fx_lock = null!;
    public SceneObject fx_menuLock = null!;
    public SceneObject fx_specialReward = null!;

    /// <summary>Queues the stars that the last battle has won, and says whether there are any.</summary>
    private bool GetStarCheck()
    {
        var stages = _heroChallengeList;
        var (index, old, now) = (stages.IndexOf(Recent.recentBattleStage), Recent.recentBattleStageStar, Stages.GetStarNum(Recent.recentBattleStage));
        _selectStageID = 0;
        if (old >= now || index < 0)
            return false;
        var toPlay = GetLastUnlockStageIndex(stages);
        var unlockIndex = Recent.recentUnlockStageIndex >= 0 && toPlay > Recent.recentUnlockStageIndex ? toPlay : -1;
        (Recent.recentBattleStageStar, Recent.recentUnlockStageIndex) = (now, -1);

        BeginSequence();
        _selectStageID = stages[index];
        UpdateAdventureInfo();
        FillMap(unlockIndex);
        ScrollTo(index, stages.Count);
        var won = CellOf(stages[index])!;
        var wakesChest = old == 0 && won.hasSpecialReward;
        won.SetInfo(stages[index], _fightType, true, old);
        won.isSelect = true;
        if (wakesChest)
            won.SetSpecialRewardState(SpecialRewardState.Disable);

        _ = CoroutineWorker / coFadeInList() / won.PlayStarAnim(0, old, now, null);
        if (wakesChest)
            _ = CoroutineWorker / TweenForCoroutine.WaitAndDo(0.35f, () => PlayAt(fx_specialReward, won.GetSpecialRewardPosition())) / won.PlaySpecialRewardAble();
        _ = CoroutineWorker / coMoveOn(won, stages, index, unlockIndex);
        return true;
    }

    /// <summary>On to the stage that the battle has opened, or else to the next one.</summary>
    /// <param name="stages">As they were when the show began: the map is filled anew when the player leaves and comes back meanwhile.</param>
    private IEnumerator coMoveOn(StageIconHandler won, List<int> stages, int index, int unlockIndex)
    {
        var next = unlockIndex >= 0 ? unlockIndex : Math.Min(index + 1, stages.Count - 1);
        (Recent.recentBattleStage, _selectStageID) = (0, stages[next]);
        yield return new PyxWaitForSeconds(Beat);
        won.isSelect = false;
        if (unlockIndex < 0)
            CellOf(_selectStageID)?.isSelect = true;
        yield return LerpScrollPosition(ScrollSeconds, index, next, stages.Count);
        if (unlockIndex >= 0 && CellOf(_selectStageID) is { } opened)
            yield return coUnlockAndEnd(opened);
        else
            yield return coEndSequence(Beat);
    }

    private IEnumerator coPlayUnlockStage(int unlockStageID)
    {
        ScrollTo(Math.Max(0, _heroChallengeList.IndexOf(unlockStageID)), _heroChallengeList.Count);
        if (CellOf(unlockStageID) is not { } cell)
            yield break;
        BeginSequence();
        (Recent.recentBattleStage, _selectStageID) = (0, unlockStageID);
        cell.SetInfo(unlockStageID, _fightType, false, -1);
        yield return LerpScrollPosition(ScrollSeconds, 0, 0, _heroChallengeList.Count);
        yield return coUnlockAndEnd(cell);
    }

    private IEnumerator coUnlockAndEnd(StageIconHandler cell)
    {
        yield return FxUnlockAnimation(cell);
        yield return new PyxWaitForSeconds(Beat);
        cell.isSelect = true;
        yield return coEndSequence(1);
    }

    private IEnumerator FxUnlockAnimation(StageIconHandler handler)
    {
        handler.PlayUnlockAnimFor3D();
        PlayAt(fx_lock, handler.GetLockPosition());
        yield return new PyxWaitForSeconds(2.6f);
    }

    private IEnumerator LerpScrollPosition(float duration, int oldIndex, int newIndex, int count) =>
        LerpScrollPosition(svcStageList, duration, oldIndex, newIndex, count, scrollRateOffset);

    private void BeginSequence()
    {
        Block(true);
        btnEnterStage.Object.Active = btnReturnGroup.Active = groupBuy.Active = false;
    }

    private IEnumerator coEndSequence(float rest)
    {
        yield return new PyxWaitForSeconds(rest);
        Block(false);
        btnEnterStage.Object.Active = btnReturnGroup.Active = true;
        MarkUIDirty();
        yield return TweenForCoroutine.To(this, btnEnterStage.SetAlpha, 0, 1, 0.4f);
    }

    private void Block(bool isBlocked)
    {
        blockTouchObj.Active = isBlocked;
        SceneLobby.Current!.SetSideEventLock(isBlocked, eSideLock.LOBBY_ADVENTURE);
    }

    private void PlayLevelUnlock()
    {
        (Recent.recentMaxMode, Recent.recentBattleHeroID) = (eAdventureMode.Challenge, -1);
        _ = CoroutineWorker + coLevelUnlock(btnAdventureLevel[(int)_mode]);
    }

    private IEnumerator coLevelUnlock(Kit.MenuHandler row)
    {
        row.enable = false;
        yield return new PyxWaitForSeconds(0.7f);
        var tweens = Object.Host!.Tweens;
        while (tweens.IsRunning(selectIndicator) || tweens.IsRunning(row.Object))
            yield return null;
        PlayAt(fx_menuLock, btnAdventureLevel[(int)_maxStageMode].Object.Position);
        row.enable = true;
    }

    private static void PlayAt(SceneObject effect, Vector3 place)
    {
        (effect.Active, effect.Position) = (false, place);
        effect.Active = true;
        TweenComponent.RestartAll(effect);
    }
}
