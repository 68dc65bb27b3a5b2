/*
 * Fills a small square cell with a hero, a look or a player's web picture, along with its frame,
 * name and badges. SetHero and SetSkin both reset the rank to 0, which also shows the frame again,
 * so SetRank, HideRank and the like belong after them. The badge for free matches doubles as the
 * sign for heroes still to come. A web picture is loaded by a routine of this component and is
 * destroyed with it.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>A hero or a player as a small square icon.</summary>
public sealed class HeroHandler : BaseHandler
{
    private const int HighestRank = 5;
    /// <summary>
    /// Sort numbers above this are heroes still to come: 41 is, 40 isn't.
    /// </summary>
    private const int ComingSoon = 40;
    private const float ComingSoonAlpha = 0.3725f;

    public Sprite Sprite_heroicon = null!;
    public Sprite Sprite_frame = null!;
    public new Label Name = null!;

    // Heroes that are free for a while: in matches, in stages, in both
    public SceneObject? FreePVP;
    public SceneObject? FreePVE;
    public SceneObject? FreeALL;
    public SceneObject? ComingSoonMark;

    /// <summary>A player's own picture.</summary>
    public Picture? texture_playericon;

    private int _heroID;
    private int _heroSort;
    /// <summary>
    /// The address last given to SetWebSkin, kept to spot a repeat.
    /// </summary>
    private string _wwwPlayerIcon = "";

    public void SetHero(int heroID)
    {
        _heroID = heroID;
        PanelBase.SetRewardIcon(Sprite_heroicon, GameDef.REWARD_TYPE_HERO, heroID);
        // With an id of 0 or less the icon is switched off, though its object stays active.
        Sprite_heroicon.Enabled = heroID > 0;
        SetRank(0);
        // The name comes from the hero's first look; without one the old name stays.
        if (SkinDataPacket.Instance.GetHeroSkin(heroID, 0) is { } skin)
            SetName(skin.SkinName);
    }

    /// <summary>For the list of all heroes, in which some are still to come.</summary>
    public void SetHero(int heroID, int heroSort)
    {
        SetHero(heroID);
        Sprite_heroicon.Object.Active = true;
        var isComing = heroSort > ComingSoon;
        // Keeps the number only for heroes to come, so GetHeroSort gives 0 for one that is already
        // out.
        _heroSort = isComing ? heroSort : 0;
        if (FreePVP is null)
            return;
        var suffix = VynGlobal.Instance.languageMode == VynGlobal.eLanguageMode.CHS ? "_cn" : "";
        FreePVP.Get<Sprite>()!.SpriteName = (isComing ? "coming" : "PVP-FREE-s") + suffix;
        // SetFreeUse drives the same badge, so calling it afterwards with any state but 1 hides
        // the sign again. For other heroes the badge's visibility is left to SetFreeUse.
        if (isComing)
            FreePVP.Active = true;
    }

    public void SetSkin(int skinID)
    {
        Sprite_heroicon.Object.Active = true;
        if (ManagerHero.Instance.GetSkin(skinID) is not { } skin)
        {
            // An unknown look empties the name but keeps the last picture and parameter.
            Name.Text = "";
            return;
        }
        parameter = skinID;
        PanelBase.SetUIIcon(Sprite_heroicon, IconDefineGameData.ICON_DEF_HERO_SKIN, skin.Icon);
        SetRank(0);
        // Writes the text directly, so a name hidden by HideName stays hidden, whereas SetName
        // would bring it back.
        Name.Text = skin.name;
    }

    public void SetName(string name)
    {
        Name.Text = name;
        Name.Object.Active = true;
    }

    public void SetRank(int rank)
    {
        // The frame may be gone already; ranks outside 0 to 5 change nothing. Rank 3 takes icon 4.
        if (rank is < 0 or > HighestRank || !Sprite_frame.IsAlive())
            return;
        Sprite_frame.Object.Active = true;
        PanelBase.SetUIIcon(Sprite_frame, IconDefineGameData.ICON_DEF_SMALL_HERO_FRAME, rank + 1);
    }

    public void HideName() => Name.Object.Active = false;

    public void HideRank() => Sprite_frame.Object.Active = false;

    public void HideHero() => Sprite_heroicon.Object.Active = false;

    /// <param name="state">0 not free, 1 in matches, 2 in stages, 3 everywhere.</param>
    public void SetFreeUse(int state)
    {
        // At most one badge is on; 0 turns all three off.
        Show(FreePVP, state == 1);
        Show(FreePVE, state == 2);
        Show(FreeALL, state == 3);
    }

    public void SetCoomingSoon(bool value)
    {
        Show(ComingSoonMark, value);
        if (ComingSoonMark?.Get<Sprite>() is { } cover)
            cover.Alpha = ComingSoonAlpha;
    }

    public void SetWebSkin(string url)
    {
        if (texture_playericon is null)
            return;
        texture_playericon.Object.Active = url.Length > 0;
        // The same address is not loaded twice.
        if (url == _wwwPlayerIcon)
            return;
        _wwwPlayerIcon = url;
        if (!Object.ActiveInHierarchy)
            return;
        // Ends a download still under way, so that an older picture can't arrive late and replace
        // the new one. This stops every routine of the component.
        StopAllRoutines();
        StartRoutine(PanelBase.loadWebTexture(url, texture_playericon));
    }

    /// <summary>Only the name takes the colour's alpha.</summary>
    public void SetColor(Color c)
    {
        Sprite_heroicon.Color = Sprite_frame.Color = Name.Color = c;
        // The colour above also wrote its alpha to the icon and the frame; putting all sprites
        // back to 1 leaves it on the name, which is a label.
        foreach (var sprite in Object.GetAllBelow<Sprite>(true))
            sprite.Alpha = 1;
    }

    public int GetHeroID() => _heroID;

    public int GetHeroSort() => _heroSort;

    protected override void OnAwake()
    {
        if (texture_playericon is not null)
            texture_playericon.Texture = null;
    }

    protected override void OnDestroyed() => texture_playericon?.DestroyTexture();

    private static void Show(SceneObject? badge, bool show)
    {
        if (badge is not null)
            badge.Active = show;
    }
}
