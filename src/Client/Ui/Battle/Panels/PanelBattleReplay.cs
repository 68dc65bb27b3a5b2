using System.Collections;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

/// <summary>What the viewer of a recorded battle can do: stop, go faster or slower, see it again, leave.</summary>
public sealed class PanelBattleReplay : PanelBase, IReplayControls
{
    private const float Hidden = -420;
    private const int AgainText = 56;
    private const int LeaveText = 57;

    /// <summary>How fast everything moves, how fast the battle's own clock goes, and the sprite that says so.</summary>
    private static readonly (float Engine, float Battle, string Sprite)[] speeds = [(1, 1, "log_x1"), (1.5f, 1.5f, "log_x2"), (0.5f, 1, "log_x12")];

    public SceneObject ReplayObject = null!;
    public SceneObject btnSwitch = null!;
    public UISwitch btnSpeedUp = null!;
    public UISwitch btnPause = null!;

    /// <summary>On while the replay stands still.</summary>
    public UISwitch btnPlay = null!;
    public SceneObject btnSlowPlay = null!;
    public Sprite spSpeed = null!;
    public SceneObject btnReplay = null!;
    public SceneObject btnClose = null!;

    private bool _isPay = true;
    private int _speedMode;

    private bool IsListShown => ReplayObject.LocalPosition.X == 0;

    public void ListSwitch(bool show)
    {
        LogSwitch(btnPlay);
        if (show == IsListShown)
            return;
        btnSwitch.Get<Sprite>()!.flip = show ? UIBasicSprite.Flip.Nothing : UIBasicSprite.Flip.Horizontally;
        ReplayObject.MoveLocalTo(0, show ? 0 : Hidden, 0.5f).SetEase(Ease.OutBack);
    }

    /// <summary>Lights the one of the list's two switches that was pressed.</summary>
    public void LogSwitch(UISwitch pressed)
    {
        btnSpeedUp.SetToggle(pressed == btnSpeedUp);
        btnPause.SetToggle(pressed == btnPause);
    }

    protected override void OnPanelAwake()
    {
        SetUIStringType(PanelUiDefine.PANEL_BATTLE_REPLAY);
        UIEvent(btnSwitch).onClick = _ => ListSwitch(!IsListShown);
        UIEvent(btnSpeedUp).onClick = _ => OnClickSpeedUp();
        UIEvent(btnPlay).onClick = _ => OnClickPlay();
        UIEvent(btnPause).onClick = _ => OnClickPause();
        UIEvent(btnSlowPlay).onClick = _ => OnClickPlaySpeed();
        UIEvent(btnReplay).runClick = _ => Ask(AgainText, GameGlobal.Instance.SwitchReplay);
        UIEvent(btnClose).runClick = _ => Ask(LeaveText, GameGlobal.Instance.SwitchLobby);
    }

    protected override void OnPanelStart()
    {
    }

    protected override void OnPanelEnable() => spSpeed.SpriteName = speeds[0].Sprite;

    protected override void OnPanelDisable() => CoroutineWorker.Clear();

    protected override void OnPanelDestroy()
    {
    }

    private void OnClickPlaySpeed()
    {
        _speedMode = (_speedMode + 1) % speeds.Length;
        if (BattleTime.IsRunning())
            Time.Scale = speeds[_speedMode].Engine;
        BattleTime.timeScale = speeds[_speedMode].Battle;
        spSpeed.SpriteName = speeds[_speedMode].Sprite;
    }

    private void OnClickPlay()
    {
        if (_isPay)
            Stop();
        else
            Resume();
        _isPay = !_isPay;
        btnPlay.SetToggle(!_isPay);
    }

    private void OnClickPause()
    {
        Stop();
        LogSwitch(btnPause);
    }

    private void OnClickSpeedUp()
    {
        Resume();
        LogSwitch(btnSpeedUp);
    }

    private static void Stop()
    {
        Time.Scale = 1;
        BattleTime.Stop();
    }

    private void Resume()
    {
        Time.Scale = speeds[_speedMode].Engine;
        BattleTime.Resume();
    }

    /// <summary>The battle waits for the answer.</summary>
    private static IEnumerator Ask(int text, Action go)
    {
        var isRunning = BattleTime.IsRunning();
        BattleTime.Stop();
        var box = SceneGlobal.RequestMsgbox_YesNo(GameData.GetCommonString(text));
        yield return box;
        if (box.ack == MsgboxAck.Yes)
            go();
        else if (isRunning)
            BattleTime.Resume();
    }
}
