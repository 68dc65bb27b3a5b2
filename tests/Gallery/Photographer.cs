using System.Globalization;
using System.Numerics;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Desktop;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;
using Runemarch.Tests.Play;
using SkiaSharp;

namespace Runemarch.Tests.Gallery;

/// <summary>Plays a client in a window and saves what it shows.</summary>
internal sealed class Photographer(Window window, string folder)
{
    private const int SheetColumns = 6;
    private const int SheetWidth = 240;

    private static readonly string[] moves = ["idle", "walk", "attack", "hit", "knockback", "into", "skill1", "skill2", "skill3", "skill4", "show", "die"];

    private Frame? last;

    /// <summary>The last picture was wider than high.</summary>
    public bool IsWide { get; private set; }

    /// <summary>Saves what a client shows now.</summary>
    public void Snap(GameRun run, string name)
    {
        run.Shown = frame => last = frame;
        Save(run, name);
    }

    /// <summary>One step a line; "#" starts a remark.</summary>
    public void Play(GameRun run, IEnumerable<string> script)
    {
        run.Shown = frame => last = frame;
        run.Step(3);
        foreach (var line in script)
        {
            if (line.Trim().Split(' ', StringSplitOptions.RemoveEmptyEntries) is not [var word, .. var values] || word.StartsWith('#'))
                continue;
            try
            {
                Do(run, word, values);
            }
            catch (InvalidOperationException exception)
            {
                Console.Error.WriteLine($"{line}: {exception.Message}");
                Save(run, "fault");
                return;
            }
        }
    }

    public void Show(GameRun run, string path)
    {
        run.Shown = frame => last = frame;
        run.Step(2);
        var shown = run.In(() =>
        {
            var template = run.Host.Assets.Load<SceneObject>(path);
            var copy = template?.Copy(run.Find("Stage"));
            copy?.SetLayerBelow(Layers.UI);
            if (copy is not null)
                copy.Active = true;
            return copy;
        });
        if (shown is null)
        {
            Console.Error.WriteLine($"There is no template {path}");
            return;
        }
        run.Wait(1);
        Save(run, Path.GetFileName(path));
        run.In(shown.Destroy);
        run.Step();
    }

    /// <summary>A message box, once it has opened.</summary>
    public void Ask(GameRun run, string name, Func<object> ask)
    {
        run.Shown = frame => last = frame;
        run.Step(2);
        run.In(ask);
        run.WaitUntil(() => run.Shows("Panel_Msgbox"));
        run.Wait(0.3);
        Save(run, "box_" + name);
    }

    /// <summary>Begins a battle, and shows one moment of it after the other.</summary>
    public void Battle(GameRun run, (string Name, float After, Action Begin)[] moments)
    {
        run.EnterSkirmish();
        Play(run, ["until Btn_start 60", "wait 1", "click Btn_start", "wait 9"]);
        foreach (var (name, after, begin) in moments)
        {
            run.In(begin);
            run.Wait(after);
            Save(run, "battle_" + name);
            run.Wait(2.5);
        }
    }

    public void Cells(GameRun run)
    {
        run.Shown = frame => last = frame;
        run.Step(2);
        foreach (var (name, fill) in KitSheet.Pages)
        {
            var page = run.In(() => new SceneObject(name, run.Find("Stage")) { Layer = Layers.UI });
            run.In(() => fill(page));
            run.Wait(1.5);
            Save(run, "cells_" + name);
            run.In(page.Destroy);
            run.Step();
        }
    }

