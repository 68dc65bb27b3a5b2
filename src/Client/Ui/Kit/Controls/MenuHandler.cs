using System.Globalization;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>An entry of a menu: a name on a plate, with a lock, a number of news or a mark that all is done.</summary>
public sealed class MenuHandler : Component
{
    private static readonly Color dim = new(0.3f, 0.3f, 0.3f);

    public Label? label;
    public SceneObject Lock = null!;
    public SceneObject Sprite = null!;
    public Sprite? SpriteBack;
    public Label? lbShopNotice;
    public SceneObject? clearNotice;

    private bool _enable = true;

    public string text
    {
        set => Write(label, value);
    }

    /// <summary>A count in digits; nothing is shown below 1.</summary>
    public string noticeText
    {
        set
        {
            var isShown = int.TryParse(value, NumberStyles.Integer, CultureInfo.InvariantCulture, out var count) && count > 0;
            Write(lbShopNotice, isShown ? value : "");
            lbShopNotice?.Object.Active = isShown;
        }
    }

    public Color textColor
    {
        get => label?.Color ?? Color.White;
        set
        {
            if (label is not null)
                label.Color = value;
        }
    }

    /// <summary>False for an entry that is locked.</summary>
    public bool enable
    {
        get => _enable;
        set
        {
            _enable = value;
            Lock.Active = !value;
            Sprite.Active = value;
        }
    }

    public bool activeSelf => Object.Active;

    public void setBackSpriteColor(bool isActive, bool isBlueback)
    {
        if (SpriteBack is null)
            return;
        SpriteBack.SpriteName = isBlueback ? "btnBack" : "btnBackYellow";
        SpriteBack.Color = isActive ? Color.White : dim;
    }

    public void isClearNotice(bool active)
    {
        if (clearNotice is not null)
            clearNotice.Active = active;
    }

    public void SetActive(bool active) => Object.Active = active;

    /// <summary>The entry's own text stays when the language changes.</summary>
    private static void Write(Label? label, string text)
    {
        if (label is PYXLabel caption)
            caption.enableUIString = false;
        if (label is not null)
            label.Text = text;
    }
}
