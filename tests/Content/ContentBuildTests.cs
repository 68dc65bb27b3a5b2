using Runemarch.Engine;
using Runemarch.Tools.Content;
using Xunit;

namespace Runemarch.Tests.Content;

/// <summary>A small content folder for each test.</summary>
public sealed class ContentBuildTests : IDisposable
{
    private readonly string root = Directory.CreateTempSubdirectory("content").FullName;

    public void Dispose() => Directory.Delete(root, true);

    private ContentBuild Build(params (string File, string Text)[] sources)
    {
        foreach (var (file, text) in sources)
        {
            var path = Path.Combine(root, "content", file);
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.WriteAllText(path, text);
        }
        var build = new ContentBuild(root, Path.Combine(root, "out"), Path.Combine(root, "cache"));
        build.Run([new Tools.Content.Art.ArtSource(), new Tools.Content.Sound.ScoreSource(), new Tools.Content.Templates.TemplateSource()]);
        return build;
    }

    private static SceneObject Placed(Host host, string root, string path)
    {
        host.Assets.Open(Path.Combine(root, "out"));
        return host.Assets.Load<SceneObject>(path)!.Copy();
    }

    [Theory]
    [InlineData("<object>\n  <nonsense/>\n</object>", "content/prefabs/a.xml:2: there is no component nonsense")]
    [InlineData("<object>\n\n  <Camera depht='1'/>\n</object>", "content/prefabs/a.xml:3: Camera.depht: Camera has no field depht")]
    [InlineData("<object>\n  <Camera depth='deep'/>\n</object>", "content/prefabs/a.xml:2: Camera.depth: \"deep\" is no Single")]
    [InlineData("<object>\n  <object id='lost'/>\n</object>", "content/prefabs/a.xml:2: no component above has a field lost for this id")]
    [InlineData("<object>\n  <part of='nowhere'/>\n</object>", "content/prefabs/a.xml:2: there is no part nowhere")]
    [InlineData("<object>\n  <object pos='1 x'/>\n</object>", "content/prefabs/a.xml:2: \"x\" in pos is no number")]
    [InlineData("<object>\n  <object>\n</object>", "content/prefabs/a.xml:3: ")]
    public void A_fault_names_file_and_line_and_nothing_is_written(string template, string expected)
    {
        var build = Build(("prefabs/a.xml", template));
        Assert.Contains(build.Errors, error => error.StartsWith(expected, StringComparison.Ordinal));
        Assert.False(Directory.Exists(Path.Combine(root, "out")));
    }

    [Theory]
    [InlineData("<scene/>", "content/scenes/a.xml:1: a scene has one component with the SceneType Main, not 0")]
    [InlineData("<scene><SceneLogin SceneType='Main'/></scene>", "content/scenes/a.xml:1: the main scene needs a camera with the id _uiCamera")]
    public void A_scene_that_nobody_could_enter_is_refused(string scene, string expected) =>
        Assert.Contains(expected, Build(("scenes/a.xml", scene)).Errors);

    /// <summary>A ground that stands first and lies higher takes every press of what is drawn on it, unless it comes only later.</summary>
    [Theory]
    [InlineData("depth='1'", "", "content/panels/a.xml:2: a/chest can't be pressed: a/paper lies over it")]
    [InlineData("depth='1'", "depth='2'", null)]
    [InlineData("depth='1' active='false'", "", null)]
    [InlineData("depth='1' pos='60 0'", "", null)]
    public void A_thing_to_press_that_is_always_covered_is_refused(string paper, string chest, string? expected)
    {
        var build = Build(("panels/a.xml", $"<panel><widget name='paper' size='100 100' {paper}><Collider/></widget>\n<widget name='chest' size='80 80' {chest}><Collider/><Button/></widget></panel>"));
        Assert.Equal(expected is null ? [] : [expected], build.Errors);
    }

    [Theory]
    [InlineData("gold", "money", "content/panels/a.xml:2: a/_btnMoney is a price in money, and shows the coin of gold")]
    [InlineData("money", "money", "content/panels/a.xml:3: a/_btnGold is a price in gold, and shows the coin of money")]
    [InlineData("money", "gold", null)]
    public void A_price_beside_the_coin_of_another_currency_is_refused(string first, string second, string? expected)
    {
        var build = Build(("panels/a.xml", $"""
            <panel><BuyingComponet/>
            <label id='_btnMoney,_lbMoney' pos='-90 0'><sprite spriteName='{first}'/></label>
            <label id='_btnGold,_lbGold' pos='90 0'><sprite spriteName='{second}'/></label></panel>
            """));
        Assert.Equal(expected, build.Errors.FirstOrDefault());
    }

    [Fact]
    public void Styles_parts_and_repetitions_end_in_one_tree()
    {
        var build = Build(
            ("styles/all.xml", "<styles><Camera stylename='top' depth='$height|7' halfHeight='3'><object name='$label|none'/></Camera><box as='object'><object name='lid'/></box><box stylename='large' as='object'><object name='lid'/></box></styles>"),
            ("parts/cell.xml", "<object name='cell$number'><repeat count='2'><object name='in$n'/></repeat></object>"),
            ("prefabs/a.xml", "<object><camera style='top' height='9' halfHeight='5' name='eye'/><repeat count='3' step='10 0'><part of='gui/parts/cell' number='$i' pos='1 2'/></repeat><box style='large' name='box'/></object>"));
        Assert.Empty(build.Errors);
        using var host = new Host();
        using var scope = host.Enter();
        var tree = Placed(host, root, "prefabs/a");
        var eye = tree.Find("eye")!;
        var camera = eye.Get<Runemarch.Engine.Drawing.Camera>()!;
        Assert.Equal((9, 5), (camera.Depth, camera.HalfHeight));
        Assert.Equal("none", eye.Children[0].Name);
        Assert.Equal(["eye", "cell0", "cell1", "cell2", "box"], tree.Children.Select(static child => child.Name));
        Assert.Equal(21, tree.Children[3].LocalPosition.X);
        Assert.NotNull(tree.FindPath("cell2/in2"));
        Assert.Single(tree.Find("box")!.Children);
    }

