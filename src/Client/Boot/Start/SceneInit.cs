using System.Collections;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;

namespace Runemarch.Client.Boot;

/// <summary>Sets up what needs no content, and tells the player what was in the program's way.</summary>
public sealed class SceneInit : StartScene
{
    protected override void OnSceneAwake() => GameStart.SetUp();

    protected override void OnSceneStart() => CoroutineWorker.AddOrderedTask(coStart());

    /// <summary>A path holds no markup, and its line may break behind each slash.</summary>
    private static string AsText(string path) => path.Replace("[", "[[").Replace('\\', '/').Replace("/", "/\u200B");

    private IEnumerator coStart()
    {
        while (!GameStart.Troubles.IsCompleted)
            yield return null;
        // The program ends with the fault that nobody foresaw.
        if (GameStart.Troubles.IsFaulted)
            Object.Host!.Quit();
        foreach (var trouble in GameStart.Troubles.Result)
        {
            var button = trouble.IsFinal ? SystemText.Quit : SystemText.GoOn;
            yield return SceneGlobal.RequestMsgbox_Confirm(trouble.Text.Read(AsText(trouble.Value)), button.Read());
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
