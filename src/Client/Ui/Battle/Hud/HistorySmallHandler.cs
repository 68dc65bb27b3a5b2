using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

/// <summary>One thing that has happened, as a picture: whose it was and what.</summary>
public sealed class HistorySmallHandler : Component
{
    public const float ANIM_DURATION = 0.2f;

    private const int OwnFrame = 5;
    private const int EnemyFrame = 6;
    internal const int CounterIcon = 7;

    public Sprite spBorder = null!;
    public Sprite spIcon = null!;
    public WeaponSmallHandler weaponHandler = null!;

    /// <summary>Place in the strip, 0 the newest.</summary>
    [NotSaved] public int serialNumber;

    /// <param name="serial">Its new place; negative keeps the old one.</param>
    public void SetInfo(int serial, ArrangeHEvent line)
    {
        if (serial >= 0)
            serialNumber = serial;
        PanelBase.SetUIIcon(spBorder, IconDefineGameData.ICON_DEF_BATTLE_RECORD, line.actor.team ? OwnFrame : EnemyFrame);
        if (line.hType == HistoryHType.BuyWeapon && ManagerWeapon.Instance.GetItem(line.param) is { } weapon)
        {
            weaponHandler.SetInfo(weapon.ID, true);
            Show(isWeapon: true);
        }
        else if (line.hType == HistoryHType.Counter)
        {
            PanelBase.SetUIIcon(spIcon, IconDefineGameData.ICON_DEF_BATTLE_RECORD, CounterIcon);
            Show(isWeapon: false);
        }
        else if (line.hType == HistoryHType.Skill && GameData.Instance.GetSkillData(line.param) is { } skill)
        {
            PanelBase.SetUIIcon(spIcon, IconDefineGameData.ICON_DEF_SKILL, skill.Icon);
            Show(isWeapon: false);
        }
    }

    public void SetActive(bool active) => Object.Active = active;

    private void Show(bool isWeapon)
    {
        spIcon.Enabled = !isWeapon;
        weaponHandler.SetActive(isWeapon);
    }
}
