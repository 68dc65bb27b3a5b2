using System.Collections;
using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Fx;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Client.Ui.Lobby;

public delegate void HeroChooseCallbackFunc(int HeroID, int skinIndex);

public delegate void HeroClickCallbackFunc(int HeroID);

public delegate void HeroPressCallbackFunc(int HeroID);

public readonly record struct HeroIconData_T(int Index, SingleHero Hero);

/// <summary>
/// The heroes as a ring of cards. A card's place runs from 0 to 1 through the view, an eighth from card to card, and whoever
/// rests at one half is chosen.
/// </summary>
public sealed partial class HeroScroll : Component
{
    public const int visibleCount = 9;

    private const double stepValue = 0.125;

    /// <summary>The ring begins this many turns in, so that it can be turned either way.</summary>
    private const int StartTurns = 100;

    private const int FirstMiddle = 4;

    /// <summary>How far the ring turns back unseen, so that even a neighbour comes with a run-up.</summary>
    private const int RunUp = 5;

    public HeroBigHandler heroTemplate = null!;

    /// <summary>Holds the cards, and hides them all at once.</summary>
    public UiPanel uiPanel = null!;

    /// <summary>Stands in for the cards while they are hidden.</summary>
    public Sprite? AniRolling;

    public PYXUIPlaysound? slideSound;

    private readonly List<HeroBigHandler> heroesTrans = [];
    private HeroScrollControler? _Controler;
    private PyxCoroutine? lane;
    private Camera? cam;
    private SceneObject rootTrans = null!;
    private int currentHeroIndex;
    private int AutoSwipeHeroID;
    private bool isFirstUpdate = true;
    private HeroChooseCallbackFunc? _chooseCallBack;
    private HeroClickCallbackFunc? _clickCallBack;
    private HeroPressCallbackFunc? _pressCallBack;

    public bool isLockHero
    {
        get => _Controler is { isLockHero: true };
        set => _Controler?.isLockHero = value;
    }

    private double maxPos => heroesTrans.Count * stepValue;

    private PyxCoroutine Lane => lane ??= Object.GetAbove<PanelBase>()!.CreateWorker();

    public void SetControler(HeroScrollControler? controler)
    {
        if (controler is null)
            return;
        _Controler = controler;
        controler.LinkHeroScroll = this;
    }

    public void SetHeroChooseCallback(HeroChooseCallbackFunc? callback) => _chooseCallBack = callback;

    public void SetHeroClickCallback(HeroClickCallbackFunc? callback) => _clickCallBack = callback;

    public void SetHeroPressCallback(HeroPressCallbackFunc? callback) => _pressCallBack = callback;

    /// <summary>An empty list leaves the old cards.</summary>
    public void SetHeroList(List<SingleHero>? list)
    {
        if (list is not { Count: > 0 })
            return;
        clear();
        foreach (var hero in list)
            heroesTrans.Add(MakeCard(new HeroIconData_T(heroesTrans.Count, hero)));
        fixedValue = slideValue = StartTurns * maxPos;
        isBouncing = false;
        isFirstUpdate = true;
        currentHeroIndex = FirstMiddle % list.Count;
        stopUpdatePosition = 0;
    }

    public void SetRank(int rank) => heroesTrans.ForEach(card => card.SetRank(rank));

    /// <summary>With marks for heroes that are free to use, or by ownership alone.</summary>
    public void EnableFree(bool show)
    {
        foreach (var card in heroesTrans)
        {
            var hero = HeroOf(card);
            card.isFreeUse = show ? hero.isFreeUse : SingleHero.HERO_FREE_STATE_NONE;
            card.isLock = !(show ? hero.isEnable : hero.isBought);
        }
        laidOut = default;
    }

    public void ReloadHero(int HeroID)
    {
        if (IndexOf(HeroID) is >= 0 and var index && ManagerHero.Instance.GetItem(HeroID) is { } hero)
            heroesTrans[index].SetHero(hero.ID, hero.UseSkinIndex);
    }

    public void SetAutoSwipe(int HeroID) => AutoSwipeHeroID = HeroID;

    public int GetCurHeroID() => GetCurHeroHandler() is { } card ? HeroOf(card).ID : 0;

    public int GetCurSkinIndex() => GetCurHeroHandler() is { } card ? HeroOf(card).UseSkinIndex : 0;

    public HeroBigHandler? GetCurHeroHandler() => GetHeroHandler(currentHeroIndex);

    public HeroBigHandler? GetHeroHandler(int index) =>
        empty() ? null : heroesTrans[(index % heroesTrans.Count + heroesTrans.Count) % heroesTrans.Count];

