/*
 * Draws a hero as a large card: art, frame, name, lock, free-use badge and selection glow. Init
 * must run before anything is shown, so OnAwake, SetSkin and heroEquipSetSkin all call it and a
 * flag lets it work once. SetSkin is the main way in: it stores the look, fills the art and the
 * name, resets the rank and then refreshes the effects. The heroEquip methods serve a screen that
 * slides between looks, using two extra art sprites. Colours are multiplied by extraOpacity when
 * they are set through SetColor, so the opacity has to be set first.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>A hero as a large card, in the look that is chosen.</summary>
public sealed partial class HeroBigHandler : BaseHandler
{
    private const int HighestRank = 5;
    /// <summary>
    /// The free-use texts follow this number: state 2 reads text 420.
    /// </summary>
    private const int BeforeFree = 418;

    private static readonly Color lockedGlow = new(0.094f, 0.094f, 0.094f);
    private static readonly Color openGlow = new(0.173f, 0.541f, 1);

    public Sprite _spHero2DIcon = null!;

    // The next and the previous look, where a hero is dressed
    public Sprite? _spHero2DIconSkinR;
    public Sprite? _spHero2DIconSkinL;
    public Sprite? _spFrame;
    public Label _lbHeroName = null!;
    public Label? _lbHeroType;
    public Sprite? _spSelect;
    public SceneObject? _Lock;
    public Sprite? _spFreeUse;
    public Label? _lbFreeUse;

    /// <summary>The hero's role stands with its name.</summary>
    public bool isShowType;

    /// <summary>The card hangs by the middle of the art, not by that of the sprite.</summary>
    public bool isInnerCenter;

    /// <summary>With all that moves on it.</summary>
    public bool enabledHeroEffect = true;

    /// <summary>
    /// Collected once by Init and moved together by SetDepth; effects added later are not in it and
    /// are placed by StackEffects.
    /// </summary>
    private List<Sprite> sprites = [];
    private Label[] texts = [];
    private float extraOpacity = 1;
    private bool _isInit;
    private bool _isLock;
    private byte _isFreeUse;
    private bool _isSelect;

    public int HeroID { get; set; }

    /// <summary>
    /// The look last accepted by SetSkin, or 0 while parameter holds no int.
    /// </summary>
    public int SkinID => parameter as int? ?? 0;

    /// <summary>The art is there.</summary>
    public bool isSpriteLoaded => !_spHero2DIcon.IsAlive() || (_spHero2DIcon.HasAtlas && _spHero2DIcon.SpriteName.Length > 0);

    public bool isLock
    {
        get => _isLock;
        set
        {
            // Also recolours the name and the glow, so colours set by SetNameColor or
            // SetSeletColor beforehand are lost.
            _isLock = value;
            if (_Lock is not null)
                _Lock.Active = value;
            SetNameColor(value ? Color.Gray : Color.White);
            SetSeletColor(value ? lockedGlow : openGlow);
        }
    }

    /// <summary>0 not free, 1 in matches, 2 in stages, 3 everywhere.</summary>
    public byte isFreeUse
    {
        get => _isFreeUse;
        set
        {
            _isFreeUse = value;
            if (_lbFreeUse is not null)
                _lbFreeUse.Text = value == 0 ? "" : GameData.GetUIString(PanelUiDefine.PANEL_LOBBY_CENTER, BeforeFree + value);
            if (_spFreeUse is null)
                return;
            // 0 and values above 3 keep the last picture; for 0 the badge is hidden just below.
            _spFreeUse.SpriteName = value switch
            {
                1 => "PVP-FREE",
                2 => "PVE FREE",
                3 => "all free",
                _ => _spFreeUse.SpriteName,
            };
            _spFreeUse.Object.Active = value != 0;
        }
    }

    public bool isSelect
    {
        get => _isSelect;
        set
        {
            _isSelect = value;
            // Effects come and go with the look, so a part may be missing or already destroyed.
            foreach (var part in (ReadOnlySpan<SceneObject?>)[_spSelect?.Object, _effect?.Object, _boneGroup?.Object, _framefxGO])
            {
                if (part.IsAlive())
                    part.Active = value;
            }
        }
    }

    /// <summary>What a hero is on the field.</summary>
    public static string GetTypeString(EnumHeroTypeFlags flag)
    {
        // A hero that is both tank and mage counts as tank, since RoleOf tests tank, assassin,
        // marksman and mage in that order. Without a role no text is looked up.
        var role = GetRoleName(flag);
        return role.Length == 0 ? "" : GameData.GetUIString(PanelUiDefine.PANEL_SHOP, 22, role);
    }

    /// <summary>The first of a hero's roles, in a word; empty without any.</summary>
    public static string GetRoleName(EnumHeroTypeFlags flag) => RoleOf(flag) is > 0 and var role ? GameData.GetUIString(PanelUiDefine.PANEL_HERO, 1 + role) : "";

    /// <summary>How that role is played, in a line.</summary>
    public static string GetRoleMeaning(EnumHeroTypeFlags flag) =>
        RoleOf(flag) is > 0 and var role ? GameData.GetUIString(PanelUiDefine.PANEL_LOBBY_CENTER, 204 + role) : "";

    /// <summary>Once, before anything is shown.</summary>
    public void Init()
    {
        // A second run would wipe art that is already shown and subscribe to Filled twice.
        if (_isInit)
            return;
        _isInit = true;
        sprites = Object.GetAllBelow<Sprite>(true);
        texts = [.. new[] { _lbHeroName, _lbHeroType, _lbFreeUse }.OfType<Label>()];
        // Drops whatever picture the layout came with, so isSpriteLoaded stays false until real
        // art is in.
        foreach (var sprite in (ReadOnlySpan<Sprite?>)[_spHero2DIcon, _spFrame, _spSelect])
        {
            if (sprite is not null)
                (sprite.SpriteName, sprite.Atlas) = ("", null);
        }
        // The art's inner centre is taken when the sprite has been filled, so the offset is set
        // then and not in SetSkin.
        _spHero2DIcon.Filled += (_, _) => SetupOffset();
    }

    public void SetSkin(int skinID)
    {
        Init();
        var skin = ManagerHero.Instance.GetSkin(skinID);
        // An unknown look empties the name and turns the glow off, but HeroID, SkinID and the art
        // stay as they were.
        if (skin is not null)
        {
            parameter = skinID;
            HeroID = skin.heroID;
            ShowArt(_spHero2DIcon, skin);
            // Puts the frame back to the lowest rank, so a caller with another rank has to call
            // SetRank after SetSkin.
            SetRank(0);
            var role = isShowType && skin.Hero is { } hero ? "\n" + GetTypeString(hero.TypeFlag) : "";
            _lbHeroName.Text = skin.name + role;
        }
        else
        {
            _lbHeroName.Text = "";
        }
        // Must come before ShowEffects: it enables or disables the selection sprite, and
        // ShowsEffects reads that state to decide whether the effects are visible.
        ShowSelectIcon(skin);
        if (enabledHeroEffect)
            ShowEffects(skin);
    }

    /// <summary>Unknown looks change nothing.</summary>
    public void SetHero(int heroID, int skinIndex)
    {
        if (SkinDataPacket.Instance.GetHeroSkin(heroID, skinIndex) is { } row)
            SetSkin(row.id);
    }

    public void SetRank(int rank)
    {
        // Rank 0 takes icon 1 and rank 5 icon 6; other ranks, and cards without a frame, are left
        // alone.
        if (_spFrame is not null && rank is >= 0 and <= HighestRank)
            PanelBase.SetUIIcon(_spFrame, IconDefineGameData.ICON_DEF_BIG_HERO_FRAME, rank + 1);
    }

    public void SetNameColor(Color c) => _lbHeroName.Color = c;

    public void SetSeletColor(Color c)
    {
        if (_spSelect is not null)
            _spSelect.Color = c;
    }

    public void SetColor(Color hero, Color frame)
    {
        _spHero2DIcon.Color = Fade(hero);
        if (_spFrame is not null)
            _spFrame.Color = Fade(frame);
        if (_spFreeUse is not null)
            _spFreeUse.Color = Fade(frame);
        // Gets the colour unfaded, because ColorEffects applies extraOpacity itself.
        ColorEffects(hero);

        // A colour with alpha 0.8 at an extra opacity of 0.5 comes out with 0.4.
        Color Fade(Color color) => color.WithAlpha(color.A * extraOpacity);
    }

    /// <summary>Lays the art at twice this depth, and everything else by it.</summary>
    public void SetDepth(int depth)
    {
        // Measured from where the art is now, so a repeated call moves nothing. For depth 5 with
        // the art at 4 and the frame at 6, the shift is 6: the art lands at 10 and the frame at
        // 12.
        var way = 2 * depth - _spHero2DIcon.Depth;
        foreach (var sprite in sprites)
            sprite.Depth += way;
        foreach (var text in texts)
            text.Depth += way;
        // Comes last, as it reads the new depths of the art and the frame.
        StackEffects();
    }

    /// <summary>Counts for the colours and the name that are set from now on.</summary>
    public void SetExtraOpacity(float val) => extraOpacity = val;

    public void SetNameAlpha(float alpha)
    {
        // Reaches the role and free-use texts too, not the name alone.
        foreach (var text in texts)
            text.Alpha = extraOpacity * alpha;
    }

    public void ShowName(bool show) => _lbHeroName.Object.Active = show;

    /// <summary>A look between its neighbours, which slide in from the sides.</summary>
    public void heroEquipSetSkin(int skinID)
    {
        Init();
        // Ends a slide: the middle art is back in view before the pictures are changed. A look
        // without a neighbour on one side shows itself there. Unlike SetSkin, this leaves HeroID,
        // parameter, rank and effects untouched.
        ShowOnly(_spHero2DIcon);
        var heroes = ManagerHero.Instance;
        if (heroes.GetSkin(skinID) is not { } skin)
            return;
        // The looks of a hero have numbers in a row.
        ShowArt(_spHero2DIconSkinR, heroes.GetSkin(skinID + 1) ?? skin);
        ShowArt(_spHero2DIcon, skin);
        ShowArt(_spHero2DIconSkinL, heroes.GetSkin(skinID - 1) ?? skin);
        var role = isShowType && skin.Hero is { } hero ? GetTypeString(hero.TypeFlag) + " " : "";
        _lbHeroName.Text = role + skin.name;
        ShowSelectIcon(skin);
    }

    public void heroEquipShowSkin(bool isRight, int skinID)
    {
        // Only the sprite on the side that slides in is visible. All three then get the same
        // picture, so going back to the middle one shows no change.
        ShowOnly(isRight ? _spHero2DIconSkinR : _spHero2DIconSkinL);
        if (ManagerHero.Instance.GetSkin(skinID) is not { } skin)
            return;
        ShowArt(_spHero2DIconSkinR, skin);
        ShowArt(_spHero2DIcon, skin);
        ShowArt(_spHero2DIconSkinL, skin);
        ShowSelectIcon(skin);
    }

    public void SetPadding()
    {
        PanelBase.SetInnerPadding(_spHero2DIcon, 0);
        PanelBase.SetInnerPadding(_spHero2DIconSkinR, 0);
        PanelBase.SetInnerPadding(_spHero2DIconSkinL, 0);
    }

    protected override void OnAwake() => Init();

    /// <summary>1 to 4; 0 without any.</summary>
    private static int RoleOf(EnumHeroTypeFlags flag) =>
        (flag & EnumHeroTypeFlags.eTank) != 0 ? 1
        : (flag & EnumHeroTypeFlags.eAssassin) != 0 ? 2
        : (flag & EnumHeroTypeFlags.eMarksman) != 0 ? 3
        : (flag & EnumHeroTypeFlags.eMages) != 0 ? 4
        : 0;

    private static void ShowArt(Sprite? art, SingleSkin skin)
    {
        if (art is not null)
            PanelBase.SetUIIcon(art, IconDefineGameData.ICON_DEF_HERO_SKIN, skin.Icon);
    }

    private void ShowOnly(Sprite? art)
    {
        // A card without side sprites has null here, and those entries are skipped.
        foreach (var sprite in (ReadOnlySpan<Sprite?>)[_spHero2DIcon, _spHero2DIconSkinR, _spHero2DIconSkinL])
        {
            if (sprite is not null)
                sprite.Object.Active = sprite == art;
        }
    }

    private void ShowSelectIcon(SingleSkin? skin)
    {
        if (_spSelect is null)
            return;
        // A look without a select icon, or no look at all, disables the sprite. The lines below
        // run only for a skin that passed this test.
        _spSelect.Enabled = skin is { SelectIcon: > 0 };
        if (_spSelect.Enabled)
            PanelBase.SetUIIcon(_spSelect, IconDefineGameData.ICON_DEF_HERO_FX, skin!.SelectIcon);
    }

    private void SetupOffset()
    {
        // Moves the whole card, not just the art, and does so on every fill, so a position set
        // from elsewhere does not last.
        if (isInnerCenter)
            Object.LocalPosition = _spHero2DIcon.GetInnerCenterOffset();
    }
}
