namespace Runemarch.Tools.Content.Sound;

/// <summary>Sound effects and music from small synthesis scores.</summary>
public sealed class SoundSource : IContentSource
{
    public void Build(ContentBuild build)
    {
    }
}
