/*
 * Holds shared colours as red, green and blue parts, where 1 is full strength.
 */
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Board;

/// <summary>Colours of the texts over the board.</summary>
public static class BattleColors
{
    public static readonly Color Red = new(1, 0, 0);
    public static readonly Color Green = new(0, 1, 0);
    public static readonly Color Blue = new(0, 0, 1);
    /// <summary>
    /// Slightly warmer than pure yellow, as green stops at 0.92.
    /// </summary>
    public static readonly Color Yellow = new(1, 0.92f, 0.016f);
    public static readonly Color Cyan = new(0, 1, 1);
}
