using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.State;

/// <summary>
/// The guild's card game: six cards face down. The server says which card a pick has won; where the others seem to have lain is made up
/// here.
/// </summary>
public sealed class ManagerLoginBonusCard
{
    public enum eBonusState
    {
        WaitForPick = 1,

        /// <summary>A card is won; another try is on offer.</summary>
        WaitForGet = 2,

        /// <summary>Until the next game.</summary>
        WaitForStart = 3,
        WaitForAnim = 4,

        /// <summary>New cards have come while the player looks at the table.</summary>
        Reset = 5,
    }

    public const int MAX_DAILY_BONUS_CARD_NUM = 6;
    public const int SecondsBetweenGames = 25200;
    public const int GamesADay = 3;

    private const string PanelName = "Panel_login_bonus";
    private const int FaceDown = -1;

    /// <summary>The state of the rarest card where it was laid beside the player's pick.</summary>
    private const int NearMiss = -2;

    private static readonly WorldValue<ManagerLoginBonusCard> _instance = new(static () => new ManagerLoginBonusCard());

    /// <summary>The cards that haven't been won, in the server's order.</summary>
    private readonly List<SingleBonusCard> _bonusCard = [];
    private readonly SingleBonusCard?[] _playerCard = new SingleBonusCard?[MAX_DAILY_BONUS_CARD_NUM];
    private readonly PYXTimeCost _ResetTime = new();
    private int _pickCount;
    private int _resetCount;

    public static ManagerLoginBonusCard Instance => _instance.Value;

    /// <summary>The lobby may point the player to the game.</summary>
    public bool notice { get; set; } = true;

    /// <summary>The slot that was touched last.</summary>
    public int NowClick { get; set; } = -1;

    /// <summary>The place of the won card among those that were left, counted from 1.</summary>
    public int PickIndex { get; private set; }

    public eBonusState State { get; private set; }

    private static Chance Chance => World.Current.Chance;

    public static bool IsUnique(int type, int id) => type switch
    {
        GameDef.REWARD_TYPE_RUNE => ManagerRune.Instance.GetItem(id)?.Rarity == GameDef.RUNE_RARITY_UNIQUE,
        GameDef.REWARD_TYPE_WEAPON => ManagerWeapon.Instance.GetItem(id)?.Rarity == GameDef.WEAPON_RARITY_UNIQUE,
        _ => false,
    };

    /// <summary>The table has two rows of three.</summary>
    public static int SlotDistance(int a, int b) => Math.Abs(a - b) is var apart and >= 3 ? apart - 2 : Math.Abs(a - b);

    public static List<int> CardList(int slot, int dis) => [.. Enumerable.Range(0, MAX_DAILY_BONUS_CARD_NUM).Where(other => SlotDistance(other, slot) == dis)];

    /// <summary>The next player is pointed to the game anew.</summary>
    public static void OnPlayerLogout() => _instance.Value = new ManagerLoginBonusCard();

    public void SetPickIndex(int index) => PickIndex = index;

    public void SetState(eBonusState state) => State = state;

    /// <summary>The cards taken in this game.</summary>
    public int GetPickCount() => _pickCount;

    public void SetPickCount(int count) => _pickCount = count;

    public void ADDPickCount() => _pickCount++;

    public int GetResetCount() => _resetCount;

    public void SetResetCount(int count) => _resetCount = count;

    public void SetResetTime(long time)
    {
        if (time == 0)
            ManagerGuild.Instance.GuildRewardTip = true;
        _ResetTime.Start(time);
    }

    /// <summary>Seconds until the next game.</summary>
    public int GetResetTime() => (int)_ResetTime.GetLifeSeconds();

    /// <summary>How much of the wait is over.</summary>
    public float GetResetTimePercent() => (float)(Math.Truncate((1 - Math.Clamp(GetResetTime() / (double)SecondsBetweenGames, 0, 1)) * 1000) / 1000);

    public void ClearBonusCard()
    {
        _bonusCard.Clear();
        Array.Clear(_playerCard);
    }

