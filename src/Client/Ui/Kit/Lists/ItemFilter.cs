using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>A row of switches whose states form one mask, and a field to search in. What they mean the screen decides.</summary>
public sealed class ItemFilter : Component
{
    private const int MostSwitches = 64;
    private const int None = -1;

    public TextInput? searchInput;

    /// <summary>Shown while nothing is searched.</summary>
    public SceneObject? searchInputBlankTip;

    public UISwitch?[] switches = [];

    [NotSaved] public Action<ItemFilter, int>? onSelect;

    /// <summary>Hears of a click before <see cref="onSelect"/>, with the new mask.</summary>
    [NotSaved] public Action<ItemFilter, int, ulong>? onMultiSelect;

    [NotSaved] public Action<ItemFilter, string>? onChangeSearchText;

    private int index = None;
    private ulong flags;

    /// <summary>Setting it tells nobody: screens keep to their own rules this way.</summary>
    public ulong Flags
    {
        get => flags;
        set => SelectItems(value, false);
    }

    /// <summary>The switch that was clicked last. Setting it turns that switch over.</summary>
    public int Index
    {
        get => index;
        set => SelectItem(value, false);
    }

    private int Count => Math.Min(switches.Length, MostSwitches);

    public bool IsSelected(int i) => (flags & Bit(i)) != 0;

    public void SetSelection(int i, bool active) => SelectItems(active ? flags | Bit(i) : flags & ~Bit(i), false);

    public void AddSelection(int i) => SetSelection(i, true);

    public void RemoveSelection(int i) => SetSelection(i, false);

    protected override void OnStart()
    {
        for (var i = 0; i < switches.Length; i++)
        {
            if (switches[i] is not { } button)
                continue;
            var at = i;
            var listener = UIEventListener.Get(button);
            (listener.parameter, listener.onClick) = (i, _ => SelectItem(at, true));
        }
        if (searchInput is { } input)
            input.onChange += () => OnSearch(input.Text);
    }

    private static ulong Bit(int i) => i is >= 0 and < MostSwitches ? 1UL << i : 0;

    private void OnSearch(string text)
    {
        onChangeSearchText?.Invoke(this, text);
        if (searchInputBlankTip is not null)
            searchInputBlankTip.Active = text.Length == 0;
    }

    private void SelectItem(int idx, bool trigger)
    {
        index = idx >= 0 && idx < Count ? idx : None;
        SelectItems(index == None ? 0 : flags ^ Bit(idx), trigger);
        if (trigger)
            onSelect?.Invoke(this, index);
    }

    private void SelectItems(ulong mask, bool trigger)
    {
        flags = mask;
        for (var i = 0; i < Count; i++)
            switches[i]?.SetToggle(IsSelected(i));
        if (trigger)
            onMultiSelect?.Invoke(this, index, flags);
    }
}
