using System.Collections;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Social;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

// The menu of the battle, and the ways out of it.
public sealed partial class PanelBattle : ITalkSwitch
{
    private const int Surrender = 0;
    private const int Talk = 8;
    private const int Listen = 9;

    public PYXLabel lbMenu = null!;
    public SceneObject btnView = null!;
    public SceneObject btnMenu = null!;
    public SceneObject tfMenuPage = null!;
    public SceneObject btnMenuClose = null!;

    /// <summary>Surrender, then the switches in the order of <see cref="IsOn"/>.</summary>
    public SceneObject[] btnMenuOption = [];
    public Grid gridbtnMenuOption = null!;
    public Label lbSurrender = null!;

    public Label lbGoal = null!;

    private bool SendSurrendering;

    // What the volumes were before they were switched off
    private float _pastVolumeBgm = 0.7f;
    private float _pastVolumeSfx = 0.7f;

    /// <summary>What wins the battle's stage, in a line.</summary>
    public static string Goal => BattleGlobal.Instance.CurStageData?.comment is [> 0 and var goal, ..]
        ? GameData.GetUIString(PanelUiDefine.PANEL_LOBBY_CENTER, goal)
        : "";

    public void SetMicToggle() => btnMenuOption[Talk].Get<UISwitch>()?.SetToggle(VoiceSwitches.IsTalking);

    private static bool IsOn(int option) => option switch
    {
        1 => GameGlobal.Instance.ShowBattleGrid,
        2 => ClientPrefs.VolumeBgm > 0,
        3 => ClientPrefs.VolumeSfx > 0,
        4 => GameGlobal.Instance.UseFastSkill,
        5 => GameGlobal.Instance.UseFastMove,
        6 => GameGlobal.Instance.AlwaysShowAttack,
        7 => GameGlobal.Instance.RecommendWeapon,
        Talk => VoiceSwitches.IsTalking,
        Listen => VoiceSwitches.IsListening,
        _ => false,
    };

    /// <summary>Voices are for those who have a teammate.</summary>
    private void UpdateMenuOption()
    {
        const int roomForTen = 190;
        const int roomForEight = 230;
        var hasPartner = ManagerMatch.Instance.GetMatchPartners().Any();
        btnMenuOption[Talk].Active = btnMenuOption[Listen].Active = hasPartner;
        gridbtnMenuOption.cellHeight = hasPartner ? roomForTen : roomForEight;
        gridbtnMenuOption.Enabled = false;
        gridbtnMenuOption.Enabled = true;
    }

    private void onMenu(SceneObject button)
    {
        if (!Battle.isGamePlaying || ManagerMatch.Instance.isTutorial)
            return;
        var surrender = btnMenuOption[Surrender];
        surrender.Active = !SceneBattle.isNotMainPlayer;
        var turns = (BattleGlobal.Instance.CurStageData?.surrenderable_turn ?? 0) - BattleGlobal.Instance.CurSubTurnNumber;
        lbSurrender.Object.Active = turns > 0;
        lbSurrender.Text = GetUIString(85, $"{turns}");
        SetClickable(surrender, turns < 1);
        for (var i = 1; i < btnMenuOption.Length; i++)
            btnMenuOption[i].Get<UISwitch>()?.SetToggle(IsOn(i));
        lbGoal.Text = Goal;
        tfMenuPage.Active = true;
    }

    private void onMenuClose(SceneObject? button) => tfMenuPage.Active = false;

    private static void SetClickable(SceneObject control, bool on)
    {
        if (control.Get<Collider>() is { } collider)
            collider.Enabled = on;
        if (control.Get<Button>() is { } button)
            button.Enabled = on;
    }

