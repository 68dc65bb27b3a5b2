/*
 * Shows or hides the hall badge and picks its icon from level and super flag; SetInfo does nothing
 * until the three scene references are set.
 */
using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Platform;

/// <summary>The badge of a member of the game hall, beside a player's name.</summary>
public sealed class QQVip : Component
{
    private const int Super = 10;

    public SceneObject? self;
    public Sprite? spQQVipIcon;
    public Sprite? spQQYearIcon;

    public int QQVipIconID { get; private set; }

    public void SetInfo(bool isYear, bool isSuper, int vipLevel)
    {
        if (self is null || spQQVipIcon is null || spQQYearIcon is null)
            return;
        self.Active = vipLevel > 0;
        if (!self.Active)
            return;
        // A super member of level 3 gets icon 13, a plain one icon 3. A hidden badge keeps its
        // former ID.
        QQVipIconID = isSuper ? vipLevel + Super : vipLevel;
        PanelBase.SetUIIcon(spQQVipIcon, IconDefineGameData.ICON_DEF_QQ_VIP, QQVipIconID);
        spQQYearIcon.Object.LocalScale = isYear ? Vector3.One : Vector3.Zero;
    }
}
