using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Shop;

// All packs at once: a sheet of cards in the dark, the best ones in front of it, and a count by rarity.
public sealed partial class PanelItemPack
{
    private const int Rarities = GameDef.MAX_WEAPON_RARITY_NUM;
    private const int FirstCountText = 7;
    private const float Dark = 0.25f;
    private const float Dim = 0.7f;

    public ItemPackRewardCardsHandler openAllCards = null!;
    public Grid _uniqueCardObj = null!;
    public RewardItemHandler[] m_uniqueCards = [];
    public Label[] uniqueSpares = [];
    public Label _lbResult = null!;

    /// <summary>From the rarest down.</summary>
    public UIEnergyWater[] _uiResultWaters = [];
    public SceneObject wpcrdOpAllFx = null!;
    public SceneObject runeOpAllFx = null!;
    public SceneObject decompAllFx = null!;
    public SceneObject decompAllFxRune = null!;
    public SoundClip? audioPackTen;
    public SoundClip? audioPackTenRefine;

    // From the rarest down: all cards, and those that become crafting material
    private readonly int[] _totalGetRarityNum = new int[Rarities];
    private readonly int[] _destoryRarityNum = new int[Rarities];
    private readonly List<SceneObject> rarityFxAll = [];
    private List<GashaBuyData> _uniqueBuyDataList = [];

    private static Chance Chance => World.Current.Chance;

    /// <summary>0 for what is neither a weapon nor a rune.</summary>
    private static int RarityOf(GashaBuyData item) => item.nType switch
    {
        GameDef.REWARD_TYPE_WEAPON => ManagerWeapon.Instance.GetItem(item.nID)?.Rarity ?? 0,
        GameDef.REWARD_TYPE_RUNE => ManagerRune.Instance.GetItem(item.nID)?.Rarity ?? 0,
        _ => 0,
    };

    /// <summary>False for an item that belongs to a hero: it is shown in front only.</summary>
    private static bool LiesOnSheet(GashaBuyData item)
    {
        var (hero, table) = item.nType switch
        {
            GameDef.REWARD_TYPE_WEAPON => (ManagerWeapon.Instance.GetItem(item.nID)?.Hero, nameof(WeaponGameData)),
            GameDef.REWARD_TYPE_RUNE => (ManagerRune.Instance.GetItem(item.nID)?.UniqueHeroID, nameof(RunesGameData)),
            _ => (0, ""),
        };
        if (hero is null)
            Log.Error("{0} is null :{1}", table, item.nID);
        return hero < 1;
    }

    private void PlayOpenAllCardAnimation()
    {
        InterfaceSound.Play(audioPackTen);
        SetCurAnimState(eCardPackAnimState.OnOpenAllCardAnim);
        ShowButton(null);
        Box.SetActive(false);
        _btnPackBox.Object.Active = _lbPackNum.Object.Active = false;
        // Spares of the packs that were opened before are broken already.
        var opened = _packlist.Take(_curPackIndex).SelectMany(static pack => pack).Select(static item => item with { RewardReCount = 0 });
        var items = opened.Concat(ItemsToCome()).ToList();
        var onSheet = items.Where(LiesOnSheet).Take(openAllCards.Count).ToList();
        foreach (var (index, item) in onSheet.Index())
        {
            openAllCards.m_items[index].SetInfo(item.nType, item.nID, item.nCount, LayoutSize.Big, active: true);
            MarkSpare(openAllCards.spares[index], item);
        }
        var effect = IsRunes ? runeOpAllFx : wpcrdOpAllFx;
        effect.Active = true;
        After(1.5f, () => SetCurAnimState(eCardPackAnimState.ShowAllCard));
        After(1.8f, () =>
        {
            SpreadSheet(onSheet.Count);
            OfferToShare(items.Max(RarityOf));
        });
        After(3, () => effect.Active = false);
    }

