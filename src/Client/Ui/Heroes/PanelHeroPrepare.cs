/*
 * Runs the preparation of one hero after another and sends each one's choice to the battle.
 * OnSetActive takes the hero's data and resets the choice, then BeginHero starts the countdown,
 * called from OnPanelEnable on opening or from OnSetActive when the panel is already open. Taps
 * change fields and call MarkUIDirty, and OnPanelDirty redraws the open page from them. The start
 * button, the end of the countdown and the tutorial all lead to SetPlayerHero, which sends once
 * for each hero.
 */
using System.Collections;
using System.Globalization;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Battle;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Client.Ui.Tutorial;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Heroes;

/// <summary>
/// Before a battle the player chooses what each hero takes along: a page of weapons, a page of runes and two skills. The battle
/// begins when that is said; in a match it says itself after half a minute.
/// </summary>
public sealed partial class PanelHeroPrepare : PanelAnimate, IHeroPreparation
{
    /// <summary>
    /// Value minus 1 is the index into btnPageCmd and pages, so the order of the values and of both
    /// arrays must agree. None has no page and must not be shown.
    /// </summary>
    public enum ePvpEqMode
    {
        None = 0,
        borrow = 1,
        Weapon = 2,
        Rune = 3,
        Skill = 4,
    }

    public const string PanelName = "Panel_hero_prepare";

    private const string TutorialPanel = "Panel_tutorial";
    /// <summary>
    /// In seconds.
    /// </summary>
    private const int MAX_SELECT_TIME = 30;
    private const int FirstText = 24;
    private const int SecondText = 25;
    private const int TitleText = 208;
    private const int PrepareTutorial = FunctionStateManager.TUTORIAL_DEFINE_HERO_PREPARE;

    /// <summary>
    /// Sent in test mode in place of the hero's own page.
    /// </summary>
    private static readonly int[] testWeapons = [101, 102, 103, 104, 105, 106, 107, 111, 112];
    private static readonly Color firstColor = new(0.95f, 0.85f, 0);
    private static readonly Color secondColor = new(0.4f, 0.4f, 0.4f);

    public SceneObject btnBack = null!;
    public SceneObject Btn_start = null!;
    public SceneObject WaitOtherPlayer = null!;

    /// <summary>The buttons of the pages, and the pages: borrowed weapon, weapons, runes, skills.</summary>
    public SceneObject[] btnPageCmd = [];
    public SceneObject[] pages = [];
    public Grid gridBtn = null!;
    public SceneObject selectIndicator = null!;
    public SceneObject pageMover = null!;

    public SceneObject thisPanel = null!;
    public UiPanel uiPanel = null!;
    public PYXUIPlaysound sePanel = null!;
    public SceneObject transAnchorTop = null!;
    public SceneObject transAnchorBtm = null!;

    public SceneObject BtnPopInfo = null!;
    public SceneObject BtnClosePop = null!;
    public SceneObject InfoPage = null!;
    public TutorialHandler[] btnTUT = [];

    /// <summary>What wins the battle.</summary>
    public Label lbGoal = null!;

    /// <summary>Who begins, and how long the others wait: the battle's own display lies under this panel.</summary>
    public Label lbOrder = null!;
    public Label lbTime = null!;

    private readonly Curve curvePanelIn = Curve.Line(0, 0, 1, 1);

    private ePvpEqMode _pvpEqMode = ePvpEqMode.borrow;
    /// <summary>
    /// Null while nothing is being prepared; SetPlayerHero and UpdateHeroInfo then do nothing.
    /// </summary>
    private PanelHeroEqParm? _pvpParm;
    /// <summary>
    /// Null when the player has no record of the hero; the pages are then empty and the hero still
    /// goes into battle.
    /// </summary>
    private SingleHero? _curHeroInfo;
    private int _selectWeaponPageIndex;
    private int _selectRunePageIndex;
    /// <summary>
    /// Set when the hero is sent and cleared by InitPanelData for the next one.
    /// </summary>
    private bool _isSendHero;
    /// <summary>
    /// The place a skill is being dragged from, or -1 when it comes from the list or nothing is
    /// dragged.
    /// </summary>
    private int draggingSlot = -1;

    /// <summary>Counts the heroes that were prepared here: the countdown of the one before ends.</summary>
    private int hero;

    /// <summary>
    /// Null while the battle's panel isn't there, hence the null check at each use.
    /// </summary>
    private static PanelBattle? Hud => PanelManager.Instance.GetPanel<PanelBattle>(PanelBattle.PanelName);

