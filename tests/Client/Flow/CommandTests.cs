using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Tests.Client.Board;
using Runemarch.Tests.Client.BoardActions;
using Xunit;

namespace Runemarch.Tests.Client.Flow;

/// <summary>Commands as they come back through the relay: two players against one, in a match.</summary>
public sealed class CommandTests : IDisposable
{
    private const uint Me = 7;
    private const uint Partner = 8;
    private const uint Enemy = 9;
    private const int Weapon = 401;

    private readonly TestBattle battle = new();
    private readonly CharObject mine;
    private readonly CharObject partners;
    private readonly CharObject enemys;

    public CommandTests()
    {
        Records.Current = new Armoury(new WeaponGameData { id = Weapon, Price = 10 });
        NetBattleQueue.Battle = new BattleRelay();
        ManagerMatch.Instance.FightType = ManagerMatch.FIGHT_FREE_2V2;
        var skill = battle.Skill(new SkillGameData { UseRange = 6, Team = 2, Target = 46, FireRange = 1, AffectTeam = 2, AffectTarget = 46, NeedMp = 1 });
        var row = battle.Monster(TARGET_TYPE.HERO);
        row.Skill[0] = skill.id;
        row.AttackSkill = battle.Skill(new SkillGameData { UseRange = 2, MiniDistance = 1, Distance = 1, Type = SkillGameData.FLAG_NORMALATTACK }).id;
        mine = battle.PlaceHero(1, 1, row);
        partners = Hero(Partner, 1, 5, row);
        enemys = Hero(Enemy, 2, 3, row);
        foreach (var hero in new[] { mine, partners, enemys })
        {
            hero.AddMoney(100, false);
            hero.ForceUpdateCharAbility();
        }
    }

    public void Dispose() => battle.Dispose();

    public static TheoryData<string, uint, string> Commands => new()
    {
        // What, from whom, and the bytes: "u" is the unit of that player, "w" the weapon, "s" the skill.
        { "move", Me, "u 2 1,2 1,3" },
        { "skill", Me, "u s 1 1 3,1" },
        { "buy", Me, "u w 0 -1" },
        { "throw", Me, "u 0" },
    };

    public static TheoryData<string, uint, string> WrongCommands => new()
    {
        { "move", Me, "u 0" },
        { "move", Me, "u 1 1,3" },
        { "move", Me, "u 1 2,2" },
        { "move", Me, "u 2 1,0 1,-1" },
        { "move", Me, "u 4 1,2 1,3 1,4 1,5" },
        { "move", Me, "u 3 1,2" },
        { "move", Enemy, "m 1 1,2" },
        { "skill", Me, "u s 0" },
        { "skill", Me, "u s 1 0" },
        { "skill", Me, "u s 1 1 6,1" },
        { "skill", Me, "u s 2 1 3,1" },
        { "skill", Partner, "m s 1 1 3,1" },
        { "buy", Me, "u w 13 -1" },
        { "buy", Me, "u w 1 -1" },
        { "buy", Enemy, "u w 1 -1" },
        { "buy", Me, "u w 0 6" },
        { "buy", Partner, "m w 0 -1" },
        { "attack", Me, "u 3,8" },
        { "throw", Me, "u 6" },
        { "throw", Enemy, "m 0" },
    };

    [Theory]
    [MemberData(nameof(Commands))]
    public void A_command_changes_its_unit(string command, uint sender, string body)
    {
        Arm();
        var before = State();
        Send(command, sender, body);
        Assert.NotEqual(before, State());
    }

