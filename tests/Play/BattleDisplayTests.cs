using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Framework;
using Runemarch.Client.Ui.Battle;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>A battle played by hand in its head-up display.</summary>
public sealed class BattleDisplayTests : IDisposable
{
    private readonly GameRun game = new();

    public void Dispose() => game.Dispose();

    private static CharObject Hero => SceneBattle.Instance.CurrentPlayer!;

    [Fact]
    public void A_skill_is_aimed_and_put_away_with_its_button_or_its_key()
    {
        BeginBattle();
        Assert.Equal([1, -1, 2, 1, -1], new Action[]
        {
            () => game.Click("SkillButton00"),
            () => game.Click("SkillButton00"),
            () => game.Press(Key.W),
            () => game.Press(Key.Q),
            () => game.Press(Key.Q),
        }.Select(press =>
        {
            press();
            return game.In(() => Hero.activeSkillIndex);
        }));
    }

    [Fact]
    public void Keys_leave_alone_what_the_menu_covers()
    {
        BeginBattle();
        game.Press(Key.Escape);
        Assert.True(game.Shows("tfMenuPage"));
        game.Press(Key.Q);
        game.Press(Key.Space);
        game.Press(Key.B);

        Assert.Equal((-1, true), game.In(() => (Hero.activeSkillIndex, BattleGlobal.Instance.IsMyControl)));
        game.Press(Key.Escape);
        Assert.False(game.Shows("tfMenuPage"));
        game.Press(Key.Space);
        Assert.True(game.WaitUntil(() => !BattleGlobal.Instance.IsMyTurn));
    }

    private void BeginBattle()
    {
        game.WaitUntil(() => game.Shows("btnStart"));
        game.Click(game.Pixels(-80, 52));
        game.Click("btnStart");
        Assert.True(game.WaitUntil(() => SceneBattle.Instance is { isPlayerControl: true } && BattleGlobal.Instance.IsMyTurn, 60), game.Read());
        game.Wait(1);
    }
}
