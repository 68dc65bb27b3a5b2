using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Boot;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Tests.Play;

/// <summary>One player's client in a match: a host of its own, with its own frame length and options.</summary>
public sealed class MatchClient : IRelayWire, IGameFlow, IRevivalDesk, IBattleScreens, IDisposable
{
    private readonly Host _host = new();
    private readonly StandInRelay _relay;
    private readonly Random _chance;
    private readonly MatchPlan _plan;
    private double _now;

    /// <param name="hasScreen">Plays the battle with all that is seen and heard of it; else with its rules alone.</param>
    public MatchClient(MatchPlan plan, uint me, StandInRelay relay, bool hasScreen = false)
    {
        (_plan, Me, _relay, HasScreen) = (plan, me, relay, hasScreen);
        _chance = new Random(unchecked(plan.Seed * 397 ^ (int)me));
        FrameLength = 1 / (double)_chance.Next(4, 60);
        using var scope = _host.Enter();
        Scene = hasScreen ? EnterWithScreen() : EnterAlone();
        GameGlobal.Instance.Flow = this;
        Hand = new ScriptedHand(Scene, _chance.Next())
        {
            SleepRate = plan.SleepRate,
            SurrenderRate = plan.SurrenderRate,
            MischiefRate = me == plan.Players.First() ? plan.MischiefRate : 0,
        };
        if (plan.HasHabits)
            Habits = new Habits(Scene, Hand, _chance.Next());
    }

    public bool HasScreen { get; }

    public uint Me { get; }

    public SceneBattle Scene { get; }

    public ScriptedHand Hand { get; }

    /// <summary>What the player does besides playing; null for a plain hand.</summary>
    public Habits? Habits { get; }

    public double FrameLength { get; }

    public StateLog States { get; } = new();

    public bool HasLeft { get; private set; }

    /// <summary>The player went, a partner plays on.</summary>
    public bool HasGivenUp { get; private set; }

    public bool IsOver => HasLeft || Scene.isGameResult;

    /// <summary>The recorded battle, once it is over.</summary>
    public byte[]? Replay => In(static () => ManagerReplay.Instance.ReplayData);

    public bool IsConnected { get; private set; }

    public void Send(FlashBaseRequest pass)
    {
        var bytes = pass.GetBuffer(out var length);
        _relay.Take(Me, bytes.AsSpan(0, length).ToArray(), _now);
    }

    /// <summary>One frame; returns when the next one comes.</summary>
    public double Step(double now)
    {
        _now = now;
        using var scope = _host.Enter();
        IsConnected = _relay.IsConnected(Me, now);
        foreach (var message in _relay.Deliver(Me, NetBattleQueue.Instance.TotalSerial, now))
            NetBattleQueue.Instance.AddRecvQueue(Read(message));
        var length = FrameLength * (_chance.Next(100) == 0 ? 10 : 0.7 + 0.6 * _chance.NextDouble());
        // Somebody drags the window, or the machine sleeps for a moment.
        if (Habits is not null && _chance.Next(4000) == 0)
            length = 20;
        _host.Step(length);
        Habits?.Act();
        Hand.Act();
        if (HasScreen)
            DeclineOffer();
        else
            Scene.StepAlone();
        HasGivenUp = Hand.HasSurrendered && BattleGlobal.Instance.MyPlayer!.ownTeam!.GetRealPlayerCount() > 1;
        if (!HasGivenUp || Scene.isGameResult)
            States.Note(Scene);
        return now + length;
    }

    public T In<T>(Func<T> read)
    {
        using var scope = _host.Enter();
        return read();
    }

    public void In(Action act)
    {
        using var scope = _host.Enter();
        act();
    }

    public void Dispose()
    {
        In(() => SceneBattle.Instance = null!);
        _host.Dispose();
    }

    void IGameFlow.SwitchLobby() => HasLeft = true;

    void IGameFlow.SwitchLogin(object? reason) => HasLeft = true;

    void IGameFlow.SwitchBattle()
    {
    }

    void IGameFlow.ReBattle()
    {
    }

    void IGameFlow.SwitchReplay()
    {
    }

    void IGameFlow.EnterBattle()
    {
    }

    int IRevivalDesk.TotalPoint => 10_000;

    IEnumerator IRevivalDesk.ShowBattleShop() => PyxCoroutine.Empty;

    FlashAsyncRequest IRevivalDesk.PayReborn(int stageID, int forMonsterID, int rebornTime)
    {
        var request = new FlashAsyncRequest(Protocol.CMD_PAY_REBORN) { timestamp = 1 };
        request.SetResponse(new FlashAsyncResponse([0]));
        return request;
    }

