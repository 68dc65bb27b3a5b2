using System.Collections;
using System.Numerics;
using Runemarch.Client.Framework;
using Runemarch.Engine;
using static Runemarch.Client.Data.FunctionStateManager;
using static Runemarch.Client.Ui.Lobby.SubSceneHome;

namespace Runemarch.Client.Ui.Lobby;

// The four modes at the left edge. The open one rises to the top of a banner, and the others leave.
public sealed partial class PanelLobby
{
    public const float MENU_BUTTON_SPACING = 130;
    public const float MENU_BUTTON_HOME_POSE_X = -380;
    public const float MENU_BUTTON_SHOW_POSE_X = -345;
    public const float MENU_BUTTON_HIDE_POSE_X = -650;
    public const float LB_BTN_Y_DEFAULT = -46;

    private const float FirstY = 30;
    private const float IconTime = 0.35f;

    private static readonly float[] labelRests = [LB_BTN_Y_DEFAULT, -22, -31, -22];

    private static readonly Layout friendLayout = new(MenuButtonType.DEFAULT, Mode.None, [Away(Line(0), 0.35f), Away(Line(1), 0.45f), Away(Line(2), 0.55f), Away(Line(3), 0.55f)]);
    private static readonly Layout homeLayout = new(MenuButtonType.DEFAULT, Mode.None, [Away(Line(0), 0.35f), AtHome(0, 0.45f), AtHome(1, 0.55f), AtHome(2, 0.55f)]);
    private static readonly Layout pvpLayout = new(MenuButtonType.PVP, Mode.Pvp, [OnTop(160, 0.45f), Away(Line(1), 0.35f), Away(Line(2), 0.35f), Away(Line(3), 0.35f)]);
    private static readonly Layout stageLayout = new(MenuButtonType.PVP, Mode.Stages, [Away(Line(0), 0.35f), OnTop(130, 0.45f), Away(Line(2), 0.35f), Away(Line(3), 0.35f)]);
    private static readonly Layout questLayout = new(MenuButtonType.QUESTS, Mode.Quests, [Away(Line(0), 0.45f), Away(-110, 0.35f), OnTop(60, 0.35f), Away(-250, 0.35f)]);
    private static readonly Layout pvpEventLayout = new(MenuButtonType.PVPEVENT, Mode.PvpEvents, [Away(Line(0), 0.45f), Away(-110, 0.35f), Away(-250, 0.35f), OnTop(130, 0.35f)]);

    public SceneObject btnMenuPvp = null!;
    public SceneObject btnMenuStage = null!;
    public SceneObject btnMenuEvent = null!;
    public SceneObject btnMenuPvpEvent = null!;
    public Sprite spriteMenuPvp = null!;
    public Sprite spriteMenuStage = null!;
    public Sprite spriteMenuEvent = null!;
    public Sprite spriteMenuPvpEvent = null!;
    public Label lbMenuPvp = null!;
    public Label lbMenuStage = null!;
    public Label lbMenuEvent = null!;
    public Label lbMenuPvpEvent = null!;
    public SceneObject spriteMenu = null!;
    public SceneObject btnBattleExit = null!;

    /// <summary>Takes every touch while the menu changes.</summary>
    public SceneObject coBlockBtn = null!;

    private MenuButtonType recentMenuBtnType;
    private Layout? shownLayout;

    /// <summary>A redraw has come while the menu was changing.</summary>
    private bool isMenuBehind;

    public enum MenuButtonType
    {
        NONE,
        DEFAULT,
        PVP,
        PVE,
        QUESTS,
        PVPEVENT,
    }

    private enum Mode
    {
        None = -1,
        Pvp,
        Stages,
        Quests,
        PvpEvents,
    }

    private static Layout? WantedLayout =>
        isFriendMode() ? friendLayout
        : isHome() ? homeLayout
        : isPvpMode() ? pvpLayout
        : isPveMode() ? stageLayout
        : isSystemMode() ? questLayout
        : isPvpEventMode() ? pvpEventLayout
        : null;

    /// <summary>In the order of <see cref="Mode"/>.</summary>
    private (SceneObject Button, Sprite Icon, Label Name)[] ModeButtons =>
    [
        (btnMenuPvp, spriteMenuPvp, lbMenuPvp),
        (btnMenuStage, spriteMenuStage, lbMenuStage),
        (btnMenuEvent, spriteMenuEvent, lbMenuEvent),
        (btnMenuPvpEvent, spriteMenuPvpEvent, lbMenuPvpEvent),
    ];

    private static float Line(int number) => FirstY - MENU_BUTTON_SPACING * number;

    private static Stand Away(float y, float seconds) => new(MENU_BUTTON_HIDE_POSE_X, y, seconds);

    private static Stand AtHome(int line, float seconds) => new(MENU_BUTTON_HOME_POSE_X, Line(line), seconds);

    private static Stand OnTop(float y, float seconds) => new(MENU_BUTTON_SHOW_POSE_X, y, seconds);

