using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Lobby;

/// <summary>A sheet beside the column of a wide window: how far the day's quests are.</summary>
public sealed class QuestSheet : Component
{
    private const float Interval = 0.5f;

    public Line[] lines = [];
    public SceneObject nothingToDo = null!;

    private double due;

    protected override void OnFrame()
    {
        if (Time.RealNow < due)
            return;
        due = Time.RealNow + Interval;
        var all = ManagerActivity.Instance;
        List<SingleActivity> quests = [.. all.GetListPostType(GameDef.ACTIVITY_POST_DAY), .. all.GetImpactListPostType(GameDef.ACTIVITY_POST_EXPERT, false)];
        nothingToDo.Active = quests.Count == 0;
        for (var i = 0; i < lines.Length; i++)
            lines[i].Show(quests.ElementAtOrDefault(i));
    }

    [SavedRecord]
    public sealed class Line
    {
        public SceneObject self = null!;
        public Sprite icon = null!;
        public Label task = null!;
        public Label count = null!;
        public Sprite bar = null!;
        public SceneObject tick = null!;

        internal void Show(SingleActivity? quest)
        {
            self.Active = quest is not null;
            if (quest is null)
                return;
            PanelBase.SetUIIcon(icon, IconDefineGameData.ICON_DEF_ACTIVITY_ICON, quest.IfIcon + 1);
            (task.Text, count.Text) = (quest.Comment, $"{quest.MatchNum}/{quest.IfNum}");
            bar.fillAmount = (float)quest.MatchNum / Math.Max(1, quest.IfNum);
            tick.Active = quest.Impact;
        }
    }
}
