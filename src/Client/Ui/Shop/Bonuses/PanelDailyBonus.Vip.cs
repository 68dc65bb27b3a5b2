/*
 * Fills the VIP part of the bonus page: the button's badge, the current level beside the next, and
 * the effect for a new level. UpdateVIPInfo runs on each refresh of the panel and hands the level
 * to ShowRise, which compares it with the one in the preferences. If there is something to
 * celebrate, coCelebrate waits for the reward panel to go before it starts the effect.
 */
using System.Collections;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Shop;

// What the player's VIP level brings, beside what the next one would.
public sealed partial class PanelDailyBonus
{
    private const int LevelNow = 29;
    private const int AfterDays = 30;

    public SceneObject BtnVip = null!;
    public Sprite spVipIcon = null!;
    public SceneObject PageVip = null!;
    public SceneObject BtnVipClose = null!;
    public aGroupVIPInfo[] gpVipInfo = [];
    public SceneObject fxVipLvUp = null!;
    public Sprite spVipLvUpIconBefore = null!;
    public Sprite spVipLvUpIconAfter = null!;

    [SavedRecord]
    public sealed class aGroupVIPInfo
    {
        public SceneObject gpSelf = null!;
        public Label lbVIPTitle = null!;
        public Label lbVIPName = null!;
        public Sprite spVIPIcon = null!;
        public Label[] lbVIPComment = [];

        public void Show(int level, bool isReached)
        {
            var days = VipLevels.DaysFor(level).ToText();
            lbVIPTitle.Text = GameData.GetUIString(PanelUiDefine.PANEL_LOGIN_BONUS, isReached ? LevelNow : AfterDays, days);
            lbVIPName.Text = FunctionStateManager.GetVipName(level);
            ShowBadge(spVIPIcon, level);
            foreach (var (index, line) in lbVIPComment.Index())
                line.Text = FunctionStateManager.GetVipComment(level, index);
        }
    }

    /// <summary>
    /// Badges are numbered one above the level and stop at 0: level -1 gives 0, level 0 gives 1,
    /// level 3 gives 4.
    /// </summary>
    private static void ShowBadge(Sprite badge, int level) => SetUIIcon(badge, IconDefineGameData.ICON_DEF_VIP_RANK, Math.Max(0, level + 1));

    private void UpdateVIPInfo()
    {
        var level = FunctionStateManager.Instance.VipLevel;
        // A player at level 0 sees level 1 as a goal, with the AfterDays text, and level 2 beside
        // it. At the highest level the second group is hidden.
        var shown = Math.Max(1, level);
        SetButtonText(BtnVip, FunctionStateManager.GetVipName(level));
        ShowBadge(spVipIcon, level);
        // Must follow the ShowBadge above, since it may set the same icon back to the level
        // before.
        ShowRise(level);
        gpVipInfo[0].Show(shown, isReached: level > 0);
        gpVipInfo[1].gpSelf.Active = level < VipLevels.Highest;
        if (level < VipLevels.Highest)
            gpVipInfo[1].Show(shown + 1, isReached: false);
    }

    /// <summary>A level that is new since the last visit is celebrated; the first visit only notes it.</summary>
    private void ShowRise(int level)
    {
        var known = ClientPrefs.LastVipLevel;
        if (known == level)
            return;
        // Stored before the celebration, so the next refresh finds no difference and doesn't start
        // it again.
        ClientPrefs.LastVipLevel = level;
        if (known < 0 || fxVipLvUp.Active)
            return;
        // The button keeps the lower badge until coCelebrate sets the new one. The badge before is
        // always level - 1: a jump from 2 to 5 is shown as 4 to 5.
        ShowBadge(spVipIcon, level - 1);
        ShowBadge(spVipLvUpIconBefore, level - 1);
        ShowBadge(spVipLvUpIconAfter, level);
        _ = CoroutineWorker + coCelebrate(level);
    }

    /// <summary>The bonus that has brought the level lies over the page first.</summary>
    private IEnumerator coCelebrate(int level)
    {
        yield return new PyxWaitForSeconds(1);
        while (PanelManager.Instance.PanelIsActive(PanelReward.PanelName))
            yield return null;
        fxVipLvUp.Active = true;
        ShowBadge(spVipIcon, level);
    }
}
