using System.Globalization;
using Runemarch.Client.Battle.Board;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

/// <summary>The bar over a unit: hit points, the shield behind them, and the number.</summary>
public sealed class HPHandler : Component, IHPHandler
{
    private static readonly Color ownHero = new(64 / 255f, 1, 64 / 255f);
    private static readonly Color ownNumber = new(1, 206 / 255f, 0);
    private static readonly Color enemyNumber = new(1, 51 / 255f, 51 / 255f);
    private static readonly Color ownEdge = new(0.04f, 0.02f, 0.024f);

    /// <summary>Darker than the letters, but of their colour: so they seem one bold stroke.</summary>
    private static readonly Color enemyEdge = new(0.6f, 0, 0.02f);

    public Label? damageLabel;

    /// <summary>The ground of the number: yellow is read best on black, red on paper.</summary>
    public Sprite? numberTag;
    public Sprite? hpBar;
    public Sprite shieldBar = null!;

    /// <summary>The frame; it hangs on the unit.</summary>
    public Sprite? hpRoot;

    public void SetHP(int maxHP, int curHP, int shield)
    {
        var total = (float)curHP + shield;
        // More than the bar holds: both share its full length.
        var full = Math.Max(maxHP, total);
        Fill(shieldBar, maxHP == 0 ? 0 : total / full);
        if (hpBar is not null)
            Fill(hpBar, maxHP == 0 ? 0 : curHP / full);
    }

    public void SetHp(int hp)
    {
        if (damageLabel is not null)
            damageLabel.Text = hp.ToString(CultureInfo.InvariantCulture);
    }

    public void SetHPTeam(bool isMyTeam, bool isMe)
    {
        if (hpBar is null)
            return;
        hpBar.SpriteName = !isMyTeam ? "battle_top_back_slide" : isMe ? "battle_butn_back_slide_w" : "battle_butn_back_slide";
        if (isMyTeam)
            hpBar.Color = isMe ? ownHero : Color.White;
        if (damageLabel is not null)
            (damageLabel.Color, damageLabel.EffectColor) = isMyTeam ? (ownNumber, ownEdge) : (enemyNumber, enemyEdge);
        if (numberTag is not null)
            numberTag.SpriteName = isMyTeam ? "life_tag" : "enemy_tag";
    }

    /// <summary>Over one cell the bar is as wide as its template; a larger unit has it reach over its other cells.</summary>
    public void SetAnchor(SceneObject target, int volume)
    {
        if (hpRoot is null)
            return;
        var (width, height) = (hpRoot.Width, hpRoot.Height);
        hpRoot.Object.GetOrAdd<Anchor>().Set(target, -(width / 2), 0, (int)((volume - 0.5f) * width), height);
        var wider = (volume - 1) * width;
        shieldBar.SetSize(shieldBar.Width + wider, shieldBar.Height);
        hpBar?.SetSize(hpBar.Width + wider, hpBar.Height);
    }

    public void SetActive(bool active) => Object.Active = active;

    public new void Destroy() => Object.Destroy();

    private static void Fill(Sprite bar, float part) => bar.fillAmount = part;
}
