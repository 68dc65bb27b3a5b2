using System.Collections;
using System.Globalization;
using System.Numerics;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

/// <summary>What a player did in a battle that is over. Comes in from the left, the winner's with more noise.</summary>
public sealed class BattlePlayerHandler : Component
{
    /// <summary>What the entrance moves.</summary>
    [SavedRecord]
    public sealed class AnimationReference
    {
        public SceneObject pname = null!;
        public SceneObject line0 = null!;
        public SceneObject line1 = null!;
        public SceneObject herob = null!;
        public SceneObject[] weapons = [];
        public Sprite spritehero = null!;
        public Widget spdatabar = null!;
        public Label lbpname = null!;
        public Label dmg = null!;
        public Label hurt = null!;
        public Label kill = null!;
        public Label gold = null!;
    }

    private const float Outside = -500;
    private const float Unseen = 0.0001f;
    private const float WinnerSize = 3;

    public Label lbPlayerName = null!;
    public Label lbDamage = null!;
    public Label lbHurt = null!;
    public Label lbKill = null!;
    public Label lbMoney = null!;
    public HeroBigHandler HeroIcon = null!;

    /// <summary>One badge a grade.</summary>
    public Sprite[] spPlayerRank = [];
    public QQVip? gpQQVip;
    public SceneObject btnFunction = null!;
    public WeaponSmallHandler[] equipHandler = [];
    public Grid? equipGrid;
    public SceneObject? fx;
    public PYXUIPlaysound se = null!;
    public AnimationReference animRef = new();

    private Entrance? entrance;
    private int _playerID;

    public int GetPlayerID() => _playerID;

    public void SetRank(int rank) => HeroIcon.SetRank(rank);

    public void SetInfo(BattlePlayer player)
    {
        _playerID = (int)player.playerID;
        lbPlayerName.Text = player.playerName;
        Write(lbHurt, player, RecordType.HurtPoint);
        Write(lbDamage, player, RecordType.AttackPoint);
        Write(lbKill, player, RecordType.KillMinion);
        Write(lbMoney, player, RecordType.TotalMoney);
        gpQQVip?.SetInfo(player.isYearVip, player.isSuperVip, player.blueVip);
        var grade = PlayerRank.GetGrade(player.rankScore);
        var showsGrade = FunctionStateManager.Instance.CheckFunctionState(FunctionStateManager.FUNCTION_TYPE_PLAYERINFO);
        for (var i = 0; i < spPlayerRank.Length; i++)
            spPlayerRank[i].Object.Active = showsGrade && i == grade;
        foreach (var cell in equipHandler)
            cell.SetActive(false);
        ShowHero(player, grade);
    }

    public IEnumerator coPlayAnimation(bool win, float delay, SceneObject Obj)
    {
        var parts = GoHome();
        foreach (var part in (ReadOnlySpan<SceneObject>)[animRef.pname, animRef.line0, animRef.line1, animRef.herob, animRef.spdatabar.Object])
            part.LocalPosition = part.LocalPosition with { X = Outside };
        if (win)
            animRef.spritehero.Object.LocalScale = new Vector3(WinnerSize);
        foreach (var widget in (ReadOnlySpan<Widget>)[animRef.spdatabar, animRef.spritehero, animRef.kill, animRef.gold, animRef.lbpname])
            widget.Alpha = Unseen;
        foreach (var weapon in animRef.weapons)
            weapon.LocalScale = Vector3.Zero;
        if (delay > 0)
            yield return new PyxWaitForSeconds(delay);

        Obj.Active = true;
        if (win && fx is not null)
        {
            fx.Active = true;
            se.Play();
        }
        parts.SlideIn(animRef.pname, 0.2f, 0);
        parts.SlideIn(animRef.line0, 0.2f, 0.1f);
        parts.SlideIn(animRef.line1, 0.2f, 0.1f);
        parts.SlideIn(animRef.herob, 0.4f, 0.2f);
        TweenAlpha(animRef.spritehero, 1, 0.5f, 0.1f);
        parts.SlideIn(animRef.spdatabar.Object, 0.4f, 0.3f);
        TweenAlpha(animRef.spdatabar, 1, 0.5f, 0.15f);
        if (win)
            parts.Grow(animRef.spritehero.Object, 0.4f, 0.2f, Ease.OutQuint);
        for (var i = 0; i < animRef.weapons.Length; i++)
        {
            if (animRef.weapons[i].ActiveInHierarchy)
                parts.Grow(animRef.weapons[i], 0.15f, 0.5f + 0.05f * i, Ease.OutBack);
        }
        TweenAlpha(animRef.lbpname, 1, 0.2f, 0.1f);
        Label[] numbers = [animRef.dmg, animRef.hurt, animRef.kill, animRef.gold];
        for (var i = 0; i < numbers.Length; i++)
            NumberLabelAnimation(win, numbers[i], parts.ScaleOf(numbers[i].Object), 0.25f * (i + 1));
        yield return new PyxWaitForSeconds(1.5f);
        yield return null;
    }

