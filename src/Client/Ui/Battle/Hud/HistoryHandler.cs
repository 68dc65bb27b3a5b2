using System.Globalization;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

/// <summary>Tells in pictures and a sentence what has happened: who did what, to whom, and with what effect.</summary>
public sealed class HistoryHandler : Component
{
    private static readonly Color teamColor0 = new(0.078f, 0.0149f, 0.545f, 0.75f);
    private static readonly Color teamColor1 = new(0.596f, 0.0588f, 0.0588f, 0.75f);

    public Sprite spArrow = null!;
    public Sprite spBorder = null!;
    public Widget spLeftBack = null!;
    public Widget spRightBack = null!;
    public Sprite spLeftChar = null!;
    public Sprite spRightChar = null!;
    public Sprite spSkillIcon = null!;
    public Label lbDescrip = null!;

    private ArrangeHEvent? _event;

    public void SetInfo(ArrangeHEvent line)
    {
        if (_event == line)
            return;
        _event = line;
        var isOwn = line.actor.team;
        SetRecordIcon(spArrow, isOwn ? 1 : 2);
        SetRecordIcon(spBorder, isOwn ? 3 : 4);
        spLeftBack.Color = isOwn ? teamColor0 : teamColor1;
        spRightBack.Object.Active = spArrow.Object.Active = line.dataID > 0;
        spRightBack.Color = line.team ? teamColor0 : teamColor1;

        var actor = ShowUnit(spLeftChar, line.actor.dataID, isOwn);
        var target = ShowUnit(spRightChar, line.dataID, line.team);
        if (line.isSelf)
            target = Text(126);
        else if (target.Length > 0 && line.num > 1)
            target += string.Create(CultureInfo.InvariantCulture, $" x {line.num}");
        lbDescrip.Text = ShowAction(line, actor) + Effect(line, target) + ".";
    }

    public void SetActive(bool active) => Object.Active = active;

    private static string Text(int number, string a = "", string b = "") => GameData.GetUIString(PanelUiDefine.PANEL_BATTLE, number, a, b);

    private static void SetRecordIcon(Sprite sprite, int number) => PanelBase.SetUIIcon(sprite, IconDefineGameData.ICON_DEF_BATTLE_RECORD, number);

    /// <summary>Shows a unit in its side's colours; gives its name.</summary>
    private static string ShowUnit(Sprite picture, int dataID, bool isOwn)
    {
        var row = dataID > 0 ? GameData.Instance.GetMonsterData(dataID) : null;
        picture.Object.Active = row is { headIcon: > 0 };
        if (row is null)
            return "";
        var isTinted = !isOwn && (row.flag & MonsterGameData.FLAG_TEAM_COLOR) != 0;
        if (row.headIcon > 0)
            PanelBase.SetUIIcon(picture, IconDefineGameData.ICON_DEF_HERO_SKIN, row.headIcon + (isTinted ? 1 : 0));
        return row.name;
    }

    private string ShowAction(ArrangeHEvent line, string actor)
    {
        if (line.hType == HistoryHType.BuyWeapon && ManagerWeapon.Instance.GetItem(line.param) is { } weapon)
        {
            PanelBase.SetUIIcon(spSkillIcon, IconDefineGameData.ICON_DEF_WEAPON, weapon.Shape);
            return Text(122, actor, weapon.Name);
        }
        if (line.hType == HistoryHType.Counter)
        {
            SetRecordIcon(spSkillIcon, HistorySmallHandler.CounterIcon);
            return Text(123, actor);
        }
        if (line.hType == HistoryHType.Skill && GameData.Instance.GetSkillData(line.param) is { } skill)
        {
            PanelBase.SetUIIcon(spSkillIcon, IconDefineGameData.ICON_DEF_SKILL, skill.Icon);
            return Text(121, actor, skill.Name);
        }
        return actor;
    }

    private static string Effect(ArrangeHEvent line, string target)
    {
        var amount = line.val.ToString(CultureInfo.InvariantCulture);
        return line.type switch
        {
            HistoryCType.Damage => "\n" + Text(125, target, amount),
            HistoryCType.Heal => "\n" + Text(124, target, amount),
            _ when target.Length > 0 => "\n" + Text(120, target),
            _ => "",
        };
    }
}
