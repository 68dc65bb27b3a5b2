/*
 * Lists the player's skins and lets one be chosen as the shown one. Enabling fetches the list,
 * OnPanelDirty fills a cell for each entry, and a click stores the skin in PlayerGlobal before
 * going to the settings. The close button leaves the choice alone.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Login;

/// <summary>Every skin that the player owns: one of them is the face that others see.</summary>
public sealed class PanelHeadIcon : PanelBase
{
    public PyxScrollView scvICONList = null!;
    public SceneObject btnClose = null!;
    public Label lbTitle = null!;

    private List<SingleSkin> _currList = [];

    /// <summary>
    /// Looked up at each use, so it follows the current scene; there must be one when a button is
    /// clicked.
    /// </summary>
    private static SceneBase Lobby => SceneController.Instance.CurScene!;

    protected override void OnPanelAwake()
    {
    }

    protected override void OnPanelStart()
    {
        UIEvent(btnClose).onClick = OnBack;
        scvICONList.Reposition(null);
    }

    protected override void OnPanelEnable() => _currList = ManagerHero.Instance.GetAllBoughtSkin();

    protected override void OnPanelDirty() => scvICONList.SetContent<HeroHandler>(_currList.Count, Fill, keepPostiton: false);

    protected override void OnPanelDisable()
    {
    }

    protected override void OnPanelDestroy()
    {
    }

    private void Fill(HeroHandler? cell, int index)
    {
        var skin = _currList[index].ID;
        cell!.SetSkin(skin);
        cell.Object.Find("chosen")!.Active = skin == PlayerGlobal.Instance.myShowSkin;
        // The skin's ID travels with the cell as an int, which OnSkinClick casts back. Another
        // type here would make that cast throw.
        UIEvent(cell).parameter = skin;
        UIEvent(cell).onClick = OnSkinClick;
    }

    /// <summary>The settings tell the server, when they close.</summary>
    private void OnSkinClick(SceneObject cell)
    {
        PlayerGlobal.Instance.myShowSkin = (int)UIEvent(cell).parameter!;
        Lobby.SwitchSubScene("config", null, showLoading: false, setLast: false);
    }

    private static void OnBack(SceneObject button)
    {
        // With no earlier sub-scene to return to, the home one is opened, so the button leads
        // somewhere either way.
        if (!Lobby.BackLastSubScene(false))
            Lobby.SwitchSubScene("home", null, showLoading: false, setLast: false);
    }
}
