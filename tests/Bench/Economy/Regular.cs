using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Engine;
using Runemarch.Server.Messages;
using Runemarch.Server.People;
using Runemarch.Tests.Server;

namespace Runemarch.Tests.Bench;

/// <summary>How somebody likes to play.</summary>
/// <param name="MatchEvery">Every so many battles are a match, besides those that a quest asks for; 0 plays none at all.</param>
/// <param name="OnPacks">The part of the money earned that goes into packs instead of heroes.</param>
internal sealed record Habit(string Name, int MatchEvery, double OnPacks);

/// <summary>
/// A scripted player at a server of their own, whose clock moves as they play. They decide by what the screens would show,
/// and all that they do goes over the wire.
/// </summary>
internal sealed partial class Regular : IDisposable
{
    private const double LessonMinutes = 3;
    private const double FirstStepsMinutes = 1;

    private readonly TestRealm _home;
    private readonly Habit _habit;
    private readonly Random _luck;
    private readonly long _firstSecond;
    private TestClient _client = null!;

    public Regular(Habit habit, int seed)
    {
        (_habit, _luck) = (habit, new Random(seed));
        _home = new TestRealm(options => options with { ContentFolder = ContentFolder.Find(), DataFile = "", Chance = new Random(seed) });
        _firstSecond = _home.Realm.Agenda.Seconds;
        _home.Realm.Deeds.Done += (_, deed) => Diary.Hear(deed);
    }

    public Diary Diary { get; } = new();

    public PlayerState State => _client.Player.State;

    public int Level => _home.Realm.Rules.GetLevel(State.Exp).Level;

    /// <summary>Since the first login.</summary>
    private double Minute => (_home.Realm.Agenda.Seconds - _firstSecond) / 60.0;

    /// <summary>Comes at the same hour every day, and begins battles for as long as they end within the time.</summary>
    /// <param name="day">Counted from 1.</param>
    public void Play(int day, double minutes)
    {
        _home.Sleep(TimeSpan.FromDays(day - 1) - TimeSpan.FromMinutes(Minute));
        var end = Minute + minutes;
        _client = _home.Enter("regular");
        _lostToday.Clear();
        if (day == 1)
            Learn();
        TakeGiftsOfDay();
        LookAround();
        while (Minute + BattleMinutes <= end)
        {
            Fight();
            LookAround();
        }
        Diary.EndDay(State, Level);
    }

    public void Dispose() => _home.Dispose();

    private void Learn()
    {
        const int withLessons = 1;
        _client.Tell(Protocol.CMD_NEW_PLAYER_TUTORIAL, static message => message.I32(withLessons));
        Diary.Begin(State);
        foreach (var lesson in new[] { FunctionStateManager.TUTORIAL_TYPE_LEVEL_1, FunctionStateManager.TUTORIAL_TYPE_LEVEL_2, FunctionStateManager.TUTORIAL_TYPE_LEVEL_3 })
        {
            Spend(LessonMinutes);
            _client.Tell(Protocol.CMD_SIMP_CMD2, message => message.U8(0).U32(Protocol.CSIMP_CMD_UI_TUT_END).I32(FunctionStateManager.SUB_TYPE_FUNCTION_TUT).I32(lesson));
            Diary.Note(Minute, State, Level);
        }
        Spend(FirstStepsMinutes);
    }

    private void Spend(double minutes) => _home.Sleep(TimeSpan.FromMinutes(minutes));

    private bool Has(int feature) => State.Features.Contains(feature);

    private long Owned(int currency) => _home.Realm.Purse.Has(_client.Player, currency);

    private bool Try(uint command, Action<FlashBaseRequest> write) => _client.Ask(command, write).ReadUInt8() == Ack.Done;

    /// <summary>A refusal means that the script no longer fits the game, and its figures would mean nothing.</summary>
    private void Do(uint command, Action<FlashBaseRequest> write)
    {
        if (_client.Ask(command, write).ReadUInt8() is var answer && answer != Ack.Done)
            throw new InvalidOperationException($"command {command} is refused with {answer} in minute {Minute:0}");
    }
}
