/*
 * Keeps one counter that login and logout both set to zero; CanDeleteQuest only compares it with
 * the limit and does not count the deletion.
 */
namespace Runemarch.Client.State;

/// <summary>Counts the quests that were given up today.</summary>
public sealed class ManagerQuest : ManagerBase<ManagerQuest>
{
    public const int MAX_DELETE_NUM = 1;

    public int TodayDeleteCount { get; set; }

    public override void OnGameDataLoad()
    {
    }

    public override void OnPlayerLogin() => TodayDeleteCount = 0;

    public override void OnPlayerLogout() => TodayDeleteCount = 0;

    public bool CanDeleteQuest() => TodayDeleteCount < MAX_DELETE_NUM;
}
