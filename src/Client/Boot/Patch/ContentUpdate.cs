/*
 * Compares the content with a patch server and downloads what is missing, as one coroutine that
 * the caller yields on. Run tries Update up to four times and keeps the result in outcome, which
 * IsCurrent reads afterwards. Update fetches a small list, looks up the patch for this program
 * version, starts the download on the worker and reports on it each frame until it is done. Only a
 * broken attempt is repeated; a refusal ends the run, because another try would meet the same
 * obstacle.
 */
using System.Collections;
using System.Text;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Boot;

/// <summary>Brings the content up to date with the patch server that the set-up names, before anybody signs in. Without one the program's own content counts.</summary>
/// <param name="say">Shows the player what is going on.</param>
internal sealed class ContentUpdate(PyxCoroutineExecuter worker, Action<string> say)
{
    private const float ListSeconds = 30;
    private const int UsualFrameRate = 30;
    private const int Retries = 3;

    // Texts that the program carries itself
    private const int Yes = 1;
    private const int No = 2;
    private const int Failed = 4;
    private const int NoContent = 5;
    private const int Downloading = 6;
    private const int NoRoom = 11;
    private const int IsLarge = 12;

    private enum Outcome
    {
        /// <summary>
        /// Stands first and so is the field's default: without a patch server Run leaves at once,
        /// and IsCurrent is true.
        /// </summary>
        Current,
        Broken,
        Refused,
    }

    private Outcome outcome;

    /// <summary>The game may go on.</summary>
    public bool IsCurrent => outcome == Outcome.Current;

    public IEnumerator Run()
    {
        var address = VynGlobal.Instance.patchServerUrl;
        if (address.Length == 0)
            yield break;
        var game = Host.Current;
        game.Device.KeepAwake = true;
        game.TargetFrameRate = 2 * UsualFrameRate;
        // Counts from 0 through Retries, which makes one first try and three more.
        for (var attempt = 0; attempt <= Retries; attempt++)
        {
            // Set before each try, so whatever way Update leaves early counts as broken unless it
            // says otherwise.
            outcome = Outcome.Broken;
            yield return Update((address.EndsWith('/') ? address : address + "/") + "android/");
            if (outcome != Outcome.Broken)
                break;
        }
        game.TargetFrameRate = UsualFrameRate;
        game.Device.KeepAwake = false;
        // The tables in memory were read before the download, so they are read again from the new
        // content.
        if (IsCurrent)
            GameStart.LoadTables();
    }

    private static string Text(int number, params object?[] values) => GameDataInternal.Instance.GetSystemString(number, values);

    private IEnumerator Update(string host)
    {
        var list = new TextReceiver();
        // The query holds the current minute, so the address changes from one minute to the next
        // and an older stored copy doesn't match it.
        var transfer = new FileTransfer($"{host}update.txt?{Time.UtcNow.Ticks / TimeSpan.TicksPerMinute}", list, fresh: true);
        for (var limit = Time.RealNow + ListSeconds; !transfer.IsDone && Time.RealNow < limit;)
            yield return null;
        // Read before Abort, which also ends a transfer that ran past its time limit.
        var hasList = transfer.HasSucceeded;
        transfer.Abort();
        if (!hasList)
        {
            say(Text(Failed));
            yield break;
        }
        // FindPatch gives 0 for a version that isn't listed or a number that can't be read. Those,
        // and negative numbers, end the update here.
        if (FindPatch(list.Text, Product.Version) is not (> 0 and var patch))
        {
            Refuse(NoContent);
            yield break;
        }

        var assets = PyxAssetManager.Instance;
        // Runs beside this coroutine and not inside it, so the loop below can show progress and
        // ask the player meanwhile.
        var download = worker.AddParalleledTask(assets.CheckAndDownloadObjects(host, patch));
        while (!download.isDone)
        {
            if (assets.timesDownloading != 0)
                say(Progress(assets));
            else if (!assets.forceDownload && assets.bytesDownloading >= PyxAssetManager.FORCE_DOWNLOAD_SIZE)
                yield return AskForLarge(assets);
            yield return null;
        }
        // A negative count stands for too little room and isn't tried again. Fewer files than
        // planned leaves the outcome broken, so Run starts another try.
        if (assets.filesDownloaded < 0)
            Refuse(NoRoom);
        else if (assets.filesDownloaded != assets.filesDownloading)
            say(Text(Failed));
        else
            outcome = Outcome.Current;
    }

    private void Refuse(int text)
    {
        outcome = Outcome.Refused;
        say(Text(text));
    }

    private static IEnumerator AskForLarge(PyxAssetManager assets)
    {
        var box = SceneGlobal.RequestMsgbox_Custom(Text(IsLarge), Text(Yes), Text(No));
        yield return box;
        if (box.ack == MsgboxAck.Yes)
            assets.forceDownload = true;
        else
            Host.Current.Quit();
    }

    private static string Progress(PyxAssetManager assets)
    {
        var (done, all) = (assets.bytesDownloaded, assets.bytesDownloading);
        // Widened to long, because done * 1000 would overflow an int from about 2.1 million bytes
        // on. The share is cut to thousandths: 1 of 3 gives 333, then 0.333.
        var share = all == 0 ? 0 : (long)done * 1000 / all / 1000f;
        return Text(Downloading, share, GetSizeString(done, all), GetSizeString(all, all));
    }

    /// <summary>In the unit that fits the whole, with one decimal that is cut and not rounded.</summary>
    internal static string GetSizeString(int bytes, int whole)
    {
        // The unit changes at 1000 of the smaller one, not at 1024, so no more than three digits
        // stand before the point: a whole of 1,023,999 bytes reads "999.9 KB".
        var (unit, name) = whole switch
        {
            < 1000 => (1, "B"),
            < 1_024_000 => (1 << 10, "KB"),
            _ => (1 << 20, "MB"),
        };
        return unit == 1 ? $"{bytes} {name}" : $"{bytes / unit}.{(long)(bytes % unit) * 10 / unit} {name}";
    }

    /// <summary>The list has a line for each version of the program: the version, a tab, the number of its patch.</summary>
    internal static int FindPatch(string list, string version)
    {
        foreach (var line in list.Split('\n', '\r'))
        {
            // The tab belongs to the match, or version 1.2 would also take the line of 1.20. The
            // first line that fits decides.
            if (line.StartsWith(version + "\t", StringComparison.Ordinal))
                return int.TryParse(line.AsSpan(version.Length + 1), out var patch) ? patch : 0;
        }
        return 0;
    }

    private sealed class TextReceiver : IFileReceiver
    {
        private const int Longest = 1 << 16;

        private readonly MemoryStream bytes = new();

        public string Text => Encoding.UTF8.GetString(bytes.ToArray());

        public bool ReceiveContentLength(long length) => length <= Longest;

        public bool ReceiveData(ReadOnlySpan<byte> data)
        {
            bytes.Write(data);
            // Checked again as data comes in, since the announced length needn't be what arrives.
            return bytes.Length <= Longest;
        }
    }
}
