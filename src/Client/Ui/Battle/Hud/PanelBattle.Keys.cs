using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

// Keys press what they stand for. They do what a click could do at that moment: a control that is hidden, covered or off stays untouched.
public sealed partial class PanelBattle
{
    /// <summary>Each says the key of the control on which it stands.</summary>
    public Label[] keyCaps = [];

    public override void onPanelRecvKeyCode(Key key)
    {
        if (key is >= Key.F1 and <= Key.F12)
            SayByKey(key - Key.F1);
        else if (key == Key.Escape)
            OpenMenu();
        // The open page about one unit turns to the other.
        else if (key == Key.Tab && CanClick(InfoClose))
            OnClickHero(ControlOf(key)!);
        else if (ControlOf(key) is { } control && CanClick(control))
            Input.SendClick(control);
    }

    /// <summary>The key that presses a control.</summary>
    public Key GetKeyCodeSetting(SceneObject control)
    {
        foreach (var key in (ReadOnlySpan<Key>)[Key.Q, Key.W, Key.E, Key.D, Key.F, Key.B])
        {
            if (ControlOf(key) == control)
                return key;
        }
        if (control == btnMenu)
            return Key.Escape;
        if (control == playerHeroInfo.hero2DHandler.Object || control == enemyHeroInfo.hero2DHandler.Object)
            return Key.Tab;
        var line = Array.FindIndex(lbChatMsg, line => line.Object == control);
        return line is >= 0 and < 12 ? Key.F1 + line : Key.None;
    }

    private SceneObject? ControlOf(Key key) => key switch
    {
        Key.B => weaponCardSmall.Object,
        Key.Tab => (_lastShowHeroType == 2 ? playerHeroInfo : enemyHeroInfo).hero2DHandler.Object,
        Key.Space => UIBtnTurn,
        Key.Q => btnHeroSkill.ElementAtOrDefault(0)?.Object,
        Key.W => btnHeroSkill.ElementAtOrDefault(1)?.Object,
        Key.E => btnHeroSkill.ElementAtOrDefault(2)?.Object,
        Key.D => btnSummonSkill.ElementAtOrDefault(0)?.Object,
        Key.F => btnSummonSkill.ElementAtOrDefault(1)?.Object,
        _ => null,
    };

    private static SceneObject? InfoClose => PanelManager.Instance.GetPanel<PanelBattleInfo>(InfoPanel)?.heroInfoPage.btnHeroInfoClose;

    /// <summary>Viewers have the menu too, though their button leads out.</summary>
    private void OpenMenu()
    {
        if (CoroutineWorker.isDone && (CanClick(btnMenu) || CanClick(btnView)))
            onMenu(btnMenu);
    }

    private bool CanClick(SceneObject? control) => control is not null && Object.Host!.Input.Reaches(control);

    /// <summary>Says a phrase without opening the list; only where a press could open or close the list.</summary>
    private void SayByKey(int line)
    {
        if (line < lbChatMsg.Length && CoroutineWorker.isDone && (CanClick(btnOpenChatMsg.Object) || CanClick(btnCloseChatMsg)))
            OnClickChatMsg(lbChatMsg[line].Object);
    }
}
