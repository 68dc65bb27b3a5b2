namespace Runemarch.Engine.Drawing;

/// <summary>Something whose colour clips and particle owners may change.</summary>
public interface IColored
{
    Color Color { get; set; }
}
