/*
 * Shows the switches for talking and listening and opens the voice channel to the first partner of
 * the match. StartVoice runs for each hero and hides both switches when there is no partner. The
 * switches hold no state of their own but copy VoiceSwitches.
 */
using System.Collections;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Social;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Heroes;

// Teammates can talk from here on, to the end of the battle.
public sealed partial class PanelHeroPrepare : ITalkSwitch
{
    public UISwitch btnTalk = null!;
    public UISwitch btnListen = null!;

    public void SetMicToggle() => btnTalk.SetToggle(VoiceSwitches.IsTalking);

    private void InitVoice()
    {
        UIEvent(btnTalk).onClick = OnTalk;
        UIEvent(btnListen).onClick = OnListen;
    }

    private void StartVoice()
    {
        var partner = ManagerMatch.Instance.GetMatchPartners().FirstOrDefault();
        btnTalk.Object.Active = btnListen.Object.Active = partner is not null;
        if (partner is null)
            return;
        VoxTalkEvent.InitVoxTalk(false);
        VoxTalkEvent.StartVoxTalk(partner.PlayerID);
        SetMicToggle();
        btnListen.SetToggle(VoiceSwitches.IsListening);
    }

    private void OnTalk(SceneObject btn) => CoroutineWorker.AddParalleledTask(VoiceSwitches.coSwitchTalk(this));

    private void OnListen(SceneObject btn) => CoroutineWorker.AddParalleledTask(coVoxTalkListen());

    private IEnumerator coVoxTalkListen()
    {
        yield return VoiceSwitches.coVoxTalkListen();
        // Read after the inner coroutine has ended, so the switch shows what came of the tap and
        // not what was asked for.
        btnListen.SetToggle(VoiceSwitches.IsListening);
    }
}
