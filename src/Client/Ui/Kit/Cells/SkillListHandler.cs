/*
 * Fills one skill cell from the GameData row of an id and paints it bright or dark by its state.
 * SetInfo is the entry: it stores id and state, clears the selection, writes name, cost and icon,
 * and lets ShowState colour them last. Selection runs through IsSelect, which switches the marker
 * and then calls OnSelected, the hook for subclasses.
 */
using System.Globalization;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>A skill: to cast, to choose or to look at.</summary>
public class SkillListHandler : Component
{
    private const float Dim = 0.333f;

    private static readonly Color costColor = new(0.050980393f, 0.7529412f, 0.8784314f);

    public Label? skillLabelName;
    public Sprite skillIcon = null!;
    public Label? skillCost;
    public SceneObject? costDrop;
    public Sprite? skillGlass;
    public SceneObject? select;

    private int _skillID;
    private bool _skillState;
    private bool _isSelect;

    public bool IsSelect
    {
        get => _isSelect;
        set
        {
            _isSelect = value;
            if (select is not null)
                select.Active = value;
            OnSelected(value);
        }
    }

    public string SkillName => GameData.Instance.GetSkillData(_skillID)?.Name ?? "";

    /// <param name="state">It can be had or used now. One that can't is dark and stays where it is.</param>
    public void SetInfo(int id, bool state)
    {
        (_skillID, _skillState) = (id, state);
        // Set through the property, so that OnSelected(false) runs too and a reused cell drops
        // whatever a subclass started for its former skill.
        IsSelect = false;
        var row = GameData.Instance.GetSkillData(id);
        if (skillLabelName is not null)
            skillLabelName.Text = row?.Name ?? "";
        SetCost(row?.NeedMp ?? 0);
        // Without a row the sprite is emptied by hand, or a reused cell would keep the former
        // skill's picture.
        if (row is not null)
            PanelBase.SetUIIcon(skillIcon, IconDefineGameData.ICON_DEF_SKILL, row.Icon);
        else
            (skillIcon.SpriteName, skillIcon.Atlas) = ("", null);
        ShowState(state);
    }

    public void SetCost(int cost)
    {
        // A cost of 0 hides the drop, while the label still gets "0".
        if (costDrop is not null)
            costDrop.Active = cost > 0;
        if (skillCost is not null)
            skillCost.Text = cost.ToString(CultureInfo.InvariantCulture);
    }

    public int GetSkillID() => _skillID;

    public bool GetSkillState() => _skillState;

    public void SetActive(bool active) => Object.Active = active;

    protected virtual void OnSelected(bool isSelected)
    {
    }

    private void ShowState(bool state)
    {
        var color = state ? Color.White : new Color(Dim, Dim, Dim);
        skillIcon.Color = color;
        if (skillLabelName is not null)
            skillLabelName.Color = color;
        if (skillCost is not null)
            skillCost.Color = state ? costColor : Color.Gray;
        if (skillGlass is not null)
            skillGlass.Alpha = state ? 1 : Dim;
        // A dark skill can't be picked up either: StartDragging returns at once while interactable
        // is false.
        if (Get<UIDragDropSkill>() is { } drag)
            drag.interactable = state;
    }
}
