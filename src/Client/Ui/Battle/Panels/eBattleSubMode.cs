namespace Runemarch.Client.Ui.Battle;

/// <summary>The pages of the result, in their order.</summary>
public enum eBattleSubMode
{
    None = 0,
    Result = 1,
    Rank = 2,
    UnlockFunc = 4,
    Gameset = 6,
}
