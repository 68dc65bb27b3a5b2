using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Framework;

namespace Runemarch.Client.Battle.Board;

public sealed partial class ChessFactory
{
    /// <summary>Runs once a frame while the battle is on, before its clock moves.</summary>
    public void Update()
    {
        if (_preloadList.Count > 0)
            SpawnPreloaded();
        if (_destroyList.Count > 0 && _destroyTime < BattleGlobal.Instance.CurSubTurnNumber)
            ClearDestroyList();

        var known = _destroyList.Count;
        UpdateObjects();
        if (_destroyList.Count > known)
            Retire(known);
        else if (!_needReloadGrid)
            return;

        _needReloadGrid = false;
        foreach (var unit in _charList)
            unit.MarkRangesDirty();
    }

    // Heroes appear one after another: the player's own, then their side's, then the others.
    private void SpawnPreloaded()
    {
        var heroes = new List<CharObject>();
        for (var i = 0; i < _preloadList.Count; i++)
        {
            var unit = _preloadList[i];
            var isHero = unit.isHero();
            unit.SpawnChar(true, !isHero);
            if (isHero)
                heroes.Add(unit);
        }
        _preloadList.Clear();

        PyxCoroutine? lane = null;
        for (var group = 0; group <= LastEntranceGroup; group++)
        {
            foreach (var hero in heroes)
            {
                if (GetEntranceGroup(hero) == group)
                    lane = QueueEntrance(hero, lane);
            }
        }
    }

    private const int LastEntranceGroup = 2;

    private static int GetEntranceGroup(CharObject hero) =>
        hero.isMyPlayerControl ? 0 : hero.IsInTeam(BattleGlobal.Instance.MyPlayerTeamID) ? 1 : LastEntranceGroup;

    private static PyxCoroutine QueueEntrance(CharObject hero, PyxCoroutine? lane)
    {
        var entrance = new SpawnAction(hero);
        if (lane is null)
        {
            hero.AddExclusiveAction(entrance);
            return entrance.executor!;
        }
        entrance.executor = lane;
        return lane.AddOrderedTask(entrance.Start());
    }

    // By index: what an update creates joins the list and is updated in the same frame.
    private void UpdateObjects()
    {
        var objects = _baseList;
        for (var i = 0; i < objects.Count; i++)
        {
            objects[i].Update();
            if (objects[i].IsRemoved())
                _destroyList.Add(objects[i]);
        }
    }

    private void Retire(int known)
    {
        // Destroying may let further objects leave; they follow in the next frame.
        var last = _destroyList.Count;
        for (var i = known; i < last; i++)
        {
            _baseList.Remove(_destroyList[i]);
            _destroyList[i].Destroy();
        }
        if (known == 0)
            _destroyTime = BattleGlobal.Instance.CurSubTurnNumber;
    }
}