    /// <summary>In a match one weapon may be borrowed.</summary>
    private static bool CanBorrow => ManagerMatch.Instance is { isPVPMode: true } match && !match.isChallengeMode();

    public void ShowWaitOtherPlayers() => WaitOtherPlayer.Active = true;

    /// <summary>Sends the hero off with what is chosen, once.</summary>
    public void SetPlayerHero()
    {
        // A tap on the start button may come before the countdown runs out; the second call ends
        // here.
        if (_isSendHero || _pvpParm is not { } parm)
            return;
        var (skills, weapons, runes) = GameGlobal.Instance.TestMode ? TestChoice(parm) : Choice();
        SceneBattle.Instance.SendHeroInfo(parm.objID, skills, weapons, runes);
        _isSendHero = true;
        Hud?.SetTimeLabelActive(true);
        ShowTime("");
    }

    public override void onPanelTutorial(int[] parm)
    {
        // A first number of 1 to 3 opens weapons, runes or skills, without the check that
        // OnPageCmd makes; 4 sends the hero. Anything else, also an empty array, is ignored.
        switch (parm)
        {
            case [>= 1 and <= 3, ..]:
                ShowPage((ePvpEqMode)(parm[0] + 1));
                break;
            case [4, ..]:
                SetPlayerHero();
                break;
        }
    }

    protected override void OnPanelAwake()
    {
        InitEventListener();
        InitVoice();
    }

    protected override void OnPanelStart()
    {
    }

    protected override void OnSetActive(bool active, object? value)
    {
        // Calls without a hero's data change nothing here.
        if (value is not PanelHeroEqParm parm)
            return;
        BtnPopInfo.Active = ManagerMatch.Instance.isSinglePlayer;
        lbGoal.Text = PanelBattle.Goal is { Length: > 0 } goal ? goal : GameData.GetUIString(PanelUiDefine.PANEL_HERO_EQUIP, TitleText);
        _pvpParm = parm;
        // The page of borrowed weapons is hidden where CanBorrow is false, so the weapons come
        // first there.
        _pvpEqMode = CanBorrow ? ePvpEqMode.borrow : ePvpEqMode.Weapon;
        _curHeroInfo = ManagerHero.Instance.GetItem(parm.heroID);
        if (_curHeroInfo is null)
            Log.Error("HERO({0}) is NULL !", parm.heroID);
        StartVoice();
        // Needs _pvpParm, and sets both page indices to 0, so the pages the hero used last are
        // read after it.
        InitPanelData();
        _selectRunePageIndex = _curHeroInfo?.UseRunePage ?? 0;
        _selectWeaponPageIndex = _curHeroInfo?.UseWeaponPage ?? 0;
        MarkUIDirty();
        // The next hero comes onto the panel that is still open.
        if (active && IsActive)
            BeginHero();
    }

    protected override void OnPanelEnable()
    {
        PanelIn(thisPanel, curvePanelIn, Btn_start, true);
        sePanel.Play();
        SetupAnchors();
        // Taken back in OnPanelDisable; otherwise a closed panel would go on answering.
        Object.Host!.Screen.Changed += OnScreenChanged;
        Hud?.SetHeroPrepareBlack(true);
        btnPageCmd[0].Active = pages[0].Active = CanBorrow;
        gridBtn.Reposition();
        // Reposition moves the buttons, so the button's place is read after a short wait and not
        // at once.
        CoroutineWorker.AddParalleledTask(Fx.TweenForCoroutine.WaitAndDo(0.01f, () =>
            selectIndicator.Position = btnPageCmd[CanBorrow ? 0 : 1].Position));
        InfoPage.Active = false;
        CoroutineWorker.AddParalleledTask(coCheckTutorial());
        BeginHero();
    }

    protected override void OnPanelDisable()
    {
        Object.Host!.Screen.Changed -= OnScreenChanged;
        Hud?.SetHeroPrepareBlack(false);
        Hud?.SetTimeLabel("");
        // The battle begins: no card may hide it.
        PanelManager.Instance.SetPanelActive(ShowSkillParam.PanelName, false);
        PanelManager.Instance.SetPanelActive(ShowWeaponPram.PanelName, false);
        // Ends what the panel still has running, such as the countdown, which could otherwise send
        // a hero after closing.
        CoroutineWorker.Clear();
        _pvpParm = null;
    }

    protected override void OnPanelDestroy()
    {
    }

