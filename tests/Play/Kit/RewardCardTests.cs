using Runemarch.Client.Data;
using Runemarch.Client.Ui.Kit;
using Xunit;

namespace Runemarch.Tests.Play;

public sealed class RewardCardTests : IDisposable
{
    private readonly KitPage page = new();
    private readonly RewardItemHandler card;

    public RewardCardTests() => card = page.Add<RewardItemHandler>("reward");

    public void Dispose() => page.Dispose();

    [Theory]
    [InlineData(GameDef.REWARD_TYPE_GOLD, 250, LayoutSize.Big, false, "Gold 250")]
    [InlineData(GameDef.REWARD_TYPE_GOLD, 250, LayoutSize.Small, false, "Gold x 250")]
    [InlineData(GameDef.REWARD_TYPE_GOLD, 250, LayoutSize.Small, true, "250")]
    [InlineData(GameDef.REWARD_TYPE_GOLD, -1, LayoutSize.Small, false, "Gold")]
    [InlineData(GameDef.REWARD_TYPE_EXP, 30, LayoutSize.Small, true, "Experience")]
    [InlineData(GameDef.REWARD_TYPE_CHEST_TIME, 3599, LayoutSize.Small, false, "Chest time 59")]
    public void Amounts_are_written_by_layout(int type, int count, LayoutSize size, bool isShort, string expected)
    {
        card.m_shortenName = isShort;
        page.Game.In(() => card.SetInfo(type, 0, count, size, true));
        Assert.Equal(expected, card.m_itemName!.Text);
    }

    [Fact]
    public void A_weapon_brings_its_own_frame_and_an_unknown_pack_is_refused()
    {
        Assert.True(page.Game.In(() => card.SetInfo(GameDef.REWARD_TYPE_WEAPON, 9021, 1, LayoutSize.Big, true)));
        Assert.Equal((false, true, 3), (card.m_cardBig!.Active, card.m_weaponCardBig!.Object.Active, card.Rarity));

        Assert.False(page.Game.In(() => card.SetInfo(GameDef.REWARD_TYPE_GASHA, 12345, 1, LayoutSize.Small, true)));
        Assert.Equal((true, false, false, -1), (card.m_cardSmall!.Active, card.m_weaponCardBig.Object.Active, card.m_itemXForm!.Active, card.Rarity));
    }

    [Theory]
    [InlineData(5013, 1f)]
    [InlineData(9021, 1.8f)]
    [InlineData(111, 2f)]
    public void A_turned_card_shows_off_what_is_rare_and_lies_down_as_before(int weapon, float largest)
    {
        page.Game.In(() =>
        {
            card.Object.LocalPosition = new(100, 50, 0);
            card.SetInfo(GameDef.REWARD_TYPE_WEAPON, weapon, 1, LayoutSize.Big, false);
            card.ShowCardBack(CardBackSprite.Weapon);
            card.FlipCard(false, 0.5f, true, false, rarityScaleUp: true);
        });
        var depth = card.m_weaponCardBig!.Sprite_background.Depth;
        page.Game.Wait(0.7);
        Assert.True(card.m_cardBigBackSprite!.Object.Active);
        page.Game.Wait(0.2);
        Assert.Equal((false, true), (card.m_cardBigBackSprite.Object.Active, card.m_weaponCardBig.Object.Active));
        page.Game.Wait(0.6);

        var isRare = largest > 1;
        Assert.Equal(isRare, page.Game.In(static () => RewardItemHandler.IsPeformingCard));
        Assert.Equal(isRare, card.opening);
        Assert.Equal(largest, card.Object.LocalScale.X, 0.01f);
        // Turned again before it lies: it must not keep a half-way size.
        page.Game.In(() => card.FlipCard(false, 0, false, false, rarityScaleUp: false));
        page.Game.Wait(0.5);
        Assert.False(card.opening || page.Game.In(static () => RewardItemHandler.IsPeformingCard));
        Assert.Equal((new(100, 50, 0), 1), (card.Object.LocalPosition, card.Object.LocalScale.X));
        Assert.Equal(depth - 2000, card.m_weaponCardBig.Sprite_background.Depth);
    }
}
