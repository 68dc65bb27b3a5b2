using System.Runtime.InteropServices;

namespace Runemarch.Engine.Drawing;

/// <summary>A corner of a triangle: place, place in the picture (0, 0 its top left), colour with red in the lowest byte.</summary>
[StructLayout(LayoutKind.Sequential)]
public record struct Vertex(float X, float Y, float Z, float U, float V, uint Color);
