using System.Collections;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;

namespace Runemarch.Client.Boot;

/// <summary>Sets up what needs no content, and tells the player what was in the program's way.</summary>
public sealed class SceneInit : StartScene
{
    protected override void OnSceneAwake() => GameStart.SetUp();

    protected override void OnSceneStart() => CoroutineWorker.AddOrderedTask(coStart());

    private IEnumerator coStart()
    {
        foreach (var trouble in GameStart.Troubles)
        {
            var button = trouble.IsFinal ? SystemText.Quit : SystemText.GoOn;
            yield return SceneGlobal.RequestMsgbox_Confirm(trouble.Text.Read(trouble.Value.Replace("[", "[[").Replace('\\', '/')), button.Read());
            if (!trouble.IsFinal)
                continue;
            Object.Host!.Quit();
            yield break;
        }
        if (PyxAssetManager.Instance.IsCacheExist)
            GameGlobal.Instance.SwitchInit();
        else
            yield return ShowPanel("Panel_pre_init");
    }
}
