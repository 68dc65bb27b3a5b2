using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.State;

// The answers of a login, and the player's own profile.
public sealed partial class NetReceiverGlobal
{
    private const int PSS_SUBDATA_DEFINE_MONEY = 1;
    private const int PSS_SUBDATA_DEFINE_ENERGY = 2;
    private const int PSS_SUBDATA_DEFINE_CRAFTING = 3;
    private const int PSS_SUBDATA_DEFINE_UPGRADE_STONE = 4;
    private const int PSS_SUBDATA_DEFINE_PLAYER_INFO = 5;
    private const int PSS_SUBDATA_DEFINE_LEVEL = 6;
    private const int PSS_SUBDATA_DEFINE_RENAME = 7;
    private const int PSS_SUBDATA_DEFINE_BUY_ENERGY = 8;
    private const int PSS_SUBDATA_DEFINE_FRIEND = 9;

    private void initLogin()
    {
        SetNetCallbackFunc(Protocol.PRT_REQUIRE, OnServerRequire);
        SetNetCallbackFunc(Protocol.PRT_PING, prt => SceneGlobal.Instance.OnPing(prt.ReadC_WORD()));
        SetNetCallbackFunc(Protocol.PRT_SELF, OnSelf);
        SetNetCallbackFunc(Protocol.PRT_API, OnApiLogin);
        SetNetCallbackFunc(Protocol.PRT_CHANGEMAP, OnChangeMap);
        SetNetCallbackFunc(Protocol.PRT_REQ_BIND_ACC, OnUpdateBindToken);
        SetNetCallbackFunc(Protocol.PRT_PLAYER_SYNC_STATE, OnPlayerSyncState);
        SetNetCallbackFunc(Protocol.PRT_SERVER_TIME_DATA, OnServerTimeData);
        SetNetCallbackFunc(Protocol.PRT_UPDATE_ONLINE_DATE, OnUpdateOnlineData);
        SetNetCallbackFunc(Protocol.PRT_CHECK_ILLEGALITY, static _ => { });
    }

    private void OnServerRequire(FlashResponseBase prt)
    {
        uint type = prt.ReadC_WORD();
        var ack = (ACK_TYPE)prt.ReadC_Int();
        if (type != REQ_TYPE.REQ_TYPE_LOGIN_ACK || ack == ACK_TYPE.ACK_OK)
            return;
        if (ack == ACK_TYPE.ACK_DUL_LOGIN)
            Log.Warn("ACK_DUL_LOGIN try reconnect");
        else
            SceneGlobal.Instance.OnRefused(ack);
    }

    private void OnSelf(FlashResponseBase prt)
    {
        var player = PlayerGlobal.Instance;
        prt.ReadC_DWORD();
        player.flag = prt.ReadC_DWORD();
        player.playerID = prt.ReadC_DWORD();
        player.CreateTime = prt.ReadC_DWORDLONG();
        var nameLength = prt.ReadC_StringLen();
        var accountLength = prt.ReadC_StringLen();
        player.Name = prt.ReadC_String(nameLength) ?? "";
        player.sPlayerPXN = prt.ReadC_String(accountLength) ?? "";
        if (SceneGlobal.LoginState == eLoginState.Login)
            SceneGlobal.LoginState = eLoginState.Login_Ok;
        // A new player's profile counts once it has a name.
        if (!player.isNewPlayer())
            player.TouchServerModule(eServerModule.Self);
        Mark("Panel_frame", "Panel_lobby");
    }

    private void OnApiLogin(FlashResponseBase prt)
    {
        if (SceneGlobal.LoginState == eLoginState.API)
            SceneGlobal.LoginState = prt.ReadC_BYTE() == 0 ? eLoginState.API_Ok : eLoginState.API_Fail;
    }

    /// <summary>The player goes on at another game server.</summary>
    private void OnChangeMap(FlashResponseBase prt)
    {
        int stage = prt.ReadC_WORD();
        int port = prt.ReadC_WORD();
        var address = ReadText(prt);
        if (port == 0 || address.Length == 0)
        {
            Log.Error("OnChangeMap");
            return;
        }
        GameGlobal.Instance.StageID = stage;
        SceneGlobal.Instance.SetLoginServer(address, port);
        NetManager.Instance.Disconnect(true);
    }

