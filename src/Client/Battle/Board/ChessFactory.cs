using System.Collections;
using Runemarch.Client.Battle.Ai;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Board;

/// <summary>
/// Everything on the board of one battle. It hands out ids, creates units by the numbers of the design data, and finds
/// them again. All lists keep the order of creation, and every answer comes in that order: battles depend on it.
/// </summary>
public sealed partial class ChessFactory
{
    private readonly List<CharObject> _charList = [];
    private readonly List<CharObject> _preloadList = [];
    private readonly List<BaseObject> _destroyList = [];
    private List<BaseObject> _baseList = [];

    /// <summary>The sub-turn in which the destroy list last got its first object.</summary>
    private int _destroyTime;
    private bool _needReloadGrid;
    private SceneObject? _chessContainer;
    private PyxCoroutine? _afterAll;

    /// <summary>The id given out last.</summary>
    public int nowObjId { get; private set; }

    /// <summary>Steps all timed actions, once every battle frame.</summary>
    public PyxCoroutineExecuter processor { get; } = new();

    /// <summary>Every object, in order of creation.</summary>
    public List<BaseObject> ObjList => _baseList;

    /// <summary>Every unit, dead ones included.</summary>
    public List<CharObject> CharList => _charList;

    /// <summary>
    /// Queues an action that starts when all others have ended, those that it follows included. However long a person takes to answer
    /// in it, what comes of it meets the same battle.
    /// </summary>
    public void AddLastAction(QQObjectAction action)
    {
        var lane = action.executor = _afterAll ??= processor.NewParalleledTask();
        lane.AddOrderedTask(WaitForOthers(lane));
        lane.AddOrderedTask(action.Start());
    }

    public static CharObject? _CreateCharObj(int dataID, ChessFactory factory, int objectID, int monsterID, MapVector pos) =>
        ChessClasses.Chars.Find(dataID)?.Invoke(factory, objectID, monsterID, pos);

    public static SkillAction? _CreateSkillObj(int dataID, CharObject owner) => ChessClasses.Skills.Find(dataID)?.Invoke(owner);

    public static BaseAI? _CreateAiObj(int dataID, CharObject unit, int aiIndex) => ChessClasses.AIs.Find(dataID)?.Invoke(unit, aiIndex);

    /// <summary>A unit off the board and in no list yet. The id is used up even when there is no such unit.</summary>
    public CharObject? CreateCharObj(int dataID, MapVector pos)
    {
        nowObjId++;
        if (GameData.Instance.GetMonsterData(dataID) is not { } row)
            return null;
        var unit = _CreateCharObj(row.logicid, this, nowObjId, dataID, pos);
        if (unit is not null)
            unit.kineticPower = 1;
        return unit;
    }

    /// <summary>A unit of a player, waiting for the battle to start.</summary>
    public CharObject? PreloadPlayerObject(int dataID, MapVector pos, BattlePlayer? owner)
    {
        if (CreateCharObj(dataID, pos) is not { } unit)
            return null;
        unit.SetBattlePlayer(owner);
        if (owner?.isPlayer() == true)
            unit.isAIControl = false;
        Register(unit);
        _preloadList.Add(unit);
        return unit;
    }

    public CharObject? PreloadPlayerObject(int dataID, MapVector pos, uint ownerID) =>
        PreloadPlayerObject(dataID, pos, BattleGlobal.Instance.GetBattlePlayer(ownerID, 0));

    /// <summary>A player's hero in one of its skins.</summary>
    public CharObject? PreloadPlayerObject(int heroID, int skinIndex, MapVector pos, BattlePlayer? owner) =>
        WearSkin(PreloadPlayerObject(GetSkinMonster(heroID, skinIndex), pos, owner), heroID, skinIndex);

    /// <summary>A summoned unit of a player. The computer steers it.</summary>
    public CharObject? CreatePlayerObject(int dataID, MapVector pos, BattlePlayer? owner, CharObject? creater)
    {
        if (CreateCharObj(dataID, pos) is not { } unit)
            return null;
        unit.SetBattlePlayer(owner);
        unit.isAIControl = true;
        SpawnNow(unit, creater);
        return unit;
    }

