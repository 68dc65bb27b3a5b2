using Runemarch.Client.Data;
using Runemarch.Engine;

namespace Runemarch.Client.State;

/// <summary>The twelve prizes of the wheel, and what the server counts of the player's turns.</summary>
public sealed class ManagerLottery
{
    public const int MAX_LOTTERY_CARD_NUM = 12;
    public const int FullCharge = 100;

    private static readonly WorldValue<ManagerLottery> _instance = new(static () => new ManagerLottery());

    private readonly SingleBonusCard?[] _playerCard = new SingleBonusCard?[MAX_LOTTERY_CARD_NUM];

    public static ManagerLottery Instance => _instance.Value;

    public int PickCount { get; set; }

    /// <summary>0 to <see cref="FullCharge"/>.</summary>
    public int PickCharged { get; set; }

    /// <summary>Not 0 while a turn costs nothing.</summary>
    public byte Free { get; set; }

    public int PickIndex { get; set; }

    public bool LottertReady { get; set; }

    /// <summary>A card for a slot that the wheel lacks is dropped.</summary>
    public void SetBonusCard(int rewardtype, int rewardID, int rewardcount, int rewardCraftNum, int idx, int state)
    {
        if (idx is >= 0 and < MAX_LOTTERY_CARD_NUM)
            _playerCard[idx] = new SingleBonusCard(state, rewardtype, rewardID, rewardcount, rewardCraftNum);
    }

    public SingleBonusCard? GetCard(int slot) => _playerCard.ElementAtOrDefault(slot);
}
