using System.Collections;
using Runemarch.Client.Framework;
using Runemarch.Engine;
using Texture = Runemarch.Engine.Drawing.Texture;

namespace Runemarch.Client.Boot;

public sealed partial class SceneGlobal
{
    private const float BackgroundInterval = 0.1f;
    private const float BackgroundFade = 0.35f;
    private const float ColumnShape = 0.75f;

    /// <summary>The picture, and its predecessor over it while it fades away.</summary>
    public Picture? _background;
    public Picture? _backgroundAlpha;

    private static int WantedBackground() => CurScene?.SceneName switch
    {
        "battle" => Backgrounds.None,
        "lobby" or "login" => Backgrounds.Displayed,
        _ => Backgrounds.Default,
    };

    private IEnumerator coBackground()
    {
        if (_background is not { } picture || _backgroundAlpha is not { } before)
            yield break;

        picture.Width = before.Width = (int)MathF.Ceiling(picture.Height * ColumnShape);
        before.Object.Active = false;
        var current = Backgrounds.Default;
        picture.Texture = before.Texture = Load(current);
        while (true)
        {
            if (!SceneController.Instance.isLoading && WantedBackground() is var wanted && wanted != current)
            {
                var fades = current != Backgrounds.None && wanted != Backgrounds.None;
                current = wanted;
                yield return coShowBackground(picture, before, wanted, fades);
            }
            yield return new PyxWaitForSeconds(BackgroundInterval);
        }
    }

    private static IEnumerator coShowBackground(Picture picture, Picture before, int wanted, bool fades)
    {
        picture.Object.Active = wanted != Backgrounds.None;
        if (wanted == Backgrounds.None)
            yield break;
        if (fades)
        {
            before.Object.Active = true;
            before.Alpha = 1;
        }
        picture.Texture = Load(wanted);
        if (fades)
        {
            Host.Current.Tweens.Value(before, () => before.Alpha, alpha => before.Alpha = alpha, 0, BackgroundFade, TweenKind.Alpha);
            yield return new PyxWaitForSeconds(BackgroundFade);
            before.Object.Active = false;
        }
        before.Texture = picture.Texture;
    }

    private static Texture? Load(int id) => PyxAssetManager.Instance.LoadObject<Texture>(Backgrounds.GetName(id));
}
