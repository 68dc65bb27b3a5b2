using System.Collections;
using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Stages;

/// <summary>A step of a PvP event with its prize; elsewhere just a prize with its count.</summary>
public sealed class ChallengeHandler : Component
{
    private const int StageText = 1;

    public Label lbTitle = null!;
    public RewardItemHandler rhRewardItem = null!;

    /// <summary>What only a step has.</summary>
    public SceneObject? clear;
    public Sprite? spBack;
    public SceneObject? btnSpecialReward;
    public Sprite? spSpReward_disable;
    public Sprite? spSpReward_able;
    public Sprite? spSpReward_opened;
    public PYXUIPlaysound? seBoxUnLock;

    private SpecialChest Chest => new(spSpReward_disable, spSpReward_able, spSpReward_opened);

    /// <summary>Fills as many cells as there are rewards, and hides the others.</summary>
    public static void ShowRewards(ChallengeHandler[] cells, List<SingleReward> rewards)
    {
        foreach (var (index, cell) in cells.Index())
        {
            cell.Object.Active = index < rewards.Count;
            if (index < rewards.Count)
                cell.SetReward(rewards[index].RewardType, rewards[index].RewardID, rewards[index].RewardCount);
        }
        cells[0].Object.GetAbove<Grid>()?.Reposition();
    }

    /// <summary>Shows the one background that fits: each holds two cards more than the one before.</summary>
    public static void ShowBackground(SceneObject[] backgrounds, int cards)
    {
        foreach (var (index, background) in backgrounds.Index())
            background.Active = cards > 0 && index == Math.Min((cards - 1) / 2, backgrounds.Length - 1);
    }

    public void SetInfo(int group, int index, bool isClear)
    {
        var events = ManagerChallenge.Instance;
        var entry = events.GetChallengeInfo(group, index);
        rhRewardItem.Hide();
        if (Array.FindIndex(entry.WinRewardType, static type => type > 0) is >= 0 and var first)
            rhRewardItem.SetInfo(entry.WinRewardType[first], entry.WinRewardID[first], entry.WinRewardNum[first], LayoutSize.Small, true);
        rhRewardItem.SetItemEnable(!isClear);
        clear?.Active = isClear;
        spBack?.SpriteName = isClear ? "dailyBonusGray" : "dailyBonusBlue";
        btnSpecialReward?.Active = entry.SpecialRewardType > 0;
        SetSpecialRewardState(events.IsSpRewardCollect(group, index) ? SpecialRewardState.Opened
            : events.IsChallengeFinish(group, index) ? SpecialRewardState.Able : SpecialRewardState.Disable);
        lbTitle.Text = GameData.GetUIString(PanelUiDefine.PANEL_PVP_EVENT, StageText, index.ToText());
    }

    public void SetReward(int type, int id, int count)
    {
        rhRewardItem.SetInfo(type, id, count, LayoutSize.Small, true);
        lbTitle.Text = count == 0 ? "" : count.ToText();
    }

    public void GetReward(out int type, out int id, out int count) => (type, id, count) = (rhRewardItem.RewardType, rhRewardItem.RewardID, rhRewardItem.RewardCount);

    public Vector3 GetRewardIconPosition() => rhRewardItem.Object.Position;

    public void SetSpecialRewardState(SpecialRewardState state) => Chest.Show(state);

    public IEnumerator PlaySpecialRewardAble() => Chest.coWakeUp(seBoxUnLock);
}
