using System.Collections;
using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Stages;

/// <summary>A stage on a map: its place, who waits there, its stars, its lock and its chest.</summary>
public sealed class StageIconHandler : Component
{
    public const float OneStarAnimDuration = 0.5f;

    private const int FirstDifficultyText = 41;
    private const float SelectSeconds = 0.25f;
    private const float StarStartScale = 20;
    private const float UnlockSeconds = 0.5f;

    private static readonly Color lockedSpriteColor = new(0.375f, 0.375f, 0.375f);

    public Label? lbName;
    public Label? lbEnergy;
    public Sprite? showBoss;
    public SceneObject? gStar;
    public Sprite[] spStar = [];
    public PYXUIPlaysound? seStar;

    /// <summary>One for each star.</summary>
    public ParticleSystem[] fxStar = [];
    public Label? lbDiffculty;
    public SceneObject gLock = null!;
    public SceneObject? gClearRibbon;
    public TweenComponent[] unlockTweeners = [];

    /// <summary>The place of an adventure; tasks and exercises have the other picture.</summary>
    public Sprite spStageBackgroud = null!;
    public Sprite spStageBackgroudFull = null!;
    public SceneObject gSelect = null!;
    public SceneObject? btnSpecialReward;
    public Sprite? spSpecialReward_disable;
    public Sprite? spSpecialReward_able;
    public Sprite? spSpecialReward_opened;
    public PYXUIPlaysound seUnLock = null!;
    public PYXUIPlaysound seBoxUnLock = null!;
    public Label? lbPoint;

    private int _fightType;
    private bool _isSelect;

    public int StageID { get; private set; }

    public bool isOpen { get; private set; }

    public bool hasSpecialReward { get; private set; }

    public bool isSelect
    {
        get => _isSelect;
        set
        {
            _isSelect = value;
            gSelect.Active = true;
            var mark = gSelect.Get<Widget>()!;
            Tweens.Stop(mark);
            mark.FadeTo(value ? 1 : 0, SelectSeconds);
        }
    }

    private static StageManager Stages => StageManager.Instance;

    private Tweens Tweens => Object.Host!.Tweens;

    private SpecialChest Chest => new(spSpecialReward_disable, spSpecialReward_able, spSpecialReward_opened);

    /// <param name="setOldStar">The stars from before a battle; below 0 those that the stage has now.</param>
    public void SetInfo(int stageID, int fightType, bool isOpen, int setOldStar)
    {
        (StageID, _fightType, this.isOpen, isSelect) = (stageID, fightType, isOpen, false);
        if (GameData.Instance.GetStageData(stageID) is not { } row)
            return;
        ShowCost(Stages.GetItem(stageID)?.CostAP);
        lbName?.Text = row.name;
        lbDiffculty?.Text = GameData.GetUIString(PanelUiDefine.PANEL_LOBBY_CENTER, FirstDifficultyText + row.event_difficulty);
        ShowProgress(row, setOldStar);
        SetBoss(row.showboss[0]);
        SetOpeningState(isOpen);
        hasSpecialReward = row.spr_type != 0;
        btnSpecialReward?.Active = hasSpecialReward;
        if (hasSpecialReward)
            SetSpecialRewardState(!Stages.IsStageFinish(stageID) ? SpecialRewardState.Disable
                : Stages.IsSpecialCollect(stageID) ? SpecialRewardState.Opened : SpecialRewardState.Able);
    }

    /// <summary>An open stage that stands alone on its page, with the picture of its place.</summary>
    public void ShowPlace(int stageID, int fightType)
    {
        SetInfo(stageID, fightType, true, -1);
        if (GameData.Instance.GetStageData(stageID) is { } row)
            spStageBackgroud.SpriteName = row.map;
    }

    public void SetStarNum(int num)
    {
        for (var i = 0; i < spStar.Length; i++)
            spStar[i].Object.Active = i < num && num <= spStar.Length;
    }

    public void SetBoss(int showBossID)
    {
        if (showBoss is null)
            return;
        var skin = GameData.Instance.GetSkinData(showBossID);
        showBoss.Object.Active = skin is not null;
        if (skin is not null)
            PanelBase.SetUIIcon(showBoss, IconDefineGameData.ICON_DEF_HERO_SKIN, skin.Icon);
    }

    public void SetOpeningState(bool _isOpen)
    {
        isOpen = _isOpen;
        Tint(isOpen ? Color.White : lockedSpriteColor);
        gLock.Active = !isOpen;
    }

    public void SetSpecialRewardState(SpecialRewardState state)
    {
        Chest.Show(state);
        spSpecialReward_able?.Object.LocalScale =
            new Vector3(state == SpecialRewardState.Disable ? SpecialChest.BTN_SPEC_REWARD_OFF_SCALE : SpecialChest.BTN_SPEC_REWARD_ON_SCALE);
    }

    public void SetPoint(int point)
    {
        lbPoint?.Object.Active = true;
        lbPoint?.Text = point.ToText();
    }

