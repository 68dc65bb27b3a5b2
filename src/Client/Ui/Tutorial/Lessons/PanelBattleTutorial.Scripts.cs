using System.Numerics;
using Runemarch.Client.Framework;
using Runemarch.Client.Ui.Battle;
using Runemarch.Engine;
using static Runemarch.Client.Battle.Flow.SceneBattle;
using static Runemarch.Client.Battle.Flow.SceneBattle.eTutorial;

namespace Runemarch.Client.Ui.Tutorial;

// The three lessons, a row a step: what is shown when the battle raises it, and what follows when the player has acted.
public sealed partial class PanelBattleTutorial
{
    // Sizes of the ring.
    private const float OneCell = 1.7f;
    private const float Around = 4;

    private const int NoLine = -1;

    private static PanelBattleStore Store => PanelManager.Instance.GetPanel<PanelBattleStore>("Panel_battle_store")!;

    /// <summary>Walking, striking, ending a turn, the spring.</summary>
    private Step? MessageType001(eTutorial step) => step switch
    {
        T1QuestInfo => Opening([14, 15], 4.1f, () => Voice(1)).With(() => showFocus(Cell(2, 4), OneCell, 2)).With(Later(0.4f, Says(0))),
        T1WalkInfo => Tell(1, tapAfter: 1.5f).With(Says(2) + (() => showFocus(Cell(3, 0), 2))).Then(outFocus),
        T1WalkArea => OnBoard(3, Around, from: (3, 0), clearedAfter: 0.8f).With(Note(0) + Says(3) + (() => Show(ShowDot))).After(1),
        T1NormalAtk01 => OnBoard(4, OneCell, clearedAfter: 0.8f, next: T1EndTurn).With(Says(4)),
        T1EndTurn => EndTurn(5).With(MissionClear + Says(5)).Then(outFocus + Cleared()),
        T1HealLand01 => OnBoard(6, Around, from: (2, 2), clearedAfter: 1).With(Note(1) + Says(6) + (() => Show(HealLandGrid))).After(1).Then(() => Hide(HealLandGrid)),
        T1HealLand02 => EndTurn(7, isRed: true).With(Says(7)).Then((() => showFocus(Cell(2, 0), OneCell)) + Later(2.5f, MissionClear + Says(8) + Cleared())),
        T1Fin => Closing(8).Blocked(1),
        T1Win => Win(Says(9)),
        _ => null,
    };

    /// <summary>Minions, a skill, money, the store, the cordial.</summary>
    private Step? MessageType002(eTutorial step) => step switch
    {
        T2QuestInfo => Opening([16, 17, 18], 3.1f, () => Show(BlackBack)).With(Later(2.5f, Says(2))),
        T2Minion => Tell(1, tapAfter: 1).With(Says(3) + Later(2, Says(4, NoLine)) + (() => Focus(Cell(2, 1), new Vector3(4.4f, 1.9f, 1), RingAway, 0))).Then(outFocus),
        T2WalkArea01 => OnBoard(2, Around, from: (3, 6)).With(Says(5, 4)).After(1),
        T2NormalAtk00 => OnBoard(3, OneCell, next: T2EndTurn01),
        T2EndTurn01 => EndTurn(4, isRed: true).With(Says(6, 5)).Then(outFocus + Cleared()),
        T2UseSkill010101 => Skill(1, 5).With(Note(0) + (() => Voice(3, level: 4))),
        T2UseSkill010102 => OnBoard(6, Around, from: (3, 4)).With(Says(7, 6)),
        T2NormalAtk01 => OnBoard(null, OneCell, clearedAfter: 0.8f).With(Says(8, 7)),
        T2KillGet => Tell(7).With(Says(9, 8) + (() => showFocus(PlaceOf(Hud.lbMoney.Object) - new Vector3(10, 0, 0), 2))).Blocked(1),
        T2Potion01 => Tell(8).With(MissionClear + Says(10, 9) + (() => showFocus(Cell(3, 4), OneCell))).Blocked(0.5f),
        T2Potion02 => Tell(9).With(Says(11, 10) + (() => showFocus(Cell(0, 4), OneCell))),
        T2WalkArea03 => Tell(10, pointerAfter: 1).With(Says(12, 11) + (() => showFocus(Between(Cell(3, 4), Cell(0, 4)), 5))),
        T2Buy01 => Press(11, () => Hud.btnBuyWeapon, 1.5f, coStore).With(Note(1) + Says(13, 12) + (() => isBuyMode = true)).Then(outFocus + Cleared()),
        T2Buy02 => new Step(ShowHowToBuy, Close(12) + outFocus + Cleared()),
        T2Buy03 => Press(13, () => Store.btnBack, 1.5f, coGroup).With(MissionClear + Says(16, 14)).Then(outFocus + Cleared()),
        T2WalkArea04 => OnBoard(14, 5, from: (3, 4), clearedAfter: 1.5f).With(Note(2) + Says(17, 15) + (() => Hide(allBlock))).After(1),
        T2Fin => Closing(15).With(MissionClear + Says(18, 16)),
        T2Win => Win(),
        _ => null,
    };

