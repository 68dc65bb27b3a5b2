/*
 * Handles the two choices open on the title screen before login: the language and a tutorial
 * lesson. The two bind methods store a value on each button's event, a language mode or a lesson's
 * index, and the click handler reads it back from there. A language is changed only after a yes/no
 * box was answered with Yes; a lesson goes straight to the stage manager.
 */
using System.Collections;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Login;

// What can be chosen before any login: the language, and a lesson.
public sealed partial class PanelLogin
{
    /// <summary>
    /// Lessons have consecutive stage IDs from here on: button 0 asks for stage 61, button 3 for
    /// stage 64.
    /// </summary>
    private const int FirstLesson = 61;
    private const int ChangeLanguageText = 41;

    public SceneObject gpLanguage = null!;
    public SceneObject btnLanguage = null!;
    public SceneObject btnLeaveLangs = null!;

    /// <summary>One for each language mode.</summary>
    public UISwitch[] btnLangs = [];

    public SceneObject tfTutorial = null!;
    public SceneObject btnTutorial = null!;
    public SceneObject btnBackTut = null!;
    public SceneObject[] btnLevel = [];

    private void BindLanguages()
    {
        UIEvent(btnLanguage).onClick = OnBtnLanguage;
        UIEvent(btnLeaveLangs).onClick = _ => gpLanguage.Active = false;
        // Zip stops at the shorter side, so a button beyond the last mode gets no handler.
        // ShowLanguages casts the index to a mode instead, which agrees with this pairing only
        // while the modes count up from 0 without gaps.
        foreach (var (button, mode) in btnLangs.Zip(Enum.GetValues<VynGlobal.eLanguageMode>()))
        {
            UIEvent(button).parameter = mode;
            UIEvent(button).runClick = coLanguage;
        }
    }

    private void BindLessons()
    {
        UIEvent(btnTutorial).onClick = _ => Swap(tfLogin, tfTutorial);
        UIEvent(btnBackTut).onClick = _ => Swap(tfTutorial, tfLogin);
        foreach (var (index, button) in btnLevel.Index())
        {
            UIEvent(button).parameter = index;
            UIEvent(button).onClick = OnTurtorialStage;
            if (StageManager.Instance.GetItem(FirstLesson + index) is { } stage)
                SetButtonText(button, stage.Name);
        }
    }

    private void OnBtnLanguage(SceneObject button)
    {
        ShowLanguages();
        gpLanguage.Active = true;
    }

    private void ShowLanguages()
    {
        foreach (var (index, button) in btnLangs.Index())
        {
            var mode = (VynGlobal.eLanguageMode)index;
            button.Object.Active = button.Enabled = VynGlobal.isCanUseLanguage(mode);
            button.SetToggle(mode == VynGlobal.Instance.languageMode);
        }
    }

    private IEnumerator coLanguage(SceneObject button)
    {
        var mode = (VynGlobal.eLanguageMode)UIEvent(button).parameter!;
        if (!VynGlobal.isCanUseLanguage(mode))
            yield break;
        var box = SceneGlobal.RequestMsgbox_YesNo(GameData.GetUIString(PanelUiDefine.PANEL_CONFIG, ChangeLanguageText));
        yield return box;
        if (box.ack != MsgboxAck.Yes)
            yield break;
        // Runs before the change, so the toggles are set from the language still in force.
        ShowLanguages();
        VynGlobal.Instance.ChangeLanguage(mode);
    }

    private void OnTurtorialStage(SceneObject button)
    {
        SceneBattle.ResetTutorial();
        StageManager.Instance.RequestTutorialStage(FirstLesson + (int)UIEvent(button).parameter!);
    }
}