    [Theory]
    [InlineData("3 1,1 1,2 2,2", true)]
    [InlineData("1 1,1", true)]
    [InlineData("2 0,4 5,7", false)]
    [InlineData("3 1,1 1,2 2,3", false)]
    [InlineData("2 4,4 4,5", false)]
    [InlineData("6 1,1 1,2 1,3 1,4 1,5 1,6", false)]
    public void A_skill_that_is_drawn_like_a_walk_goes_from_cell_to_cell(string path, bool isCast)
    {
        Arm();
        var skill = mine.GetHeroSkill(0)!.skillData!;
        (skill.Type, skill.SkillParam1) = (SkillGameData.FLAG_DISPLACE, 1);
        var before = State();
        Send("skill", Me, "u s 1 " + path);
        Assert.Equal(isCast, before != State());
    }

    /// <summary>First two cells far, and then one cell from where that was.</summary>
    [Theory]
    [InlineData("1 1 3,1", true)]
    [InlineData("1 1 4,1", false)]
    [InlineData("2 1 3,1 1 3,2", true)]
    [InlineData("2 1 3,1 1 1,2", false)]
    public void A_skill_is_aimed_no_farther_than_it_reaches(string aims, bool isCast)
    {
        Arm();
        var skill = mine.GetHeroSkill(0)!.skillData!;
        (skill.UseRange, skill.MiniDistance, skill.Distance) = (2, 1, 2);
        skill.ShiftSkill = [battle.Skill(new SkillGameData { UseRange = 2, MiniDistance = 1, Distance = 1, Type = SkillGameData.FLAG_AFTERMOVE }).id];
        var before = State();
        Send("skill", Me, "u s " + aims);
        Assert.Equal(isCast, before != State());
    }

    [Theory]
    [MemberData(nameof(WrongCommands))]
    public void A_command_that_fits_neither_the_board_nor_its_sender_changes_nothing(string command, uint sender, string body)
    {
        Arm();
        var before = State();
        Send(command, sender, body);
        Assert.Equal(before, State());
        Assert.True(battle.Board.processor.isIdle);
    }

    /// <summary>A changed client would strike from anywhere, and again and again.</summary>
    [Fact]
    public void A_hero_strikes_no_farther_and_no_more_often_than_it_can()
    {
        mine.AddAttackTime(2 - mine.GetAttackTime());
        int[] left = [.. new[] { "u 1,3", "u 3,1", "u 1,2", "u 2,1", "u 1,2" }.Select(body =>
        {
            Send("attack", Me, body);
            battle.RunToEnd();
            return mine.GetAttackTime();
        })];
        Assert.Equal([2, 2, 1, 0, 0], left);
        Assert.Equal(2, (int)mine.GetAttackSkill()!.usedTimes);
    }

    [Fact]
    public void A_loadout_has_its_size_whatever_arrives()
    {
        ManagerMatch.Instance.PlayerHeroSetting.Add(mine.objID);
        Receive(ProtocolFight.FIGHT_PASS_HERO_SET, Me, [.. Word(mine.objID), 3, 11, 0, 12, 0, 13, 0, 1, .. Word(Weapon), .. Word(Weapon), 0, 0, 5, 0, 0, 0, 1, 21, 0]);
        Assert.Equal([11, 12], mine.equipSkill);
        Assert.Equal((12, Weapon, 0, Weapon, 21), (mine.storeWeapon.Length, mine.storeWeapon[0].weaponID, mine.storeWeapon[11].weaponID, mine.rentWeapon.weaponID, mine.equipRune[0]));
        Assert.Empty(ManagerMatch.Instance.PlayerHeroSetting);

        // Once: in the middle of a battle it would heal.
        byte[] nothing = [.. Word(mine.objID), 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0];
        Receive(ProtocolFight.FIGHT_PASS_HERO_SET, Me, nothing);
        Assert.Equal(11, mine.equipSkill[0]);
        ManagerMatch.Instance.PlayerHeroSetting.Add(mine.objID);
        Receive(ProtocolFight.FIGHT_PASS_HERO_SET, Me, nothing);
        Assert.Equal((0, 12, 0, 0), (mine.equipSkill[0], mine.storeWeapon.Length, mine.storeWeapon[0].weaponID, mine.equipRune[0]));
    }