    protected override void OnPanelDirty()
    {
        LayOutPages();
        UpdateHeroInfo();
        // Just the open page is drawn. The others may be out of date until ShowPage opens them,
        // which asks for a redraw.
        switch (_pvpEqMode)
        {
            case ePvpEqMode.borrow:
                UpdateBorrowPage();
                break;
            case ePvpEqMode.Weapon:
                UpdateWeaponPage();
                break;
            case ePvpEqMode.Rune:
                UpdateRunePage();
                break;
            case ePvpEqMode.Skill:
                UpdateSommonSkill();
                pageSummon.Show(_skillShowList);
                break;
        }
    }

    private void InitEventListener()
    {
        // Goes through Bind because its parameter gives each button its own number; a lambda
        // written in this loop would share one i, which stands at the array's length afterwards.
        for (var i = 0; i < btnPageCmd.Length; i++)
            Bind(btnPageCmd[i], i, OnPageCmd);
        UIEvent(Btn_start).onClick = _ => SetPlayerHero();
        UIEvent(BtnPopInfo).onClick = _ => InfoPage.Active = true;
        UIEvent(BtnClosePop).onClick = _ => InfoPage.Active = false;
        foreach (var entry in btnTUT)
            UIEvent(entry.btnReplay).onClick = _ => OnReplayTutorial(entry);
        BindBorrowPage();
        BindPages();
        BindSkills();
    }

    private void Bind(SceneObject button, int value, Action<int> act) => UIEvent(button).onClick = _ => act(value);

    private void InitPanelData()
    {
        ListSkills();
        _selectWeaponPageIndex = _selectRunePageIndex = 0;
        _isSendHero = false;
        WaitOtherPlayer.Active = false;
        InitBorrowPage(_pvpParm!.heroID);
    }

    private void BeginHero()
    {
        WaitOtherPlayer.Active = false;
        HeroFacts.ShowNumbers(pageRune.Label_Hero_Num, HeroFacts.UnitOf(HeroFacts.SkinInUse(_curHeroInfo)));
        // The new number ends the countdown before it: when hero goes from 1 to 2, the loop with
        // turn 1 stops at its next check.
        CoroutineWorker.AddParalleledTask(coUpdateTime(++hero));
    }

    private void OnPageCmd(int index)
    {
        // Three pages have to be unlocked first. The weapons, index 1, give 0 and open without a
        // check.
        var feature = index switch
        {
            0 => FunctionStateManager.FUNCTION_TYPE_RENT_WEAPON,
            2 => FunctionStateManager.FUNCTION_TYPE_RUNE_1,
            3 => FunctionStateManager.FUNCTION_TYPE_SUMMER_SKILL,
            _ => 0,
        };
        if (feature == 0 || LobbyWays.Passes(feature))
            ShowPage((ePvpEqMode)(index + 1));
    }

    private void ShowPage(ePvpEqMode page)
    {
        _pvpEqMode = page;
        // A drag that was not finished must not lead to a swap on the page opened next.
        draggingSlot = -1;
        MarkUIDirty();
    }

    private void OnReplayTutorial(TutorialHandler entry)
    {
        InfoPage.Active = false;
        MarkUIDirty();
        _ = CoroutineWorker / entry.coReplayTutorial();
    }

    /// <summary>The pages stand side by side, wide enough that no neighbour is seen; the strip brings the chosen one.</summary>
    private void LayOutPages()
    {
        const float narrowest = 770;
        var screen = Object.Host!.Screen;
        // On a screen of 720 by 1280 with an active height of 1280 and a scale of 1 the view is
        // 720 wide, so 770 is taken. On a square screen it is 1280. The cast keeps the division
        // from being done in whole numbers.
        var width = Math.Max(narrowest / thisPanel.LocalScale.X, (float)screen.Width / screen.Height * (uiPanel.Root?.ActiveHeight ?? 1280));
        var shown = 0;
        foreach (var page in pages)
        {
            // Hidden pages are not counted, so the strip has no gap where the borrowed weapons are
            // missing.
            if (page.Active)
                page.LocalPosition = page.LocalPosition with { X = width * shown++ };
        }
        var button = btnPageCmd[(int)_pvpEqMode - 1];
        selectIndicator.MoveLocalTo(0, button.LocalPosition.X, 0.25f).SetEase(Ease.OutCubic);
        // Counts as the loop above does: the runes, value 3, stand at place 2 with the borrowed
        // weapons shown and at place 1 without them.
        var place = (int)_pvpEqMode - (btnPageCmd[0].Active ? 1 : 2);
        pageMover.MoveLocalTo(0, -width * place, 0.1f).SetEase(Ease.Linear);
    }

