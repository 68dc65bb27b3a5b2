using System.Collections;
using System.Globalization;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Board;

/// <summary>
/// Offers the local player a paid revival of a hero or tower that has taken a lethal hit, once everything else has come to rest; the battle waits for the answer.
/// A replay asks nobody: it revives as often as the recorded battle did.
/// </summary>
public sealed class PayRebornAction(CharObject obj) : QQObjectAction(obj)
{
    private const int PRICE_COLUMN = 26;
    private const int HERO_BUFF = 1031;
    private const int TOWER_BUFF = 1032;

    private const int OFFER_TEXT = 61;
    private const int NO_REPLY_TEXT = 63;
    private const int REFUSED_TEXT = 64;
    private const int SHORT_OF_MONEY_TEXT = 35;

    private const int REVIVED = 0;
    private const int NOT_RECORDED = 1;
    private const int DECLINED = 3;

    private CharObject? _aKiller;
    private Damage? _aDamage;

    private CharObject unit => _actor!;

    public void SetKiller(CharObject? killer) => _aKiller = killer;

    public void SetDamage(Damage damage) => _aDamage = damage;

    public override IEnumerator Action()
    {
        if (unit.isDead || !unit.isSoul)
            yield break;
        // Nobody pays for a battle that the same blow has decided.
        if (BattleGlobal.Instance.IsEventResulted)
        {
            OnPayRebornReply(DECLINED);
            yield break;
        }
        if (SceneBattle.isNotMainPlayer)
        {
            TakeRecorded();
            yield break;
        }

        var count = unit.Record.GetRecordData(RecordType.PayReborn) + 1;
        var price = GameData.GetUseNumValue(PRICE_COLUMN, count);
        var offer = GameData.GetUIString(PanelUiDefine.PANEL_BATTLE, OFFER_TEXT, price.ToString(CultureInfo.InvariantCulture), unit.name);
        var isPaid = false;
        if (RevivalDesk.Instance is { } desk)
        {
            var sale = Sell(desk, offer, price, count, unit);
            yield return sale;
            isPaid = IsYes(sale);
        }
        NetBattleQueue.Instance.RecordAnswer(isPaid);
        OnPayRebornReply(isPaid ? REVIVED : DECLINED);
    }

    public void OnPayRebornReply(int ack)
    {
        if (ack != REVIVED)
        {
            _aKiller?.OnKillChar(unit, _aDamage!);
            unit.Dead(_aKiller, 0);
            return;
        }
        Log.Warn("付費重生!!!");
        if (!SceneBattle.isNotMainPlayer)
            AddRebornTime(1);
        unit.AddBuff(unit.isTower() ? TOWER_BUFF : HERO_BUFF, unit);
    }

    /// <summary>Counts a revival for the unit and in the match, whose replay repeats it.</summary>
    public void AddRebornTime(int time)
    {
        unit.AddRecordData(RecordType.PayReborn, time);
        if (FindOwner() is not { } owner)
            return;
        if (!unit.isHero())
            owner.TowerRebornCount += time;
        else if (FindHero(owner) is >= 0 and var index)
            owner.RebornCount[index] += time;
    }

    /// <summary>Revivals that the recorded battle still has for this unit.</summary>
    public int GetRebornTime()
    {
        if (FindOwner() is not { } owner)
            return 0;
        if (!unit.isHero())
            return owner.TowerRebornCount;
        return FindHero(owner) is >= 0 and var index ? owner.RebornCount[index] : 0;
    }

    private MatchPlayer? FindOwner() => ManagerMatch.Instance.PlayerList.Find(player => player.PlayerID == unit.ownPlayerID);

    private int FindHero(MatchPlayer owner) => Array.IndexOf(owner.HeroID, unit.heroID);

    // The match's record only counts the revivals of heroes; which death each belongs to, the recorded answers know.
    private void TakeRecorded()
    {
        var isPaid = NetBattleQueue.Instance.TakeAnswer() ?? GetRebornTime() > 0;
        if (isPaid)
            AddRebornTime(-1);
        OnPayRebornReply(isPaid ? REVIVED : NOT_RECORDED);
    }

    // Ends with true once the server has taken the payment.
    private static IEnumerator Sell(IRevivalDesk desk, string offer, int price, int count, CharObject unit)
    {
        var answer = BattleScreens.Instance.Ask(offer);
        yield return answer;
        if (!IsYes(answer))
            yield break;

        while (desk.TotalPoint < price)
        {
            var before = desk.TotalPoint;
            answer = BattleScreens.Instance.Ask(GameData.GetUIString(PanelUiDefine.COMMON, SHORT_OF_MONEY_TEXT));
            yield return answer;
            if (!IsYes(answer))
                yield break;
            answer = desk.ShowBattleShop();
            yield return answer;
            if (!IsYes(answer))
                yield break;
            // The purchase arrives with a message of the server's, however long that takes.
            while (desk.TotalPoint == before)
                yield return null;
        }

        while (true)
        {
            var request = desk.PayReborn(BattleGlobal.Instance.CurStageID, unit.dataID, count);
            yield return request;
            var reply = request.response?.ReadUInt8();
            if (reply == 0)
            {
                yield return PyxCoroutine.Return(true);
                yield break;
            }

            yield return ReportFailure(reply);
            answer = BattleScreens.Instance.Ask(offer);
            yield return answer;
            if (!IsYes(answer))
                yield break;
        }
    }

    private static bool IsYes(IEnumerator answer) => PyxCoroutine.GetResult(answer, false);

    private static IEnumerator ReportFailure(int? reply)
    {
        if (reply is null)
            Log.Warn("Reborn failed!, response is NULL!");
        else
            Log.Warn("payReborn failed!, response {0}", reply);
        return BattleScreens.Instance.Tell(GameData.GetUIString(PanelUiDefine.PANEL_BATTLE, reply is null ? NO_REPLY_TEXT : REFUSED_TEXT));
    }
}
