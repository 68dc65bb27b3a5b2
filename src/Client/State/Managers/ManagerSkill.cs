/*
 * Collects the skills that have data at game load and finds them again by id with a search by
 * halves.
 */
using Runemarch.Client.Data;
using Runemarch.Engine;

namespace Runemarch.Client.State;

/// <summary>The summoner skills, and which of them the player has.</summary>
public sealed class ManagerSkill : ManagerBase<ManagerSkill>
{
    public const int MAX_PLAYER_SKILL_ID = 50;

    private readonly List<SingleSkill> _itemList = [];

    public override void OnGameDataLoad()
    {
        _itemList.Clear();
        // Counting upwards keeps the list sorted for that search. An id without data leaves no gap
        // in the list, so a skill's position may differ from its id.
        for (var id = 1; id <= MAX_PLAYER_SKILL_ID; id++)
        {
            if (GameData.Instance.GetSkillData(id) is { } row)
                _itemList.Add(new SingleSkill(row));
        }
    }

    public override void OnPlayerLogin() => _itemList.ForEach(static skill => skill.Clear());

    public override void OnPlayerLogout() => _itemList.Clear();

    public List<SingleSkill> GetItems() => _itemList;

    public SingleSkill? GetItem(int id)
    {
        var skill = RecordList.Find(_itemList, id, static skill => skill.ID);
        // Id 0 is never loaded and counts as no skill, without a warning.
        if (skill is null && id != 0)
            Log.Warn("SingleSkill GetItem null : {0}", id);
        return skill;
    }
}
