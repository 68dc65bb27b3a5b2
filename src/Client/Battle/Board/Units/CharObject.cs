using Runemarch.Client.Battle.Ai;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Board;

/// <summary>
/// A unit of the battle: hero, minion, tower, trap, and whatever else stands on a cell. Its abilities are never changed
/// one by one: what changes them marks the unit, and its next update puts them together anew.
/// </summary>
public partial class CharObject : BaseObject, IAbilityValues
{
    public const int SKILL_SLOTS = 6;
    public const int EQUIP_SKILLS = 2;
    public const int EQUIP_RUNES = 13;
    public const int EQUIP_WEAPONS = 6;
    public const int STORE_WEAPONS = 12;

    /// <summary>Team of the units that belong to nobody.</summary>
    public const int NEUTRAL_TEAM = 99;

    /// <summary>What the unit could deal to each cell, by column and row, from where it stands.</summary>
    public readonly int[,] AttackTableNoMove = new int[MapVector.MAP_WIDTH, MapVector.MAP_HEIGHT];

    /// <summary>The same after any move that it could make.</summary>
    public readonly int[,] AttackTable = new int[MapVector.MAP_WIDTH, MapVector.MAP_HEIGHT];

    // Abilities, as the last rebuild left them.
    private PtInt32 _maxHp = 0;
    private PtInt32 _maxHpPercent = 0;
    private PtInt32 _trueDamage = 0;
    private PtInt32 _physicalDamage = 0;
    private PtInt32 _physicalDamagePercent = 0;
    private PtInt32 _physicalResist = 0;
    private PtInt32 _physicalResistPercent = 0;
    private PtInt32 _physicalPenetration = 0;
    private PtInt32 _physicalPenetrationPercent = 0;
    private PtInt32 _magicDamage = 0;
    private PtInt32 _magicDamagePercent = 0;
    private PtInt32 _magicResist = 0;
    private PtInt32 _magicResisPercentt = 0;
    private PtInt32 _magicPenetration = 0;
    private PtInt32 _magicPenetrationPercent = 0;
    private PtInt32 _lifeRecover = 0;
    private PtInt32 _lifeSteal = 0;
    private PtInt32 _attackReflect = 0;
    private PtInt32 _criticalStrike = 0;

    /// <summary>Income of a turn before bonuses, and with them.</summary>
    private PtInt32 _turnDollar = 0;
    private PtInt32 _jumpDollar = 0;
    private PtInt32 _moveSpeed = 0;
    private PtInt32 _sightRange = 0;

    /// <summary>Mana of a turn before bonuses, and with them.</summary>
    private PtInt32 _turnMana = 0;
    private PtInt32 _maxMana = 0;

    private PtInt32 _hp = 0;
    private PtInt32 _mana = 0;
    private PtInt32 _money = 0;
    private PtInt32 _attackTime = 0;
    private PtInt32 _moveTime = 0;

    /// <summary>The damage that buffs still absorb, and below it the damage that runes and weapons absorb every turn.</summary>
    private PtInt32 _shield = 0;
    private PtInt32 _passiveShield = 0;

    public BattleStoreItem[] storeWeapon = new BattleStoreItem[STORE_WEAPONS];
    public BattleStoreItem rentWeapon = new();
    public readonly int[] equipSkill = new int[EQUIP_SKILLS];
    public readonly int[] equipRune = new int[EQUIP_RUNES];
    public readonly int[] equipWeapon = new int[EQUIP_WEAPONS];

    /// <summary>Everything bought in this battle, in order.</summary>
    public readonly List<int> BuyWeaponList = [];

    /// <summary>How well each offer suits the hero, the rented one last; lower is better.</summary>
    public readonly float[,] weaponScore = new float[STORE_WEAPONS + 1, 4];

    /// <summary>The states that the unit's buffs put it in, and the flags of its monster row.</summary>
    private PtInt32 _magicStates = 0;
    private PtInt32 _charFlag = 0;

    public int chatId = -1;
    public int chatCD;

    private bool _NeedUpdateAbilityDirty;
    private bool _NeedFullHPDirty;
    private bool _NeedResetAbilityDirty;

    public readonly CharRecord Record = new();

    /// <summary>Target cells of a skill that a computer only tries out: one array a step.</summary>
    public List<MapVector[]> _simulateSkillPosList = [];

    public int lastAction;

    private BattlePlayer? _ownPlayer;
    /// <summary>Only set once a teammate has taken the unit over.</summary>
    private BattlePlayer? _broughtBy;

    /// <summary>The computer steers the unit, even when a player owns it.</summary>
    public bool isAIControl;

    /// <summary>The sync turn in which the computer had its last thought for this unit.</summary>
    public int aiThinkTurn;
    private BaseAI? _aiObj;

    public string name;

    /// <summary>The tag that the stage's script gave the unit; -1 for none.</summary>
    public int chessTag = -1;

    /// <summary>The move that steers the unit now; null when the action that caused it was broken off.</summary>
    public MoveActionBase? curMoveAction
    {
        get => field is { executor.isBroken: true } ? null : field;
        set;
    }

