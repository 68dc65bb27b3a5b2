/*
 * Writes a hero's equipment as text from two sides: as the client holds it and as the server
 * recorded it in a match. ChosenFor and SetUpOf both end in SetUp, so equal equipment gives equal
 * strings, while Packed has a wider format of its own that covers all pages. FightMatch starts a
 * match, presses through to the hero's set-up, reads that from the server's record and returns to
 * the lobby.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Server.People;

namespace Runemarch.Tests.Play;

// What a player has packed, and what of it comes into a match.
public sealed partial class Outfitter
{
    /// <summary>Skin, skills and all pages of these heroes, as the client has them.</summary>
    public string Packed(params IEnumerable<int> heroes) => string.Join('\n', heroes.Select(id => run.In(() => PackedFor(ManagerHero.Instance.GetItem(id)!))));

    /// <summary>What must come into the hero's next match.</summary>
    public string ChosenFor(int id) => run.In(() =>
    {
        var hero = ManagerHero.Instance.GetItem(id)!;
        return SetUp(hero.UseSkinIndex, [hero.GetSummonSkill(0), hero.GetSummonSkill(1)], hero.GetWeaponPage(hero.UseWeaponPage)!.EquipList, hero.GetRunePage(hero.UseRunePage)!.equipRuneID);
    });

    /// <summary>A match against the computer, up to the set-up that the server passes on, which is returned. It is broken off then.</summary>
    public string FightMatch(int hero)
    {
        run.In(() => SceneLobby.Current!.CoroutineWorker.AddParalleledTask(
            SubSceneHome.coRequestPVPMatch(hero, ManagerHero.Instance.GetItem(hero)!.UseSkinIndex, ManagerMatch.FIGHT_FREE_1V1)));
        // Either the start button or a question can come first; a question is answered with yes,
        // and only then is the start button awaited.
        run.WaitUntil(() => run.Shows("Btn_start") || run.Shows(Party.Yes), 60);
        if (run.Shows(Party.Yes))
        {
            run.Wait(0.5);
            run.Click(Party.Yes);
        }
        run.Await("Btn_start");
        run.Wait(1);
        run.Click("Btn_start");
        run.HearServer();
        // The record is put into words before the battle is voided, and the text is returned once
        // the lobby stands again.
        var fought = run.OnServer(static (_, player) =>
        {
            var setUp = SetUpOf(player, player.Battle!.Record());
            player.Battle.Void(player);
            return setUp;
        });
        run.In(static () => GameGlobal.Instance.SwitchLobby());
        run.WaitForLobby();
        return fought;
    }

    private static string PackedFor(SingleHero hero)
    {
        var weapons = Enumerable.Range(0, hero.GetWeaponPageCount()).Select(page => string.Join(' ', hero.GetWeaponPage(page)!.EquipList));
        var runes = Enumerable.Range(0, hero.RunePageCount).Select(page => string.Join(' ', hero.GetRunePage(page)!.equipRuneID));
        return $"{hero.ID} as {hero.UseSkinIndex} with {hero.GetSummonSkill(0)} {hero.GetSummonSkill(1)}, weapons {hero.UseWeaponPage} of {string.Join(" | ", weapons)}, runes {hero.UseRunePage} of {string.Join(" | ", runes)}";
    }

    /// <summary>
    /// Takes the player's first set-up message from the log, or gives "nothing" if there is none.
    /// After 14 bytes come skills, weapons, eight skipped bytes and runes, so the calls of Next
    /// must keep that order.
    /// </summary>
    private static string SetUpOf(Player player, ReplayBlob record)
    {
        const int body = 12;
        const int unit = 2;
        const int loan = 8;
        var pass = record.Log.Find(message => BitConverter.ToUInt32(message, 2) == player.Id && BitConverter.ToUInt16(message, 10) == ProtocolFight.FIGHT_PASS_HERO_SET);
        if (pass is null)
            return "nothing";
        var at = body + unit;
        // Reads a count byte and that many two-byte ids, then moves on: a count of 2 takes 5
        // bytes. ToArray must come before the change of at, because the query reads at only when
        // it runs.
        int[] Next()
        {
            var ids = Enumerable.Range(0, pass[at]).Select(place => (int)BitConverter.ToUInt16(pass, at + 1 + 2 * place)).ToArray();
            at += 1 + 2 * ids.Length;
            return ids;
        }
        var (skills, weapons) = (Next(), Next());
        at += loan;
        return SetUp(record.Players.Find(one => one.PlayerID == player.Id)!.SkinIndex[0], skills, weapons, Next());
    }

    private static string SetUp(int skin, IEnumerable<int> skills, IEnumerable<int> weapons, IEnumerable<int> runes) =>
        $"skin {skin}, skills {Row(skills, 2)}, weapons {Row(weapons, 12)}, runes {Row(runes, 13)}";

    /// <summary>
    /// Fills up with zeros and cuts what is over, so that empty places at the end don't tell two
    /// lists apart: 5 and 7 at length 4 give "5 7 0 0".
    /// </summary>
    private static string Row(IEnumerable<int> ids, int length) => string.Join(' ', ids.Concat(new int[length]).Take(length));
}