    /// <summary>A fallen unit may come back for gold.</summary>
    IEnumerator IBattleScreens.Ask(string text)
    {
        for (var frames = Habits is null ? 0 : _chance.Next(200); frames > 0; frames--)
            yield return null;
        yield return PyxCoroutine.Return(Flip());
    }

    /// <summary>The same question on the screen stays there until a button is pressed.</summary>
    private void DeclineOffer()
    {
        if (_host.FindObject("_yesnoPageBtnNo") is not { } button)
            return;
        var place = GameRun.PlaceOf(_host, button);
        _host.Input.PointerDown(Input.LeftButton, place.X, place.Y);
        _host.Input.PointerUp(Input.LeftButton, place.X, place.Y);
    }

    private static FlashResponseBase Read(byte[] message) => new(message, message.Length);

    private SceneBattle EnterAlone()
    {
        BoardScene.IsShown = false;
        RevivalDesk.Instance = this;
        BattleScreens.Instance = this;
        _host.Drawing.IsWanted = false;
        RuleBook.Open();
        SetOptions();
        if (_plan.NeedsRecords || Flip())
        {
            GameRuntime.OnGameDataLoad();
            StageManager.Instance.Reload();
        }
        _plan.SetUp(Me);
        NetBattleQueue.Battle = new BattleRelay();
        NetBattleQueue.Wire = this;
        BattleGlobal.Instance.OnEnterBattle();
        var scene = new SceneBattle(_plan.Seed);
        SceneBattle.Instance = scene;
        SceneBattle.PlaceUnits();
        scene.CoroutineWorker.AddOrderedTask(Play(scene));
        return scene;
    }

    /// <summary>The game itself, from the loading screen to the battle.</summary>
    private SceneBattle EnterWithScreen()
    {
        const int longestWay = 10_000;
        _host.Device = new HeadlessDevice { Sound = Flip() ? new SilentSound() : new Speaker() };
        _host.Drawing.IsWanted = Flip();
        GameStart.Begin(_host, ContentFolder.Find(), "gallery");
        SetOptions();
        _host.Step(FrameLength);
        _plan.SetUp(Me);
        ManagerMatch.Instance.MapState = ManagerMatch.MAP_STATE_READY;
        NetBattleQueue.Wire = this;
        GameGlobal.Instance.SwitchBattle();
        for (var frames = 0; SceneBattle.Instance is not { curState: PhaseState.SetHero or > PhaseState.SetCamera }; frames++)
        {
            if (frames == longestWay)
                throw new InvalidOperationException($"match {_plan.Seed}: player {Me} doesn't come into the battle.");
            _host.Step(FrameLength);
        }
        // Nobody is there to answer what a revival costs.
        RevivalDesk.Instance = null;
        Equip(SceneBattle.Instance);
        return SceneBattle.Instance;
    }

    // Nothing of this may matter to the battle.
    private void SetOptions()
    {
        var game = GameGlobal.Instance;
        game.ShowBattleGrid = Flip();
        game.UseFastMove = Flip();
        game.UseFastSkill = Flip();
        game.AlwaysShowAttack = Flip();
        game.RecommendWeapon = Flip();
        ClientPrefs.showTowerTipNum = _chance.Next(6);
        ClientPrefs.ScreenQuality = _chance.Next(ClientPrefs.ScreenQualityNames.Length);
    }

    private bool Flip() => _chance.Next(2) == 0;

    private IEnumerator Play(SceneBattle scene)
    {
        Equip(scene);
        while (ManagerMatch.Instance.PlayerHeroSetting.Count > 0)
            yield return null;
        scene.BeginTurns();
        yield return scene.BattleControl();
    }

    private void Equip(SceneBattle scene)
    {
        foreach (var hero in scene.chessFactory.GetHeroByPID(Me))
        {
            if (!ManagerMatch.Instance.PlayerHeroSetting.Contains(hero.objID))
                continue;
            scene.SendHeroInfo(hero.objID, Draw(2, _plan.Skills), Draw(CharObject.STORE_WEAPONS, _plan.Weapons), Draw(CharObject.EQUIP_RUNES, _plan.Runes));
        }
    }

    private int[] Draw(int count, int[] ids) => ids.Length == 0 ? new int[count] : [.. _chance.GetItems(ids, count)];

    private sealed class Speaker : ISoundOutput
    {
        private int _voices;

        public int Play(float[] samples, int channels, int rate, float volume, float pitch, bool looping, double fromSecond) => _voices++;

        public void SetVolume(int voice, float volume)
        {
        }

        public void Stop(int voice)
        {
        }
    }
}