    public void NumberLabelAnimation(bool win, Label label, Vector3 originScale, float delay)
    {
        TweenAlpha(label, 1, 0.2f, delay);
        TweenNumber(label, 0.5f, delay);
        if (!win)
            return;
        label.Object.ScaleTo(originScale * 2, 0.5f).SetEase(Ease.OutCirc).SetDelay(delay)
            .OnComplete(() => label.Object.ScaleTo(originScale, 0.5f).SetEase(Ease.InOutSine));
    }

    public void TweenAlpha(Widget widget, float value, float duration, float delay) =>
        Entrance.Fade(widget, value, duration, delay);

    /// <summary>Counts from nothing to the number that the label shows.</summary>
    public void TweenNumber(Label label, float duration, float delay)
    {
        if (!int.TryParse(label.Text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number))
            return;
        label.Text = "0";
        var shown = 0f;
        Object.Host!.Tweens.Value(label, () => shown, v =>
        {
            shown = v;
            label.Text = ((int)v).ToString(CultureInfo.InvariantCulture);
        }, number, duration).SetDelay(delay);
    }

    protected override void OnStart()
    {
        foreach (var cell in equipHandler)
            cell.InitPressEvent();
    }

    private static void Write(Label label, BattlePlayer player, RecordType type) =>
        label.Text = player.Record.GetRecordData(type).ToString(CultureInfo.InvariantCulture);

    private void ShowHero(BattlePlayer player, int grade)
    {
        var unit = SceneBattle.Instance.chessFactory.CharList.Find(unit => unit.isHero() && unit.BroughtBy == player);
        if (unit is not null)
        {
            HeroIcon.SetHero(unit.heroID, unit.skinIndex);
            HeroIcon.SetRank(grade);
            for (var slot = 0; slot < Math.Min(equipHandler.Length, unit.equipWeapon.Length); slot++)
            {
                if (unit.equipWeapon[slot] <= 0 || ManagerWeapon.Instance.GetItem(unit.equipWeapon[slot]) is null)
                    continue;
                equipHandler[slot].SetInfo(unit.equipWeapon[slot], true);
                equipHandler[slot].SetActive(true);
            }
            equipGrid?.Reposition();
            if (unit.AITitle is { Length: > 0 } title)
                lbPlayerName.Text = title;
        }
        else if (ManagerMatch.Instance.PlayerList.Find(other => other.PlayerID == player.playerID) is { } known)
        {
            HeroIcon.SetHero(known.HeroID[0], known.SkinIndex[0]);
            HeroIcon.SetRank(PlayerRank.GetGrade(known.Rank));
        }
        else
        {
            Object.Active = false;
        }
    }

    private Entrance GoHome()
    {
        entrance ??= new Entrance(
            [
                animRef.pname, animRef.line0, animRef.line1, animRef.herob, animRef.spritehero.Object, animRef.spdatabar.Object,
                animRef.dmg.Object, animRef.hurt.Object, animRef.kill.Object, animRef.gold.Object,
            ],
            [animRef.spdatabar, animRef.spritehero, animRef.lbpname, animRef.dmg, animRef.hurt, animRef.kill, animRef.gold],
            animRef.weapons);
        entrance.GoHome();
        return entrance;
    }
}