    /// <summary>A unit of the computer's side. It waits for the battle to start, or enters one that is running.</summary>
    public CharObject? PreloadComObject(int dataID, MapVector pos, int teamID)
    {
        if (CreateComUnit(dataID, pos, teamID) is not { } unit)
            return null;
        Register(unit);
        if (SceneBattle.Instance.isGamePlaying)
            unit.SpawnChar(true, true);
        else
            _preloadList.Add(unit);
        return unit;
    }

    public CharObject? PreloadComObject(int heroID, int skinIndex, MapVector pos, int teamID) =>
        WearSkin(PreloadComObject(GetSkinMonster(heroID, skinIndex), pos, teamID), heroID, skinIndex);

    /// <summary>A unit that enters the battle at once: summons, corpses and the like.</summary>
    public CharObject? CreateComObject(int dataID, MapVector pos, int teamID, CharObject? creater)
    {
        if (CreateComUnit(dataID, pos, teamID) is not { } unit)
            return null;
        SpawnNow(unit, creater);
        return unit;
    }

    /// <summary>Lets one waiting unit enter now.</summary>
    public void SpawnPreload(int id)
    {
        var at = _preloadList.FindIndex(unit => unit.objID == id);
        if (at < 0)
            return;
        _preloadList[at].SpawnChar(true, true);
        _preloadList.RemoveAt(at);
    }

    /// <summary>Takes an object off the lists; called when it is destroyed.</summary>
    public BaseObject? RemoveByID(int targetID)
    {
        var thing = TakeFirst(_baseList, targetID);
        return TakeFirst(_charList, targetID) ?? thing;
    }

    /// <summary>Deletes the models of the objects that have left.</summary>
    public void ClearDestroyList()
    {
        for (var i = _destroyList.Count - 1; i >= 0; i--)
            _destroyList[i].RemoveModel();
        _destroyList.Clear();
    }

    /// <summary>Ends everything on the board at once.</summary>
    public void RemoveAll()
    {
        var all = _baseList;
        _baseList = [];
        _charList.Clear();
        foreach (var thing in all)
            thing.Destroy();
        _destroyList.AddRange(all);
        ClearDestroyList();
    }

    /// <summary>Parent of all models.</summary>
    public SceneObject GetContainer() => _chessContainer ??= new SceneObject("ChessContainer") { Layer = Layers.Game };

    /// <summary>The range displays must be computed anew.</summary>
    public void MarkGridDirty() => _needReloadGrid = true;

    // Two battle frames of rest, as before every other step of a battle: fallen units have left the board by then.
    private IEnumerator WaitForOthers(PyxCoroutine lane)
    {
        const int restFrames = 2;
        for (var rest = 0; rest < restFrames; rest = processor.HasOnly(lane) ? rest + 1 : 0)
            yield return null;
    }

    private static int GetSkinMonster(int heroID, int skinIndex) => SkinDataPacket.Instance.GetHeroSkin(heroID, skinIndex)?.MonsterID ?? 0;

    private static CharObject? WearSkin(CharObject? unit, int heroID, int skinIndex)
    {
        if (unit is null)
            return null;
        (unit.heroID, unit.skinIndex) = (heroID, skinIndex);
        // What the smith offers from the start is rated for this hero: before, nobody knew who it is.
        unit.CalcEquipWeaponScore();
        return unit;
    }

    private static T? TakeFirst<T>(List<T> list, int id) where T : BaseObject
    {
        for (var i = 0; i < list.Count; i++)
        {
            if (list[i].objID != id)
                continue;
            var found = list[i];
            list.RemoveAt(i);
            return found;
        }
        return null;
    }

    private CharObject? CreateComUnit(int dataID, MapVector pos, int teamID)
    {
        var unit = CreateCharObj(dataID, pos);
        if (unit?.IsStatusNoTeam() == false)
            unit.ownTeamID = teamID;
        return unit;
    }

    private void Register(CharObject unit)
    {
        unit.SetAllModel();
        _baseList.Add(unit);
        _charList.Add(unit);
    }

    private void SpawnNow(CharObject unit, CharObject? creater)
    {
        unit.SetAllModel();
        if (creater is not null)
            unit.creater = creater;
        _baseList.Add(unit);
        _charList.Add(unit);
        unit.SpawnChar(false, true);
    }
}
