using Runemarch.Client.Data;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Heroes;

// The hero's skins as two cards: the one on show, and behind it the next. One that the player has is worn as soon as it is shown.
public sealed partial class PanelHeroEquip
{
    private const float SlideSeconds = 0.2f;

    // Where the cards meet, and where each rests
    private const float MeetingX = 58;
    private const float FrontX = 28;
    private const float BackX = 235;

    private static readonly Color storyHeroDarkColor = new(0.2f, 0.2f, 0.2f);

    public HeroBigHandler BigHero = null!;
    public HeroBigHandler BigHeroSkin = null!;
    public HeroBigHandler storyHero = null!;
    public SceneObject btnHeroStory = null!;

    // Once beside the pages, once beside the story
    public Label[] lbHeroName = [];
    public SceneObject[] BtnSkinNext = [];
    public SceneObject[] BtnSkinBefore = [];
    public SceneObject[] btnShowSkin = [];

    private List<SingleSkin> _curSkinList = [];
    private int _currentSkinPage = -1;
    private int _checkSkinPage = -1;
    private int SkinPageIndex;
    private bool _isRight;
    private bool _skinInit;
    private eSkinShowMode _skinShowMode;

    private SingleSkin Skin => _curSkinList[_currentSkinPage];

    private SingleSkin BackSkin => _curSkinList[(_currentSkinPage + 1) % _curSkinList.Count];

    /// <summary>After the purchase of a skin: the hero wears the skin of this index, and the screen shows it if it shows that hero.</summary>
    public void ChangeBuySkin(int heroID, int index)
    {
        if (ManagerHero.Instance.GetItem(heroID) is not { } hero)
            return;
        HeroFacts.Wear(hero, index);
        if (hero == Hero)
            InitSkins(hero, index);
        MarkUIDirty();
    }

    private static void Dress(HeroBigHandler card, SingleSkin skin)
    {
        card.isLock = !skin.isBought;
        card.heroEquipSetSkin(skin.ID);
        card.SetRank(PlayerGlobal.Instance.Rank_Grade);
    }

    private void BindSkins()
    {
        Array.ForEach(BtnSkinNext, button => UIEvent(button).onClick = _ => TurnSkin(1));
        Array.ForEach(BtnSkinBefore, button => UIEvent(button).onClick = _ => TurnSkin(-1));
        Array.ForEach(btnShowSkin, button => UIEvent(button).onClick = _ => OnClickShowModel());
        UIEvent(btnHeroStory).onClick = _ => OnClickHeroStory();
        UIEvent(btnModelBackGround).onClick = _ => CloseModelPage();
    }

    private void InitSkins(SingleHero hero, int skinIndex)
    {
        (_curSkinList, SkinPageIndex, _skinInit) = (hero.SkinList, skinIndex, true);
        _currentSkinPage = _curSkinList.FindIndex(skin => skin.indexInHero == skinIndex);
        foreach (var arrow in BtnSkinNext.Concat(BtnSkinBefore))
            arrow.Active = _curSkinList.Count > 1;
        TurnSkin(0);
    }

    private void TurnSkin(int step)
    {
        if (_curSkinList.Count == 0)
            return;
        _currentSkinPage = (_currentSkinPage + step + _curSkinList.Count) % _curSkinList.Count;
        _isRight = step > 0;
        MarkUIDirty();
    }

    private void OnClickHeroStory()
    {
        _entranceMode = eEntranceMode.Story;
        OnClickShowModel();
    }

    private void setCurrentSkin(SingleHero hero)
    {
        SetStoryHero(btnModelBackGround.Object.Active ? storyHeroDarkColor : Color.White);
        UpdateHeroOffer(hero);
        if (_currentSkinPage == _checkSkinPage && !_skinInit)
            return;
        _checkSkinPage = _currentSkinPage;
        if (Skin.isBought && Skin.indexInHero != SkinPageIndex)
            HeroFacts.Wear(hero, SkinPageIndex = Skin.indexInHero);
        Array.ForEach(lbHeroName, label => label.Text = Skin.name);

        // What the player doesn't have shows itself.
        var isMissing = Skin.indexInHero == 0 ? !hero.isBought : !Skin.isBought;
        if (_skinShowMode == eSkinShowMode.ForceShow || (_skinShowMode == eSkinShowMode.normal && isMissing))
            _skinShowed = false;
        _skinShowMode = eSkinShowMode.normal;

        ShowCard(BigHero, Skin, FrontX);
        ShowCard(BigHeroSkin, BackSkin, BackX);
        _skinInit = false;
    }

    /// <summary>At once when the screen opens; else the cards are pushed together and come apart with their new skins.</summary>
    private void ShowCard(HeroBigHandler card, SingleSkin skin, float restX)
    {
        var body = card.Object;
        Tweens.Stop(body);
        if (_skinInit)
        {
            body.LocalPosition = body.LocalPosition with { X = restX };
            Dress(card, skin);
            return;
        }
        body.MoveLocalTo(0, MeetingX, SlideSeconds).OnComplete(() =>
        {
            card.isLock = !skin.isBought;
            card.heroEquipShowSkin(_isRight, skin.ID);
            body.MoveLocalTo(0, restX, SlideSeconds).SetEase(Ease.OutBack).OnComplete(() => Dress(card, skin));
        });
    }

    private void SetStoryHero(Color color)
    {
        storyHero.SetSkin(Skin.ID);
        storyHero.isSelect = false;
        storyHero.SetColor(color, color);
    }
}