    private void OnScreenChanged()
    {
        SetupAnchors();
        // The width of the pages depends on the screen, so they have to be laid out again.
        MarkUIDirty();
    }

    private void SetupAnchors() => ScreenEnds.Place(transAnchorTop, transAnchorBtm);

    private (int[] Skills, IReadOnlyList<int> Weapons, IReadOnlyList<int> Runes) Choice()
    {
        // A battle waits for each hero: one without a record goes with nothing.
        if (_curHeroInfo is not { } own)
            return ([], [], []);
        // What was broken since the page was filled stays at home, also when nobody has looked at it.
        own.CheckEquipped();
        // Saved with the hero, so that OnSetActive opens the same pages next time.
        own.UseWeaponPage = _selectWeaponPageIndex;
        own.UseRunePage = _selectRunePageIndex;
        own.Save();
        // An empty place is sent as 0, so the array has two entries for each hero with a record.
        return ([own.GetSummonSkill(0), own.GetSummonSkill(1)],
            own.GetWeaponPage(_selectWeaponPageIndex)?.EquipList ?? [],
            own.GetRunePage(_selectRunePageIndex)?.equipRuneID ?? []);
    }

    private static (int[] Skills, IReadOnlyList<int> Weapons, IReadOnlyList<int> Runes) TestChoice(PanelHeroEqParm parm)
    {
        ManagerMatch.Instance.PlayerHeroSetting.Remove(parm.objID);
        return ([.. GameGlobal.Instance.TestSummonSkill], testWeapons, []);
    }

    private IEnumerator coUpdateTime(int turn)
    {
        // Without a player of its own in the match there is no countdown, and the hero goes when
        // SetPlayerHero is called otherwise.
        if (ManagerMatch.Instance.Self is not { } self)
            yield break;
        var isMyFirst = self.TeamID == 1;
        var text = GameData.GetUIString(PanelUiDefine.PANEL_BATTLE, isMyFirst ? FirstText : SecondText);
        Hud?.SetEndTurnLabel(text, isMyFirst ? firstColor : secondColor);
        Hud?.prepareTimeBlockShow(isMyFirst);
        lbOrder.Text = text;
        lbTime.Object.Active = !ManagerMatch.Instance.isSinglePlayer;
        // Alone the player has no time limit, so the coroutine ends before the clock starts.
        if (ManagerMatch.Instance.isSinglePlayer)
        {
            Hud?.SetTimeLabelActive(false);
            yield break;
        }
        var left = new PYXTimeCost();
        left.Start(MAX_SELECT_TIME);
        while (turn == hero)
        {
            ShowTime(left.GetLifeSeconds().ToString("F1", CultureInfo.InvariantCulture));
            if (left.IsTimeUp())
            {
                // Sends what is chosen at this moment; if the hero has already gone, the call does
                // nothing.
                SetPlayerHero();
                yield break;
            }
            // One step of the single decimal that is shown.
            yield return new PyxWaitForSeconds(0.1f);
        }
    }

    private void ShowTime(string text)
    {
        Hud?.SetTimeLabel(text);
        lbTime.Text = text;
    }

    private IEnumerator coCheckTutorial()
    {
        yield return new PyxWaitForSeconds(0.5f);
        // Waits half a second after opening. The two introductions have separate conditions, and
        // PlayOnce decides for each whether it still has to be played.
        if (ManagerMatch.Instance.isSinglePlayer && !GameGlobal.Instance.TestMode)
            PlayOnce(FunctionStateManager.TUTORIAL_TYPE_HERO_PREPARE, PrepareTutorial);
        if (CanBorrow && FunctionStateManager.Instance.CheckFunctionState(FunctionStateManager.FUNCTION_TYPE_RENT_WEAPON))
            PlayOnce(FunctionStateManager.TUTORIAL_TYPE_FRIEND_WEAPON, FunctionStateManager.TUTORIAL_DEFINE_FRIEND_WEAPON);
    }

    private void PlayOnce(int seen, int tutorial)
    {
        // Also true when the tutorial panel isn't there. Nothing is marked as seen then, so the
        // tutorial gets another chance the next time the panel opens.
        if (FunctionStateManager.Instance.CheckUITutorial(seen) || PanelManager.Instance.GetPanel<ITutorialPlayer>(TutorialPanel) is not { isTutorial: false })
            return;
        PlayTutorial(tutorial);
        FunctionStateManager.Instance.SetUITutorial(seen);
    }
}
