using Runemarch.Server;

namespace Runemarch.Tests.Server;

public sealed class LogWriterTests
{
    [Fact]
    public void A_flood_is_cut_short_and_the_log_says_so()
    {
        // So long that a minute's worth of them may wait.
        var (clock, file, fault) = (new StillClock(), new LogFile(), new string('x', 200));
        using var log = new LogWriter(file, clock);
        for (var line = 0; line < 100_000; line++)
            log.Write(fault);
        clock.Seconds = 60;
        log.Write("the next minute");

        var lines = file.AwaitLine("the next minute");

        Assert.InRange(lines.Count, 100, 500);
        Assert.Equal($"({100_000 - lines.Count + 2} lines are missing here)", lines[^2]);
    }

    [Fact]
    public void A_disk_that_was_full_for_a_while_takes_the_later_lines()
    {
        var file = new LogFile { IsFull = true };
        using var log = new LogWriter(file);
        log.Write("lost");
        log.Write("lost");
        file.AwaitTry();
        file.AwaitTry();
        file.IsFull = false;
        log.Write("kept");

        Assert.Equal(["(2 lines are missing here)", "kept"], file.AwaitLine("kept"));
    }

    private sealed class LogFile : StringWriter
    {
        private readonly SemaphoreSlim _tries = new(0);
        private readonly List<string> _lines = [];

        public volatile bool IsFull;

        public override void WriteLine(string? value)
        {
            var isFull = IsFull;
            if (!isFull)
                _lines.Add(value!);
            _tries.Release();
            if (isFull)
                throw new IOException("No space left on device");
        }

        public void AwaitTry() => _tries.Wait(TestContext.Current.CancellationToken);

        public List<string> AwaitLine(string last)
        {
            do
                AwaitTry();
            while (_lines is not [.., var line] || line != last);
            return _lines;
        }
    }
}