    private void BindMenu()
    {
        OnClick(btnMenuPvp, OnPvPMode);
        OnClick(btnHeroPvp, OnPvPMode);
        OnClick(btnMenuStage, () => Toggle(LobbyType.Adventure, FUNCTION_TYPE_ADVENTURE));
        OnClick(btnMenuPvpEvent, () => Toggle(LobbyType.PvpEvent, FUNCTION_TYPE_CHALLENGE));
        OnClick(btnMenuEvent, OnEvent);
        OnClick(btnBattleExit, () => TurnTo(LobbyType.Home));
        BindRows();
    }

    /// <summary>From home to the page, from any other page home. True for the way there.</summary>
    private bool Toggle(LobbyType page, int gate = FUNCTION_TYPE_NONE)
    {
        if (coBlockBtn.Active || (gate != FUNCTION_TYPE_NONE && !LobbyWays.Passes(gate)))
            return false;
        SetLobbyShowType(isHome() ? page : LobbyType.Home);
        return !isHome();
    }

    private void OnPvPMode()
    {
        if (Toggle(LobbyType.Match, FUNCTION_TYPE_PVP))
            HideHeroButtons();
    }

    private void OnEvent()
    {
        if (!Toggle(LobbyType.System))
            return;
        HideHeroButtons();
        UpdateMissionList = PanelFrame.isHideRope = true;
    }

    /// <summary>To a page, with the hero free to be changed.</summary>
    private void TurnTo(LobbyType page)
    {
        ResetTutorial();
        SetLobbyShowType(page);
        MarkUIDirty();
    }

    private void UpdateMenu()
    {
        isMenuBehind = coBlockBtn.Active;
        if (!isMenuBehind)
            CoroutineWorker.AddOrderedTask(coUpdateMenu());
    }

    /// <summary>The panel is deaf while its buttons change places. A mere redraw leaves them where they are, and costs no click.</summary>
    private IEnumerator coUpdateMenu()
    {
        var layout = WantedLayout;
        var (type, moves) = (layout?.Type ?? MenuButtonType.NONE, layout != shownLayout);
        coBlockBtn.Active = type != recentMenuBtnType;
        (recentMenuBtnType, shownLayout) = (type, layout);
        if (layout is not null)
        {
            LayOut(layout);
            if (moves)
                yield return new PyxWaitForSeconds(layout.Open == Mode.None ? 0.55f : 0.5f);
        }
        coBlockBtn.Active = false;
        if (isMenuBehind)
            UpdateMenu();
    }

    private void LayOut(Layout layout)
    {
        var buttons = ModeButtons;
        for (var i = 0; i < buttons.Length; i++)
        {
            buttons[i].Button.Glide(layout.Stands[i].X, layout.Stands[i].Y, layout.Stands[i].Seconds);
            if (layout != friendLayout)
                Dress(buttons[i].Icon.Object, buttons[i].Name.Object, (Mode)i, layout.Open);
        }
        btnConfig.Active = layout.Open == Mode.None;
        btnFriend?.Active = layout == homeLayout;
        if (layout.Open == Mode.None)
            RollBannerUp(layout == homeLayout);
        else
            LetBannerDown(layout.Open == Mode.Pvp ? 0.6f : 0.75f);
        UpdatePvpMenu(layout.Open == Mode.Pvp);
        UpdateStageMenu(layout.Open == Mode.Stages);
        UpdateEventMenu(layout.Open == Mode.Quests);
        UpdatePvpEventMenu(layout.Open == Mode.PvpEvents);
        if (layout == homeLayout)
            ClearIndicator();
    }

    /// <summary>The open mode has its name beside its picture, the others below it.</summary>
    private static void Dress(SceneObject icon, SceneObject name, Mode mode, Mode open)
    {
        if (mode == open)
        {
            icon.Glide(-30, -30, IconTime);
            name.Glide(45, -40, IconTime);
        }
        else if (open == Mode.None)
        {
            icon.Glide(0, 0, IconTime);
            name.Glide(0, labelRests[(int)mode], IconTime);
        }
        else
        {
            icon.Put(0, 0);
            name.Put(0, labelRests[(int)mode]);
        }
    }

    private void RollBannerUp(bool isHomePage)
    {
        spriteMenu.Grow(new Vector3(1, 0, 1), 0.2f).SetEase(Ease.InSine);
        btnBattleExit.Grow(Vector3.UnitZ, 0.2f).OnComplete(() => btnBattleExit.Active = false);
        btnBattleExit.Active &= isHomePage;
    }

    private void LetBannerDown(float length)
    {
        spriteMenu.Grow(new Vector3(1, length, 1), 0.5f).SetEase(Ease.OutSine);
        btnBattleExit.Active = true;
        btnBattleExit.Grow(new Vector3(0.8f, 0.8f, 1), 0.5f).SetEase(Ease.OutBack).SetDelay(0.4f);
    }

    private void PutMenuAway()
    {
        spriteMenu.Size(new Vector3(1, 0, 1));
        btnBattleExit.Size(Vector3.UnitZ);
        foreach (var (button, _, _) in ModeButtons)
            button.Put(MENU_BUTTON_HIDE_POSE_X, button.LocalPosition.Y);
    }

    private readonly record struct Stand(float X, float Y, float Seconds);

    private sealed record Layout(MenuButtonType Type, Mode Open, Stand[] Stands);
}