    /// <summary>Towers, the summoner's skills, all three of the hero's, cooling down and mana.</summary>
    private Step? MessageType003(eTutorial step) => step switch
    {
        T3QuestInfo => Opening([19, 20, 21], 2.5f, () => Show(BlackBack)).With(Later(0.4f, Says(0))),
        T3TowerAtk => Tell(1).With(Note(0) + Says(1) + (() => showFocus(Between(Cell(4, 0), Cell(3, 2)), 4.8f))).Then(outFocus),
        T3UseSummonSkill0101 => Skill(4, 2, next: T3UseSummonSkill0102).Blocked(1).With(Says(2)),
        T3UseSummonSkill0102 => Aim(2, 4.6f, from: (3, 2)).With(Says(3) + Block(Move)).Then(Later(0.8f, MissionClear)),
        T3NormalAtk => OnBoard(3, OneCell, clearedAfter: 0.8f).After(1),
        T3UseSkill0101 => Skill(1, 4).With(Note(1) + Says(4)),
        T3UseSkill0102 => OnBoard(5, Around, from: (1, 4), clearedAfter: 0.8f),
        T3UseSkill0103 => Tell(6).With(() => showFocus(PlaceOf(SkillButton(1)), 1.5f)),
        T3UseSkill0104 => Tell(7).With(Says(5) + (() => Focus(PlaceOf(Hud.playerManaIcon[5].Object), new Vector3(4.6f, 0.9f, 1), RingAway, 0))),
        T3UseSkill0201 => Skill(2, 8, next: T3UseSkill0202).With(MissionClear + Says(6)).Blocked(0.5f),
        T3UseSkill0202 => Aim(8, 1.85f, clearedAfter: 1),
        T3UseSkill0301 => Skill(3, 9).With(Note(2) + Says(7)),
        T3UseSkill0302 => OnBoard(10, OneCell, clearedAfter: 0.8f),
        T3UseSummonSkill0201 => Skill(5, 11, next: T3UseSummonSkill0202).With(MissionClear + Says(8)).Blocked(1),
        T3UseSummonSkill0202 => Aim(11, Around, from: (1, 4)),
        T3Fin => Closing(12).Blocked(2).With(Says(9)),
        T3Win => Win(),
        _ => null,
    };

    /// <summary>The first message, after which the tasks are listed.</summary>
    private Step Opening(int[] tasks, float blockedFor, Action then) => new(
        (() => Hide(quitBlock, allcollider)) + Block(blockedFor) + Later(blockedFor, then) + (() => showMessage(0)),
        Close(0) + outFocus + (() => Hide(allcollider, BlackBack)) + (() => MissionSet(tasks)) + Cleared());

    /// <summary>A message that a tap ends. One that comes too early plans no walk beneath it.</summary>
    private Step Tell(int message, float tapAfter = 0, float pointerAfter = 0) => new(
        (() => showMessage(message)) + Block(tapAfter) + Later(tapAfter, () => Show(allcollider)) + (() => Pointer(Math.Max(pointerAfter, tapAfter - 0.5f))),
        Close(message) + (() => Hide(allcollider)) + Cleared());

    private Step Closing(int message) => Tell(message).With(MissionHide + (Action)outFocus + (() => Show(BlackBack))).Then(() => Hide(BlackBack));

    private Step Win(Action? then = null) => new((Action)HideDotFinger + outFocus + Block(0.5f) + Later(0.5f, then + (Action)onTutStageWin));

