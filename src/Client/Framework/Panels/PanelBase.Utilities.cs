using System.Collections;
using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Framework;

public abstract partial class PanelBase
{
    /// <summary>Pixels that an on-screen keyboard covers.</summary>
    public static int MobileKeyboardHeight => Host.Current.Device.KeyboardHeight;

    /// <summary>Shows an icon of the tables; a negative number shows it grey, an unknown one nothing.</summary>
    public static void SetUIIcon(Sprite? sp, int IconType, int ID, bool resize = false, bool changeSize = false, int maxSize = 0, int setSize = 0)
    {
        if (sp is null)
        {
            Log.Error("There is no sprite for icon {0} of type {1}.", ID, IconType);
            return;
        }
        if (GameServices.Current.GetIcon(IconType, Math.Abs(ID)) is { } icon)
        {
            sp.GetAddComponent<PyxAtlasLoader>().SetSprite(icon.Atlas, icon.Sprite, resize, ID < 0, changeSize, maxSize, setSize);
            return;
        }
        sp.SpriteName = "";
        sp.Atlas = null;
    }

    public static void SetRewardIcon(Sprite? sp, int rewardType, int rewardID)
    {
        if (GameServices.Current.GetRewardIcon(rewardType, rewardID) is var (type, number))
            SetUIIcon(sp, type, number);
    }

    /// <summary>Writes on a button: on the label of its last child that has one.</summary>
    public static Label? SetButtonText(SceneObject? btn, string text) => SetButtonText(btn, text, Engine.Color.White);

    public static Label? SetButtonText(SceneObject? btn, string text, Color c)
    {
        if (btn?.GetChildComponent<Label>() is not { } label)
            return null;
        label.Text = text;
        label.Color = c;
        return label;
    }

    public static Label? SetButtonText(Component? btn, string text) => SetButtonText(btn?.Object, text);

    public static Label? SetButtonText(Component? btn, string text, Color c) => SetButtonText(btn?.Object, text, c);

    /// <summary>Colours a button's text and all its sprites.</summary>
    public static void SetColor(SceneObject? btn, Color c)
    {
        if (btn is null)
            return;
        if (btn.GetChildComponent<Label>() is { } label)
            label.Color = c;
        foreach (var sprite in btn.GetAllBelow<Sprite>(true))
            sprite.Color = c;
    }

    public static void SetColor(Component? btn, Color c) => SetColor(btn?.Object, c);

    /// <summary>Shifts all widgets of an object so that the first one gets this depth.</summary>
    public static void SetDepth(SceneObject? btn, int depth)
    {
        if (btn?.GetAllBelow<Widget>(true) is not { Count: > 0 } widgets)
            return;
        var way = depth - widgets[0].Depth;
        if (way == 0)
            return;
        foreach (var widget in widgets)
            widget.Depth += way;
    }

    public static void SetDepth(Component? btn, int depth) => SetDepth(btn?.Object, depth);

    /// <summary>Plays a sound of the tables.</summary>
    public static void PlayAudio(int audioID)
    {
        if (GameServices.Current.GetAudio(audioID) is { } audio)
            AudioManager.Instance.PlaySfx(audio.Name, audio.Volume / 100f);
    }

    /// <summary>The hero answers to being chosen.</summary>
    public static void PlayHeroAudio(int heroID, int skinIndex)
    {
        if (GameServices.Current.GetChooseSound(heroID, skinIndex) is > 0 and var sound)
            PlayAudio(sound);
    }

    /// <summary>Shakes a whole panel; one that shakes already starts anew from its place.</summary>
    public static void Shake(string panelName, float duration, float strength)
    {
        if (PanelManager.Instance.GetPanel(panelName) is not { } panel)
            return;
        panel.Object.Host!.Tweens.Complete(panel);
        var place = panel.Object.LocalPosition;
        panel.Object.ShakePosition(duration, new Vector3(strength, strength, 0), vibrato: 20)
            .SetId(panel)
            .OnComplete(() => panel.Object.LocalPosition = place);
    }

    /// <summary>
    /// Moves a vertical list from one row to another, fast at first. A list with no more rows than
    /// <paramref name="scrollRateOffset"/> shows them all and stays.
    /// </summary>
    public static IEnumerator LerpScrollPosition(ScrollView svc, float duration, int oldIndex, int newIndex, int count, float scrollRateOffset)
    {
        if (count <= scrollRateOffset)
            yield break;
        var (from, to) = (PlaceOf(oldIndex), PlaceOf(newIndex));
        var eased = 0f;
        for (var t = 0f; eased <= 1; t += (float)Time.Delta)
        {
            eased = MathF.Pow(t / duration - 1, 3) + 1;
            Scroll(Math.Clamp(from + (to - from) * eased, 0, 1));
            yield return null;
        }
        Scroll(to);

        float PlaceOf(int index) => Math.Clamp(index / (count - scrollRateOffset * index / count), 0, 1);

        void Scroll(float place)
        {
            svc.SetDragAmount(0, place, updateScrollbars: false);
            if (svc.verticalScrollBar is { } bar)
                bar.Value = place;
        }
    }

    /// <summary>Shows a picture from the web, and nothing as long as there is none. Start it as a component routine.</summary>
    public static IEnumerator loadWebTexture(string? webTexturePath, Picture? texture)
    {
        if (string.IsNullOrEmpty(webTexturePath) || texture is null)
            yield break;
        texture.DestroyTexture();
        var download = new WebPicture(webTexturePath);
        yield return download;
        if (texture.IsAlive())
            texture.Texture = download.Texture;
    }

    /// <summary>Places a framed sprite so that a chosen part of its frame stands at its parent's origin: 1 top, 2 bottom, 3 left, 4 right, else the middle.</summary>
    public static void SetInnerPadding(Sprite? sp, int mode)
    {
        if (sp?.Data is not { } data)
            return;
        var (border, padding) = (data.Border, data.Padding);
        var innerWidth = data.Width - border.Right - border.Left;
        var innerHeight = data.Height - border.Bottom - border.Top;
        var kx = sp.Width * sp.Object.LocalScale.X / data.PaddedWidth;
        var ky = sp.Height * sp.Object.LocalScale.Y / data.PaddedHeight;
        var middle = -ky * (innerHeight / 2f + border.Bottom - data.Height / 2);
        sp.Object.LocalPosition = mode switch
        {
            1 => new Vector3(0, -ky * (padding.Bottom + innerHeight), 0),
            2 => new Vector3(0, -ky * (border.Bottom + padding.Bottom), 0),
            3 => new Vector3(-kx * (border.Left + padding.Left), middle, 0),
            4 => new Vector3(-kx * (padding.Left + innerWidth), middle, 0),
            _ => new Vector3(0, middle, 0),
        };
    }
}
