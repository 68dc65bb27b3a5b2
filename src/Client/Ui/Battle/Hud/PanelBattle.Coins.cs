using System.Globalization;
using System.Numerics;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

// A bounty flies as coins from the fallen unit into the purse, which counts them one by one.
public sealed partial class PanelBattle
{
    /// <summary>Bursts into coins, which lie in the world's space and are led from here on.</summary>
    public SceneObject? fxFlyCoin;
    public ParticleSystem fxFlyCoinReached = null!;

    private readonly List<SceneObject> fxFlyingCoins = [];
    private int coinFly_moneyBefore;
    private int coinFly_moneyAfter;
    private int coinFly_callFrame;
    private bool isCoinAnimPlaying;
    private (int Turn, int Count) kills;

    /// <param name="place">Where on the board the unit fell.</param>
    public void PlayCoinFlyAnimation(CharObject killer, Vector3 place, int coinCount, int moneyBefore, int moneyAfter)
    {
        if (killer != _curPlayer || coinCount < 1)
            return;
        CountKill();
        isCoinAnimPlaying = true;
        // Bounties of one moment are counted together.
        if (coinFly_callFrame != Time.Frame)
            coinFly_moneyBefore = moneyBefore;
        coinFly_callFrame = Time.Frame;
        coinFly_moneyAfter = moneyAfter;
        if (fxFlyCoin is null)
            return;
        ShowPurse(coinFly_moneyBefore);
        var start = Battle.WorldToGridPoint(place);
        var effect = FreeCoins(start);
        var coins = effect.GetBelow<ParticleSystem>(true)!;
        var target = lbMoney.Position;
        var near = Math.Clamp(Vector3.Distance(start, target) * 0.5f, 0, 1);
        var life = coins.Duration * (0.5f + 0.5f * near);
        coins.MaxParticles = coinCount;
        coins.StartLifetime = life;
        coins.Clear();
        coins.Stop();
        coins.Play();

        var (flytime, delay) = (life * 2 / 3, life / 3);
        var flight = new CoinFlight(coins, target, flytime, delay / coinCount, coinCount);
        Tweens.Value(effect, static () => 0f, v => ShowFlight(flight, v), flytime, flytime)
            .SetEase(Ease.InOutCubic)
            .SetDelay(delay)
            .SetId(lbMoney.GetHashCode())
            .OnStart(flight.Begin)
            .OnComplete(() => EndFlight(effect));
    }

    /// <summary>The second of a turn and each after it is announced.</summary>
    private void CountKill()
    {
        var turn = BattleGlobal.Instance.CurSubTurnNumber;
        kills = (turn, kills.Turn == turn ? kills.Count + 1 : 1);
        if (kills.Count > 1)
            ShowComboKill(kills.Count);
    }

    private void ShowFlight(CoinFlight flight, float time)
    {
        var (waiting, reached) = flight.Step(time);
        if (reached >= 0)
        {
            fxFlyCoinReached.Stop();
            fxFlyCoinReached.Play();
            ShowPurse(flight.Coins < 2 ? coinFly_moneyAfter
                : coinFly_moneyBefore + (int)MathF.Ceiling((coinFly_moneyAfter - coinFly_moneyBefore) * (float)reached / (flight.Coins - 1)));
        }
        if (waiting == 0)
            ShowPurse(coinFly_moneyAfter);
    }

    private void EndFlight(SceneObject effect)
    {
        effect.Active = false;
        isCoinAnimPlaying = false;
        if (_curPlayer is { } hero)
            SetLabelMoney(hero.Money);
    }

    private void ShowPurse(int money) => lbMoney.Text = money.ToString(CultureInfo.InvariantCulture);

    private SceneObject FreeCoins(Vector3 start)
    {
        var effect = fxFlyingCoins.Find(static coins => !coins.Active);
        if (effect is null)
        {
            effect = fxFlyCoin!.Copy(Object);
            effect.LocalScale = Vector3.One;
            fxFlyingCoins.Add(effect);
        }
        effect.Position = start;
        effect.Active = true;
        return effect;
    }

    /// <summary>The coins of one bounty: the nearest leaves first.</summary>
    private sealed class CoinFlight(ParticleSystem system, Vector3 target, float flytime, float delayFactor, int coins)
    {
        private Vector3[] starts = [];
        private int[] order = [];

        public int Coins => coins;

        public void Begin()
        {
            var particles = system.Particles;
            starts = new Vector3[particles.Length];
            order = new int[particles.Length];
            var distances = new float[particles.Length];
            for (var i = 0; i < particles.Length; i++)
            {
                starts[i] = particles[i].Position;
                order[i] = i;
                distances[i] = Vector3.Distance(starts[i] with { Z = target.Z }, target);
            }
            Array.Sort(distances, order);
        }

        /// <summary>Moves all coins to a time of the flight. Says how many are still on their way, and the highest one that has just arrived, or -1.</summary>
        public (int Waiting, int Reached) Step(float time)
        {
            var particles = system.Particles;
            var count = Math.Min(particles.Length, order.Length);
            var (waiting, reached) = (0, -1);
            for (var launch = 0; launch < count; launch++)
            {
                var index = order[launch];
                if (index >= count)
                    continue;
                ref var coin = ref particles[index];
                var way = time - launch * delayFactor;
                if (way < 0)
                {
                    starts[index] = coin.Position;
                    waiting++;
                    continue;
                }
                way /= Math.Max(1e-3f, flytime - count * delayFactor);
                if (way < 1)
                    waiting++;
                else if (coin.StartSize <= 0)
                    continue;
                else
                    (coin.StartSize, reached) = (0, launch);
                var to = Vector3.Lerp(starts[index], target, Math.Clamp(way, 0, 1)) with { Z = target.Z };
                coin.Position = Vector3.Lerp(coin.Position, to, Math.Clamp(2 * way, 0, 1));
            }
            return (waiting, reached);
        }
    }
}
