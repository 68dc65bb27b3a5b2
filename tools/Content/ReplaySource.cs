using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Tools.Content;

/// <summary>content/replays: the battles that come with the game.</summary>
public sealed class ReplaySource : IContentSource
{
    /// <summary>
    /// Adds each recorded battle to the build under its file name without the ending, after a trial
    /// unpacking. The unpacked result is dropped and the packed bytes go in, so a damaged recording
    /// stops here as an error.
    /// </summary>
    public void Build(ContentBuild build)
    {
        foreach (var file in build.Files("replays", "*.battle"))
        {
            var battle = File.ReadAllBytes(file);
            if (ReplayBlob.UnpackBattleLog(battle) is null)
                build.Error(build.NameOf(file), 1, "This recording is damaged: make it anew.");
            else
                build.Add(NetBattleQueue.BuiltInFolder + Path.GetFileNameWithoutExtension(file), AssetKinds.Bytes, battle);
        }
    }
}
