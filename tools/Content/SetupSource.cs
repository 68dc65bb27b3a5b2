/*
 * Checks that setup.json can be read as the client's configuration, then adds its bytes unchanged
 * under the path of that configuration.
 */
using System.Text.Json;
using Runemarch.Client.Boot;
using Runemarch.Engine;

namespace Runemarch.Tools.Content;

/// <summary>content/setup.json: what the build says of itself.</summary>
public sealed class SetupSource : IContentSource
{
    public void Build(ContentBuild build)
    {
        foreach (var file in build.Files("", "setup.json"))
        {
            var json = File.ReadAllBytes(file);
            try
            {
                if (PyxConfigAsset.Read(json) is not null)
                    build.Add(PyxConfigAsset.CONFIG_RESOURCE_PATH, AssetKinds.Bytes, json);
            }
            catch (JsonException exception)
            {
                // JsonException counts lines from zero, while errors name them from one; without a
                // line the error points to the first.
                build.Error(build.NameOf(file), (int)(exception.LineNumber ?? 0) + 1, exception.Message);
            }
        }
    }
}
