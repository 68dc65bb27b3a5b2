using Runemarch.Client.Data;

namespace Runemarch.Client.Battle.Board;

/// <summary>Which offer of the store suits the hero now.</summary>
public partial class CharObject
{
    private const float DEFENSIVE_BELOW = 0.3f;
    private const int OWN_UNIQUE_CLASS = 5;
    private const int OTHER_UNIQUE_CLASS = 4;

    /// <summary>Index of the offer to suggest, or -1. A wounded hero is offered protection.</summary>
    public int FindRecommendWeapon()
    {
        var isDefensive = hpBase / (float)maxHp < DEFENSIVE_BELOW;
        var best = new Recommendation(this, isDefensive);
        for (var i = 0; i <= RENT_INDEX; i++)
        {
            if (GetOffer(i) is { isBuy: false } offer && CheckBuyWeapon(offer.weaponID, -1) && FindWeapon(offer.weaponID) is { } weapon)
                best.Consider(i, weapon);
        }
        return best.Index;
    }

    private struct Recommendation(CharObject hero, bool isDefensive)
    {
        private int bestClass;
        private int bestPrice;

        public int Index { get; private set; } = -1;

        public void Consider(int index, SingleWeapon weapon)
        {
            if (isDefensive)
                ConsiderProtection(index, weapon);
            else if (weapon.IsUnique && weapon.Hero == hero.heroID)
                ConsiderUnique(index, weapon, OWN_UNIQUE_CLASS, weapon.Rarity + 1);
            else if (weapon.IsUnique && bestClass <= OTHER_UNIQUE_CLASS)
                ConsiderUnique(index, weapon, OTHER_UNIQUE_CLASS, weapon.Rarity);
            else if (bestClass < OTHER_UNIQUE_CLASS && (Index < 0 || Wins(index, 0, weapon.Price > bestPrice)))
                Take(index, weapon, weapon.Rarity);
        }

        private void ConsiderProtection(int index, SingleWeapon weapon)
        {
            if (Index < 0 || Wins(index, 1, weapon.Rarity > bestClass))
                Take(index, weapon, bestClass);
        }

        // The first of its class is taken at once; others compete with it.
        private void ConsiderUnique(int index, SingleWeapon weapon, int uniqueClass, int takenClass)
        {
            if (bestClass != uniqueClass)
                Take(index, weapon, takenClass);
            else if (Wins(index, 0, weapon.Price > bestPrice))
                Take(index, weapon, uniqueClass);
        }

        // Lower scores are better, then lower ranks; the last argument settles a draw.
        private readonly bool Wins(int index, int column, bool winsDraw)
        {
            var (score, bestScore) = (hero.weaponScore[index, column], hero.weaponScore[Index, column]);
            if (score != bestScore)
                return score < bestScore;
            var (rank, bestRank) = (hero.weaponScore[index, column + 2], hero.weaponScore[Index, column + 2]);
            return rank == bestRank ? winsDraw : rank < bestRank;
        }

        private void Take(int index, SingleWeapon weapon, int takenClass)
        {
            Index = index;
            bestPrice = weapon.Price;
            bestClass = takenClass;
        }
    }
}
