using System.Collections;
using Runemarch.Client.Framework;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Client.Ui.Social;

/// <summary>Keeps the bar in which one writes above a keyboard on the screen.</summary>
public static class ChatInputBar
{
    private const float LookSeconds = 0.5f;

    /// <summary>Pixels of the field that such a keyboard brings along.</summary>
    private const float FieldHeight = 190;

    /// <param name="restingY">Where the bar lies without a keyboard.</param>
    /// <param name="moved">Hears how far above that it lies now.</param>
    public static IEnumerator coWatchKeyboard(SceneObject bar, int restingY, Action<int> moved)
    {
        for (var tempHeight = -1; ;)
        {
            if (PanelBase.MobileKeyboardHeight != tempHeight)
            {
                tempHeight = PanelBase.MobileKeyboardHeight;
                var scale = (float)ScreenSpace.ActiveHeight / Host.Current.Screen.Height;
                var lift = tempHeight == 0 ? 0 : (int)(scale * FieldHeight) + (int)(scale * tempHeight);
                bar.LocalPosition = bar.LocalPosition with { Y = restingY + lift };
                moved(lift);
            }
            yield return new PyxWaitForSeconds(LookSeconds);
        }
    }
}
