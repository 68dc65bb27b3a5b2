using System.Collections;
using System.Numerics;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Boot;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Tutorial;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

/// <summary>Brings what the battle tells to the screens that are there now. What nobody shows is let go.</summary>
public sealed class BattleDisplay : IBattleScreens
{
    private static PanelBattle? Hud => PanelManager.Instance.GetPanel<PanelBattle>(PanelBattle.PanelName);

    public static void Install()
    {
        if (BattleScreens.Instance is not BattleDisplay)
            BattleScreens.Instance = new BattleDisplay();
    }

    public void AddText(MapVector cell, int volume, string text, Color color, UITextType type) =>
        UIHUDManager.Instance?.AddText(cell, volume, text, color, type);

    public void AddWeaponIcon(MapVector cell, int volume, int weaponID) => UIHUDManager.Instance?.AddWeaponIcon(cell, volume, weaponID);

    public IHPHandler? RequestHP() => PanelManager.Instance.GetPanel<PanelBattlefield>("Panel_battlefield")?.RequestHP();

    public void SetBigTip(string content) => Hud?.SetBigTip(content);

    public void SetSkillTip(string content, bool forceShow) => Hud?.SetSkillTip(content, forceShow);

    public void AddNewChat(CharObject unit, string content, int emoteID) => Hud?.AddNewChat(unit, content, emoteID);

    public void CleanChat(CharObject unit) => Hud?.CleanChat(unit);

    public void PlayCoinFlyAnimation(CharObject unit, Vector3 worldPosition, int amount, int moneyBefore, int moneyAfter) =>
        Hud?.PlayCoinFlyAnimation(unit, worldPosition, amount, moneyBefore, moneyAfter);

    public void TutorialStepClear() => PanelBattleTutorial.Current?.stepClear();

    public IEnumerator Tell(string text, Func<bool>? isOutdated) => SceneGlobal.RequestMsgbox_Confirm(text, isOutdated: isOutdated);

    // The box is asked for at once, whether or not anybody waits for the answer.
    public IEnumerator Ask(string text) => Answer(SceneGlobal.RequestMsgbox_YesNo(text));

    public IEnumerator Ask(string text, string yes, string no) => Answer(SceneGlobal.RequestMsgbox_Custom(text, yes, no));

    private static IEnumerator Answer(PYXKelmMsgbox box)
    {
        yield return box;
        yield return PyxCoroutine.Return(box.ack == MsgboxAck.Yes);
    }
}
