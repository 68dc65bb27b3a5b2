using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.State;

/// <summary>
/// What was paid for, won or taken as the link broke under the answer. The player has it, but saw no card of it: so what is there when the
/// link is back, and wasn't before, is shown then.
/// </summary>
public static class UnseenGoods
{
    private const string RewardPanel = "Panel_reward";

    /// <summary>The stay in which somebody is waiting for the news already; several requests may have lost their answers.</summary>
    private static readonly WorldValue<int> expecting = new(static () => -1);

    /// <summary>
    /// In a battle nothing is bought, and its result shows what it brought. Whoever is still coming in doesn't know yet what was there before.
    /// </summary>
    public static void Expect()
    {
        var stay = SceneGlobal.Instance.Stay;
        if (expecting.Value == stay || SceneController.Instance.CurScene?.SceneName != "lobby" || !PlayerGlobal.Instance.IsServerModuleTouched(eServerModule.sLogin, 0))
            return;
        expecting.Value = stay;
        SceneGlobal.Instance.CoroutineWorker.AddParalleledTask(coShow(stay, Held(), Time.Frame));
    }

    private static IEnumerator coShow(int stay, Dictionary<(int Type, int Id), int> before, int since)
    {
        // The heroes come last.
        while (stay == SceneGlobal.Instance.Stay && !PlayerGlobal.Instance.IsServerModuleTouched(eServerModule.Hero, since))
            yield return null;
        if (stay != SceneGlobal.Instance.Stay)
            yield break;
        expecting.Value = -1;
        var came = Held().Select(one => (one.Key, Count: one.Value - before.GetValueOrDefault(one.Key))).Where(static one => one.Count > 0).ToList();
        foreach (var ((type, id), count) in came)
            ManagerReward.Instance.KeepPrize(new SingleReward(type, id, count));
        if (came.Count > 0 && SceneController.Instance is { isLoading: false, CurScene.SceneName: "lobby" })
            PanelManager.Instance.SetPanelActive(RewardPanel, true);
    }

    /// <summary>Energy grows by itself.</summary>
    private static Dictionary<(int Type, int Id), int> Held()
    {
        var player = PlayerGlobal.Instance;
        IEnumerable<((int, int), int)> held =
        [
            ((GameDef.REWARD_TYPE_MONEY, 0), player.Money),
            ((GameDef.REWARD_TYPE_GOLD, 0), ManagerPayStore.Instance.nTotalPoint),
            ((GameDef.REWARD_TYPE_CRAFTING, 0), player.Crafting),
            ((GameDef.REWARD_TYPE_UPGRADE_STONE, 0), player.UpgradeStone),
            .. ManagerWeapon.Instance.GetItems().Select(static weapon => ((GameDef.REWARD_TYPE_WEAPON, weapon.ID), weapon.Count)),
            .. ManagerRune.Instance.GetItems().Select(static rune => ((GameDef.REWARD_TYPE_RUNE, rune.ID), rune.Count)),
            .. ManagerHero.Instance.GetItems().Where(static hero => hero.isBought).Select(static hero => ((GameDef.REWARD_TYPE_HERO, hero.ID), 1)),
            .. ManagerHero.Instance.GetAllBoughtSkin().Where(static skin => skin.indexInHero > 0).Select(static skin => ((GameDef.REWARD_TYPE_SKIN, skin.ID), 1)),
            .. ManagerSkill.Instance.GetItems().Where(static skill => skill.State).Select(static skill => ((GameDef.REWARD_TYPE_SKILL, skill.ID), 1)),
        ];
        return held.ToDictionary();
    }
}