    /// <summary>A figure in all its moves at once, a quarter of a second after their start, and its strikes.</summary>
    public void Moves(GameRun run, string path)
    {
        run.Shown = frame => last = frame;
        run.Step(2);
        var copies = run.In(() =>
        {
            run.Find("Table").Get<Camera>()!.Depth = 100;
            var placed = new List<SceneObject>();
            var template = run.Host.Assets.Load<SceneObject>(path);
            var sheet = run.Host.Assets.Load<Atlas>("atlas/figures");
            for (var i = 0; template is not null && i < moves.Length; i++)
            {
                var copy = template.Copy();
                copy.LocalPosition = new Vector3(1.45f - i % 3 * 1.45f, 0, i / 3 * 1.7f - 2.2f);
                copy.SetLayerBelow(Layers.Game);
                copy.GetBelow<FigureMesh>(true)!.SharedMaterial = new Material("figure", sheet!.Texture);
                placed.Add(copy);
            }
            return placed;
        });
        run.Step();
        run.In(() =>
        {
            for (var i = 0; i < copies.Count; i++)
                copies[i].Get<Animator>()!.Play(moves[i]);
        });
        run.Wait(0.25);
        Save(run, Path.GetFileName(path));
        // The same figure as it strikes all around.
        run.In(() =>
        {
            for (var i = 0; i < copies.Count; i++)
            {
                copies[i].GetBelow<FigureFacing>()?.Face(new Vector2(1 - i % 3, i / 3 - 1));
                copies[i].Get<Animator>()!.Play("attack");
            }
        });
        run.Wait(0.28);
        Save(run, Path.GetFileName(path) + "_strikes");
        run.In(() => copies.ForEach(static copy => copy.Destroy()));
        run.Step();
    }

    public void Effects(GameRun run, List<string> effects)
    {
        run.Shown = frame => last = frame;
        run.Step(2);
        var all = Directory.GetFiles(Path.Combine(ContentFolder.Find(), "bundles/asset/skillfx")).Select(static file => Path.GetFileNameWithoutExtension(file)).Where(static name => char.IsDigit(name[0]));
        new EffectSheet(run, name => Save(run, name), folder).Save([.. (effects.Count > 0 ? effects : all).Select(static id => int.Parse(id, CultureInfo.InvariantCulture)).Order()]);
    }

    public void Sheet(GameRun run)
    {
        var panels = run.Host.Assets.BuiltIn!.Entries.Where(static entry => entry.Name.StartsWith("gui/panels/", StringComparison.Ordinal)).Select(static entry => entry.Name).ToArray();
        foreach (var panel in panels)
            Show(run, panel);
        SaveSheet("sheet", panels.Select(static panel => Path.GetFileName(panel)), SheetColumns, SheetWidth);
    }

    /// <summary>Each skill of a hero as a strip of moments from its last tap on.</summary>
    public void Film(Func<GameRun> start, int hero)
    {
        for (var index = 0; ; index++)
        {
            using var run = start();
            run.Shown = frame => last = frame;
            run.Step(3);
            if (run.In(() => PracticeRun.FindStages().Find(row => row.needhero[0] == hero && row.sortid == index + 1)) is not { } stage)
                return;
            var names = new List<string>();
            var practice = new PracticeRun(run, stage);
            practice.Watch = moment =>
            {
                if (moment != "aim")
                    return;
                names.Clear();
                practice.Film = () =>
                {
                    names.Add($"film_{names.Count}");
                    Save(run, names[^1]);
                };
            };
            practice.Cast(index);
            SaveSheet($"film_{hero}_{index + 1}", names, 6, 360);
            names.ForEach(name => File.Delete(Path.Combine(folder, name + ".png")));
        }
    }

    /// <summary>One sheet for a hero: a row for each skill, aimed, cast and done.</summary>
    public void Practise(Func<GameRun> start, int hero)
    {
        var names = new List<string>();
        for (var index = 0; ; index++)
        {
            using var run = start();
            run.Shown = frame => last = frame;
            run.Step(3);
            if (run.In(() => PracticeRun.FindStages().Find(row => row.needhero[0] == hero && row.sortid == index + 1)) is not { } stage)
                break;
            var moments = new Dictionary<string, string>();
            var practice = new PracticeRun(run, stage)
            {
                Watch = moment =>
                {
                    moments[moment] = $"skill_{hero}_{index + 1}_{moment}";
                    Save(run, moments[moment]);
                },
            };
            practice.Cast(index);
            names.AddRange(moments.Values);
        }
        SaveSheet($"skills_{hero}", names, 3, 360);
    }

