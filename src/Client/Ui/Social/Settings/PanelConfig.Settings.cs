using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Platform;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;
using static Runemarch.Client.Platform.PYXNotificationMgr;

namespace Runemarch.Client.Ui.Social;

// Sound, pictures, notifications, invitations, and the language.
public sealed partial class PanelConfig
{
    private const int ChangeLanguageText = 41;

    /// <summary>What must be open for each kind of invitation; its bit is its place here.</summary>
    private static readonly int[] inviteFeatures =
    [
        FunctionStateManager.FUNCTION_TYPE_FREE_2,
        FunctionStateManager.FUNCTION_TYPE_LEGEND_2,
        FunctionStateManager.FUNCTION_TYPE_FREE_2,
        FunctionStateManager.FUNCTION_TYPE_LEGEND_STAGE,
        FunctionStateManager.FUNCTION_TYPE_FREE_4,
        FunctionStateManager.FUNCTION_TYPE_LEGEND_4,
    ];

    public Slider sliderMusic = null!;
    public Slider sliderSe = null!;
    public Slider _sliderQuality = null!;
    public PYXUIPlaysound seTest = null!;
    public UISwitch btnMusic = null!;
    public UISwitch btnSe = null!;
    public UISwitch[] btnInvite = [];
    public SceneObject groupPush = null!;
    public UISwitch btnTreasureBox = null!;
    public UISwitch btnEnergy = null!;

    /// <summary>One for each language mode.</summary>
    public UISwitch[] btnLangs = [];
    public Grid gridLangs = null!;

    private static PYXNotificationMgr Notifications => PYXNotificationMgr.Instance;

    private static int BestQuality => ClientPrefs.ScreenQualityNames.Length - 1;

    private void InitSettings()
    {
        _sliderQuality.NumberOfSteps = ClientPrefs.ScreenQualityNames.Length;
        _sliderQuality.Value = (float)ClientPrefs.ScreenQuality / BestQuality;
        (sliderMusic.Value, sliderSe.Value) = (ClientPrefs.VolumeBgm, ClientPrefs.VolumeSfx);
        sliderMusic.onChange = onMusicChanged;
        sliderSe.onChange = onSoundChanged;
        _sliderQuality.onChange = () => ClientPrefs.ScreenQuality = (int)MathF.Round(_sliderQuality.Value * BestQuality);
        UIEvent(btnMusic).onClick = _ => sliderMusic.Value = btnMusic.Value ? 0 : 1;
        UIEvent(btnSe).onClick = _ => sliderSe.Value = btnSe.Value ? 0 : 1;
        UIEvent(btnTreasureBox).onClick = _ => OnClickPushButton(eLocalNotiType.TreasureBoxUnlocked);
        UIEvent(btnEnergy).onClick = _ => OnClickPushButton(eLocalNotiType.EnergyFull);
        foreach (var (kind, button) in btnInvite.Index())
            UIEvent(button).onClick = _ => OnReceiveInviteButton(kind);
        foreach (var (mode, button) in btnLangs.Index())
            UIEvent(button).runClick = _ => coLanguage((VynGlobal.eLanguageMode)mode);
    }

    private void ShowSettings()
    {
        btnMusic.SetToggle(ClientPrefs.VolumeBgm > 0);
        btnSe.SetToggle(ClientPrefs.VolumeSfx > 0);
        foreach (var (kind, button) in btnInvite.Index())
            button.SetToggle(PlayerGlobal.GetInviteConfig(_myInviteConfig, 1u << kind));
        groupPush.Active = PYXLocalNotificationAndroid.CanUse();
        btnTreasureBox.SetToggle(Notifications.GetPushStatus(eLocalNotiType.TreasureBoxUnlocked));
        btnEnergy.SetToggle(Notifications.GetPushStatus(eLocalNotiType.EnergyFull));
    }

    private void ShowLanguages()
    {
        foreach (var (mode, button) in btnLangs.Index())
        {
            button.Object.Active = button.Enabled = VynGlobal.isCanUseLanguage((VynGlobal.eLanguageMode)mode);
            button.SetToggle(mode == (int)VynGlobal.Instance.languageMode);
        }
        gridLangs.Reposition();
    }

    private void onMusicChanged()
    {
        AudioManager.Instance.SetVolume(AudioSourceType.Bgm, ClientPrefs.VolumeBgm = sliderMusic.Value);
        MarkUIDirty();
    }

    private void onSoundChanged()
    {
        AudioManager.Instance.SetVolume(AudioSourceType.Sfx, ClientPrefs.VolumeSfx = sliderSe.Value);
        AudioManager.Instance.SetVolume(AudioSourceType.Voice, sliderSe.Value);
        seTest.PlaySingle();
        MarkUIDirty();
    }

    private void OnClickPushButton(eLocalNotiType kind)
    {
        Notifications.SetPushStatus(kind, !Notifications.GetPushStatus(kind));
        MarkUIDirty();
    }

    private void OnReceiveInviteButton(int kind)
    {
        if (!LobbyWays.Passes(inviteFeatures[kind]))
            return;
        Me.myInviteConfig = _myInviteConfig ^= 1u << kind;
        MarkUIDirty();
    }

    private IEnumerator coLanguage(VynGlobal.eLanguageMode mode)
    {
        if (!VynGlobal.isCanUseLanguage(mode))
            yield break;
        var box = SceneGlobal.RequestMsgbox_YesNo(GetUIString(ChangeLanguageText));
        yield return box;
        if (box.ack == MsgboxAck.Yes)
            yield return coLeave(() => VynGlobal.Instance.ChangeLanguage(mode));
    }
}