    private static void OnUpdateBindToken(FlashResponseBase prt)
    {
        int ack = prt.ReadC_BYTE();
        PlayerGlobal.Instance.OnReqGetBindToken(ack, prt.ReadC_DWORDLONG());
    }

    private static void OnPlayerSyncState(FlashResponseBase prt)
    {
        var player = PlayerGlobal.Instance;
        ReadParts(prt, (kind, _) =>
        {
            switch (kind)
            {
                case PSS_SUBDATA_DEFINE_MONEY:
                    player.Money = prt.ReadC_Int();
                    Mark("Panel_frame", "Panel_hero_equip");
                    break;
                case PSS_SUBDATA_DEFINE_ENERGY:
                    player.Energy = prt.ReadC_WORD();
                    player.MaxEnergy = prt.ReadC_WORD();
                    player.EnergyUpdateTime = (int)prt.ReadC_LONGLONG();
                    player.FullEnergyTime.Start(prt.ReadC_LONGLONG());
                    Mark("Panel_frame");
                    break;
                case PSS_SUBDATA_DEFINE_CRAFTING:
                    player.Crafting = prt.ReadC_Int();
                    Mark("Panel_weapon", "Panel_rune");
                    break;
                case PSS_SUBDATA_DEFINE_UPGRADE_STONE:
                    player.UpgradeStone = prt.ReadC_Int();
                    Mark("Panel_weapon", "Panel_rune");
                    break;
                case PSS_SUBDATA_DEFINE_PLAYER_INFO:
                    var sender = NetSenderGlobal.Instance;
                    player.myShowSkin = sender.Settle(PLAYER_INFO_ACK.HERO, prt.ReadC_Int());
                    ManagerWeapon.Instance.SupportWeaponID = sender.Settle(PLAYER_INFO_ACK.WEAPON, prt.ReadC_Int());
                    player.myInviteConfig = (uint)sender.Settle(PLAYER_INFO_ACK.CONFIG, (int)prt.ReadC_DWORD());
                    Mark("Panel_hero");
                    break;
                case PSS_SUBDATA_DEFINE_LEVEL:
                    player.level = prt.ReadC_BYTE();
                    player.exp = prt.ReadC_DWORDLONG();
                    player.expBottom = prt.ReadC_DWORDLONG();
                    player.expTop = prt.ReadC_DWORDLONG();
                    Mark("Panel_frame");
                    break;
                case PSS_SUBDATA_DEFINE_RENAME:
                    player.RenameCount = prt.ReadC_Int();
                    Mark("Panel_frame");
                    break;
                case PSS_SUBDATA_DEFINE_BUY_ENERGY:
                    player.BuyEnergyCount = prt.ReadC_Int();
                    Mark("Panel_frame");
                    break;
                case PSS_SUBDATA_DEFINE_FRIEND:
                    ManagerFriend.Instance.MaxFriendNum = prt.ReadC_Int();
                    break;
            }
        });
        player.TouchServerModule(eServerModule.SyncState);
    }

    private void OnServerTimeData(FlashResponseBase prt)
    {
        if (SceneGlobal.LoginState == eLoginState.Map)
        {
            SceneGlobal.LoginState = eLoginState.Map_Ok;
            ForgetLists();
        }
        // A time that no calendar knows is a broken message.
        var seconds = prt.ReadC_DWORDLONG();
        if (seconds > uint.MaxValue)
            return;
        VynGlobal.Touch();
        VynGlobal.serverTimeAdjustment = VynGlobal.utcTime1970.AddSeconds(seconds).AddTicks(-(long)(Time.RealNow * TimeSpan.TicksPerSecond));
    }

    private static void OnUpdateOnlineData(FlashResponseBase prt)
    {
        VynGlobal.Instance.RankNum = prt.ReadC_Int();
        VynGlobal.Instance.Rank2Num = prt.ReadC_Int();
        Mark("Panel_lobby");
    }
}