    private void SpreadSheet(int count)
    {
        foreach (var card in openAllCards.m_items.Take(count).Select(static card => card.Object))
        {
            var (rest, delay) = (card.LocalPosition, 0.05f + 0.2f * Chance.Next());
            (card.Active, card.LocalPosition, card.LocalScale) = (true, Away(rest, 960 / openAllCards.Object.LocalScale.X), new Vector3(2));
            Run(card.MoveLocalTo(rest, 0.4f)).SetEase(Ease.InSine).SetDelay(delay);
            Run(card.ScaleTo(1, 0.4f)).SetEase(Ease.InSine).SetDelay(delay);
        }
        openAllCards.KeepColors();
        Over(0.6f, t => openAllCards.Shade(float.Lerp(1, Dark, t))).SetEase(Ease.InSine);
    }

    private void LightSheet(float light, float seconds)
    {
        var before = openAllCards.Light;
        Over(seconds, t => openAllCards.Shade(float.Lerp(before, light, t))).SetEase(Ease.OutSine);
    }

    private void CountAllCards()
    {
        var items = ItemsToCome().ToList();
        _curPackIndex = _packlist.Count;
        _curPackGetCraftNum = CraftingOf(items);
        items.ForEach(TellFriends);
        var byRarity = items.ToLookup(RarityOf);
        for (var line = 0; line < Rarities; line++)
        {
            _totalGetRarityNum[line] = byRarity[Rarities - line].Count();
            _destoryRarityNum[line] = byRarity[Rarities - line].Count(static item => item.RewardReCount > 0);
        }
        // Where there are more than places, the rarest get them.
        _uniqueBuyDataList = [.. byRarity[GameDef.WEAPON_RARITY_UNIQUE].Concat(byRarity[GameDef.WEAPON_RARITY_EPIC])
            .Take(m_uniqueCards.Length).OrderBy(static item => item.nID)];
        CountUp(best: items.Max(RarityOf));
        SetCurAnimState(eCardPackAnimState.WaitShowAllDestory);
    }

    private void CountUp(int best)
    {
        (_lbResult.Object.Active, _lbResult.Alpha) = (true, 1);
        ShowCounts(static _ => 0, 0);
        Over(1, t => ShowCounts(line => (int)MathF.Ceiling(_totalGetRarityNum[line] * t), t)).SetDelay(1).OnComplete(() =>
        {
            _lbDecomp.Text = GetUIString(_curPackGetCraftNum > 0 ? BreakText : CloseText);
            ShowButton(_lbDecomp);
            PlayRarity(best);
            // Counted, they can be looked at. The best ones in front stay brighter.
            LightSheet(_uniqueBuyDataList.Count == 0 ? 1 : Dim, 0.6f);
        });
    }

    /// <param name="fill">How far the flasks have come; they slosh on the way.</param>
    private void ShowCounts(Func<int, int> countOf, float fill)
    {
        _lbResult.Text = string.Join('\n', Enumerable.Range(0, Rarities)
            .Select(line => GetUIString(FirstCountText + line, countOf(line).ToText())));
        foreach (var (line, flask) in _uiResultWaters.Index())
        {
            flask.SetValue(Math.Min(1, _totalGetRarityNum[line] * (line == 0 ? 0.5f : 0.0625f)) * fill);
            flask.Shake(fill is > 0 and < 1);
        }
    }

