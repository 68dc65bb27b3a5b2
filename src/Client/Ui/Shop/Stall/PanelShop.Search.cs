/*
 * Narrows the hero and look tabs by typed words and by filter buttons in a pop-up window. Input
 * handlers change the text or _searchHeroMask and mark the panel dirty; the redraw then runs
 * ShowSearch before the list is built from both.
 */
using Runemarch.Client.Data;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Shop;

// Heroes and looks can be searched by name and by kind.
public sealed partial class PanelShop
{
    /// <summary>
    /// The position here is the index of the button halves in lbSearch and spSearchBtn, so the
    /// three arrays must keep the same order and length.
    /// </summary>
    private static readonly EnumHeroTypeFlags[] filters =
    [
        EnumHeroTypeFlags.eAssassin, EnumHeroTypeFlags.zAttack, EnumHeroTypeFlags.zMix, EnumHeroTypeFlags.eTank,
        EnumHeroTypeFlags.eMarksman, EnumHeroTypeFlags.eMages, EnumHeroTypeFlags.zMagic,
    ];

    public Button btnPopWindow = null!;
    public SceneObject btnClosePopWindow = null!;
    public Widget PopWindow = null!;
    public TextInput inputSearch = null!;

    // The two halves of each filter
    public Button[] lbSearch = [];
    public Button[] spSearchBtn = [];

    private EnumHeroTypeFlags _searchHeroMask;

    /// <summary>
    /// A null separator splits at white space, so "  red  fox " gives two words and a blank field
    /// gives none.
    /// </summary>
    private string[] SearchWords => inputSearch.Text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);

    private void BindSearch()
    {
        OnPressed(btnPopWindow, () => ShowPop(!PopWindow.Object.Active));
        UIEvent(btnClosePopWindow).onClick = _ => ShowPop(false);
        inputSearch.onSubmit = MarkUIDirty;
        // Both halves of a filter carry the same index and so toggle the same flag.
        foreach (var (index, half) in lbSearch.Index().Concat(spSearchBtn.Index()))
            OnPressed(half, () => OnClickSearch(index));
    }

    private void OnPressed(Component button, Action act) => UIEvent(button).onPress = (_, isPress) =>
    {
        if (isPress)
            act();
    };

    private void ShowSearch()
    {
        btnPopWindow.Object.Active = ShowsHeroes;
        // Acts when window and tab disagree, so a redraw doesn't fade in a window that is already
        // open.
        if (ShowsHeroes != PopWindow.Object.Active)
            ShowPop(ShowsHeroes);
        if (ShowsHeroes)
            return;
        // The mask is also passed on for skills and popular offers, so it must be cleared before
        // they are listed.
        _searchHeroMask = 0;
        LightFilter(-1);
    }

    private void ShowPop(bool isShown)
    {
        PopWindow.Object.Active = isShown;
        (btnPopWindow.NormalSprite, btnPopWindow.PressedSprite) = isShown ? ("magnifier -3", "magnifier -4") : ("magnifier -1", "magnifier -2");
        PopWindow.Alpha = 0;
        if (isShown)
            PopWindow.FadeTo(1, 0.3f);
    }

    /// <summary>A hero has one role, so a role replaces the last one. Kinds of damage add up, though only the last one is lit.</summary>
    private void OnClickSearch(int index)
    {
        // The XOR turns the flag on, or off at a second press. Flags within eAll are then cleared
        // and the pressed one is put back if it was turned on; flags outside eAll stay, which is
        // how they add up.
        _searchHeroMask ^= filters[index];
        var now = _searchHeroMask & filters[index];
        _searchHeroMask = (_searchHeroMask & ~EnumHeroTypeFlags.eAll) | now;
        LightFilter(now == 0 ? -1 : index);
        MarkUIDirty();
    }

    /// <summary>
    /// Takes an index into filters; -1 matches no button and so puts out the light on them.
    /// </summary>
    private void LightFilter(int lit)
    {
        for (var i = 0; i < filters.Length; i++)
        {
            lbSearch[i].NormalColor = i == lit ? lbSearch[i].HoverColor : Color.White;
            spSearchBtn[i].NormalSprite = i == lit ? "switch-3" : "switch-1";
        }
    }
}
