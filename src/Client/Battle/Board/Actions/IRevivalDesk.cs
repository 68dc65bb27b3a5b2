using System.Collections;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Board;

/// <summary>What a paid revival needs of the shops and the player's purse.</summary>
public interface IRevivalDesk
{
    /// <summary>The player's currency, bought and free together.</summary>
    int TotalPoint { get; }

    /// <summary>Opens the shop over the battle. Its result is true when the player didn't cancel it.</summary>
    IEnumerator ShowBattleShop();

    /// <summary>Asks the server for a unit's revival, counted from 1.</summary>
    FlashAsyncRequest PayReborn(int stageID, int forMonsterID, int rebornTime);
}

public static class RevivalDesk
{
    private static readonly WorldValue<IRevivalDesk?> instance = new();

    /// <summary>Without one nothing can be paid, and nobody is asked.</summary>
    public static IRevivalDesk? Instance
    {
        get => instance.Value;
        set => instance.Value = value;
    }
}
