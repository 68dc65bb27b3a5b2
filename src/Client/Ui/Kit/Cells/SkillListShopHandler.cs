/*
 * Adds prices, a ribbon and a pulsing icon to the skill cell. The base class drives the pulse:
 * setting IsSelect calls OnSelected, which starts or stops the one endless tween kept in
 * breathing. OnCreated must have read the icon's resting scale before that, since the tween's
 * target and the reset both come from it.
 */
using System.Globalization;
using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>A skill on sale; the chosen one breathes.</summary>
public sealed class SkillListShopHandler : SkillListHandler
{
    private const float Breath = 1.07f;
    private const float BreathTime = 0.75f;
    private const int NewItem = 23;
    private const int HotItem = 27;

    public SceneObject _iconGroup = null!;
    public Label? _lbPriceMoney;
    public Label? _lbPriceDiamond;
    public SceneObject? _ribbons;

    private Vector3 _scaleIcon = Vector3.One;
    private Vector3 _scaleIconAnim = Vector3.One;
    private Tween? breathing;

    public void SetPrice(int money, int diamond)
    {
        if (_lbPriceMoney is not null)
            _lbPriceMoney.Text = money.ToString(CultureInfo.InvariantCulture);
        if (_lbPriceDiamond is not null)
            _lbPriceDiamond.Text = diamond.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>A ribbon for what is new or in demand.</summary>
    public void SetRibbons(SingleShopItemInfo shopInfo)
    {
        if (_ribbons is null)
            return;
        _ribbons.Active = shopInfo.bIsNewItem || shopInfo.IsHotItem;
        // The new item's text wins when a skill is both new and hot.
        if (_ribbons.Active && _ribbons.GetBelow<Label>(true) is { } label)
            label.Text = GameData.GetUIString(PanelUiDefine.PANEL_SHOP, shopInfo.bIsNewItem ? NewItem : HotItem);
    }

    protected override void OnCreated()
    {
        _scaleIcon = _iconGroup.LocalScale;
        _scaleIconAnim = _scaleIcon * Breath;
    }

    protected override void OnSelected(bool isSelected)
    {
        if (isSelected)
        {
            // Selecting twice keeps the running tween; a second one would overwrite the reference,
            // and the first could no longer be stopped.
            breathing ??= _iconGroup.ScaleTo(_scaleIconAnim, BreathTime).SetEase(Ease.InOutSine).SetLoops(-1, backAndForth: true);
            return;
        }
        if (breathing is null)
            return;
        breathing.Stop();
        breathing = null;
        // The tween may stop anywhere between 1 and 1.07 times the size, so the resting scale is
        // put back.
        _iconGroup.LocalScale = _scaleIcon;
    }
}
