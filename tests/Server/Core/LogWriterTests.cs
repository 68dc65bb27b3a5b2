using Runemarch.Server;

namespace Runemarch.Tests.Server;

public sealed class LogWriterTests
{
    [Fact]
    public void A_flood_is_cut_short_and_the_log_says_so()
    {
        var (clock, file) = (new StillClock(), new StringWriter());
        using (var log = new LogWriter(file, clock))
        {
            for (var line = 0; line < 100_000; line++)
                log.Write("The same fault once more");
            clock.Seconds = 60;
            log.Write("The next minute");
        }
        Assert.InRange(file.ToString().Length, 1000, 100_000);
        Assert.Matches(@"\([0-9]+ lines are missing here\)\r?\nThe next minute\r?\n\z", file.ToString());
    }

    [Fact]
    public void A_disk_that_was_full_for_a_while_takes_the_later_lines()
    {
        var file = new FullFile();
        using (var log = new LogWriter(file))
        {
            log.Write("lost");
            log.Write("lost");
            file.Refusals.Wait(TestContext.Current.CancellationToken);
            file.Refusals.Wait(TestContext.Current.CancellationToken);
            file.IsFull = false;
            log.Write("kept");
        }
        Assert.Equal(["(2 lines are missing here)", "kept"], file.Lines);
    }

    private sealed class FullFile : StringWriter
    {
        public SemaphoreSlim Refusals { get; } = new(0);

        public volatile bool IsFull = true;

        public List<string> Lines { get; } = [];

        public override void WriteLine(string? value)
        {
            if (!IsFull)
            {
                Lines.Add(value!);
                return;
            }
            Refusals.Release();
            throw new IOException("No space left on device");
        }
    }
}
