using Runemarch.Client.Data;
using Runemarch.Engine;

namespace Runemarch.Client.State;

/// <summary>The quests, events and sales that the server runs for this player, in the order of their arrival.</summary>
public sealed class ManagerActivity : ManagerBase<ManagerActivity>
{
    public const int ACTIVITY_DEFINE_TUTORIAL_ONE = 51;
    public const int ACTIVITY_DEFINE_TUTORIAL_TWO = 52;
    public const int ACTIVITY_DEFINE_TUTORIAL_THREE = 53;
    public const int ACTIVITY_DEFINE_TUTORIAL_COMPLETE = 54;
    public const int ACTIVITY_DEFINE_COMPLETE_FIRST_BATTLE = 85;
    public const int ACTIVITY_PVP_REWARD_GOLD_DOUBLE = 201;
    public const int ACTIVITY_DEFINE_ADV_STAGE_CLEAR = 1265;

    private readonly List<SingleActivity> _activitiyList = [];

    public override void OnGameDataLoad()
    {
    }

    public override void OnPlayerLogin() => _activitiyList.Clear();

    public override void OnPlayerLogout() => _activitiyList.Clear();

    public void AddItem(SingleActivity item) => _activitiyList.Add(item);

    public void RemoveItem(int ID) => _activitiyList.RemoveAll(item => item.ID == ID);

    public SingleActivity? GetItem(int id) => _activitiyList.Find(item => item.ID == id);

    public List<SingleActivity> GetList() => _activitiyList;

    public List<SingleActivity> GetListPostType(int type) => _activitiyList.FindAll(item => item.Post == type && item.InActivityTime);

    public List<SingleActivity> GetImpactListPostType(int type, bool isImpact) =>
        _activitiyList.FindAll(item => item.Post == type && item.InActivityTime && item.Impact == isImpact);

    /// <summary>Type 0 counts everything, in time or not.</summary>
    public int GetCount(int type, bool isImpact) => type == 0 ? _activitiyList.Count : GetImpactListPostType(type, isImpact).Count;

    public int GetTypeAllCount(int type) => GetListPostType(type).Count;

    /// <summary>A quest is done, or an event is in force.</summary>
    public bool IsActivityImpact(int id) => GetItem(id) is { Impact: true };

    /// <summary>The first activity with that outcome, such as the sale of an offer.</summary>
    public SingleActivity? GetActivityImpactID(int thentype, int id) => _activitiyList.Find(item =>
        (item.ThenType, item.ThenID) == (thentype, id)
        || (item.Then2Type, item.Then2ID) == (thentype, id)
        || (item.Then3Type, item.Then3ID) == (thentype, id));

    /// <summary>What the home page suggests: the first lesson to a newcomer, else one of the most promoted open quests.</summary>
    public SingleActivity? GetGuideAct()
    {
        if (!FunctionStateManager.Instance.CheckFunctionTutorial(FunctionStateManager.FUNCTION_GUIDE_NEW_PLAYER))
            return GetItem(ACTIVITY_DEFINE_TUTORIAL_ONE);
        var promoted = _activitiyList.FindAll(static item => item is { InActivityTime: true, Impact: false, Adv: not 0 });
        var first = promoted.MinBy(static item => item.Adv);
        return GetRandomAct(promoted.FindAll(item => item.Adv == first!.Adv));
    }

    public static SingleActivity? GetRandomAct(List<SingleActivity> activities) =>
        activities.Count == 0 ? null : activities[World.Current.Chance.Range(0, activities.Count)];
}
