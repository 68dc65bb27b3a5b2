using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.State;

/// <summary>Turns what the server refused into the box that says so. Each flow is a task to wait on.</summary>
public sealed partial class MsgboxCase
{
    private const int ShortSeconds = 3;

    private static readonly WorldValue<MsgboxCase> instance = new(static () => new MsgboxCase());

    // Friends and guilds have texts of their own, in an order of their own
    private static readonly Dictionary<int, int> friendTexts = new()
    {
        [ACK_TYPE_FRIEND_ADD_SELF] = 17,
        [ACK_TYPE_FRIEND_NO_PLAYER] = 18,
        [ACK_TYPE_FRIEND_FULL] = 19,
        [ACK_TYPE_FRIEND_FULL_SELF] = 20,
        [ACK_TYPE_FRIEND_ERR_FRIEND] = 21,
    };

    private static readonly Dictionary<int, int> guildTexts = new()
    {
        [ACK_TYPE_GUILD_REDIS_ERROR] = 2,
        [ACK_TYPE_GUILD_CROSS_NULL] = 3,
        [ACK_TYPE_GUILD_NOT_EXIST] = 4,
        [ACK_TYPE_GUILD_MEMBER_FULL] = 5,
        [ACK_TYPE_GUILD_JOIN_ERROR] = 6,
        [ACK_TYPE_GUILD_LOADING] = 7,
        [ACK_TYPE_GUILD_EXIST_NAME] = 9,
        [ACK_TYPE_GUILD_COOLDOWN] = 10,
        [ACK_TYPE_GUILD_CHIEF_LEAVE] = 11,
        [ACK_TYPE_GUILD_CHAT_ERROR] = 12,
        [ACK_TYPE_GUILD_PERM_ERROR] = 13,
    };

    // Codes whose common text has another number than the code
    private static readonly Dictionary<int, int> commonTexts = new()
    {
        [ACK_TYPE_REWARD_FAIL] = 50,
        [ACK_TYPE_INPUT_ERROR] = 81,
        [ACK_TYPE_TIME_ERROR] = 86,
        [ACK_TYPE_FR_NOT_EXIST] = 82,
        [ACK_TYPE_PLAYER_LEAVE] = 27,
        [ACK_TYPE_MAP_NOT_EXIST] = 28,
        [ACK_TYPE_MATCH_INVAILD] = 88,
        [ACK_TYPE_STAGE_FULL] = 40,
        [ACK_TYPE_PVP_MONEY_FULL] = 65,
        [ACK_TYPE_PVP_ENERGY_FULL] = 66,
    };

    // Boxes that nobody waits for
    private static readonly Dictionary<int, (PanelUiDefine Group, int Text)> passingTexts = new()
    {
        [ACK_TYPE_MATCH_DISABLE] = (PanelUiDefine.PANEL_LOBBY_CENTER, 30),
        [ACK_TYPE_LOTTERY_LIMIT] = (PanelUiDefine.PANEL_LOTTERY, 9),
        [ACK_TYPE_QUEST_DELETE_FULL] = (PanelUiDefine.COMMON, 87),
        [ACK_TYPE_CHALLENGE_CLOSE] = (PanelUiDefine.PANEL_PVP_EVENT, 8),
        [ACK_TYPE_CHALLENGE_JOIN_INVAILD] = (PanelUiDefine.PANEL_PVP_EVENT, 9),
        [ACK_TYPE_CHALLENGE_FINISHED] = (PanelUiDefine.PANEL_PVP_EVENT, 10),
        [ACK_TYPE_CHALLENGE_SPREWARD_INVAILD] = (PanelUiDefine.PANEL_PVP_EVENT, 11),
        [ACK_TYPE_CHALLENGE_SPREWARD_MULTI_RECEIVE] = (PanelUiDefine.PANEL_PVP_EVENT, 16),
        [ACK_TYPE_CHALLENGE_NOT_FINISHED] = (PanelUiDefine.PANEL_PVP_EVENT, 17),
        [ACK_TYPE_CHEST_FULL] = (PanelUiDefine.PANEL_PVP_REWARD, 25),
    };

    public static MsgboxCase Instance => instance.Value;

    /// <summary>Sends a request, unless another is pending, and shows a refusal.</summary>
    /// <param name="refused">Takes the code of a refusal instead.</param>
    public static IEnumerator coAskServer(FlashAsyncRequest request, Action? granted = null, Func<int, IEnumerator>? refused = null)
    {
        if (request.Send())
            yield return request;
        if (request.response?.ReadUInt8() is not { } ack)
            Log.Warn("尚未完成");
        else if (ack == 0)
            granted?.Invoke();
        else
            yield return refused?.Invoke(ack) ?? Instance.coShowMsgBoxAck(ack);
    }

    /// <summary>The box of a result code. A code without one of its own shows the common text of the same number.</summary>
    public IEnumerator coShowMsgBoxAck(int ack)
    {
        if (passingTexts.TryGetValue(ack, out var passing))
            SceneGlobal.RequestMsgbox_Confirm(GameData.GetUIString(passing.Group, passing.Text));
        else
            yield return FlowOf(ack);
    }