    [Fact]
    public void Records_of_a_list_are_filled_by_attributes_and_ids()
    {
        var build = Build(("prefabs/a.xml", "<object><PYXGridFillBones bones-0.bindPos='1 2 0' bones-1.bindPos='3 4 0'/><object name='a' id='bones[].transform'/><object name='b' id='bones[].transform'/></object>"));
        Assert.Empty(build.Errors);
        using var host = new Host();
        using var scope = host.Enter();
        var bones = Placed(host, root, "prefabs/a").Get<Client.Fx.PYXGridFillBones>()!.bones;
        Assert.Equal([("a", 2), ("b", 4)], bones.Select(static bone => (bone.transform!.Name, bone.bindPos.Y)));
    }

    [Fact]
    public void The_sounds_of_all_effects_are_listed_and_a_missing_one_is_a_fault()
    {
        const string effect = "<skillFxData><audioTrack id='hit.audios[]' audioId='boom'/><audioTrack id='start.audios[]' audioId='beep'/></skillFxData>";
        const string sound = "<sound><tone from='440' length='0.1'/></sound>";
        Assert.Contains(Build(("sound/beep.xml", sound), ("skillfx/0007.xml", effect)).Errors, static error => error.Contains("no sound boom", StringComparison.Ordinal));
        Assert.Empty(Build(("sound/boom.xml", sound)).Errors);
        using var host = new Host();
        using var scope = host.Enter();
        host.Assets.Open(Path.Combine(root, "out"));
        Assert.Equal(["beep", "boom"], Client.Fx.SkillSoundList.GetList(7));
        Assert.Empty(Client.Fx.SkillSoundList.GetList(8));
    }

    [Fact]
    public void Art_becomes_atlases_with_a_gray_twin_and_a_broken_picture_is_one_message()
    {
        const string square = "<svg xmlns='http://www.w3.org/2000/svg' width='20' height='10' data-border='3 4 5 6'><rect width='20' height='10' fill='#ff0000'/></svg>";
        var build = Build(("art/ui/box.svg", square));
        Assert.Empty(build.Errors);
        using var host = new Host();
        using var scope = host.Enter();
        host.Assets.Open(Path.Combine(root, "out"));
        var sprite = host.Assets.Load<Atlas>("atlas/ui")!.Find("box")!;
        Assert.Equal((20, 10, new Edges(3, 4, 5, 6)), (sprite.Width, sprite.Height, sprite.Border));
        var gray = host.Assets.Load<Atlas>("atlas/ui_gray")!.Texture;
        var pixel = (gray.Height / 2 * gray.Width + gray.Width / 20) * 4;
        Assert.Equal(gray.Pixels[pixel], gray.Pixels[pixel + 1]);

        var broken = Build(("art/ui/box.svg", square), ("art/ui/bad.svg", "<svg"));
        Assert.Contains(broken.Errors, static error => error.StartsWith("content/art/ui/bad.svg:1: ", StringComparison.Ordinal));
    }

    /// <summary>Else a wall of many copies shows lines of what lies behind it.</summary>
    [Fact]
    public void Art_that_fills_its_rectangle_goes_on_beyond_its_edge()
    {
        const string picture = "<svg xmlns='http://www.w3.org/2000/svg' width='20' height='10'>{0}</svg>";
        Assert.Empty(Build(
            ("art/ui/plank.svg", picture.Replace("{0}", "<rect width='20' height='10' fill='#ff0000'/>", StringComparison.Ordinal)),
            ("art/ui/round.svg", picture.Replace("{0}", "<ellipse cx='10' cy='5' rx='10' ry='5' fill='#ff0000'/>", StringComparison.Ordinal))).Errors);
        using var host = new Host();
        using var scope = host.Enter();
        host.Assets.Open(Path.Combine(root, "out"));
        var atlas = host.Assets.Load<Atlas>("atlas/ui")!;
        Assert.Equal((255, 0), (AlphaBelow("plank"), AlphaBelow("round")));

        int AlphaBelow(string name)
        {
            var (sprite, fineness) = (atlas.Find(name)!, atlas.Texture.Width / atlas.Width);
            return atlas.Texture.Pixels[((sprite.Y + sprite.Height) * fineness * atlas.Texture.Width + (sprite.X + sprite.Width / 2) * fineness) * 4 + 3];
        }
    }

    [Fact]
    public void A_refusal_of_the_disk_is_one_message_and_leaves_no_half_file()
    {
        Directory.CreateDirectory(Path.Combine(root, "out", "built-in.bundle"));
        Assert.Contains("built-in.bundle", Assert.Single(Build(("prefabs/a.xml", "<object/>")).Errors), StringComparison.Ordinal);
        Assert.Empty(Directory.EnumerateFiles(root, "*.new", SearchOption.AllDirectories));
    }

    [Fact]
    public void What_did_not_change_is_not_written_again_and_what_went_is_removed()
    {
        const string sound = "<sound><tone from='440' length='0.1'/></sound>";
        Assert.Equal(2, Build(("sound/beep.xml", sound), ("prefabs/a.xml", "<object/>")).WrittenFiles);
        Assert.Equal(0, Build().WrittenFiles);
        File.Delete(Path.Combine(root, "content/sound/beep.xml"));
        Build();
        Assert.Empty(Directory.EnumerateFiles(Path.Combine(root, "out"), "beep*", SearchOption.AllDirectories));
    }
}
