using Runemarch.Engine;
using Xunit;
using Console = Runemarch.Client.Framework.VardoConsole.Console;

namespace Runemarch.Tests.Client.Framework;

public sealed class ConsoleTests : IDisposable
{
    private readonly TestGame game = new();
    private readonly List<string> printed = [];

    public ConsoleTests()
    {
        Console.AddCommand("gm_set", "sets", static line => Console.ExtractParameters(line, "gm_set"), "");
        Console.AddCommand("gm_add", "adds", static _ => throw new InvalidOperationException("too [b]much"), "");
        new SceneObject("Console").Add<Console>();
        Console.OnOutput += printed.Add;
    }

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData("gm_set  buy 5", "buy 5")]
    [InlineData("gm_set", "")]
    [InlineData("gm_add 1", "[FF4D18]EXCEPTION [-]too [[b]much")]
    [InlineData("gm_", "[58ACFA]Command not found[-]")]
    [InlineData("", "[58ACFA]Invalid command[-]")]
    public void A_line_is_echoed_and_answered(string line, string output)
    {
        Assert.Equal(output, Console.Eval(line));
        Assert.Equal([$"> [AADDFF]{line}[-]", output], printed);
    }

    [Theory]
    [InlineData("gmx", 2, "gm_set sets\ngm_add adds\n")]
    [InlineData("gm_add 5", 6, "gm_add adds\n")]
    [InlineData("Gm", 0, "")]
    public void The_longest_beginning_decides_what_matches(string line, int length, string matches)
    {
        Console.CollectMatchCommand(line);

        Assert.Equal((length, matches, matches.Split(' ')[0]), (Console.maxMatchedCommandLength, Console.GetMatchedCommandsAsText(), Console.firstMatchedCommand));
    }

    [Fact]
    public void The_history_goes_round_both_ways_and_skips_a_repeated_line()
    {
        Assert.Equal("", Console.GetPreviousHistory());
        Array.ForEach(["A", "B", "B", "", "C"], Console.AddHistory);

        Assert.Equal("CBAC", string.Concat(Enumerable.Range(0, 4).Select(static _ => Console.GetPreviousHistory())));
        Console.resetHistoryPosition();
        Assert.Equal("ABCA", string.Concat(Enumerable.Range(0, 4).Select(static _ => Console.GetNextHistory())));
    }

    [Fact]
    public void The_log_is_printed_under_its_tag()
    {
        Log.Warn("low");

        Assert.Matches(@"^\[FFDE24\]WARN  \[-\].*low$", printed.Single());
    }
}