    public Vector3 GetLockPosition() => gLock.Position;

    public Vector3 GetSpecialRewardPosition() => (btnSpecialReward ?? Object).Position;

    public IEnumerator PlayStarAnim(float delay, int oldStar, int newStar, Action? onDone)
    {
        if (gStar is { Active: true })
        {
            SetStarNum(oldStar);
            if (delay > 0)
                yield return new PyxWaitForSeconds(delay);
            StarAnim(oldStar, newStar);
            yield return new PyxWaitForSeconds((newStar - oldStar) * OneStarAnimDuration);
        }
        onDone?.Invoke();
    }

    /// <summary>The old stars are there at once; the new ones fall, one after the other.</summary>
    public void StarAnim(int oldStar, int newStar)
    {
        SetStarNum(0);
        for (var i = 0; i < Math.Min(spStar.Length, newStar); i++)
        {
            if (i < oldStar)
                (spStar[i].Object.Active, spStar[i].Object.LocalScale) = (true, Vector3.One);
            else
                DropStar(i, (i - oldStar) * OneStarAnimDuration);
        }
    }

    public IEnumerator PlaySpecialRewardAble() => Chest.coWakeUp(seBoxUnLock);

    /// <summary>The page's own effect breaks the lock; the colours come back when it is over.</summary>
    public void PlayUnlockAnimFor3D()
    {
        const float effectSeconds = 2.5f;
        seUnLock.Play();
        gLock.Active = false;
        Brighten(effectSeconds);
    }

    /// <summary>The lock shakes and bursts by itself.</summary>
    public IEnumerator PlayUnlockAnim(float delay, Action? onDone)
    {
        if (delay > 0)
            yield return new PyxWaitForSeconds(delay);
        gLock.ShakeRotation(UnlockSeconds, 90);
        gLock.PunchScale(new Vector3(1.5f), UnlockSeconds, vibrato: 0).OnComplete(() => gLock.Active = false);
        Brighten(UnlockSeconds);
        yield return new PyxWaitForSeconds(1);
        onDone?.Invoke();
    }

    /// <summary>What costs nothing doesn't say so.</summary>
    private void ShowCost(int? energy)
    {
        lbEnergy?.Text = "-" + energy?.ToText();
        lbEnergy?.Object.Active = energy != 0;
    }

    private void ShowProgress(StageGameData row, int setOldStar)
    {
        var isTask = _fightType is ManagerMatch.FIGHT_HERO_CHALLENGE or ManagerMatch.FIGHT_PRACTICE;
        var isAdventure = _fightType == ManagerMatch.FIGHT_HERO_ADVENTURE;
        gStar?.Active = isAdventure;
        gClearRibbon?.Active = isTask && Stages.GetStarNum(StageID) > 0;
        if (!isTask && !isAdventure)
            return;
        (spStageBackgroud.Object.Active, spStageBackgroudFull.Object.Active) = (isAdventure, isTask);
        if (isAdventure)
        {
            SetStarNum(setOldStar >= 0 ? setOldStar : Stages.GetStarNum(StageID));
            spStageBackgroud.SpriteName = row.map;
            return;
        }
        gClearRibbon?.Get<Sprite>()!.SpriteName = VynGlobal.Instance.languageMode == VynGlobal.eLanguageMode.CHS ? "clear_cn" : "clear";
        spStageBackgroudFull.SpriteName = Name is "svi00" or "svi01" or "svi02" ? "map100" : "map101";
    }

    private void DropStar(int index, float delay)
    {
        var star = spStar[index];
        Tweens.Call(delay, () => seStar?.Play(), Object);
        Tweens.Value(star, static () => 0f, way =>
            {
                star.Alpha = Math.Min(1, 2 * way);
                star.Object.LocalScale = new Vector3(float.Lerp(StarStartScale, 1, way));
            }, 1, OneStarAnimDuration)
            .SetEase(Ease.InCubic)
            .SetDelay(delay + 0.01f)
            .OnStart(() => (star.Object.Active, star.Alpha) = (true, 0))
            .OnComplete(() =>
            {
                PanelBase.Shake(PanelLobby_Adventure.PanelName, 0.2f, 20);
                fxStar[index].Play();
            });
    }

    private void Brighten(float delay) =>
        Tweens.Value(Object, static () => 0f, way => Tint(Color.Lerp(lockedSpriteColor, Color.White, way)), 1, UnlockSeconds)
            .SetDelay(delay)
            .OnStart(PlayUnlockTweeners);

    private void PlayUnlockTweeners()
    {
        foreach (var tweener in unlockTweeners)
        {
            if (!tweener.Object.Active)
            {
                tweener.Object.Active = true;
                tweener.onFinished = () => tweener.Object.Active = false;
            }
            tweener.ResetToBeginning();
            tweener.PlayForward();
        }
    }

    private void Tint(Color color)
    {
        lbName?.Color = color;
        showBoss?.Color = color;
        spStageBackgroud.Color = color;
    }
}
