using Xunit;
using static Runemarch.Client.Data.FunctionStateManager;

namespace Runemarch.Tests.Play;

/// <summary>A part of what the benchmark's "troubles" tries: there it is each trouble at each step of each tutorial.</summary>
public sealed class TroubleTests
{
    private const int AboutWeapons = 8, AboutSkills = 9;

    [Theory]
    [InlineData(AboutWeapons)]
    [InlineData(AboutSkills)]
    [InlineData(TUTORIAL_DEFINE_HERO_PREPARE)]
    [InlineData(TUTORIAL_DEFINE_ADVENTURE_SPECIAL)]
    [InlineData(TUTORIAL_DEFINE_FRIEND_WEAPON)]
    [InlineData(TUTORIAL_DEFINE_FRAME_TIP)]
    [InlineData(TUTORIAL_DEFINE_LEGEND_STAGE)]
    public void Keys_pushes_and_a_lost_link_at_every_step_of_a_tutorial_leave_the_way_open(int tutorial) =>
        Assert.Null(Trial.Meet(Find(tutorial), null, Troubles.All["keys"] + Troubles.All["push"] + Troubles.All["cut link"]));

    [Theory]
    [InlineData(61, 4, "closed game")]
    [InlineData(62, 12, "cut link")]
    [InlineData(63, 3, "server restart")]
    [InlineData(63, 7, "cut link")]
    public void Who_is_thrown_out_of_a_lesson_can_play_it_again(int lesson, int step, string trouble) =>
        Assert.Null(Trial.Meet(Find(lesson), new Moment(step, IsBetween: false), Troubles.All[trouble]));

    private static Course Find(int tutorial) => Course.All().Single(course => course.Id == tutorial);
}
