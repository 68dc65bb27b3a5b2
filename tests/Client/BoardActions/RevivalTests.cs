using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Tests.Client.Board;
using Xunit;

namespace Runemarch.Tests.Client.BoardActions;

public sealed class RevivalTests : IDisposable, IRevivalDesk
{
    private readonly TestBattle battle = new();
    private readonly Spy screens = new();
    private readonly CharObject hero;
    private readonly CharObject killer;
    private readonly MatchPlayer player = new() { PlayerID = 7 };
    private readonly Queue<int?> replies = new();
    private readonly List<string> sent = [];

    public RevivalTests()
    {
        BattleScreens.Instance = screens;
        RevivalDesk.Instance = this;
        for (var id = 1031; id <= 1032; id++)
            battle.Buff(new BuffGameData { id = id });
        UseNumDataPacket.Fill(Enumerable.Range(0, 5).Select(static use => Price(use)));
        killer = battle.Place(battle.Monster(), 5, 5, 2);
        hero = battle.PlaceHero(0, 0);
        (hero.heroID, hero.name) = (3, "Ina");
        player.HeroID[1] = 3;
        ManagerMatch.Instance.PlayerList.Add(player);
    }

    public int TotalPoint { get; private set; } = 100;

    public void Dispose() => battle.Dispose();

    [Fact]
    public void A_paid_hero_lives_on_and_the_next_time_costs_more()
    {
        Answer(true, true);
        replies.Enqueue(0);
        replies.Enqueue(0);
        LoseHero();
        Assert.True(hero.ContainBuff(1031, 1));
        LoseHero();

        Assert.Equal(["12/61 10 Ina", "12/61 20 Ina"], screens.Told);
        Assert.Equal([$"1 {hero.dataID} 1", $"1 {hero.dataID} 2"], sent);
        Assert.Equal((2, 2), (hero.Record.GetRecordData(RecordType.PayReborn), player.RebornCount[1]));
    }

    [Theory]
    // Answers of the player, points in the purse, what the server says; the texts shown and whether the hero lives.
    [InlineData("no", 100, "", "12/61", false)]
    [InlineData("yes no", 0, "", "12/61 0/35", false)]
    [InlineData("yes yes", 0, "", "12/61 0/35", false)]
    [InlineData("yes yes buy", 0, "0", "12/61 0/35", true)]
    [InlineData("yes yes", 100, "5 0", "12/61 12/64 12/61", true)]
    [InlineData("yes no", 100, "none", "12/61 12/63 12/61", false)]
    public void Every_way_through_the_sale_ends(string answers, int points, string server, string texts, bool lives)
    {
        TotalPoint = points;
        isBuying = answers.EndsWith("buy", StringComparison.Ordinal);
        Answer([.. answers.Replace(" buy", "").Split(' ').Select(static answer => answer == "yes")]);
        foreach (var reply in server.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            replies.Enqueue(reply == "none" ? null : int.Parse(reply));
        LoseHero();

        Assert.Equal(texts, string.Join(" ", screens.Told.Select(static text => text.Split(' ')[0])));
        Assert.Equal(lives, !hero.isDead);
        Assert.Equal(lives ? 0 : 1, killer.Record.GetRecordData(RecordType.KillHero));
    }

    [Fact]
    public void A_replay_revives_as_often_as_the_battle_did()
    {
        ManagerMatch.Instance.FightType = ManagerMatch.FIGHT_VIEW;
        player.RebornCount[1] = 1;
        LoseHero();
        Assert.False(hero.isDead);
        LoseHero();
        Assert.True(hero.isDead);
        Assert.Empty(screens.Told);
    }

    private bool isBuying;

    public IEnumerator ShowBattleShop()
    {
        if (isBuying)
            TotalPoint = 100;
        yield return PyxCoroutine.Return(isBuying);
    }

    public FlashAsyncRequest PayReborn(int stageID, int forMonsterID, int rebornTime)
    {
        sent.Add($"{stageID} {forMonsterID} {rebornTime}");
        return Answered(replies.Dequeue());
    }

    private static UseNumGameData Price(int use)
    {
        var row = new UseNumGameData { id = use };
        row.value[26] = use * 10;
        return row;
    }

    private static FlashAsyncRequest Answered(int? reply)
    {
        var request = new FlashAsyncRequest(48) { timestamp = 1 };
        request.SetResponse(reply is { } code ? new FlashAsyncResponse([1, 0, (byte)code]) : null);
        return request;
    }

    private void Answer(params bool[] answers)
    {
        foreach (var answer in answers)
            screens.Answers.Enqueue(answer);
    }

    private void LoseHero()
    {
        hero.isSoul = true;
        var offer = new PayRebornAction(hero);
        offer.SetKiller(killer);
        offer.SetDamage(new Damage(AttackType.Skill, 1, 0));
        hero.chessFactory.AddLastAction(offer);
        battle.RunToEnd();
        Assert.False(hero is { isDead: true, isSoul: true }, "Reborn, it could neither move nor fall.");
    }
}
