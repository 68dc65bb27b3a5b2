/*
 * Draws sheets of skill effects as PNG pages, up to eight effects a page. Save stands three
 * figures on the board once and hands them to Play for each effect; Play starts the effect, steps
 * the game frame by frame, has a picture saved at the chosen frames and pastes it into the row.
 * Calls that touch the scene go through run.In. The save delegate must write moment.png into the
 * same folder, for Play reads it back from there.
 */
using System.Globalization;
using System.Numerics;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Fx;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;
using Runemarch.Tests.Play;
using SkiaSharp;

namespace Runemarch.Tests.Gallery;

/// <summary>Skill effects on a small board, each in several moments: one row an effect, the time running to the right.</summary>
internal sealed class EffectSheet(GameRun run, Action<string> save, string folder)
{
    private const int RowsOnPage = 8;
    private const int MomentWidth = 300;
    private const int MomentHeight = 225;

    /// <summary>The hit comes this long after the start, as it does in a battle.</summary>
    private const int HitFrame = 9;

    /// <summary>
    /// The frames at which a picture is taken. They must rise, since Play waits for them one after
    /// the other and would never end once it had passed one.
    /// </summary>
    private static readonly int[] moments = [3, 6, 9, 11, 14, 18, 24];

    private static readonly Vector3 caster = new(1.3f, 1, 0);
    private static readonly Vector3 aim = new(-0.7f, 1, 0);

    public void Save(IReadOnlyList<int> effects)
    {
        run.In(LookAtTable);
        var bodies = run.In(() => new[] { Stand(caster), Stand(aim), Stand(aim + Vector3.UnitZ) });
        for (var first = 0; first < effects.Count; first += RowsOnPage)
        {
            // The last page is as high as the rows left: ten effects give pages of 1800 and 450
            // pixels.
            using var page = new SKBitmap(moments.Length * MomentWidth, Math.Min(RowsOnPage, effects.Count - first) * MomentHeight);
            using var canvas = new SKCanvas(page);
            for (var row = 0; row < RowsOnPage && first + row < effects.Count; row++)
                Play(effects[first + row], bodies, canvas, row * MomentHeight);
            using var data = page.Encode(SKEncodedImageFormat.Png, 90);
            File.WriteAllBytes(Path.Combine(folder, string.Create(CultureInfo.InvariantCulture, $"effects_{first / RowsOnPage + 1}.png")), data.ToArray());
        }
    }

    private void LookAtTable()
    {
        // Copied first, so that the walk holds even if switching a camera changes the list.
        foreach (var camera in run.Host.Drawing.Cameras.ToArray())
            camera.Enabled = camera.Name == "Table";
    }

    private void Play(int effect, SceneObject[] bodies, SKCanvas canvas, int top)
    {
        var prepare = run.In(() => Prepare(bodies));
        var start = run.In(() => SkillFx.Play(effect, ConditionType.Start, prepare));
        using var paint = new SKPaint { Color = SKColors.White };
        using var font = new SKFont(SKTypeface.Default, 20);
        for (var (frame, column) = (0, 0); column < moments.Length; frame++)
        {
            if (frame == 2)
                run.In(() => DrawLine(start, bodies));
            // Comes before the picture: 9 is also one of the moments, and its picture is taken
            // right after the hit begins, with no step between.
            if (frame == HitFrame)
                run.In(() => SkillFx.Play(effect, ConditionType.Hit, prepare));
            if (frame == moments[column])
            {
                save("moment");
                using var picture = SKBitmap.Decode(Path.Combine(folder, "moment.png"));
                // Cuts a strip from the middle in the cell's shape of 4 to 3: of a picture of 720
                // × 1280 it takes 540 rows, from 370 on.
                var height = picture.Width * MomentHeight / MomentWidth;
                canvas.DrawBitmap(picture, SKRect.Create(0, (picture.Height - height) / 2, picture.Width, height), SKRect.Create(column * MomentWidth, top, MomentWidth - 4, MomentHeight - 4), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
                column++;
            }
            run.Step();
        }
        canvas.DrawText(effect.ToString(CultureInfo.InvariantCulture), 8, top + 24, SKTextAlign.Left, font, paint);
        // The next effect uses the same figures, so this one is ended and given time to go.
        run.In(() => SkillFx.StopAll(true));
        run.Wait(1);
    }

    private static void DrawLine(int control, SceneObject[] bodies)
    {
        // An effect without a line is left as it is.
        if (SkillFx.FindControlledTransform(control, "fxline")?.Get<FxLine>() is not { } line)
            return;
        line.SetFlattenHeight(8);
        line.SetTransform(bodies[0], bodies[1]);
        line.FadeIn(5);
    }

    private static SkillPrepareData Prepare(SceneObject[] bodies)
    {
        // A cross of five cells around the aim. Figures stand on the first and the fourth, the
        // same two that are given as hurt.
        Vector3[] cells = [aim, aim + Vector3.UnitX, aim - Vector3.UnitX, aim + Vector3.UnitZ, aim - Vector3.UnitZ];
        return new SkillPrepareData
        {
            caster = new HardPoints(caster, bodies[0]),
            targets = [.. bodies[1..].Select(static body => new HardPoints(body.Position, body))],
            position = aim,
            positions = cells,
            hurtPositions = [aim, aim + Vector3.UnitZ],
        };
    }

    private SceneObject Stand(Vector3 place)
    {
        var root = new SceneObject("Chess") { Layer = Layers.Game, Position = place };
        var figure = run.Host.Assets.Load<SceneObject>("asset/model/corin")!.Copy(root);
        figure.SetLayerBelow(Layers.Game);
        figure.GetBelow<FigureMesh>(true)!.SharedMaterial = new Material("figure", run.Host.Assets.Load<Atlas>("atlas/figures")!.Texture);
        return root;
    }
}