    /// <summary>Direction and length of the unit's last step, for whom it runs into.</summary>
    public MapVector kineticDir;
    public int kineticPower;

    // What is left of this turn.
    private PtInt32 _remainAttackTime = 0;
    private PtInt32 _remainMoveSpeed = 0;
    private PtInt32 _remainPShield = 0;

    private PtBool _isMarkDead = false;
    private PtBool _isMarkReborn = false;
    private PtBool _isMarkSoul = false;

    /// <summary>Oldest first. Ended ones stay until the next rebuild.</summary>
    private readonly List<Buff> _buffs = [];

    private IHPHandler? _hpBar;
    private SceneObject? _uiAnchor;
    private bool _hpUiDirty;
    private EffectObject? _intoFx;

    /// <summary>0 the basic attack, 1 to 3 the hero's skills, 4 and 5 the summoner's.</summary>
    private readonly SkillSlot?[] _skillSlot = new SkillSlot?[SKILL_SLOTS];

    /// <summary>Skills outside the six slots, by skill id.</summary>
    private readonly Dictionary<int, SkillSlot> _skillState = [];

    /// <summary>The hero's skills in each form that the unit has taken, by monster row.</summary>
    private readonly Dictionary<int, SkillSlot?[]> _skillTransSlot = [];

    public CharObject(ChessFactory factory, int objectID, int dataID, MapVector pos)
        : base(factory, objectID, pos)
    {
        hand = new Hand(this);
        _dataID = dataID;
        name = $"obj{dataID:D4}";
        if (root is not null)
            root.Name = name;
        creater = this;
        if (GameData.Instance.GetMonsterData(dataID) is not { } row)
            return;

        name = row.name;
        TakeForm(row);
        if (row.aimode > 0)
        {
            SetAIMode(row.aimode, -1);
            isAIControl = true;
        }
        _attackTime = 1;
        _moveTime = 1;
        if (isHero())
            FillStore(row);
        for (var i = 0; i < Math.Min(EQUIP_SKILLS, row.SSkill.Length); i++)
            equipSkill[i] = row.SSkill[i];
    }

    /// <summary>The unit's kind, one of <see cref="TARGET_TYPE"/>.</summary>
    public int charType { get; set; }

    /// <summary>The unit that summoned this one, or else this one itself.</summary>
    public CharObject creater { get; set; }

    /// <summary>The store was filled with the hero's default weapons.</summary>
    public bool isDefaultEquip { get; set; }

    /// <summary>The rebuild that is running changes the unit's form.</summary>
    public bool isHeroTransform { get; set; }

    /// <summary>0: not applied yet, -1: the unit has none.</summary>
    public int passiveSkillID { get; set; }

    public int maxHp => _maxHp;

    public int trueDamage => _trueDamage;

    public int physicalDamage => _physicalDamage;

    public int physicalResist => _physicalResist;

    public int physicalPenetration => _physicalPenetration;

    /// <summary>As a fraction.</summary>
    public float physicalPenetrationPercent => _physicalPenetrationPercent * 0.01f;

    public int magicDamage => _magicDamage;

    public int magicResist => _magicResist;

    public int magicPenetration => _magicPenetration;

    /// <summary>As a fraction.</summary>
    public float magicPenetrationPercent => _magicPenetrationPercent * 0.01f;

    public int lifeRecover => _lifeRecover;

    public int lifeSteal => _lifeSteal;

    public int attackReflect => _attackReflect;

    public int criticalStrike => _criticalStrike;

    public int jumpDollar => _jumpDollar;

    public int maxMana => _maxMana;

    public int sightRange => _sightRange;

    /// <summary>Move points of a turn.</summary>
    public int moveMax => _moveSpeed;

    /// <summary>Move points that are left.</summary>
    public int moveSpeed => _remainMoveSpeed;

    /// <summary>Hit points that are left.</summary>
    public int hpBase
    {
        get => _hp;
        set
        {
            _hp = value;
            MarkHpDirty();
        }
    }

    public int Mana => _mana;

    public int Money
    {
        get => _money;
        set => _money = value;
    }

    public int shield => unchecked(_shield + _remainPShield);

    /// <summary>No attack is left.</summary>
    public bool isActionAttacked
    {
        get => _remainAttackTime < 1;
        set => _remainAttackTime = value ? 0 : _attackTime;
    }

    /// <summary>No move point is left.</summary>
    public bool isActionMoved
    {
        get => _remainMoveSpeed < 1;
        set => _remainMoveSpeed = value ? 0 : _moveSpeed;
    }

    /// <summary>Dead, or off the board for good.</summary>
    public bool isDead
    {
        get => _isMarkDead || IsRemoved();
        set => _isMarkDead = value;
    }

    /// <summary>Without hit points and still on the board.</summary>
    public bool isSoul
    {
        get => _isMarkSoul;
        set => _isMarkSoul = value;
    }

    public int ownTeamID
    {
        get => _ownPlayer is null ? NEUTRAL_TEAM : _ownPlayer.teamID;
        set => _ownPlayer = value == NEUTRAL_TEAM ? null : BattleGlobal.Instance.GetBattleTeam(value)?.teamAI;
    }

