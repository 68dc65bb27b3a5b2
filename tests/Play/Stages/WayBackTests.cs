using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Net;
using Xunit;
using static Runemarch.Client.Ui.Lobby.SubSceneHome;

namespace Runemarch.Tests.Play;

/// <summary>Where the player is after a battle on a stage.</summary>
public sealed class WayBackTests
{
    [Theory]
    [InlineData("btnAdventure", LobbyType.AdventureList, "btnEnterStage")]
    [InlineData("btnChallenge", LobbyType.AdventureList, "btnEnterStage")]
    [InlineData("btnDailySelect", LobbyType.Daily, "btnBattleStart")]
    [InlineData("btnEventSelect", LobbyType.Event, "btnBattleStart")]
    public void A_battle_leads_back_to_its_page_and_one_without_a_result_leads_home(string menu, LobbyType page, string start)
    {
        using var game = new GameRun();
        var party = new Party(game);
        party.Click("btnMenuStage");
        party.Click(menu);
        if (page == LobbyType.AdventureList)
            party.Click("btnAdvStart");
        foreach (var end in (Action<Party, GameRun>[])[GiveUp, Lose, BreakOff])
        {
            party.UntilPage(page);
            party.Wait(1);
            party.Click(start);
            party.Begin();
            end(party, game);
        }
        party.UntilPage(LobbyType.Home);
    }

    private static void GiveUp(Party party, GameRun game)
    {
        party.Click("btnMenu");
        party.Click("option0");
        party.Click(Party.Yes);
        party.Finish();
    }

    private static void BreakOff(Party party, GameRun game) => game.In(static () => SceneBattle.Instance.SendBattleNG(ManagerMatch.NG_CLIENT_SYNCSEED));

    private static void Lose(Party party, GameRun game)
    {
        Party.Decide(game, winner: game.In(static () => 3 - BattleGlobal.Instance.MyPlayerTeamID));
        party.Finish();
    }
}