    /// <summary>Puts pictures that were saved before side by side.</summary>
    public void SaveSheet(string name, IEnumerable<string> names, int columns, int width)
    {
        var pictures = names.Select(picture => Path.Combine(folder, picture + ".png")).Where(File.Exists).Select(SKBitmap.Decode).ToArray();
        if (pictures.Length == 0)
            return;
        var height = width * pictures[0].Height / pictures[0].Width;
        var rows = (pictures.Length + columns - 1) / columns;
        using var sheet = new SKBitmap(columns * width, rows * height);
        using (var canvas = new SKCanvas(sheet))
        {
            for (var i = 0; i < pictures.Length; i++)
            {
                using var image = SKImage.FromBitmap(pictures[i]);
                canvas.DrawImage(image, SKRect.Create(i % columns * width, i / columns * height, width, height), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
            }
        }
        using var data = sheet.Encode(SKEncodedImageFormat.Png, 90);
        File.WriteAllBytes(Path.Combine(folder, name + ".png"), data.ToArray());
    }

    private void Do(GameRun run, string word, string[] values)
    {
        float Number(int at) => float.Parse(values[at], CultureInfo.InvariantCulture);
        switch (word)
        {
            case "wait":
                run.Wait(Number(0));
                break;
            case "until":
                if (!run.WaitUntil(() => run.Shows(values[0]), values.Length > 1 ? Number(1) : 20))
                    throw new InvalidOperationException("it doesn't come\n" + run.Read());
                break;
            case "click":
                run.Click(values[0]);
                break;
            case "clickat":
                run.Click(run.Pixels(Number(0), Number(1)));
                break;
            case "hold":
                run.Click(run.PlaceOf(values[0]), 0.8);
                break;
            case "holdat":
                run.Click(run.Pixels(Number(0), Number(1)), 0.8);
                break;
            case "press":
                run.Host.Input.PointerMoved(Input.LeftButton, run.Pixels(Number(0), Number(1)).X, run.Pixels(Number(0), Number(1)).Y);
                run.Step();
                run.Host.Input.PointerDown(Input.LeftButton, run.Pixels(Number(0), Number(1)).X, run.Pixels(Number(0), Number(1)).Y);
                run.Step();
                break;
            case "release":
                run.Host.Input.PointerUp(Input.LeftButton, run.Pixels(Number(0), Number(1)).X, run.Pixels(Number(0), Number(1)).Y);
                run.Step();
                break;
            case "drag":
                run.Drag(run.Pixels(Number(0), Number(1)), run.Pixels(Number(2), Number(3)));
                break;
            case "key":
                run.Press(Enum.Parse<Key>(values[0], true));
                break;
            case "type":
                run.Type(string.Join(' ', values));
                break;
            case "fight":
                // Plays on for so many seconds, with a picture after each step.
                var player = new MousePlayer(run);
                for (var second = 0; second < Number(0) && !run.Shows("Panel_battle_sub"); second++)
                {
                    player.Act();
                    run.Wait(1);
                    if (values.Length > 1)
                        Save(run, $"{values[1]}{second:000}");
                }
                break;
            case "result":
                // 1 or 2 wins, 0 for a draw.
                run.In(() =>
                {
                    SceneBattle.Instance.SetBattleResult((int)Number(0));
                    SceneBattle.Instance.stopBattle();
                });
                break;
            case "size":
                var device = (HeadlessDevice)run.Host.Device;
                (device.Width, device.Height) = ((int)Number(0), (int)Number(1));
                break;
            case "read":
                Console.WriteLine(run.Read());
                break;
            case "picture":
                Save(run, values[0]);
                break;
            default:
                throw new InvalidOperationException($"there is no step {word}");
        }
    }

    private void Save(GameRun run, string name)
    {
        run.Step();
        IsWide = run.Host.Screen.Width > run.Host.Screen.Height;
        window.SavePicture(last!, Path.Combine(folder, name + ".png"), run.Host.Screen.Width, run.Host.Screen.Height);
    }
}
