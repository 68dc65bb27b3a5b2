using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Lobby;

/// <summary>A closer look at what a quest gives.</summary>
public sealed class ShowMissionItemDesc : Component
{
    /// <summary>The drop that is one of nine runes.</summary>
    private const int RuneDrop = 1001;

    private static readonly int[] runes = [1, 2, 3, 4, 5, 7, 9, 18, 35];

    public RewardItemHandler[] reward9S1 = [];
    public RewardItemHandler rewardItem = null!;
    public SceneObject btnBack = null!;
    public SceneObject grp9S1 = null!;
    public SceneObject grpDefault = null!;

    public void SetInfo(int rewardType, int rewardID, int rewardCount)
    {
        if (rewardType == GameDef.REWARD_TYPE_SKILL)
        {
            ShowSkill(rewardID);
            return;
        }
        var isDrop = rewardType == GameDef.REWARD_TYPE_DROP;
        grp9S1.Active = isDrop && rewardID == RuneDrop;
        grpDefault.Active = !grp9S1.Active;
        Object.Active = true;
        if (grp9S1.Active)
        {
            foreach (var (card, rune) in reward9S1.Zip(runes))
                card.SetInfo(GameDef.REWARD_TYPE_RUNE, rune, 1, LayoutSize.Small, true);
        }
        else if (isDrop && DropDataPacket.Instance.GetData(rewardID) is { icontype: IconDefineGameData.ICON_DEF_HERO_SKIN } drop)
        {
            rewardItem.SetInfo(GameDef.REWARD_TYPE_HERO, drop.iconid, 0, LayoutSize.Big, true);
        }
        else
        {
            rewardItem.SetInfo(rewardType, rewardID, rewardCount, LayoutSize.Small, true);
        }
    }

    protected override void OnStart() => PyxEventListener.Get(btnBack).onClick = _ => Object.Active = false;

    private static void ShowSkill(int id)
    {
        if (ManagerSkill.Instance.GetItem(id) is { } skill)
            PanelManager.Instance.SetPanelActive(ShowSkillParam.PanelName, true,
                new ShowSkillParam { ID = id, title = skill.Name, content = GameData.Instance.GetSkillFormatDes(id, null), showType = SkillShowMode.Equip });
    }
}
