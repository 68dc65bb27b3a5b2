using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Social;

/// <summary>The five gifts for members of the game hall.</summary>
public sealed class PanelQQvip : PanelBase
{
    public enum eBlueGiftType
    {
        Daily = 0,
        Super = 1,
        Year = 2,
        Rank = 3,
        Newbie = 4,
    }

    private const int RewardLog = 0;

    public PyxScrollView svcItemList = null!;
    public SceneObject btnBack = null!;
    public SceneObject btnRenewBlueVip = null!;
    public SceneObject btnShowMoreBlueVipInfo = null!;
    public QQVip gpQQVip = null!;

    public static int GetRewardIndex(eBlueGiftType type) => type switch
    {
        eBlueGiftType.Daily => Math.Clamp(ManagerQQGame.Instance.BlueVipLevel, 1, ManagerQQGame.HighestLevel),
        eBlueGiftType.Super => 8,
        eBlueGiftType.Year => 9,
        eBlueGiftType.Rank => 9 + Math.Max(1, PlayerGlobal.Instance.RankLifeHigh.Grade),
        eBlueGiftType.Newbie => 0,
        _ => -1,
    };

    public static void GetReward(int rewardIdx)
    {
        if (GameData.Instance.GetMailRewardData(ManagerQQGame.FirstGiftRow + rewardIdx) is not { } gift)
            return;
        ManagerReward.Instance.AddReward(RewardLog, new SingleReward(gift.reward_type, gift.reward_id, gift.reward_count));
        PanelManager.Instance.SetPanelActive("Panel_reward", true);
    }

    public IEnumerator coReceiveBlueGift(int rewardIdx)
    {
        if (ManagerQQGame.GetBGArrayIndex(rewardIdx) is not (>= 0 and var slot))
            yield break;
        var request = new FlashAsyncRequest(Protocol.CMD_QQBG);
        request.WriteInt32(slot);
        request.WriteInt32(rewardIdx);
        yield return MsgboxCase.coAskServer(request, () =>
        {
            GetReward(rewardIdx);
            MarkUIDirty();
        });
    }

    protected override void OnPanelAwake()
    {
        UIEvent(btnBack).onClick = OnBack;
        UIEvent(btnRenewBlueVip).onClick = OnRenewBlueVip;
        UIEvent(btnShowMoreBlueVipInfo).onClick = OnShowMoreBlueVipInfo;
    }

    protected override void OnPanelStart() => svcItemList.Reposition(null);

    protected override void OnSetActive(bool active, object? value) => MarkUIDirty();

    protected override void OnPanelEnable() => SceneLobby.Current?.SetSideEventLock(true, eSideLock.QQVIP);

    protected override void OnPanelDisable() => SceneLobby.Current?.SetSideEventLock(false, eSideLock.QQVIP);

    protected override void OnPanelDestroy()
    {
    }

    protected override void OnPanelDirty()
    {
        var hall = ManagerQQGame.Instance;
        gpQQVip.SetInfo(hall.IsYearVip, hall.IsSuperVip, hall.BlueVipLevel);
        svcItemList.SetContent<QQVipHandler>(Enum.GetValues<eBlueGiftType>().Length, FillRow, keepPostiton: true);
    }

    private static void OnRenewBlueVip(SceneObject button) => PYXQQGame.ShowAppFrame("openVip");

    private void OnShowMoreBlueVipInfo(SceneObject button)
    {
        if (VynGlobal.Instance.Setup.hallInfoUrl is { Length: > 0 } address)
            Object.Host!.Device.OpenBrowser(address);
        else
            ZelkTools.SafeToast(SdkText.NotAvailable.Read());
    }

    private void OnBack(SceneObject button)
    {
        PanelLobby.isOpenQQvip = false;
        HideUI();
        PanelManager.Instance.MarkPanelDirty(PanelLobby.PanelName);
    }

    private void FillRow(QQVipHandler? row, int index)
    {
        var rewardIndex = GetRewardIndex((eBlueGiftType)index);
        row!.SetInfo(rewardIndex);
        UIEvent(row.btnCollect).onClick = _ => OnReceiveBlueGift(rewardIndex);
    }

    private void OnReceiveBlueGift(int rewardIndex) => CoroutineWorker.AddParalleledTask(coReceiveBlueGift(rewardIndex));
}
