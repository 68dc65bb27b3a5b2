using System.Globalization;
using System.Numerics;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

// What both cards have in common: a unit's figure, numbers and buffs, and how numbers change.
public sealed partial class PanelBattle
{
    private const float InvisibleAlpha = 0.5f;

    /// <summary>The value that each number showed last.</summary>
    private readonly Dictionary<Label, IComparable> labelValueDict = [];

    private Tweens Tweens => Object.Host!.Tweens;

    /// <summary>Writes a number. One that grows jumps at the player, one that falls turns over.</summary>
    /// <param name="format">With {0} for the number; empty for the number alone.</param>
    public void SetLabel(Label? label, IComparable val, string format = "")
    {
        if (label is null)
            return;
        var isKnown = labelValueDict.TryGetValue(label, out var before);
        labelValueDict[label] = val;
        label.Text = format.Length > 0 ? Log.Format(format, val) : Convert.ToString(val, CultureInfo.InvariantCulture)!;
        var change = isKnown ? val.CompareTo(before) : 1;
        if (change > 0)
            Jump(label);
        else if (change < 0)
            TurnOver(label);
    }

    private static void Restart(SceneObject effect)
    {
        effect.Active = false;
        effect.Active = true;
    }

    private void Jump(Label label)
    {
        const int inFront = 9999;
        var way = new Vector3(0, 0, -200);
        Tweens.Complete(label);
        label.Object.LocalPosition += way;
        label.Depth += inFront;
        label.Object.PunchScale(new Vector3(1.5f), 0.5f, vibrato: 0).OnComplete(() =>
        {
            label.Object.LocalPosition -= way;
            label.Depth -= inFront;
        });
    }

    private void TurnOver(Label label)
    {
        Tweens.Complete(label);
        var rotation = label.Object.LocalRotation;
        label.Object.TurnLocalBy(new Vector3(360, 0, 0), 0.25f).OnComplete(() => label.Object.LocalRotation = rotation);
    }

    private void ShowUnit(aGroupHero card, CharObject unit, bool isEnemy, string playerName)
    {
        var portrait = card.hero2DHandler;
        portrait.SetHero(unit.dataID, isEnemy, playerName);
        var owner = unit.GetBattlePlayer();
        portrait.SetQQVip(owner?.isYearVip ?? false, owner?.isSuperVip ?? false, owner?.blueVip ?? 0);
        if (owner is not null && (owner.isPlayer() || owner.isServerPlayer()))
            portrait.SetRank(PlayerRank.GetGrade(owner.rankScore));
        else if (GameData.Instance.GetMonsterData(unit.dataID) is { } row)
            portrait.SetMinionBorder(row.borderid2d);
    }

    /// <summary>A unit dies only once before the player's eyes.</summary>
    /// <param name="state">Number of the unit that was shown last, below zero once its death was.</param>
    private static void ShowDeath(aGroupHero card, CharObject unit, ref int state)
    {
        if (state <= 0 || !unit.isDead)
            return;
        state = -state;
        card.PlayDeadEffect();
    }

    private void ShowNumbers(aGroupHero card, CharObject unit)
    {
        card.hero2DHandler.SetAlpha(unit.IsMagicInvisible() ? InvisibleAlpha : 1);
        card.SetHP(unit.hpBase, unit.maxHp);
        card.SetAliveState(!unit.isDead);
        SetLabel(card.lbPhyAtk, unit.physicalDamage + unit.trueDamage);
        SetLabel(card.lbMagAtk, unit.magicDamage);
        SetLabel(card.lbKillCount, unit.Record.GetRecordData(RecordType.KillMinion));
        SetLabel(card.lbMana, unit.Mana, "{0}/" + unit.maxMana.ToString(CultureInfo.InvariantCulture));
        card.SetShield(unit.shield);
        if (card.lbSpeed is not null)
            card.lbSpeed.Text = unit.moveSpeed.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>Buffs of one kind that end together share a place.</summary>
    private static void ShowBuffs(aGroupHero card, CharObject unit)
    {
        card.showBuffID.Clear();
        var shown = new bool[card.spBuff.Length];
        // A copy: what is merged here stays with the unit.
        var buffs = new List<Buff?>(unit.GetAllBuff());
        var place = 0;
        for (var i = 0; i < buffs.Count && place < shown.Length; i++)
        {
            if (buffs[i] is not { } buff || GameData.Instance.GetBuffData(buff.buffID) is not { IsHidden: false } row)
                continue;
            ShowBuff(card, place, row, CountLikeIt(buffs, i, buff));
            shown[place++] = true;
        }
        card.HideBuff(shown);
    }

    private static int CountLikeIt(List<Buff?> buffs, int at, Buff buff)
    {
        var count = buff.stack;
        for (var i = at + 1; i < buffs.Count; i++)
        {
            if (buffs[i] is not { } other || other.buffID != buff.buffID)
                continue;
            if (other.duration != buff.duration)
                break;
            count++;
            buffs[i] = null;
        }
        return count;
    }

    private static void ShowBuff(aGroupHero card, int place, BuffGameData row, int count)
    {
        var icon = card.spBuff[place];
        SetUIIcon(icon, IconDefineGameData.ICON_DEF_BATTLE_BUFF, row.Icon);
        card.lbBuffCount[place].Text = count.ToString(CultureInfo.InvariantCulture);
        card.lbBuffCount[place].Object.Active = count > 1;
        if (!icon.Object.Active)
            card.PlayBuffEffect(place);
        card.SetBuff(place, row.id);
        icon.Object.Active = true;
    }

    private void OnClickMyBuff(SceneObject btn) => ShowBuffInfo(playerHeroInfo, btn);

    private void OnClickEnemyBuff(SceneObject btn) => ShowBuffInfo(enemyHeroInfo, btn);

    private void ShowBuffInfo(aGroupHero card, SceneObject btn)
    {
        var place = IndexOf(btn);
        if (place >= card.showBuffID.Count || GameData.Instance.GetBuffData(card.showBuffID[place]) is not { } row)
            return;
        PanelManager.Instance.SetPanelActive(ShowSkillParam.PanelName, true, new ShowSkillParam
        {
            ID = row.Icon,
            title = PlayerGlobal.Instance.isGM() ? $"{row.Name}({row.id})" : row.Name,
            content = row.Description,
            showType = SkillShowMode.Buff,
        });
        MarkUIDirty();
    }

    /// <summary>The number that a control was wired with.</summary>
    private int IndexOf(SceneObject control) => UIEvent(control).parameter is int index ? index : 0;
}
