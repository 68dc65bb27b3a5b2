using Runemarch.Client.Data;
using Runemarch.Engine;
using Runemarch.Tools.Content;
using Runemarch.Tools.Content.Design;
using Xunit;

namespace Runemarch.Tests.Content;

/// <summary>Design tables from a small folder of the designers' files.</summary>
public sealed class DesignTests : IDisposable
{
    private readonly string root = Directory.CreateTempSubdirectory("design").FullName;

    public void Dispose() => Directory.Delete(root, true);

    [Fact]
    public void Files_become_tables_in_every_language()
    {
        var build = Build(
            ("words.xml", "<words><word foe='2|4'/><word anybody='foe|8'/></words>"),
            ("level.xml", "<LevelExpDataPacket><row id='2' exp='1 2'/><row id='1' exp1='5' exp64='7'/></LevelExpDataPacket>"),
            ("names.xml", "<RandomNameDataPacket><row group='0' name='蒼鷺'/><row group='1' name='Heron'/></RandomNameDataPacket>"),
            ("_string.xml", "<StringDataPacket><row id='1'><text en='Yes' big5='是' cn='是的'/></row></StringDataPacket>"),
            ("runes.xml", """
                <RunesDataPacket>
                  <set Cost="2" Type="anybody">
                    <row id="3" Buff=""><Name en="Root" big5="根" cn="根"/></row>
                    <row id="4" Cost="1" Type="1"><Name en="Thorn\nbush" big5="刺" cn="刺儿"/></row>
                    <row id="5" like="4" Type="3"/>
                  </set>
                </RunesDataPacket>
                """));
        Assert.Equal(["content/design/runes.xml:3: A rune costs at least 1 point and has a Type from 0 to 4."], build.Errors);

        build = Build(("words.xml", "<words><word foe='2'/><word anybody='foe|1'/></words>"));
        Assert.Empty(build.Errors);
        using var host = new Host();
        using var scope = host.Enter();
        host.Assets.Open(Path.Combine(root, "out"));
        Assert.True(GameDataInternal.Instance.LoadDesignDataFromAsset("cn"));
        Assert.True(GameData.Instance.LoadDesignDataFromBundle("en"));
        Assert.Equal(("是的", "Thorn\nbush", 3, 2), (
            GameDataInternal.Instance.GetSystemString(1), GameData.Instance.GetRunesData(4)!.Name,
            GameData.Instance.GetRunesData(3)!.Type, GameData.Instance.GetRunesData(3)!.Cost));
        // The set's cost doesn't count for a row that is like another.
        Assert.Equal(("Thorn\nbush", 3, 1), (GameData.Instance.GetRunesData(5)!.Name, GameData.Instance.GetRunesData(5)!.Type, GameData.Instance.GetRunesData(5)!.Cost));
        Assert.Equal(["Heron"], RandomNameDataPacket.Instance.DataList.Select(static row => row.name));
        Assert.Equal([(1, 5, 0, 7), (2, 1, 2, 0)], LevelExpDataPacket.Instance.DataList.Select(static row => (row.id, row.exp[0], row.exp[1], row.exp[63])));

        Assert.True(GameData.Instance.LoadDesignDataFromBundle("big5"));
        Assert.Equal("刺", GameData.Instance.GetRunesData(4)!.Name);
        // A language that nobody made leaves everything as it is.
        Assert.False(GameData.Instance.LoadDesignDataFromBundle("ko"));
        Assert.Equal("刺", GameData.Instance.GetRunesData(4)!.Name);
    }

