using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Engine;

namespace Runemarch.Client.State;

/// <summary>Makes the managers of the player's things and tells them about the player's stay, always in the same order.</summary>
public sealed class GameRuntime : SingletonBase<GameRuntime>
{
    /// <summary>The order in which events reach them: what comes later may look at what comes before.</summary>
    private readonly List<IManagerEvent> _managerObjs =
    [
        new ManagerHero(),
        new ManagerWeapon(),
        new ManagerRune(),
        new ManagerSkill(),
        new ManagerMail(),
        new ManagerQuest(),
        new ManagerActivity(),
        new ManagerChest(),
        new ManagerDailyBonus(),
        new ManagerFriend(),
    ];

    /// <summary>The program is ending: objects that are destroyed now must not touch others.</summary>
    public static bool IsShuttingDown => World.Current.IsShuttingDown;

    public static void OnGameDataLoad() => Instance._managerObjs.ForEach(static manager => manager.OnGameDataLoad());

    public static void OnPlayerLogin()
    {
        // The last player's pages have closed since the logout, and may have kept what nobody had seen.
        ManagerReward.Instance.ClearRewardAll();
        ManagerGashapon.ForgetPacks();
        ManagerGashapon.Instance.InitNewGashsViewedList();
        ManagerShop.Instance.InitNewItemsViewedList();
        Instance._managerObjs.ForEach(static manager => manager.OnPlayerLogin());
    }

    public static void OnPlayerLogout()
    {
        Instance._managerObjs.ForEach(static manager => manager.OnPlayerLogout());
        // The next player must not find them.
        ManagerReward.Instance.ClearRewardAll();
        ManagerNotice.OnPlayerLogout();
        ManagerReplay.OnPlayerLogout();
        NetSenderGlobal.Instance.OnPlayerLogout();
        LobbyState.OnPlayerLogout();
        ManagerGuild.OnPlayerLogout();
        ManagerRank.OnPlayerLogout();
        ManagerLoginBonusCard.OnPlayerLogout();
        ManagerGashapon.ForgetPacks();
        ManagerQQGame.Clear();
        ShopState.OnPlayerLogout();
        StageManager.OnPlayerLogout();
        FunctionStateManager.Instance.Clear();
    }

    protected override void OnCreated() => Records.Current = new PlayerRecords();
}