    public bool empty() => heroesTrans.Count == 0;

    public void clear()
    {
        heroesTrans.ForEach(static card => card.Object.Destroy());
        heroesTrans.Clear();
    }

    /// <summary>The hero in the middle isn't final yet, or nobody has heard of the choice.</summary>
    public bool IsSwipeing() => slideValue != fixedValue || isPressing || isFirstUpdate || SwipeHero || currentMostTopHero != currentHeroIndex;

    public bool IsSpriteLoaded() =>
        heroesTrans.Exists(static card => card.Object.Active) && heroesTrans.TrueForAll(static card => !card.Object.Active || card.isSpriteLoaded);

    public void ResetExtraOpacity()
    {
        heroesTrans.ForEach(static card => card.SetExtraOpacity(1));
        laidOut = default;
    }

    /// <summary>Spins behind the cover until the condition holds, then brings the hero in.</summary>
    public void SlideTo(int HeroID, Func<bool> condition)
    {
        if (Math.Abs(distanceToHero(HeroID, false)) <= RunUp || AniRolling is null)
            SetSlide(-RunUp);
        Lane.AddOrderedTask(SlideShow(HeroID, coSpinUntil(condition)));
    }

    /// <summary>Brings the hero in after some seconds behind the cover, or at once for 0.</summary>
    public void SlideTo(int HeroID, float showtime, bool isShowFullTime)
    {
        if (showtime == 0 || AniRolling is null)
        {
            Bring(HeroID, false);
            return;
        }
        if (!isShowFullTime && Math.Abs(distanceToHero(HeroID, false)) < RunUp)
            SetSlide(-RunUp);
        Lane.AddOrderedTask(SlideShow(HeroID, TweenForCoroutine.WaitAndDo(showtime, null)));
    }

    protected override void OnCreated() =>
        rootTrans = new SceneObject("Root", uiPanel.Object) { Layer = Object.Layer, LocalPosition = new Vector3(0, 0, 200) };

    // A panel gets its layer after it was made.
    protected override void OnStart() => cam = uiPanel.AnchorCamera;

    protected override void OnFrame()
    {
        if (empty())
            return;
        if (isLockHero)
            LetGo();
        else if (cam is not null)
            ReadInput();
        Move((float)Time.Delta);
    }

    protected override void OnLateFrame() => LayOut();

    protected override void OnDisabled()
    {
        LetGo();
        anyTouchOtherUI = isSlideTo = isSwipeDamping = isSwipeDamped = false;
    }

    private static SingleHero HeroOf(BaseHandler card) => ((HeroIconData_T)card.parameter!).Hero;

    private int IndexOf(int HeroID) => heroesTrans.FindIndex(card => HeroOf(card).ID == HeroID);

    private HeroBigHandler MakeCard(HeroIconData_T data)
    {
        var card = heroTemplate.Object.Copy(rootTrans).Get<HeroBigHandler>()!;
        card.Object.Name = $"Hero{data.Hero.ID:D2}";
        card.SetHero(data.Hero.ID, data.Hero.UseSkinIndex);
        card.SetData(data);
        card.SetClickCallback(OnCardClick);
        card.SetPressCallback(OnCardPress);
        // The card follows the finger, which lets go over it: taken as a drag, that is no click.
        UIEventListener.Get(card).onDrag = static (_, _) => { };
        card.Object.Active = false;
        return card;
    }

    /// <param name="abs">Forward round the ring, never back.</param>
    private int distanceToHero(int HeroID, bool abs)
    {
        if (IndexOf(HeroID) is not (>= 0 and var index))
            return 0;
        var distance = index - currentHeroIndex;
        return abs && distance < 0 ? distance + heroesTrans.Count : distance;
    }

    /// <summary>A hero who happens to pass the middle just now stays there.</summary>
    private void Bring(int HeroID, bool forward)
    {
        if (IndexOf(HeroID) == currentHeroIndex)
            fixedValue = GetFixedPos(slideValue);
        SetSlide(distanceToHero(HeroID, forward));
    }

    private IEnumerator SlideShow(int HeroID, IEnumerator wait)
    {
        Cover(true);
        yield return wait;
        Cover(false);
        Bring(HeroID, true);
    }

    private IEnumerator coSpinUntil(Func<bool> condition)
    {
        SetSlide(heroesTrans.Count);
        while (!condition())
            yield return null;
        yield return null;
    }

    private void Cover(bool isCovered)
    {
        uiPanel.Alpha = isCovered ? 0 : 1;
        AniRolling?.Object.Active = isCovered;
    }
}