    [Fact]
    public void Whoever_gives_up_leaves_the_heroes_to_a_partner_and_the_last_one_takes_them_along()
    {
        Surrender(Partner, partners);
        Assert.Equal((Me, false, false), (partners.ownPlayerID, partners.isDead, battle.Player.ownTeam!.IsLose()));
        Surrender(Enemy, enemys);
        Assert.Equal((true, false), (enemys.isDead, mine.isDead));
    }

    [Fact]
    public void The_client_of_the_one_who_gives_up_sees_the_same_battle_as_the_others()
    {
        Surrender(Me, mine);
        Assert.Equal(Partner, mine.ownPlayerID);
    }

    [Fact]
    public void Only_the_server_changes_what_is_known_of_a_player()
    {
        byte[] body = [.. BitConverter.GetBytes(Enemy), 1, 1, 1, 0, 0];
        var enemy = battle.Battle.GetBattlePlayer(Enemy, 0)!;
        Receive(ProtocolFight.FIGHT_PASS_PLAYER_STATE, Enemy, body);
        Assert.Equal(2, enemy.syncState);
        Receive(ProtocolFight.FIGHT_PASS_PLAYER_STATE, 0, body);
        Assert.Equal((259, true), (enemy.syncState, enemy.isServerSyncTurn()));
        body[4] = 0;
        Receive(ProtocolFight.FIGHT_PASS_PLAYER_STATE, 0, body);
        Assert.Equal(2, enemy.syncState);
    }

    private CharObject Hero(uint player, int team, int x, MonsterGameData row)
    {
        var owner = new BattlePlayer(player, 0, "", 0);
        battle.Battle.AddPlayer(owner, team, false);
        var hero = battle.Place(row, x, 1, team);
        hero.SetBattlePlayer(owner);
        hero.isAIControl = false;
        return hero;
    }

    /// <summary>A weapon at hand, and one on offer.</summary>
    private void Arm()
    {
        foreach (var hero in new[] { mine, partners, enemys })
        {
            hero.equipWeapon[0] = Weapon;
            hero.storeWeapon[0] = new CharObject.BattleStoreItem { weaponID = Weapon };
        }
    }

    private string State()
    {
        battle.RunToEnd();
        return string.Join('\n', battle.Board.CharList.Select(static unit =>
            $"{unit.objID} at {unit.chessPosition}: {unit.hpBase} {unit.Mana} {unit.Money} {string.Join(',', unit.equipWeapon)}"));
    }

    private void Surrender(uint player, CharObject hero) => Receive(ProtocolFight.FIGHT_PASS_SURRENDER, player, [2, 0, .. Word(hero.objID), 0]);

    private void Send(string command, uint sender, string body)
    {
        var bytes = new List<byte>();
        foreach (var part in body.Split(' ', ','))
        {
            bytes.AddRange(part switch
            {
                "u" => Word((sender == Me ? mine : sender == Partner ? partners : enemys).objID),
                "m" => Word(mine.objID),
                "w" => Word(Weapon),
                "s" => BitConverter.GetBytes(mine.GetOwnSkill(1)!.skillID),
                _ => [(byte)int.Parse(part)],
            });
        }
        Receive(command switch
        {
            "move" => ProtocolFight.FIGHT_PASS_MOVE,
            "skill" => ProtocolFight.FIGHT_PASS_SKILL_POS,
            "buy" => ProtocolFight.FIGHT_PASS_BUY_WEAPON,
            "attack" => ProtocolFight.FIGHT_PASS_ATTACK_NEW,
            _ => ProtocolFight.FIGHT_PASS_THROW_WEAPON,
        }, sender, [.. bytes]);
    }

    private static void Receive(uint type, uint sender, byte[] body) =>
        NetBattleQueue.Instance.OnSvrNetEvent(sender, type, new FlashResponseBase([7, 0, .. body], body.Length + 2));

    private static byte[] Word(int value) => BitConverter.GetBytes((ushort)value);
}
