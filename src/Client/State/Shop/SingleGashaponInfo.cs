using Runemarch.Client.Data;

namespace Runemarch.Client.State;

/// <summary>A card of an opened pack. With a <paramref name="RewardReCount"/> the player got that much crafting material instead.</summary>
public sealed record GashaBuyData(int nID, int nType, int nCount, int RewardReCount = 0)
{
    public int RewardReType { get; init; } = GameDef.REWARD_TYPE_CRAFTING;

    public int RewardReID { get; init; }
}

/// <summary>A card pack on offer.</summary>
public sealed class SingleGashaponInfo(int id) : SingleOffer(id)
{
    /// <summary>It is opened with the ceremony, not handed over in the pop-up.</summary>
    public bool IsItemPack => !Has(GashaponGameData.GASHAPON_FLAG_NO_ITEMPACK);

    protected override int CampaignType => SingleActivity.THENTYPE_GASHA_SALE;

    public override void Reload()
    {
        if (GameData.Instance.GetGashaponData(nID) is not { } pack)
            return;
        (nGroup, nSortID, nFlag, nIcon, nShowID, nProductCount) = (pack.Group, pack.SortId, pack.Flag, pack.Icon, pack.ShowID, pack.Count);
        (szName, szComment, szDescription) = (pack.Name, pack.Comment, pack.Description);
        var priced = (nShowID >= 1 ? GameData.Instance.GetGashaponData(nShowID) : null) ?? pack;
        (nDataPrice1, nDataPrice2) = (priced.Price1, priced.Price2);
    }
}
