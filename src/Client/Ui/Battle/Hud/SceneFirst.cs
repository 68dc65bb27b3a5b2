using System.Numerics;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

/// <summary>The first screen: a hero, a stage, how strong the computer is, and off to the battle.</summary>
public sealed class SceneFirst : SceneBase
{
    private const int StartText = 6;
    private const int StrengthTexts = 202;
    private const int RoleTexts = 205;
    private const int FirstGround = 900;
    private const float NamingPause = 1;

    public Hero2DHandler ownHero = null!;
    public Hero2DHandler enemyHero = null!;
    public HeroHandler[] heroes = [];
    public SceneObject[] heroMarks = [];
    public SceneObject btnStageBefore = null!;
    public SceneObject btnStageNext = null!;
    public Label lbHero = null!;
    public Label lbStage = null!;
    public UISwitch[] strengths = [];
    public SceneObject btnStart = null!;

    /// <summary>Stages of one place, the easy one first.</summary>
    private readonly List<StageGameData[]> places = [];
    private readonly List<SkinGameData> skins = [];
    private int hero;
    private int place;
    private int strength;
    private readonly PYXTimeCost naming = new();

    private StageGameData Stage => places[place][strength];

    protected override void OnSceneAwake()
    {
        places.AddRange(StageDataPacket.Instance.DataList
            .Where(static row => row.group >= FirstGround)
            .GroupBy(static row => row.group)
            .Select(static group => group.OrderBy(static row => row.sortid).ToArray())
            .Where(group => group.Length == strengths.Length && group.All(row => row.name == group[0].name)));
        foreach (var row in HeroDataPacket.Instance.DataList.OrderBy(static row => row.Sort))
        {
            if (skins.Count < heroes.Length && SkinDataPacket.Instance.GetHeroSkin(row.id, 0) is { } skin)
                skins.Add(skin);
        }
        hero = Math.Clamp(ClientPrefs.GetBattleChoice(nameof(hero)), 0, skins.Count - 1);
        place = Math.Clamp(ClientPrefs.GetBattleChoice(nameof(place)), 0, places.Count - 1);
        strength = Math.Clamp(ClientPrefs.GetBattleChoice(nameof(strength)), 0, strengths.Length - 1);
    }

    protected override void OnSceneStart()
    {
        for (var i = 0; i < heroes.Length; i++)
        {
            heroes[i].Object.Active = i < skins.Count;
            if (i >= skins.Count)
                continue;
            heroes[i].SetHero(skins[i].HeroID);
            OnClick(heroes[i].Object, i, index => hero = index);
        }
        for (var i = 0; i < strengths.Length; i++)
        {
            PanelBase.SetButtonText(strengths[i].Object, GameData.GetUIString(PanelUiDefine.PANEL_LOBBY_CENTER, StrengthTexts + i));
            OnClick(strengths[i].Object, i, index => strength = index);
        }
        OnClick(btnStageBefore, -1, Turn);
        OnClick(btnStageNext, 1, Turn);
        PanelBase.SetButtonText(btnStart, GameData.GetUIString(PanelUiDefine.PANEL_LOBBY_CENTER, StartText));
        UIEventListener.Get(btnStart).onClick += _ => Begin();
        Redraw();
    }

    protected override void OnSceneUpdate() => Enter();

    protected override void OnSceneEnabled() => Progress = 1;

    protected override void OnSceneDisabled()
    {
    }

    protected override void OnSceneDestroy()
    {
    }

    private void OnClick(SceneObject button, int value, Action<int> choose) => UIEventListener.Get(button).onClick += _ =>
    {
        choose(value);
        Redraw();
    };

    private void Turn(int way) => place = (place + way + places.Count) % places.Count;

    private void Redraw()
    {
        for (var i = 0; i < heroMarks.Length; i++)
            heroMarks[i].Active = i == hero;
        for (var i = 0; i < strengths.Length; i++)
            strengths[i].SetToggle(i == strength);
        lbHero.Text = RoleOf(skins[hero]);
        lbStage.Text = Stage.name;
        ownHero.SetHero(skins[hero].MonsterID, false, skins[hero].SkinName);
        if (SkinDataPacket.Instance.GetData(Stage.showboss[0]) is { } boss)
            enemyHero.SetHero(boss.MonsterID, true, boss.SkinName);
    }

    /// <summary>How the hero wants to be played. Its type names the role in one of the lowest four bits.</summary>
    private static string RoleOf(SkinGameData skin)
    {
        var type = HeroDataPacket.Instance.GetData(skin.HeroID)?.HeroType ?? 1;
        return GameData.GetUIString(PanelUiDefine.PANEL_LOBBY_CENTER, RoleTexts + BitOperations.TrailingZeroCount(type));
    }

    /// <summary>Asks the server for the stage. The battle follows by itself; a refusal is said in a box.</summary>
    private void Begin()
    {
        if (SceneGlobal.LoginState != eLoginState.Map_Ok || !CoroutineWorker.isDone)
            return;
        ClientPrefs.SetBattleChoice(nameof(hero), hero);
        ClientPrefs.SetBattleChoice(nameof(place), place);
        ClientPrefs.SetBattleChoice(nameof(strength), strength);
        CoroutineWorker.AddOrderedTask(StageManager.Instance.coRequestEnterStage(
                Stage.id, [skins[hero].HeroID, 0], [skins[hero].IndexInHero, 0], ManagerMatch.FIGHT_1V1_AI, false));
    }

    /// <summary>A player who comes for the first time gets a name, another one if it is taken; whoever has one is let in.</summary>
    private void Enter()
    {
        if (SceneGlobal.LoginState != eLoginState.Scene)
            return;
        if (!PlayerGlobal.Instance.isNewPlayer())
        {
            SceneGlobal.LoginState = eLoginState.Scene_Ok;
        }
        else if (naming.IsTimeUp())
        {
            NetSenderGlobal.Instance.SendCreateChar($"Marcher{World.Current.Chance.Range(1000, 1_000_000)}");
            naming.Start(NamingPause);
        }
    }
}
