using Runemarch.Client.Data;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Social;

/// <summary>A mail as a row: what it says, what it brings, and how long it waits.</summary>
public sealed class MailHandler : Component
{
    private const int TimeLeftText = 8;
    private const uint DaysOrClock = 1;

    public Label lbDate = null!;
    public Label lbDeadline = null!;
    public Label lbTitle = null!;
    public RewardItemHandler reward = null!;

    private SingleMail? _mail;

    public void SetMail(SingleMail mail)
    {
        _mail = mail;
        lbDate.Text = mail.GetDate();
        lbTitle.Text = mail.GetTitle();
        reward.SetInfo(mail.RewardType, (int)mail.RewardNo, (int)mail.RewardCount, LayoutSize.Small, true);
        // The whole row takes the reward.
        reward.EnableCollider(false);
        UpdateTime();
    }

    public void UpdateTime() =>
        lbDeadline.Text = _mail is { DeadTime: > 0 } ? GameData.GetCommonString(TimeLeftText) + _mail.timecost.GetTimeString(DaysOrClock) : "";
}
