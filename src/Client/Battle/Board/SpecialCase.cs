using Runemarch.Client.Data;

namespace Runemarch.Client.Battle.Board;

/// <summary>Patterns of the board that computer players look for.</summary>
public static class SpecialCase
{
    private const int OnBoard = 1;
    private const int OwnTeam = 2;
    private const int OtherTeam = 3;

    /// <summary>One of the group's patterns holds around a cell.</summary>
    public static bool CheckSpecialCase(CharObject actor, MapVector position, int GroupID)
    {
        foreach (var row in SpecialCaseDataPacket.Instance.GetSPC(GroupID))
        {
            if (Holds(row, actor, position))
                return true;
        }
        return false;
    }

    /// <summary>The cell is on the board, or a living unit on it is what is wanted; 0 wants anything.</summary>
    public static bool CheckPosition(CharObject actor, MapVector pos, int team, int charType, int flag, int value)
    {
        if (team == OnBoard)
            return pos.isValid;
        foreach (var unit in actor.chessFactory.CharList)
        {
            if (!unit.IsOnPosition(pos) || unit.isDead)
                continue;
            var isRightTeam = team switch
            {
                OwnTeam => unit.IsInTeam(actor),
                OtherTeam => !unit.IsInTeam(actor),
                _ => true,
            };
            if (isRightTeam && (charType == 0 || unit.isCharType(charType)) && (flag == 0 || unit.isFlag(flag)) && (value == 0 || unit.dataID == value))
                return true;
        }
        return false;
    }

    private static bool Holds(SpecialCaseGameData row, CharObject actor, MapVector position)
    {
        for (var i = 0; i < SpecialCaseGameData.MAX_SPC_NUM; i++)
        {
            var offset = new MapVector(row.posx[i], row.posy[i]);
            if (offset != MapVector.zero && !CheckPosition(actor, position + offset, row.team[i], row.chartype[i], row.flag[i], row.value[i]))
                return false;
        }
        return true;
    }
}
