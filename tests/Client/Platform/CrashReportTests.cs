using Runemarch.Client.Platform;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Client.Platform;

public sealed class CrashReportTests
{
    [Fact]
    public void A_fault_whose_words_end_in_half_a_letter_is_written_down_too()
    {
        var folder = Directory.CreateTempSubdirectory("runemarch-");
        using (var host = new Host { Device = new HeadlessDevice { DataFolder = folder.FullName } })
        {
            using var scope = host.Enter();
            CrashReports.Start("game", "1.0", "desk");
            Log.Exception(new FormatException("no name: Ada\ud83c"));
        }
        Assert.Contains("FormatException: no name: Ada\ufffd", File.ReadAllText(Path.Combine(folder.FullName, "crashes.log")), StringComparison.Ordinal);
        folder.Delete(recursive: true);
    }
}
