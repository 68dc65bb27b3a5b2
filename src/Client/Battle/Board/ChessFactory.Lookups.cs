/*
 * Answers questions about what is on the board by walking _baseList or _charList from the front on
 * each call. Lookups of several return a fresh list in registry order, empty when nothing fits, so
 * changing it leaves the registry alone; lookups of one stop at the first match or return null.
 * Some of them leave out dead units and others don't, so check which before relying on a result.
 */
namespace Runemarch.Client.Battle.Board;

public sealed partial class ChessFactory
{
    /// <summary>
    /// Tests the whole square of a thing: one of volume 2 at (3, 4) is also found from (4, 5). Dead
    /// units aren't filtered out here.
    /// </summary>
    public List<BaseObject> GetObjectsByPos(MapVector pos)
    {
        var found = new List<BaseObject>();
        foreach (var thing in _baseList)
        {
            if (thing.IsOnPosition(pos))
                found.Add(thing);
        }
        return found;
    }

    /// <summary>The living units on a cell.</summary>
    public List<CharObject> GetCharObjsByPos(MapVector pos)
    {
        var found = new List<CharObject>();
        foreach (var unit in _charList)
        {
            if (unit.IsOnPosition(pos) && !unit.isDead)
                found.Add(unit);
        }
        return found;
    }

    /// <summary>The living units on a cell that stand in the way.</summary>
    public List<CharObject> GetColliderChar(MapVector pos)
    {
        var found = new List<CharObject>();
        foreach (var unit in _charList)
        {
            if (unit.IsOnPosition(pos) && !unit.isDead && !unit.IsStatusNoCollision())
                found.Add(unit);
        }
        return found;
    }

    /// <summary>
    /// Stopping at the first match is enough because ids are unique within a battle.
    /// </summary>
    public BaseObject? GetObjectByID(int targetID)
    {
        foreach (var thing in _baseList)
        {
            if (thing.objID == targetID)
                return thing;
        }
        return null;
    }

    /// <summary>The team's units, dead ones included.</summary>
    public List<CharObject> GetObjectByTeam(int teamID)
    {
        var found = new List<CharObject>();
        foreach (var unit in _charList)
        {
            if (unit.IsInTeam(teamID))
                found.Add(unit);
        }
        return found;
    }

    /// <summary>
    /// Dead heroes are included, since isDead isn't tested.
    /// </summary>
    public List<CharObject> GetHeroByPID(uint playerID)
    {
        var found = new List<CharObject>();
        foreach (var unit in _charList)
        {
            if (unit.isHero() && unit.ownPlayerID == playerID)
                found.Add(unit);
        }
        return found;
    }

    /// <summary>The living units that the stage's script has given this tag.</summary>
    public List<CharObject> GetObjectsByTag(int tag)
    {
        var found = new List<CharObject>();
        foreach (var unit in _charList)
        {
            if (unit.chessTag == tag && !unit.isDead)
                found.Add(unit);
        }
        return found;
    }

    /// <summary>The player's first living unit of these kinds that the computer doesn't steer.</summary>
    public CharObject? FindNextPlayer(uint playerID, int type) => FindSteered(playerID, type, true);

    /// <summary>The same of anybody else.</summary>
    public CharObject? FindNextEnemy(uint playerID, int type) => FindSteered(playerID, type, false);

    /// <summary>
    /// The owner test must equal isOwn: true keeps the units of playerID, false those of all other
    /// owners, teammates included, because teams aren't compared. With several candidates, list
    /// order decides.
    /// </summary>
    private CharObject? FindSteered(uint playerID, int type, bool isOwn)
    {
        foreach (var unit in _charList)
        {
            if (!unit.isAIControl && unit.isCharType(type) && (unit.ownPlayerID == playerID) == isOwn && !unit.isDead)
                return unit;
        }
        return null;
    }
}
