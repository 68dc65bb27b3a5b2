/*
 * Toggles a row between two heights when its button is clicked, and folds the expanded rows that
 * share its parent. Expand only sets the goal and marks the row dirty; the list above then calls
 * OnLateUpdate, which moves the real height there step by step.
 */
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>A row that opens at a touch, while the open one beside it closes.</summary>
public class UIExpandableItem : Component, IVariableHeightItem
{
    public SceneObject button = null!;

    /// <summary>Shown while it is open.</summary>
    public SceneObject selected = null!;

    /// <summary>What it opens to.</summary>
    public UiPanel spreadArea = null!;

    public int normalHeight = 200;
    public int expandHeight = 400;
    public float expandSpeed = 10;
    public float fadeSpeed = 2;
    public int margin = 4;

    private Widget outline = null!;
    private UIVariableHeightItemList? list;
    private int targetHeight;
    private bool beginScroll;

    public bool IsExpanded { get; private set; }

    public bool IsDirty { get; private set; }

    bool IVariableHeightItem.IsActive => IsActiveAndEnabled;

    Widget IVariableHeightItem.Widget => outline;

    /// <summary>
    /// Reports the height the row is heading for, not the one it has, so the rows below take their
    /// final places at once while the outline still grows.
    /// </summary>
    float IVariableHeightItem.Height => margin + targetHeight;

    float IVariableHeightItem.Pivot => outline.PivotOffset.Y;

    public void SetActive(bool active) => Object.Active = active;

    public void Expand(bool val)
    {
        IsExpanded = val;
        selected.Active = spreadArea.Object.Active = val;
        targetHeight = val ? expandHeight : normalHeight;
        // The list keeps updating while a row is dirty, and beginScroll lets this opening scroll
        // the list once more.
        IsDirty = beginScroll = true;
    }

    public void OnClickItem(SceneObject btn)
    {
        Expand(!IsExpanded);
        if (IsExpanded)
            list?.ForEach(FoldBeside);
        if (IsExpanded)
            OnExpand(btn);
        else
            OnFold(btn);
    }

    public void OnLateUpdate()
    {
        if (outline.Height == targetHeight)
        {
            IsDirty = false;
            return;
        }
        var dt = (float)Time.Delta;
        spreadArea.Alpha = Math.Clamp(spreadArea.Alpha + (IsExpanded ? fadeSpeed : -fadeSpeed) * dt, 0, 1);
        // Covers a share of the remaining way: from 200 towards 400 at speed 10 and a frame of
        // 0.02 s, the share is 0.2 and the height 240. The cap at 1 keeps a long frame from
        // overshooting.
        var height = (int)MathF.Round(float.Lerp(outline.Height, targetHeight, Math.Min(1, dt * expandSpeed)));
        // The last steps are less than one unit: it would never arrive.
        outline.Height = height == outline.Height ? targetHeight : height;
        if (list is not null && IsExpanded)
            KeepInSight(list);
    }

    protected virtual void OnAwake()
    {
    }

    protected virtual void OnExpand(SceneObject btn)
    {
    }

    protected virtual void OnFold(SceneObject btn)
    {
    }

    protected override void OnCreated()
    {
        outline = Get<Widget>()!;
        list = Object.GetAbove<UIVariableHeightItemList>();
        UIEventListener.Get(button).onClick = OnClickItem;
        Expand(false);
        OnAwake();
    }

    private void KeepInSight(UIVariableHeightItemList rows)
    {
        // Once the row is in sight or the player drags, the flag stays down until the next Expand,
        // so the list isn't pulled back later.
        beginScroll &= !rows.StopScrollingTo && !rows.IsVisible(this);
        if (beginScroll)
            rows.ScrollTo(this);
    }

    private void FoldBeside(IVariableHeightItem other)
    {
        if (other != this && other is UIExpandableItem { IsExpanded: true } row && row.Object.Parent == Object.Parent)
            row.Expand(false);
    }
}
