/*
 * Sends the server claims that a newcomer has no right to and checks that the stored state stays
 * as it was. The table of claims gives a command, a writer for its body and the expected first
 * byte of the answer; one theory runs each row in a fresh realm. Two further tests cover the rules
 * for names and a loadout that is too large, both by sending real commands and reading the
 * answers.
 */
using Runemarch.Client.Net;

namespace Runemarch.Tests.Server;

/// <summary>What a newcomer's client may claim, and the server doesn't believe. Desks of other features have tables of their own.</summary>
public sealed class FalseClaimTests
{
    /// <summary>
    /// Answers are read as an unsigned byte, 0 to 255, so -1 can't be mistaken for one.
    /// </summary>
    private const int NoAnswer = -1;

    /// <summary>
    /// An answer of 0 doesn't mean that the claim was granted: two rows get it, and there the
    /// comparison of the stored state alone shows the refusal. A new row needs a key of its own,
    /// which also names the test case.
    /// </summary>
    private static readonly Dictionary<string, (uint Command, Action<FlashBaseRequest> Write, int Answer)> claims = new()
    {
        ["energy up to a higher maximum"] = (329, static m => m.U32(11).I32(9999), 0),
        ["a closed stage is open"] = (341, static m => m.I32(4012).I32(8), 7),
        ["a stage that wasn't bought"] = (341, static m => m.I32(16110).I32(12), 7),
        ["a match's ground as an adventure"] = (341, static m => m.I32(101).I32(8), 11),
        ["a match's ground against the computer"] = (341, static m => m.I32(101).I32(20), 11),
        ["a daily stage outside its limit"] = (341, static m => m.I32(1001).I32(16), 11),
        ["the end of a stage that wasn't begun"] = (350, static m => m.I32(4011).U8(0).U8(2), 1),
        ["the end of a match that wasn't begun"] = (351, static m => m.I32(101).I32(2), 1),
        ["a revival outside a battle"] = (48, static m => m.I32(602).I32(4011).U8(1), 2),
        ["the special reward of a stage that isn't won"] = (64, static m => m.I32(4011), 3),
        ["a choice that wasn't offered"] = (52, static m => m.I32(3).I32(0), 0),
        ["a hero that isn't the player's"] = (57, static m => m.U8(3).U16(11).U8(0).U8(0), 32),
        ["a skin that isn't the player's"] = (57, static m => m.U8(3).U16(2).U8(1).U8(0), 32),
        ["a skin that there isn't"] = (57, static m => m.U8(3).U16(2).U8(200).U8(0), 32),
        ["a lock without a room"] = (59, static m => m.U16(2).U8(0), 14),
        ["an invitation to nobody"] = (55, static m => m.U8(1).U32(77), 12),
        ["an invitation that wasn't made"] = (50, static m => m.U8(1).I32(101).U32(1000), 14),
        ["a picture that isn't the player's"] = (327, static m => m.U8(0).U32(7).I32(1).I32(21), NoAnswer),
        ["lending what isn't the player's"] = (327, static m => m.U8(0).U32(7).I32(3).I32(221), NoAnswer),
        ["a tutorial that there isn't"] = (327, static m => m.U8(0).U32(19).I32(3).I32(int.MaxValue), NoAnswer),
        ["a game master's command"] = (2, static m => m.U8(0).Text("addgold 1000"), NoAnswer),
        ["a second first name"] = (342, static m => m.Text("Other"), NoAnswer),
    };

    /// <summary>
    /// Hands out just the keys: strings can be shown and rerun one by one by the test runner, which
    /// delegates can't. The test looks the rest up.
    /// </summary>
    public static TheoryData<string> Claims => [.. claims.Keys];

    [Theory]
    [MemberData(nameof(Claims))]
    public void A_false_claim_is_refused_and_changes_nothing(string claim)
    {
        using var home = TestRealm.WithContent();
        var ada = home.Enter("ada");
        var (command, write, answer) = claims[claim];
        // Taken after the arrival, so that what entering the game stores isn't put down to the
        // claim.
        var before = ada.Stored();
        if (answer == NoAnswer)
            ada.Tell(command, write);
        else
            Assert.Equal(answer, ada.Ask(command, write).ReadUInt8());
        Assert.Equal(before, ada.Stored());
        // Ask has taken its own answer out, so whatever is left here would be a message that the
        // claim set off.
        Assert.Empty(ada.Heard);
        Assert.Null(ada.Player.Room);
    }

    [Fact]
    public void A_name_is_plain_to_see_and_like_no_other()
    {
        // Bob is there for his name, Nbob: the rows with 21 differ from it just in case or in the
        // width of a letter.
        using var home = TestRealm.WithContent();
        var ada = home.Enter("ada");
        home.Enter("bob");
        // The second good name costs gold.
        ada.Player.State.FreeGold = 10_000;
        (string Name, int Result)[] names =
        [
            ("", 20), (new string('a', 21), 20), (new string('\u1100', 21), 20), ("क" + new string('\u093E', 20), 20), ("a b", 20), ("a\u00A0b", 20), ("a\u3000b", 20), ("a\0b", 20), ("a\nb", 20),
            ("Nbob\u200B", 20), ("\u3164", 20), ("\u202Eevil", 20), ("a\u0301\u0302\u0303", 20), ("\u0301a", 20), ("a\uFFFD", 20), ("Tansy (NPC)", 20),
            ("bastard", 20), ("[b]", 20), ("<3", 20), ("{0}", 20), ("NBOB", 21), ("Ｎbob", 21), ("น้ำผึ้ง", 0), ("泥腳的小明", 0),
        ];
        // Answer 20 refuses the name itself, 21 says that it is taken and 0 accepts it. The names
        // are sent one after another by the same player, and the accepted ones come last. Pairing
        // the name with its result lets a failure show which name went wrong.
        Assert.Equal(names, names.Select(one => (one.Name, (int)ada.Ask(335, message => message.U32(2).I32(0).Text(one.Name)).ReadUInt8())));
    }

    /// <summary>One letter may stand for eighteen, and whoever searches does so ten times a second.</summary>
    [Fact]
    public void A_search_for_more_than_any_name_holds_is_short_work() =>
        Assert.InRange(Typed.KeyOf(new string('\uFDFA', 20_000)).Length, 1, 10_000);

    /// <summary>
    /// The first save comes to 4 * 16000 + 900 = 64900 bytes of text. The second would replace two
    /// entries and add two, 97669 bytes in all with the three that it doesn't touch, and must not
    /// be applied even in part.
    /// </summary>
    [Fact]
    public void A_loadout_that_does_not_fit_leaves_the_old_one_and_all_still_come_back()
    {
        using var home = new TestRealm();
        var ada = home.Enter("ada");
        Save((260, 16000), (261, 16000), (262, 16000), (263, 16000), (264, 900));
        Save((260, 16385), (261, 16384), (265, 16000), (266, 16000));
        var stored = ada.Ask(91, static message => message.U16(0));
        // Two bytes and the count of entries make 4; each entry adds 6, four for its number and
        // two for its length, before its text.
        Assert.Equal((5, 4 + 5 * 6 + 64900), (stored.ReadUInt16(), stored.Whole.Length));

        void Save(params (int Number, int Length)[] entries)
        {
            // Five entries go out as a message of four and one of one, so this also shows that a
            // later message adds to the earlier one and doesn't replace it.
            foreach (var half in entries.Chunk(4))
                ada.Tell(91, message => half.Aggregate(message.U16(0).U16(half.Length), static (m, entry) => m.I32(entry.Number).Text(new string('x', entry.Length))));
        }
    }
}