    public void SetBonusCard(int rewardtype, int rewardID, int rewardcount, int rewardCraftNum, int state) =>
        _bonusCard.Add(new SingleBonusCard(state, rewardtype, rewardID, rewardcount, rewardCraftNum));

    /// <summary>Lays the table after the server's cards have come.</summary>
    public void SetPlayerCardInit()
    {
        Array.Clear(_playerCard);
        foreach (var won in _bonusCard.Where(static card => card.State is >= 0 and < MAX_DAILY_BONUS_CARD_NUM))
            _playerCard[won.State] = won;
        _bonusCard.RemoveAll(static card => card.State >= 0);
        if (State == eBonusState.WaitForGet)
            SetPlayerCard(-1, [.. _bonusCard]);
        if (_bonusCard.Count < MAX_DAILY_BONUS_CARD_NUM)
            return;
        if (PanelManager.Instance.PanelIsActive(PanelName))
            State = eBonusState.Reset;
        else
            notice = true;
    }

    /// <summary>Deals the cards of the list into the free slots but this one.</summary>
    public void SetPlayerCard(int slot, List<SingleBonusCard> list)
    {
        for (var place = 0; place < MAX_DAILY_BONUS_CARD_NUM && list.Count > 0; place++)
        {
            if (place == slot || !IsFree(place))
                continue;
            var drawn = Chance.Range(0, list.Count);
            _playerCard[place] = list[drawn];
            list.RemoveAt(drawn);
        }
    }

    /// <summary>Puts the card of <see cref="PickIndex"/> into the slot, and the others around it.</summary>
    public void PlayerPickCard(int slot)
    {
        if (slot is < 0 or >= MAX_DAILY_BONUS_CARD_NUM || PickIndex < 1 || PickIndex > _bonusCard.Count)
            return;
        var won = _playerCard[slot] = new SingleBonusCard(_bonusCard[PickIndex - 1]) { State = slot };
        _bonusCard.RemoveAt(PickIndex - 1);
        var others = _bonusCard.ToList();
        foreach (var card in _playerCard)
        {
            if (card is { State: < 0 })
                card.State = FaceDown;
        }
        if (!IsUnique(won.RewardType, won.RewardID) && _pickCount >= 2)
            SetUniqueCard(slot, others);
        SetPlayerCard(slot, others);
    }

    /// <summary>Lays the rarest card as near to the slot as there is room.</summary>
    public void SetUniqueCard(int slot, List<SingleBonusCard> list)
    {
        if (_bonusCard.Find(static card => IsUnique(card.RewardType, card.RewardID)) is not { } rare)
            return;
        for (var distance = 1; distance <= 3; distance++)
        {
            if (CardList(slot, distance).FindAll(IsFree) is not { Count: > 0 } free)
                continue;
            _playerCard[free[Chance.Range(0, free.Count)]] = new SingleBonusCard(rare) { State = NearMiss };
            list.Remove(rare);
            return;
        }
    }

    public SingleBonusCard? GetCard(int slot) => _playerCard[Math.Clamp(slot, 0, MAX_DAILY_BONUS_CARD_NUM - 1)];

    /// <summary>There is a game to point the player to.</summary>
    public bool CheckLoginBonus() => notice && (State == eBonusState.WaitForPick || (State == eBonusState.WaitForStart && _resetCount < GamesADay));

    /// <summary>Goes to the table when a card may be picked.</summary>
    public void ActiveLoginBonus()
    {
        var isDue = State == eBonusState.WaitForPick || (State == eBonusState.WaitForStart && GetResetTime() == 0);
        if (isDue && !PanelManager.Instance.PanelIsActive(PanelName)
            && FunctionStateManager.Instance.CheckFunctionState(FunctionStateManager.FUNCTION_TYPE_LOGIN_BONUS))
            SceneController.Instance.CurScene?.SwitchSubScene("login_bonus", null, showLoading: false, setLast: true);
    }

    public void GetReward(SingleReward reward) => ManagerReward.Instance.ShowPrize(ManagerReward.TOTAL_REWARD_LOGIN_BONUS, reward);

    private bool IsFree(int slot) => _playerCard[slot] is null or { State: FaceDown };
}
