using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Heroes;

/// <summary>What a hero takes into battle, and who the hero is.</summary>
public sealed partial class PanelHeroEquip : PanelAnimate
{
    public enum eheroEqMode
    {
        None = 0,
        Skill = 1,
        Weapon = 2,
        Rune = 3,
    }

    public enum eEntranceMode
    {
        Equipment = 0,
        Story = 1,
    }

    public enum eSkinShowMode
    {
        normal = 0,
        ForceShow = 1,
        ForceHide = 2,
    }

    public const string PanelName = "Panel_hero_equip";

    private static readonly WorldValue<bool> hasGoneBack = new();

    /// <summary>The player has left this screen by its back button.</summary>
    public static bool isFromHeroEquipAndBack
    {
        get => hasGoneBack.Value;
        set => hasGoneBack.Value = value;
    }

    public void ChangeBuySkin(int heroID, int index)
    {
        if (ManagerHero.Instance.GetItem(heroID) is { } hero)
            hero.UseSkinIndex = index;
        MarkUIDirty();
    }

    protected override void OnPanelAwake()
    {
    }

    protected override void OnPanelStart()
    {
    }

    protected override void OnPanelEnable()
    {
    }

    protected override void OnPanelDisable()
    {
    }

    protected override void OnPanelDestroy()
    {
    }
}