    /// <summary>The fewer they are, the larger.</summary>
    private void ShowUniqueCards()
    {
        var count = _uniqueBuyDataList.Count;
        var (perLine, size) = count <= 6 ? (3, 0.9f) : (4, 0.68f);
        var lines = (count + perLine - 1) / perLine;
        var grid = _uniqueCardObj;
        (grid.maxPerLine, grid.Object.LocalScale, grid.Object.Active) = (perLine, new Vector3(size), true);
        grid.Object.LocalPosition = new Vector3(0, 160 + Math.Max(0, lines - 1) * grid.cellHeight * size / 2, 0);
        foreach (var (slot, card) in m_uniqueCards.Index())
        {
            card.Object.Active = slot < count;
            if (slot >= count)
                continue;
            card.SetInfo(_uniqueBuyDataList[slot].nType, _uniqueBuyDataList[slot].nID, 1, LayoutSize.Big, active: true);
            MarkSpare(uniqueSpares[slot], _uniqueBuyDataList[slot]);
        }
        grid.Reposition();
        SetCraftingIconActive(true);
        rarityFxAll.Clear();
        foreach (var card in m_uniqueCards.Take(count))
        {
            var rays = card.Rarity == GameDef.WEAPON_RARITY_EPIC ? "gui/uifx/fx_itempack_all_raritybg_03" : "gui/uifx/fx_itempack_all_raritybg_04";
            if (Make(Host.Current.Assets.Load<SceneObject>(rays), grid.Object.Parent!, card.Position) is { } shown)
                rarityFxAll.Add(shown);
        }
    }

    private void PlayAllPackDestoryAnim()
    {
        PlayAllPackDestoryEffect(() =>
        {
            CountCraftingUp(0.5f);
            After(1.4f, GoBack);
        });
        Over(1, t => ShowCounts(line => (int)MathF.Floor(_totalGetRarityNum[line] - _destoryRarityNum[line] * t), 1 - t))
            .OnComplete(() => Run(_lbResult.FadeTo(0, 0.5f)));
    }

    /// <summary>All cards are swept into one stack, which bursts.</summary>
    private void PlayAllPackDestoryEffect(Action onComplete)
    {
        InterfaceSound.Play(audioPackTenRefine);
        var centre = _uniqueCardObj.Position;
        foreach (var card in m_uniqueCards)
            Run(card.Object.MoveTo(centre, 0.5f)).SetEase(Ease.OutSine);
        foreach (var rays in rarityFxAll)
            Run(rays.GetBelow<Widget>()!.FadeTo(0, 0.5f)).OnComplete(rays.Destroy);
        LightSheet(1, 1);
        foreach (var (index, card) in openAllCards.m_items.Index())
            Whirl(card.Object, centre, turn: openAllCards.Count - index);
        After(openAllCards.Count * 0.05f + 1, () => OpenAllCardDestroyFlyEffect(centre, onComplete));
    }

    /// <summary>Out with a spin, and down onto a fanned stack.</summary>
    private void Whirl(SceneObject card, Vector3 centre, int turn)
    {
        var whirl = Tweens.Sequence();
        whirl.AppendInterval(turn * 0.05f)
            .Append(card.MoveTo(centre + new Vector3(Chance.Range(-0.5f, 0.75f), Chance.Range(0.2f, 1f), 0), 0.25f))
            .Join(card.TurnLocalBy(new Vector3(0, 0, 360), 0.25f))
            .Join(card.ScaleTo(0.5f, 0.25f))
            .Append(card.MoveTo(centre + new Vector3(2 * turn, -turn, 0) * 0.0025974f, 0.25f).SetEase(Ease.OutSine))
            .Join(card.TurnLocalTo(Vector3.Zero, 0.3f).SetEase(Ease.OutSine))
            .Join(card.ScaleTo(1, 0.3f))
            .Append(card.MoveTo(centre, 0.1f))
            .AppendCallback(() => card.Active = false);
        Run(whirl);
    }

    /// <summary>The other cards turn to dust, and the best ones that the player keeps rise out of it.</summary>
    private void OpenAllCardDestroyFlyEffect(Vector3 worldPos, Action onComplete)
    {
        Burst(IsRunes ? decompAllFxRune : decompAllFx, worldPos, 0.25f);
        foreach (var (slot, item) in _uniqueBuyDataList.Index())
        {
            var card = m_uniqueCards[slot].Object;
            card.Active = item.RewardReCount < 1;
            if (card.Active)
                Run(card.MoveLocalTo(1, 1000, 0.5f)).SetDelay(0.75f).SetEase(Ease.InCubic);
        }
        After(_uniqueBuyDataList.Exists(static item => item.RewardReCount < 1) ? 1.25f : 0.75f, onComplete);
    }
}