    /// <summary>The finger on the taught cell.</summary>
    /// <param name="from">A cell that the ring shall show too.</param>
    /// <param name="next">A step that the battle doesn't come to by itself.</param>
    private Step OnBoard(int? message, float ring, (int X, int Y)? from = null, float clearedAfter = 0, eTutorial next = None) =>
        Aim(message, ring, from, clearedAfter, next).With(message is { } number ? () => showMessage(number) : null);

    /// <summary>The same under a message that is up already.</summary>
    private Step Aim(int? message, float ring, (int X, int Y)? from = null, float clearedAfter = 0, eTutorial next = None) => new(
        () => showFocusWithFinger(from is var (x, y) ? Between(Cell(x, y), Taught) : Taught, ring, Taught),
        (message is { } number ? Close(number) : static () => tutorialMessageOn = false) + outFocus + Later(clearedAfter, Cleared(next)));

    /// <summary>The finger on a control, which is uncovered for this step alone.</summary>
    private Step Press(int message, Func<SceneObject> control, float ring, SceneObject cover, bool closes = true) => new(
        (() => Hide(cover)) + (Action)(() => showFocusWithFinger(PlaceOf(control()), ring)) + (() => showMessage(message)),
        (() => Show(cover)) + (closes ? Close(message) : () => Hide(FingerTeacher)));

    private Step EndTurn(int message, bool isRed = false) =>
        Press(message, static () => Hud.UIBtnTurn, 1.96f, coTurn)
            .With(() => (isEndturnClear, isEndturnRed, EndTurnTeacher.Active) = (true, isRed, true))
            .With(() => EndTurnTeacher.LocalPosition = PlaceOf(Hud.UIBtnTurn))
            .Then(() => Hide(EndTurnTeacher));

    /// <param name="next">The step that aims the skill under the same message.</param>
    private Step Skill(int button, int message, eTutorial next = None) =>
        Press(message, () => SkillButton(button), 1.5f, button <= coSKill.Length ? coSKill[button - 1] : coSummon[button - 1 - coSKill.Length], next == None)
            .With(() => skillBtnNum = button)
            .Then((() => skillBtnNum = -1) + Cleared(next) + MarkUIDirty);

    private static SceneObject SkillButton(int number) => Hud.btnHeroSkill.Concat(Hud.btnSummonSkill).ElementAt(number - 1).Object;

    /// <summary>The block lies under the store, and stays until the player is back at the board.</summary>
    private void ShowHowToBuy()
    {
        Show(allBlock);
        Voice(14, 13);
        At(1, () => showMessage(12));
        At(1, () => SlideFinger(0.2f));
        At(2.5f, Says(15, NoLine));
    }

    private void SlideFinger(float delay)
    {
        PutFinger(PlaceOf(Store.rootsWeaponNormalHandler[0]));
        FingerTeacher.MoveLocalTo(PlaceOf(Store.equipHandler[0].Object), Move).SetEase(Ease.Linear).SetDelay(delay);
        At(1.3f, () => SlideFinger(0));
    }

    private Action Close(int message) => HideDotFinger + (Action)(() => closeMessage(message));

    private Action Note(int task) => () => MissionShow(task);

    private Action Says(int chinese, int? english = null) => () => Voice(chinese, english);

    private Action Later(float seconds, Action act) => seconds > 0 ? () => At(seconds, act) : act;

    private Action Block(float seconds) => (() => Show(allBlock)) + Later(seconds, () => Hide(allBlock));

    /// <summary>Lets the battle go on from the step that is up now.</summary>
    private static Action Cleared(eTutorial next = None)
    {
        var step = eMessageStep;
        return () => (eClearStep, eMessageStep) = (step, next == None ? eMessageStep : next);
    }

    private sealed record Step(Action Show, Action? Clear = null)
    {
        public Step With(Action? more) => this with { Show = (Show + more)! };

        public Step Then(Action more) => this with { Clear = Clear + more };

        /// <summary>What has been said so far is shown after a pause.</summary>
        public Step After(float seconds) => this with { Show = Current!.Later(seconds, Show) };

        /// <summary>The same, and nothing can be touched meanwhile.</summary>
        public Step Blocked(float seconds) => this with { Show = Current!.Block(seconds) + Current.Later(seconds, Show) };
    }
}