    [Theory]
    [InlineData("<Nonsense/>", "1: No table is called Nonsense")]
    [InlineData("<BuffDataPacket>\n<row id='1' Durration='2'/></BuffDataPacket>", "2: BuffGameData has no column \"Durration\"")]
    [InlineData("<BuffDataPacket>\n<row id='1' Flag='SLEEPY'/></BuffDataPacket>", "2: Flag: \"SLEEPY\" is no whole number")]
    [InlineData("<BuffDataPacket>\n<row id='1' like='2'/></BuffDataPacket>", "2: No row 2 stands further up")]
    [InlineData("<BuffDataPacket>\n<row id='1' TriggerTime='13'/></BuffDataPacket>", "2: There is no trigger 13")]
    [InlineData("<SkillDataPacket>\n<row id='1' DamageLogic='5'/></SkillDataPacket>", "2: There is no damage kind 5")]
    [InlineData("<BuffDataPacket>\n<row id='1'/>\n<row id='1'/></BuffDataPacket>", "3: The id 1 is taken by another row")]
    [InlineData("<BuffDataPacket>\n<row id='1' BuffEffect='9'/></BuffDataPacket>", "2: BuffEffect names 9, which EffectDataPacket doesn't have")]
    [InlineData("<BuffDataPacket>\n<row id='1'>\n<Name en='Fast' big5='快'/></row></BuffDataPacket>", "3: Name is missing in the language \"cn\"")]
    [InlineData("<BuffDataPacket>\n<row id='1'>\n<Name en='Fast {0}' big5='快 {0}' cn='快'/></row></BuffDataPacket>", "3: Name has other placeholders in \"cn\" than in \"en\"")]
    [InlineData("<BuffDataPacket>\n<row id='1'>\n<Name en='{0}' big5='{0}' cn='{0}'/></row></BuffDataPacket>", "3: Name gets 0 values, so {0} stays empty")]
    [InlineData("<BuffDataPacket>\n<row id='1'>\n<Name en='[link=7]Fast[/link]' big5='快' cn='快'/></row></BuffDataPacket>", "3: Name links to the explanation 7, which isn't there")]
    [InlineData("<UiStringDataPacket><row ui='1' no='2'><text en='a' big5='a' cn='a'/></row>\n<row ui='1' no='2'><text en='b' big5='b' cn='b'/></row></UiStringDataPacket>", "2: Text 2 of ")]
    [InlineData("<NodeaiDataPacket>\n<row group='1' turn_s='0' turn_e='9' type='200' if_value='1'/></NodeaiDataPacket>", "2: Steps (0) and slots (200) have rules below them")]
    [InlineData("<AIPlayerDataPacket>\n<row id='1' AI='1,2,3,4,5,6,7,8,9,1,2,3,4,5,6,7,8,9,1,2,3'/></AIPlayerDataPacket>", "2: AI has 21 entries; 20 is the most")]
    [InlineData("<MapEventDataPacket>\n<row event_type='1'/></MapEventDataPacket>", "2: The column \"group_id\" is missing")]
    [InlineData("<MapEventDataPacket>\n<row group_id='1' event_type='1' action_type='12' event_arg='1, 1, 0'/></MapEventDataPacket>", "2: Nothing leads to group 1")]
    [InlineData("<MapEventDataPacket>\n<row group_id='1' event_type='99' event_arg='2'/><row group_id='2' event_type='99' event_arg='1'/></MapEventDataPacket>", "2: Script 1 includes itself")]
    [InlineData("<MapEventDataPacket>\n<row group_id='1' event_type='1' action_type='4' pos_type='1' pos_arg='1, 7, 1, 8'/></MapEventDataPacket>", "2: The cells 1, 7, 1, 8 aren't all on the board")]
    [InlineData("<StageDataPacket>\n<row id='4011' needhero='1' sortid='1'/><row id='15011' needhero='1' sortid='1'/>\n<row id='6011' needhero='1' sortid='1'/></StageDataPacket>", "3: sortid 1 is taken by another stage")]
    public void A_fault_names_file_line_and_remedy(string table, string expected)
    {
        var build = Build(("table.xml", table));
        Assert.Contains(build.Errors, error => error.StartsWith("content/design/table.xml:" + expected, StringComparison.Ordinal));
        Assert.False(Directory.Exists(Path.Combine(root, "out")));
    }

    [Theory]
    [InlineData("UseRange='4' MiniDistance='1' Distance='1' FireRange='1'", null)]
    [InlineData("UseRange='4' MiniDistance='1' Distance='2' FireRange='1'", "ring1-2")]
    [InlineData("UseRange='4' MiniDistance='1' Distance='1' FireRange='2' DamageDistance='2'", "ring1-1_plus0-2")]
    public void A_range_picture_must_show_the_ranges_of_its_skill(string ranges, string? wanted)
    {
        var build = Build(
            ("icons.xml", "<IconDefineDataPacket><row icon='ICON_DEF_SKILL_RANGE' no='1' sprite='ring1-1' atlas='atlas/range'/></IconDefineDataPacket>"),
            ("skill.xml", $"<SkillDataPacket><row id='1' DescriptionIcon='1' {ranges}/></SkillDataPacket>"));
        var fault = build.Errors.FirstOrDefault(static error => error.Contains("DescriptionIcon", StringComparison.Ordinal));
        Assert.Equal(wanted, fault?.Split('"')[^2]);
    }

    private ContentBuild Build(params (string File, string Text)[] sources)
    {
        var folder = Directory.CreateDirectory(Path.Combine(root, "content", "design")).FullName;
        foreach (var (file, text) in sources)
            File.WriteAllText(Path.Combine(folder, file), text);
        var build = new ContentBuild(root, Path.Combine(root, "out"), Path.Combine(root, "cache"));
        build.Run([new DesignSource()]);
        return build;
    }
}