    /// <summary>Result: the box.</summary>
    public IEnumerator coRewardNotEnough(int rewardType)
    {
        if (rewardType == 0)
            yield break;
        yield return coConfirm(GameData.GetCommonString(1, GameData.GetRewardName(rewardType, 0)));
    }

    /// <summary>Offers the way to the shop. Result: the box when the player declines.</summary>
    public IEnumerator coGoldNotEnough()
    {
        var box = SceneGlobal.RequestMsgbox_YesNo(GameData.GetCommonString(35));
        yield return box;
        if (box.ack != MsgboxAck.Yes)
        {
            yield return PyxCoroutine.Return(box);
            yield break;
        }
        PanelManager.Instance.SetPanelActive("Panel_show_weapon", false);
        PanelManager.Instance.SetPanelActive("Panel_pvp_reward", false);
        SceneGlobal.Show_Cash();
    }

    public IEnumerator coEnergyNotEnough()
    {
        yield return SceneGlobal.RequestMsgbox_Confirm(GameData.GetCommonString(42));
    }

    /// <summary>
    /// Buys energy up to the maximum: the task of a button. An end without a purchase also drops what waits behind it on the same chain.
    /// </summary>
    public static IEnumerator showPopEnergy(SceneObject btn)
    {
        const int priceColumn = 2;
        const int notForSale = 999999999;
        const int refused = 83;
        const int isFull = 2;
        var player = PlayerGlobal.Instance;
        if (player.Energy >= player.MaxEnergy)
        {
            yield return SceneGlobal.RequestMsgbox_Confirm(GameData.GetUIString(PanelUiDefine.PANEL_MSGBOX, isFull));
            yield break;
        }
        var box = SceneGlobal.RequestMsgbox_BuyEnergy();
        yield return box;
        if (box.ack != MsgboxAck.Yes)
            yield return PyxCoroutine.Break;

        var need = GameData.GetUseNumValue(priceColumn, player.BuyEnergyCount);
        if (need == notForSale)
            yield break;
        // It has grown while the box was open.
        if (player.Energy >= player.MaxEnergy)
            yield return PyxCoroutine.Break;
        if (ManagerPayStore.Instance.nTotalPoint < need)
        {
            yield return Instance.coGoldNotEnough();
            yield break;
        }
        var request = new CallBackSimpleCommand1(Protocol.CSIMP_CMD_BUY_ENERGY, player.MaxEnergy);
        if (!request.Send())
            yield return PyxCoroutine.Break;
        yield return request;
        if (request.response?.ReadUInt8() == 0)
            yield return SceneGlobal.RequestMsgbox_Confirm(GameData.GetCommonString(refused));
        yield return PyxCoroutine.Break;
    }

    public IEnumerator coShowCommonString(int ack) => coConfirm(GameData.GetCommonString(ack));

    public IEnumerator coDataError(int ack)
    {
        Log.Warn("MsgCase Data Error {0}", ack);
        return coConfirm(GameData.GetCommonString(24));
    }

    public IEnumerator coBattleError(int ack)
    {
        Log.Warn("Battle Error {0}", ack);
        return coConfirm(GameData.GetUIString(PanelUiDefine.PANEL_LOBBY_CENTER, 48, ack.ToString()));
    }

    public IEnumerator coShowFriendAck(int ack) => coShortWarning(PanelUiDefine.PANEL_FRIEND, friendTexts.GetValueOrDefault(ack));

    public IEnumerator coShowGuildAck(int ack) => coShortWarning(PanelUiDefine.GUILD_ERROR, guildTexts.GetValueOrDefault(ack));

    private static IEnumerator coConfirm(string text)
    {
        var box = SceneGlobal.RequestMsgbox_Confirm(text);
        yield return box;
        yield return PyxCoroutine.Return(box);
    }

    private static IEnumerator coShortWarning(PanelUiDefine group, int text)
    {
        yield return SceneGlobal.RequestMsgbox_Warning(GameData.GetUIString(group, text), ShortSeconds);
    }

    private IEnumerator FlowOf(int ack) => ack switch
    {
        ACK_TYPE_FAIL or ACK_TYPE_DATA_ERROR or ACK_TYPE_GOLD_FULL => coDataError(ack),
        ACK_TYPE_NO_MONEY => coRewardNotEnough(GameDef.REWARD_TYPE_MONEY),
        ACK_TYPE_IS_BATTLE or ACK_TYPE_FIGHT_TYPE_ERROR => coBattleError(ack),
        ACK_TYPE_NO_GOLD => coGoldNotEnough(),
        ACK_TYPE_NO_ENERGY => coEnergyNotEnough(),
        _ when friendTexts.ContainsKey(ack) => coShowFriendAck(ack),
        _ when guildTexts.ContainsKey(ack) => coShowGuildAck(ack),
        _ => coShowCommonString(commonTexts.GetValueOrDefault(ack, ack)),
    };
}
