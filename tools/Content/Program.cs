/*
 * Runs the whole content build, reports it, and then does the one extra job that the arguments may
 * name. Each job uses the finished build, so Run has to come first. "wanted" works in spite of
 * faults, while "patch" needs a build without any, since it hands the bundles on.
 */
using System.Diagnostics;
using Runemarch.Tools.Content;
using Runemarch.Tools.Content.Design;
using Runemarch.Tools.Content.Sound;

var root = Folders.Repository();
var target = Path.Combine(root, "out", "content");
var watch = Stopwatch.StartNew();
var build = new ContentBuild(root, target, Path.Combine(root, ".build", "content"));
build.Run(ContentBuild.AllSources);
foreach (var error in build.Errors)
    Console.Error.WriteLine(error);
Console.WriteLine(build.Errors.Count == 0
    ? $"Content: {build.ObjectCount} objects, {build.WrittenFiles} files written, {watch.ElapsedMilliseconds} ms"
    : $"Content: {build.Errors.Count} faults to mend");
if (args is ["wanted"])
{
    foreach (var (file, reason) in DesignWants.List(build))
        Console.WriteLine($"{file,-50} {reason}");
}
if (args is ["patch", var folder] && build.Errors.Count == 0)
    Console.WriteLine($"{folder} offers patch {new PatchFolder(folder).Add(Path.Combine(target, "bundles"))}");
if (args is ["sounds", .. var names])
    WaveFile.WriteAll(build, names, Path.Combine(root, "out", "sounds"));
// Scripts see a failed build by this code.
return build.Errors.Count == 0 ? 0 : 1;
