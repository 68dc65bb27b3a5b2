using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.Goods;
using Runemarch.Server.Mail;
using Runemarch.Server.Social;
using Runemarch.Tests.Play;

namespace Runemarch.Tests.Server.Social;

/// <summary>What the server lets players do to each other, and what it doesn't.</summary>
public sealed class SocialTests : IDisposable
{
    private readonly TestRealm home = TestRealm.WithContent(Seeds.Seasoned);
    private readonly TestClient ada;
    private readonly TestClient bob;

    public SocialTests() => (ada, bob) = (home.Enter("a"), home.Enter("b"));

    public void Dispose() => home.Dispose();

    [Fact]
    public void A_request_that_cant_be_is_refused_with_its_reason()
    {
        Assert.Equal([25, 26, 29], new[] { ada.Id, 4711u, ada.Player.State.Friends.Min }.Select(id => Ask(ada, id)));
        Assert.Equal([0, 0, 25, 26, 26], new[] { " BOB ", bob.Player.AccountNumber, "Ada", "Bo", "" }.Select(name =>
            (int)ada.Ask(Protocol.CMD_FRIEND, message => message.U8(FRIEND_ACK.INVITE_NAME).Text(name)).ReadUInt8()));
        home.Pass(1);

        bob.Player.State.Askers.UnionWith(Enumerable.Range(1, FriendDesk.MostAskers).Select(static id => (uint)id));
        Assert.Equal(27, Ask(ada, bob.Id));
        bob.Player.State.Askers.Clear();
        Assert.Equal(0, Ask(ada, bob.Id));

        // The asker's list has filled up meanwhile.
        ada.Player.State.Friends.UnionWith(Enumerable.Range(1, 47).Select(static id => (uint)id));
        Assert.Equal((27, 28), (Ask(bob, ada.Id), Ask(ada, bob.Id)));
        Assert.DoesNotContain(ada.Id, bob.Player.State.Friends);
    }

    [Fact]
    public void Who_searches_by_number_finds_its_owner_and_nobody_who_is_called_so()
    {
        var impostor = home.Enter("c");
        impostor.Player.State.Name = bob.Player.AccountNumber;
        home.Step();
        var found = ada.Ask(Protocol.CMD_FRIEND, message => message.U8(FRIEND_ACK.INVITE_NAME).Text(bob.Player.AccountNumber));
        Assert.Equal((0, bob.Id), (found.ReadUInt8(), found.ReadUInt32()));
    }

    [Fact]
    public void Asking_twice_makes_no_friend_and_a_refusal_ends_the_request()
    {
        Ask(ada, bob.Id);
        Ask(ada, bob.Id);
        Assert.Single(bob.HeardIds, (int)Protocol.PRT_FRIEND);
        Assert.DoesNotContain(bob.Id, ada.Player.State.Friends);
        bob.Ask(Protocol.CMD_FRIEND, message => message.U8(FRIEND_ACK.REMOVE).U32(ada.Id));
        Ask(bob, ada.Id);
        Assert.DoesNotContain(bob.Id, ada.Player.State.Friends);
    }

    [Fact]
    public void Who_has_asked_hears_of_the_yes()
    {
        Ask(ada, bob.Id);
        Ask(bob, ada.Id);
        Assert.Contains(ada.Heard, static message => message is [(byte)Protocol.PRT_SERVER_NOTICE, 0, 0, 20, 0]);
        Assert.DoesNotContain((int)Protocol.PRT_SERVER_NOTICE, bob.HeardIds);
    }

    [Fact]
    public void Friends_hear_who_comes_and_goes()
    {
        Befriend();
        bob.Drop();
        Assert.False(IsPresent(ada.Take(Protocol.PRT_FRIEND)));
        home.Enter("b");
        Assert.True(IsPresent(ada.Take(Protocol.PRT_FRIEND)));

        static bool IsPresent(FlashAsyncResponse push)
        {
            push.ReadBytes(25);
            return push.ReadUInt8() != 0;
        }
    }

    [Fact]
    public void A_heap_of_changes_floods_no_friend_and_the_last_one_is_told()
    {
        Befriend();
        for (var i = 1; i <= 100; i++)
            bob.Tell(Protocol.CMD_SIMP_CMD1, message => message.U8(0).U32(Protocol.CSIMP_CMD_PLAYER_STATE).I32(i < 100 ? i % 2 : GameDef.PLAYER_STATE_REPLAY));
        home.Pass(2);
        Assert.Equal((6, GameDef.PLAYER_STATE_REPLAY), (ada.Heard.Count, ada.Heard[^1][^10]));

        ada.Clear();
        for (var i = 0; i < 100; i++)
            bob.EnterMap();
        Assert.Equal(5, ada.Heard.Count);
    }

