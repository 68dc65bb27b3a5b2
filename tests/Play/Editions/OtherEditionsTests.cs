/*
 * Calls by hand what the usual game doesn't reach: the hall's purchase, the post about a pack, the
 * facts about the device and the attribution log. The base class supplies the running Game, the
 * player Ada and the gold she starts with. Coroutines are started through DeskSdk.Run and go on by
 * themselves, so the tests wait before they look.
 */
using Runemarch.Client;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Shop;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Play.Editions;

/// <summary>What only other editions call.</summary>
public sealed class OtherEditionsTests : AtTheFair
{
    [Fact]
    public void A_purchase_in_the_hall_makes_a_payment_and_opens_the_halls_page_for_it()
    {
        Ada.Enter("tabGold");
        var item = Game.In(static () => PayitemDataPacket.Instance.DataList[0].id);
        Game.In(() =>
        {
            // The page's address is built from this setup, so it has to be in place before the
            // purchase starts.
            VynGlobal.Instance.Setup = new PyxConfigAsset { hallPageUrl = "https://hall.example.org", hallAppId = "77" };
            DeskSdk.Run(PanelShopCash.coQQGamePurchase(item));
        });

        Ada.Await(() => Game.Read().Contains("hall.example.org"), "the hall's page");

        Assert.Contains($"https://hall.example.org/plat/social_hall/app_frame/?appid=77&param=buyG{item}", Game.Read(), StringComparison.Ordinal);
        // Opening the page pays for nothing: her gold is what it was.
        Assert.Equal(Rich, Ada.Gold);
    }

    [Fact]
    public void A_packs_post_has_a_hidden_button_which_says_that_it_is_done_and_goes()
    {
        Game.Open("itempack", new List<List<GashaBuyData>> { new() { new GashaBuyData(40, GameDef.REWARD_TYPE_RUNE, 1) } });
        Ada.OpenBox();
        Ada.TurnCards();
        Assert.False(Game.Shows("btnLineTimeline"));

        // The button stays hidden even when the cards are turned, so the test shows it itself. The
        // press must hide it again.
        Game.In(() => Game.Find("Panel_item_pack").Get<PanelItemPack>()!.btnLineTimeline!.Active = true);
        Ada.Press("btnLineTimeline");
        Ada.Await(() => Game.Shows("_conformPageBtnYes"), "a box");

        Assert.Equal("Posted!", Game.Text("_conformPageTitle"));
        Assert.False(Game.Shows("btnLineTimeline"));
    }

    [Fact]
    public void The_facts_of_the_device_stand_in_their_places_and_sending_them_blocks_nothing()
    {
        var facts = Game.In(static () => ManagerLineGame.Instance.getLineGrowthyInfo());
        Assert.Equal((20, Product.Version, "TW"), (facts.Count, facts[2], facts[8]));
        // Counted from one here, so facts[2] and facts[8] above are the places 3 and 9. Place 4 is
        // taken out: it may be filled or empty.
        Assert.Equal([2, 3, 8, 9, 13], facts.Index().Where(static fact => fact.Item.Length > 0).Select(static fact => fact.Index + 1).Except([4]));

        Game.In(static () => DeskSdk.Run(ManagerLineGame.Instance.coUpdateGrowthyInfo()));
        Game.Wait(1);
        Assert.Equal((false, eLoginState.Map_Ok), Game.In(static () => (NetManager.Instance.IsBlocking, SceneGlobal.LoginState)));
    }

    [Fact]
    public void Attribution_is_written_down_without_its_key()
    {
        var folder = Directory.CreateTempSubdirectory();
        ((HeadlessDevice)Game.Host.Device).DataFolder = folder.FullName;
        Game.In(static () =>
        {
            PartyTrackPlatform.Instance.SetPartyTrackSetting(12, "secret");
            PartyTrackPlatform.Instance.Start();
            PartyTrackPlatform.Instance.SendEvent(7);
        });

        var lines = File.ReadAllLines(Path.Combine(folder.FullName, "events.log"));
        folder.Delete(recursive: true);
        // What stands before "Z " is cut off. The rest must match to the letter, which leaves no
        // room for "secret".
        Assert.Equal(["party 12 started", "party 12 event 7"], lines.Select(static line => line.Split("Z ")[1]));
    }
}
