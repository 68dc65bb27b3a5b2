using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Lobby;

/// <summary>The red dots: a label with its dot below it.</summary>
internal static class Badge
{
    /// <summary>For news that can wait.</summary>
    public static readonly Color Calm = new(0.4f, 0.7019608f, 1);

    /// <summary>Shows the number, or nothing for none.</summary>
    public static void Count(this Label? badge, int count, bool isWanted = true)
    {
        badge?.Text = count.ToText();
        badge?.Object.Active = count > 0 && isWanted;
    }

    /// <summary>On red what shouldn't wait; the rest in blue on the dark dot.</summary>
    public static void ShowUrgency(this Label? badge, bool isUrgent)
    {
        badge?.Color = isUrgent ? Color.White : Calm;
        badge?.Object.GetOnChildren<Sprite>()?.SpriteName = isUrgent ? "dot" : "pill";
    }
}
