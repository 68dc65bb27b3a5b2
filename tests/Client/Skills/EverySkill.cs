using System.Text;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;
using Runemarch.Tests.Client.Board;
using Xunit;

namespace Runemarch.Tests.Client.Skills;

/// <summary>For tests that try each skill that a player can have, on a board of its own.</summary>
public abstract class EverySkill
{
    private const int Pike = 7002, Rooted = 102, Entrance = 11;

    private protected const int Corin = 602, Ansa = 605, Hob = 622, Pikeling = 1113;

    private protected enum Situation
    {
        Free,
        Unhurt,
        Rooted,
        AtHob,
        Walled,
        AtEntrance,
    }

    public static TheoryData<int, int, int> Skills()
    {
        using var set = new FirstSet();
        var all = new TheoryData<int, int, int>();
        foreach (var skin in SkinDataPacket.Instance.DataList.Where(static skin => skin is { HeroID: > 0, IndexInHero: 0 }))
        {
            var skills = GameData.Instance.GetMonsterData(skin.MonsterID)!.Skill;
            for (var spot = 1; spot <= skills.Length && skills[spot - 1] > 0; spot++)
            {
                var weapon = spot > CharObject.HERO_SKILLS ? WeaponDataPacket.Instance.DataList.First(row => row.Hero == skin.HeroID && row.InsteadSpot == spot).id : 0;
                all.Add(skin.MonsterID, skills[spot - 1], weapon);
            }
        }
        foreach (var row in SkillDataPacket.Instance.DataList.Where(static row => row.Diamond != 0))
            all.Add(Corin, row.id, 0);
        return all;
    }

    /// <summary>The hero with the skill: its own, one that a weapon brings, or one that a summoner lends.</summary>
    private protected static CharObject PlaceWith(FirstSet set, int hero, int skill, int weapon, string cell)
    {
        if (GameData.Instance.GetSkillData(skill)!.Diamond != 0)
            FirstSet.Teach(hero, skill);
        var unit = set.Place(hero, cell, 1);
        unit.SetEquipWeapon(weapon, 0);
        unit.ForceUpdateCharAbility();
        return unit;
    }

    /// <summary>A hero among friends and foes, who has learned the skill.</summary>
    private protected sealed class Field : IDisposable
    {
        private readonly FirstSet set;
        private readonly CharObject hero;
        private readonly int index;

        public Field(int monster, int skill, int weapon, Situation situation, int soldierLife = 110)
        {
            set = new FirstSet();
            FirstSet.Change(Pikeling, row => row.Hp = soldierLife);
            if (GameData.Instance.GetSkillData(skill)!.Diamond != 0)
                FirstSet.Teach(monster, skill);
            hero = set.Place(monster, "2,2", 1);
            hero.SetEquipWeapon(weapon != 0 ? weapon : situation == Situation.Unhurt ? 0 : Pike, 0);
            hero.chessTag = Entrance;
            BattleGlobal.Instance.EventManager!.AddTagPosition(Entrance, situation == Situation.AtEntrance ? hero.chessPosition : new MapVector(3, 0), 1);
            var friend = set.Place(Ansa, "1,2", 1);
            var foe = situation == Situation.AtHob ? Hob : Ansa;
            CharObject[] foes = [set.Place(foe, "2,4", 2), set.Place(foe, "1,3", 2), set.Place(foe, "4,2", 2), set.Place(foe, "4,3", 2)];
            set.Place(Pikeling, "3,1", 2);
            if (situation == Situation.Walled)
            {
                foreach (var cell in "2,3 3,3 3,4 3,5 2,5 1,5 1,4".Split(' '))
                    set.Place(Pikeling, cell, 2);
            }
            if (situation != Situation.Unhurt)
            {
                foreach (var unit in FirstSet.Board.CharList)
                    unit.hpBase -= unit.hpBase / 4;
            }
            if (situation == Situation.Rooted)
                hero.AddBuff(Rooted, foes[0]);
            hero.ForceUpdateCharAbility();
            index = hero.GetOwnSkillState(skill)!.indexInChar;
        }

        public SkillSlot Slot => hero.GetOwnSkill(index)!;

        /// <summary>All units that can be aimed at. Of cells those at which the cast finds somebody, or all that are open when it never does.</summary>
        public List<string> FindAims()
        {
            var action = Slot.actionData!;
            var cells = action.GetCastRange(hero.chessPosition, true).ConvertAll(static node => node.position);
            // Whoever can be aimed at must be worth it. A cell may be empty, and a player sees that it is.
            if ((Slot.skillData!.Target & TARGET_TYPE.SPACE) == 0)
                return cells.ConvertAll(static cell => $"{cell.x},{cell.y}");
            var good = cells.FindAll(cell => action.GetCastTarget(hero.chessPosition, cell, false).Count > 0);
            return (good.Count > 0 ? good : cells).ConvertAll(static cell => $"{cell.x},{cell.y}");
        }

        public void Cast(string aim)
        {
            var steps = new List<string> { aim };
            if (SkillDataPacket.Instance.GetNextStepSkill(Slot.skillID) is { } next)
            {
                hero._simulateSkillPosList.Clear();
                hero._simulateSkillPosList.Add([Cells.Parse(aim)]);
                var cell = hero.GetSkillState(next.id)!.actionData!.GetCastRange(hero.chessPosition, true)[0].position;
                steps.Add($"{cell.x},{cell.y}");
            }
            set.Cast(hero, Slot.skillID, [.. steps]);
            hero.ForceUpdateCharAbility();
        }

        /// <summary>The signs on units that no turn takes away.</summary>
        public List<string> FindLasting() => [.. FirstSet.Board.CharList.SelectMany(static unit => unit.GetAllBuff()
            .Where(static buff => buff is { isBuffDie: false, duration: < 1, buffData.Name.Length: > 0 }).Select(buff => $"{unit.objID} {buff.buffID}"))];

        public void PassTurn()
        {
            set.PassTurn();
            hero.SetMana(10);
            hero.ForceUpdateCharAbility();
        }

        /// <summary>All that a cast could change, except its price.</summary>
        public string Describe()
        {
            var text = new StringBuilder();
            foreach (var unit in FirstSet.Board.CharList)
            {
                text.Append($"{unit.objID} {unit.dataID} {unit.chessPosition} {unit.hpBase} {unit.isDead} {string.Join(',', unit.equipWeapon)}");
                foreach (var buff in unit.GetAllBuff().Where(static buff => !buff.isBuffDie))
                    text.Append($" {buff.buffID}x{buff.stack}:{buff.duration}");
                text.AppendLine();
            }
            for (var i = 0; i < CharObject.HERO_SKILLS; i++)
            {
                if (i + 1 != index)
                    text.Append($"{hero.GetHeroSkill(i)?.cooldownTurns} ");
            }
            return text.ToString();
        }

        public void Dispose() => set.Dispose();
    }
}