    [Fact]
    public void A_hearer_who_is_named_twice_hears_once()
    {
        Befriend();
        Speak(message => message.U8(3).U32(bob.Id).U32(bob.Id).U32(ada.Id).U16((int)Protocol.PASS_TYPE_FRIEND_VOXTALK), Protocol.CMD_CROSS_PASS);
        Assert.Equal((1, 0), (bob.Heard.Count, ada.Heard.Count));
    }

    [Fact]
    public void Only_friends_are_written_to_in_clean_words_and_not_too_fast()
    {
        Write("Psst");
        Speak(message => message.U8(1).U32(bob.Id).U16((int)Protocol.PASS_TYPE_FRIEND_VOXTALK), Protocol.CMD_CROSS_PASS);
        Assert.Empty(bob.Heard);

        Befriend();
        Write("a\0b\u202Ec" + new string('好', 60));
        var line = bob.Take(Protocol.PRT_CROSS_PASS);
        Assert.Equal(ada.Id, line.ReadUInt32());
        line.ReadBytes(10);
        Assert.Equal("abc" + new string('好', 40), line.ReadString());

        // Nobody can send a friend what only the server may say.
        Write("you bastard");
        Write("fake", Protocol.PASS_TYPE_PLAYER_NOTICE);
        Speak(message => message.U8(1).U32(bob.Id).U16((int)Protocol.PASS_TYPE_FRIEND_CHAT), Protocol.CMD_CROSS_PASS);
        ada.Tell(Protocol.CMD_PLAYER_NOTICE, static message => message.I32(2).I32(101));
        Assert.Empty(bob.Heard);

        // What was written during a cut comes at once, and all of it arrives.
        home.Pass(6);
        for (var i = 0; i < 50; i++)
            Write("again");
        Assert.Equal(30, bob.Heard.Count);
    }

    [Fact]
    public void A_rare_find_is_told_to_friends()
    {
        Befriend();
        var rune = RunesDataPacket.Instance.DataList.First(static row => row.Rarity == GameDef.RUNE_RARITY_UNIQUE).id;
        ada.Player.State.Runes[rune] = 1;
        ada.Tell(Protocol.CMD_PLAYER_NOTICE, message => message.I32(3).I32(rune));
        var notice = bob.Take(Protocol.PRT_CROSS_PASS);
        Assert.Equal((ada.Id, 6, 3, rune), (notice.ReadUInt32(), (int)notice.ReadUInt16(), (int)notice.ReadUInt8(), notice.ReadInt32()));
    }

    [Fact]
    public void A_voice_reaches_the_teammate_who_listens_under_the_true_name_and_at_a_speakers_pace()
    {
        foreach (var client in new[] { ada, bob })
            client.Ask(Protocol.CMD_BATTLE_MATCH, static message => message.U8(ManagerMatch.FIGHT_FREE_2V2).U16(2).U8(0).U8(0));
        home.Pass(21);
        Array.ForEach([ada, bob], static client => client.Clear());
        Speak();
        Assert.Empty(bob.Heard);

        Array.ForEach([ada, bob], static client => client.Ask(Protocol.CMD_VOXTALK_LISTEN, static message => message.U8(1)));
        for (var i = 0; i < 100; i++)
            Speak();
        Assert.Equal((VoiceDesk.MostInSecond - 1, 0), (bob.Heard.Count, ada.Heard.Count));
        Assert.Equal(ada.Id, BitConverter.ToUInt32(Convert.FromBase64String(bob.Take(Protocol.PRT_VOXTALK).ReadString())));
    }

    [Fact]
    public void A_friend_on_the_other_side_is_not_heard()
    {
        Befriend();
        foreach (var client in new[] { ada, bob })
            client.Ask(Protocol.CMD_BATTLE_MATCH, static message => message.U8(ManagerMatch.FIGHT_FREE_1V1).U16(2).U8(0).U8(0));
        bob.Ask(Protocol.CMD_VOXTALK_LISTEN, static message => message.U8(1));
        Assert.NotNull(bob.Player.ListensIn);
        bob.Clear();
        Speak();
        Speak(message => message.U8(1).U32(bob.Id).U16((int)Protocol.PASS_TYPE_FRIEND_VOXTALK), Protocol.CMD_CROSS_PASS);
        Assert.Empty(bob.Heard);
    }

