using System.Numerics;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

/// <summary>A weapon that has just been bought; a unique one comes as a card, with a glow.</summary>
public sealed class UIHUDWeapon : UIHUDBase
{
    private const float Seconds = 0.7f;
    private const int UniqueEffect = 90001;

    public WeaponSmallHandler weaponIcon = null!;
    public WeaponCardHandler weaponIconBig = null!;
    public SceneObject iconEffect = null!;
    public Widget[] iconEffectWidgets = [];

    private bool isUnique;

    public override void SetInfo(UIHUDParam param)
    {
        base.SetInfo(param);
        delayTime = animTime = Seconds;
        var id = ((UIHUDWeaponParam)param).weaponID;
        isUnique = ManagerWeapon.Instance.GetItem(id) is { IsUnique: true };
        if (isUnique)
            weaponIconBig.SetInfo(id, -1, EnumWeaponDisplayMode.Normal, eShowType.EQUIP);
        else
            weaponIcon.SetInfo(id, true);
        weaponIconBig.Object.Active = isUnique;
        weaponIcon.Object.Active = !isUnique;
        iconEffect.Active = false;
    }

    public void SetIconEffectAlpha(float val)
    {
        foreach (var widget in iconEffectWidgets)
        {
            if (widget is not null)
                widget.Alpha = val;
        }
    }

    protected override void V_SetAlpha()
    {
        weaponIcon.SetAlpha(alpha);
        weaponIconBig.SetColor(Color.White.WithAlpha(alpha));
    }

    protected override void V_Anim()
    {
        alpha = 1;
        Rise(20, 0.2f * animTime).OnComplete(() => Fall(10, 0.3f * animTime));
        Grow(1, 0.2f * animTime).OnComplete(() =>
        {
            // The icon shakes while the item falls.
            (isUnique ? weaponIconBig.Object : weaponIcon.Object).ShakePosition(0.3f, new Vector3(5, 5, 0)).SetEase(Ease.InOutElastic);
            Grow(0.6f, 0.2f * animTime, 0.4f * animTime);
            Fade(0.25f * animTime, 0.55f * animTime);
        });
        if (isUnique)
            Glow();
    }

    private void Glow()
    {
        iconEffect.Active = true;
        SetIconEffectAlpha(1);
        Tweens.Value(this, static () => 1f, SetIconEffectAlpha, 0f, 0.25f).SetDelay(0.5f).SetEase(Ease.InCubic);
        if (PanelManager.Instance.GetPanel(PanelBattle.PanelName)?.Object is { } panel)
            EffectObject.PlayEffect(UniqueEffect, panel.ToLocalVector(iconEffect.Position), panel);
    }
}