    public uint ownPlayerID => _ownPlayer?.playerID ?? 0;

    public uint ownNpcID => _ownPlayer?.npcID ?? 0;

    /// <summary>The player of this client steers the unit.</summary>
    public bool isMyPlayerControl => !isAIControl && _ownPlayer is not null && _ownPlayer == BattleGlobal.Instance.MyPlayer;

    public BattlePlayer? GetBattlePlayer() => _ownPlayer;

    /// <summary>The player who brought the unit into the battle, even when a teammate leads it by now.</summary>
    public BattlePlayer? BroughtBy => _broughtBy ?? _ownPlayer;

    /// <summary>What the computer that steers the unit calls itself; empty for a person's.</summary>
    public string AITitle => isAIControl ? _aiObj?.Title ?? "" : "";

    public void SetBattlePlayer(BattlePlayer? player) => _ownPlayer = player;

    public bool IsInTeam(int teamID) => ownTeamID == teamID;

    public bool IsInTeam(CharObject unit) => ownTeamID == unit.ownTeamID;

    public void SetCreater(CharObject unit) => creater = unit;

    public void SetAIMode(int mode, int aiIndex) => _aiObj = ChessFactory._CreateAiObj(mode, this, aiIndex);

    /// <summary>Lets the unit leave after so many ends of team turns; a negative number means never.</summary>
    public void SetLifeTurn(int turns) => SetRemoveTime(turns);

    public void ResetKinetic()
    {
        kineticDir = MapVector.zero;
        kineticPower = 0;
    }

    public void MarkHpDirty() => _hpUiDirty = true;

    /// <summary>The slot for a skill outside the six, made when it is first asked for. None for an unknown skill.</summary>
    public SkillSlot? GetSkillState(int skillID)
    {
        if (_skillState.TryGetValue(skillID, out var known))
            return known;
        var slot = new SkillSlot(skillID, this);
        slot.Reload();
        if (slot.skillData is null)
            return null;
        _skillState.Add(skillID, slot);
        return slot;
    }

    /// <summary>Counts for the unit, its player and its team. Tutorials and units without an owner don't count.</summary>
    public void AddRecordData(RecordType type, int value)
    {
        if (!IsCounted)
            return;
        Record.AddRecordData(type, value);
        _ownPlayer!.Record.AddRecordData(type, value);
        _ownPlayer.ownTeam?.Record.AddRecordData(type, value);
    }

    /// <summary>The same for a highest value.</summary>
    public void GreaterRecordData(RecordType type, int value)
    {
        if (!IsCounted)
            return;
        Record.SetMaxRecordData(type, value);
        _ownPlayer!.Record.SetMaxRecordData(type, value);
        _ownPlayer.ownTeam?.Record.SetMaxRecordData(type, value);
    }

    /// <summary>Rates the store's offers for this hero. Offers without a rating have the largest number.</summary>
    public void CalcEquipWeaponScore()
    {
        if (Records.Current.GetHero(heroID) is not { } hero)
            return;
        for (var i = 0; i <= STORE_WEAPONS; i++)
            RateOffer(i, i < STORE_WEAPONS ? storeWeapon[i] : rentWeapon, hero.EquipCase);
    }

    public override string ToString() => $"{chessPosition}: {dataID}";

    private bool IsCounted => _ownPlayer is not null && !BattleGlobal.Instance.IsTutorial;

    // Flags, kind and size belong to the form; the abilities stay those of the unit's own row.
    private void TakeForm(MonsterGameData row)
    {
        _charFlag = row.flag;
        charType = row.chartype;
        volume = Math.Max(1, row.volume);
        weight = row.weight;
    }

    private void FillStore(MonsterGameData row)
    {
        for (var i = 0; i < STORE_WEAPONS; i++)
        {
            var isOffered = i < row.default_equip.Length;
            storeWeapon[i] = new BattleStoreItem { weaponID = isOffered ? row.default_equip[i] : 0 };
            isDefaultEquip |= isOffered;
        }
        CalcEquipWeaponScore();
    }

    private void RateOffer(int index, BattleStoreItem? offer, int equipCase)
    {
        const int normalChoice = 1, defensiveChoice = 2;
        for (var column = 0; column < 4; column++)
            weaponScore[index, column] = float.MaxValue;
        if (offer is null || Records.Current.GetWeapon(offer.weaponID) is not { } weapon)
            return;

        var handicap = weapon.Rarity switch
        {
            GameDef.WEAPON_RARITY_COMMON => 8,
            GameDef.WEAPON_RARITY_RARE => 4,
            _ => 0,
        };
        weaponScore[index, 0] = weapon.CalWeaponScore(equipCase, normalChoice, weapon.IsShoes) + handicap;
        weaponScore[index, 1] = weapon.CalWeaponScore(equipCase, defensiveChoice, weapon.IsShoes) + handicap;
        weaponScore[index, 2] = weapon.GetAbRank(equipCase, normalChoice);
        weaponScore[index, 3] = weapon.GetAbRank(equipCase, defensiveChoice);
    }
}