    [Fact]
    public void A_letter_is_taken_once_by_its_owner_and_in_its_time()
    {
        var own = Post(ada, Reward.Money(7));
        var others = Post(bob, Reward.Money(70));
        var ended = Post(ada, Reward.Money(700), seconds: 5);
        home.Pass(6);
        var money = ada.Player.State.Money;
        Assert.Equal(0, TakeAll(own, own, others, ended));
        Assert.Equal(0, TakeAll(own));
        Assert.Equal(money + 7, ada.Player.State.Money);
        Assert.Equal(2, ada.HeardIds.Count(static id => id == Protocol.PRT_UPDATEDATA));
        Assert.NotNull(home.Realm.Mail.Letters.Find(others));
    }

    [Fact]
    public void A_letter_whose_reward_cant_be_given_stays()
    {
        const int unwieldy = 99;
        home.Realm.Purse.SetGiver(unwieldy, static (_, _) => throw new Refusal());
        var (good, bad) = (Post(ada, Reward.Money(7)), Post(ada, new Reward(unwieldy, 0, 1)));
        var stored = ada.Stored();
        Assert.NotEqual(0, TakeAll(good, bad));
        Assert.Equal(stored, ada.Stored());
        ada.Take(Protocol.PRT_UPDATEDATA);
        Assert.Equal(0, TakeAll(good));
    }

    [Fact]
    public void Strangers_always_have_enough_weapons_to_lend()
    {
        ada.Player.State.Today.Lenders.UnionWith(home.Realm.People.MadeUp.Take(20).Select(static lender => lender.Id));
        ada.Ask(Protocol.CMD_RCB_SIMP_CMD1, static message => message.U32(Protocol.CSIMP_CMD_FRIEND_RECOMMEND).I32(0));
        Assert.Equal((13, 12), (ada.Heard.Count, ada.Heard.Count(static push => push[^5] == 1)));
    }

    [Fact]
    public void One_who_has_no_name_yet_is_not_suggested()
    {
        bob.Player.State.Name = "";
        ada.Ask(Protocol.CMD_RCB_SIMP_CMD1, static message => message.U32(Protocol.CSIMP_CMD_FRIEND_RECOMMEND).I32(0));
        Assert.DoesNotContain(ada.Heard, push => BitConverter.ToUInt32(push, 2) == bob.Id);
    }

    [Theory]
    [InlineData("../players.db")]
    [InlineData("")]
    public void A_replay_that_isnt_there_is_refused(string name)
    {
        Assert.NotEqual(0, ada.Ask(Protocol.CMD_RCB_SIMP_STR_CMD1, message => message.U32(Protocol.CSIMP_SCMD_GET_BATTLE_LOG).I32(99).Text(name)).ReadUInt8());
        home.Pass(1);
        Assert.Empty(ada.Heard);
    }

    private static int Ask(TestClient from, uint id) => from.Ask(Protocol.CMD_FRIEND, message => message.U8(FRIEND_ACK.INVITE_ID).U32(id)).ReadUInt8();

    private void Befriend()
    {
        Assert.Equal((0, 0), (Ask(ada, bob.Id), Ask(bob, ada.Id)));
        Array.ForEach([ada, bob], static client => client.Clear());
    }

    private void Write(string text, uint type = Protocol.PASS_TYPE_FRIEND_CHAT) =>
        ada.Tell(Protocol.CMD_CHAT_CROSS_PASS, message => message.U8(0).U16((int)type).U32(bob.Id).Text(text));

    private void Speak(Action<FlashBaseRequest>? head = null, uint command = Protocol.CMD_VOXTALK) => ada.Tell(command, message =>
    {
        head?.Invoke(message);
        message.Text(Convert.ToBase64String(new byte[40]));
    });

    private uint Post(TestClient to, Reward reward, int seconds = 0)
    {
        var letter = new Letter { Reward = reward, Ends = seconds == 0 ? 0 : home.Realm.Agenda.Seconds + seconds };
        home.Realm.Mail.Send(to.Player, letter);
        home.Step();
        return letter.Id;
    }

    private int TakeAll(params uint[] ids) => ada.Ask(Protocol.CMD_MAIL_TAKE_REWARD_ALL, message =>
    {
        message.U8(ids.Length);
        Array.ForEach(ids, id => message.U32(id));
    }).ReadUInt8();
}