    private IEnumerator onMenuOption(SceneObject option)
    {
        var index = IndexOf(option);
        var isOn = false;
        if (option.Get<UISwitch>() is { } toggle)
        {
            isOn = !toggle.Value;
            toggle.SetToggle(isOn);
        }
        var game = GameGlobal.Instance;
        switch (index)
        {
            case Surrender:
                yield return coAskSurrender();
                yield break;
            case 1:
                game.ShowBattleGrid = !game.ShowBattleGrid;
                yield break;
            case 2:
                ClientPrefs.VolumeBgm = Switch(isOn, ClientPrefs.VolumeBgm, ref _pastVolumeBgm);
                ClientPrefs.ApplyAudioVolume();
                yield break;
            case 3:
                ClientPrefs.VolumeSfx = Switch(isOn, ClientPrefs.VolumeSfx, ref _pastVolumeSfx);
                ClientPrefs.ApplyAudioVolume();
                yield break;
            case 4:
                game.UseFastSkill = !game.UseFastSkill;
                break;
            case 5:
                game.UseFastMove = !game.UseFastMove;
                break;
            case 6:
                game.AlwaysShowAttack = !game.AlwaysShowAttack;
                _curPlayer?.MarkAttackRangeDirty();
                break;
            case 7:
                game.RecommendWeapon = !game.RecommendWeapon;
                break;
            case Talk:
                CoroutineWorker.AddParalleledTask(VoiceSwitches.coSwitchTalk(this));
                yield break;
            case Listen:
                CoroutineWorker.AddParalleledTask(VoiceSwitches.coVoxTalkListen());
                yield break;
        }
        MarkUIDirty();
    }

    private static float Switch(bool isOn, float volume, ref float past)
    {
        if (isOn)
            return past;
        past = volume;
        return 0;
    }

    private IEnumerator coAskSurrender()
    {
        const int question = 14;
        const int questionForNewcomers = 17;
        if (Battle.isGamePlaying && !SendSurrendering && !SceneBattle.isNotMainPlayer)
        {
            var isExperienced = FunctionStateManager.Instance.CheckFunctionTutorial(FunctionStateManager.FUNCTION_GUIDE_1V1_PC);
            var box = SceneGlobal.RequestMsgbox_YesNo(GetUIString(isExperienced ? question : questionForNewcomers));
            yield return box;
            if (box.ack != MsgboxAck.Yes)
                yield break;
            yield return coSendSurrender();
        }
        onMenuClose(null);
    }

    /// <summary>At the next moment at which players act, whoever they are.</summary>
    private IEnumerator coSendSurrender()
    {
        SendSurrendering = true;
        while (!Battle.CanSurrender())
            yield return null;
        Battle.SendSurrender(_curPlayer?.objID ?? 0);
        SendSurrendering = false;
    }

    /// <summary>Leaves a battle that is only watched.</summary>
    private IEnumerator coViewBack(SceneObject button)
    {
        if (ManagerReplay.Instance.ReplayMode)
            return coLeaveReplay();
        return ManagerMatch.Instance.isViewMode ? coLeaveWatched() : PyxCoroutine.Empty;
    }

    private static IEnumerator coLeaveReplay()
    {
        var wasRunning = BattleTime.IsRunning();
        BattleTime.Stop();
        var box = SceneGlobal.RequestMsgbox_YesNo(GameData.GetCommonString(57));
        yield return box;
        if (box.ack == MsgboxAck.Yes)
            GameGlobal.Instance.SwitchLobby();
        else if (wasRunning)
            BattleTime.Resume();
    }

    private static IEnumerator coLeaveWatched()
    {
        var box = SceneGlobal.RequestMsgbox_YesNo(GameData.GetCommonString(63));
        yield return box;
        if (box.ack != MsgboxAck.Yes)
            yield break;
        if (!ManagerMatch.Instance.isMapStateDone)
        {
            if (NetManager.Instance.IsBlocking)
            {
                Log.Error("Error : IsBlocking");
                yield break;
            }
            var leave = new CallBackSimpleCommand1(Protocol.CSIMP_CMD_BACK_LOBBY, 0);
            yield return leave;
            if (leave.response is null)
                yield break;
        }
        GameGlobal.Instance.SwitchLobby();
    }
}
