/*
 * Builds an echo from six delay lines that feed back into themselves, then blurs their sum through
 * two more lines. Each line is a ring: its slot is read before it is overwritten, so a sample
 * returns after as many steps as the line is long. The lines keep their content after AddTo, so
 * every channel needs a fresh Room.
 */
namespace Runemarch.Tools.Content.Sound;

/// <summary>The sound of a room: echoes that run round, and grow duller with each turn, scattered by two more.</summary>
internal sealed class Room
{
    private static readonly float[] ways = [0.0297f, 0.0371f, 0.0411f, 0.0437f, 0.0253f, 0.0333f];
    private static readonly float[] scatterers = [0.0051f, 0.0127f];

    private readonly float[][] walls;
    private readonly float[][] scatter;
    private readonly float[] keeps;

    /// <param name="side">Each channel hears other distances.</param>
    public Room(int rate, float size, int side)
    {
        walls = Array.ConvertAll(ways, way => new float[(int)(way * rate) + side * 23]);
        scatter = Array.ConvertAll(scatterers, way => new float[(int)(way * rate) + side * 23]);
        // What a turn leaves over, chosen so that an echo falls to a thousandth after "size"
        // seconds. For 1.3 seconds the first way keeps about 0.854 each turn.
        keeps = Array.ConvertAll(ways, way => MathF.Pow(0.001f, way / size));
    }

    public void AddTo(float[] samples, float[] from, float volume)
    {
        var dull = new float[walls.Length];
        for (var i = 0; i < samples.Length; i++)
        {
            var sum = 0f;
            for (var wall = 0; wall < walls.Length; wall++)
            {
                var line = walls[wall];
                var at = i % line.Length;
                var heard = line[at];
                sum += heard;
                // Moves 60 percent of the way to the new sample, which smooths high tones away a
                // little more with each turn.
                dull[wall] += (heard - dull[wall]) * 0.6f;
                line[at] = from[i] + dull[wall] * keeps[wall];
            }
            sum *= 0.25f;
            foreach (var line in scatter)
            {
                var at = i % line.Length;
                var heard = line[at];
                line[at] = sum + heard * 0.5f;
                sum = heard - line[at] * 0.5f;
            }
            samples[i] += sum * volume;
        }
    }
}
