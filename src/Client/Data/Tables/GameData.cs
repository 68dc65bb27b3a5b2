/*
 * Registers the XML file or files of each design table and answers questions about their rows. The
 * factory behind Instance runs OnInit before it hands the object over, so the registrations come
 * before the first lookup. Most lookups pass straight to the table's own Instance, and no rows are
 * kept here. The rest add a rule of their own: clamping a use count, cutting a list short, or
 * drawing computer opponents from a seed so that the same seed gives the same result.
 */
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Data;

/// <summary>The rules and texts of the game: one way in to every design table of the current language.</summary>
public sealed partial class GameData : DesignDataManager
{
    /// <summary>
    /// The object is held in a WorldValue and not in a plain static field; the factory captures
    /// nothing, so all that it builds comes from OnInit.
    /// </summary>
    private static readonly WorldValue<GameData> _instance = new(static () =>
    {
        var data = new GameData();
        data.OnInit();
        return data;
    });

    public static GameData Instance => _instance.Value;

    public override void OnInit()
    {
        base.OnInit();
        // A table may be split over several files, and each part needs its own line with the same
        // packet type: NodeaiDataPacket is registered five times, from nodeai.xml to nodeai_4.xml.
        // A new part that isn't listed here isn't registered.
        RegistDesignData<NodeaiDataPacket>("nodeai.xml");
        RegistDesignData<NodeaiDataPacket>("nodeai_1.xml");
        RegistDesignData<NodeaiDataPacket>("nodeai_2.xml");
        RegistDesignData<NodeaiDataPacket>("nodeai_3.xml");
        RegistDesignData<NodeaiDataPacket>("nodeai_4.xml");
        RegistDesignData<SpecialCaseDataPacket>("specialcase.xml");
        RegistDesignData<StageDataPacket>("stage.xml");
        RegistDesignData<MapEventDataPacket>("mapevent.xml");
        RegistDesignData<MapEventDataPacket>("mapevent_1.xml");
        RegistDesignData<MapEventDataPacket>("mapevent_2.xml");
        RegistDesignData<MapEventDataPacket>("mapevent_3.xml");
        RegistDesignData<MapEventDataPacket>("mapevent_4.xml");
        RegistDesignData<EffectDataPacket>("effect.xml");
        RegistDesignData<AudioDataPacket>("audio.xml");
        RegistDesignData<UiStringDataPacket>("uistring.xml");
        RegistDesignData<StrFilterDataPacket>("strfilter.xml");
        RegistDesignData<RandomNameDataPacket>("randomname.xml");
        RegistDesignData<IconDefineDataPacket>("icondefine.xml");
        RegistDesignData<LevelExpDataPacket>("level.xml");
        RegistDesignData<RunesDataPacket>("runes.xml");
        RegistDesignData<WeaponDataPacket>("weapon.xml");
        RegistDesignData<HeadWeaponDataPacket>("headweapon.xml");
        RegistDesignData<SkillDataPacket>("skill.xml");
        RegistDesignData<SkillDataPacket>("skill_1.xml");
        RegistDesignData<BuffDataPacket>("buff.xml");
        RegistDesignData<HeroDataPacket>("hero.xml");
        RegistDesignData<MonsterDataPacket>("monster.xml");
        RegistDesignData<MonsterDataPacket>("monster_1.xml");
        RegistDesignData<MonsterDataPacket>("monster_2.xml");
        RegistDesignData<PayitemDataPacket>("payitem.xml");
        RegistDesignData<SkinDataPacket>("skin.xml");
        RegistDesignData<RewardTypeDataPacket>("rewardtype.xml");
        RegistDesignData<UseNumDataPacket>("usenum.xml");
        RegistDesignData<AutoRunesDataPacket>("autorune.xml");
        RegistDesignData<AutoWeaponDataPacket>("autoweapon.xml");
        RegistDesignData<ModelDataPacket>("model.xml");
        RegistDesignData<TutorialDataPacket>("tutorial.xml");
        RegistDesignData<TutorialDataPacket>("tutorial_1.xml");
        RegistDesignData<LoadingtipDataPacket>("loadingtip.xml");
        RegistDesignData<FunctionDataPacket>("function.xml");
        RegistDesignData<GashaponDataPacket>("gashapon.xml");
        RegistDesignData<ShopDataPacket>("shop.xml");
        RegistDesignData<ActivityDataPacket>("activity.xml");
        RegistDesignData<ChestDataPacket>("chest.xml");
        RegistDesignData<DropDataPacket>("drop.xml");
        RegistDesignData<MailRewardDataPacket>("mailreward.xml");
        RegistDesignData<NoticeDataPacket>("notice.xml");
        RegistDesignData<DailyBonusDataPacket>("dailybonus.xml");
        RegistDesignData<ChallengeDataPacket>("challenge.xml");
        RegistDesignData<AIStateDataPacket>("aistate.xml");
        RegistDesignData<AIPlayerDataPacket>("aiplayer.xml");
        // Gives UiStringSource its way to the texts. The table's Instance is looked up at each
        // call and not captured here, so the delegate doesn't hold on to one particular table.
        UiStringSource.GetStrings = static group => UiStringDataPacket.Instance.GetStrings((PanelUiDefine)group);
    }

    /// <summary>
    /// Like the getters by id below, this asks the table's Instance anew on each call. The result
    /// is nullable, so callers must be ready for an id without a row.
    /// </summary>
    public ActivityGameData? GetActivityData(int id) => ActivityDataPacket.Instance.GetData(id);

    public AudioGameData? GetAudioData(int id) => AudioDataPacket.Instance.GetData(id);

    public BuffGameData? GetBuffData(int id) => BuffDataPacket.Instance.GetData(id);

    public ChestGameData? GetChestData(int id) => ChestDataPacket.Instance.GetData(id);

    public DropGameData? GetDropData(int id) => DropDataPacket.Instance.GetData(id);

    /// <summary>What neighbours without a game of their own lend for a match: all of a row but its last weapon.</summary>
    public ReadOnlySpan<int> GetNeighboursWeapons()
    {
        const int row = 382;
        // Six items give the first five. Math.Max keeps at least one, so a row with a single item
        // still lends it; without a row the span is empty. The span is a view of the row's own
        // itemid and not a copy.
        return GetDropData(row) is { } lent ? lent.itemid.AsSpan(0, Math.Max(1, lent.GetItemCount() - 1)) : [];
    }

    public EffectGameData? GetEffectData(int id) => EffectDataPacket.Instance.GetData(id);

    public FunctionGameData? GetFunctionData(int id) => FunctionDataPacket.Instance.GetData(id);

    public GashaponGameData? GetGashaponData(int id) => GashaponDataPacket.Instance.GetData(id);

    public HeadWeaponGameData? GetHeadWeaponsData(int id) => HeadWeaponDataPacket.Instance.GetData(id);

    public HeroGameData? GetHeroData(int id) => HeroDataPacket.Instance.GetData(id);

    public MailRewardDataGameData? GetMailRewardData(int id) => MailRewardDataPacket.Instance.GetData(id);

    public ModelGameData? GetModelData(int id) => ModelDataPacket.Instance.GetData(id);

    public MonsterGameData? GetMonsterData(int id) => MonsterDataPacket.Instance.GetData(id);

    public NoticeGameData? GetNoticeData(int id) => NoticeDataPacket.Instance.GetData(id);

    public PayitemGameData? GetPayItemData(int id) => PayitemDataPacket.Instance.GetData(id);

    public RewardTypeGameData? GetRewardTypeData(int id) => RewardTypeDataPacket.Instance.GetData(id);

    public RunesGameData? GetRunesData(int id) => RunesDataPacket.Instance.GetData(id);

    public ShopGameData? GetShopData(int id) => ShopDataPacket.Instance.GetData(id);

    public SkillGameData? GetSkillData(int id) => SkillDataPacket.Instance.GetData(id);

    public SkinGameData? GetSkinData(int id) => SkinDataPacket.Instance.GetData(id);

    public StageGameData? GetStageData(int id) => StageDataPacket.Instance.GetData(id);

    public WeaponGameData? GetWeaponsData(int id) => WeaponDataPacket.Instance.GetData(id);

    /// <summary>
    /// The id of the row is the equip case itself, here and in GetAutoWeaponData.
    /// </summary>
    public AutoRunesGameData? GetAutoRuneData(int equipCase) => AutoRunesDataPacket.Instance.GetData(equipCase);

    public AutoWeaponGameData? GetAutoWeaponData(int equipCase) => AutoWeaponDataPacket.Instance.GetData(equipCase);

    public IconDefineGameData? GetIconDefine(int type, int id) => IconDefineDataPacket.Instance.GetIconDefine(type, id);

    /// <summary>
    /// The index is the place within the group, counted from 0, and not a row id. Index 0 is the
    /// event itself and its stages follow from 1; an unknown group or an index outside it gives
    /// null.
    /// </summary>
    public ChallengeGameData? GetChallengeData(int group, int index) =>
        ChallengeDataPacket.Instance.GetChallengeData(group, index);

    public List<AIStateGameData> GetAIStateData(int group) => AIStateDataPacket.Instance.GetAIState(group);

    public string GetLoadingTip(int Type, int Lv) => LoadingtipDataPacket.Instance.GetLoadingTip(Type, Lv);

    /// <summary>What the use after that many earlier ones costs, or how many there may be.</summary>
    public static int GetUseNumValue(int nType, int nNum)
    {
        // nType is used below as an index into the row's value array, so anything outside the
        // known types is answered here with the error value.
        if (nType is < 0 or >= UseNumGameData.MAX_USETYPE_NUM)
            return UseNumGameData.ERROR_GOLD_USE_NUM;
        // The count of earlier uses is the row id. A negative count is read as 0, and a count past
        // the table's end stays on the last row, so later uses keep its value.
        var use = Math.Clamp(nNum, 0, UseNumGameData.MAX_USE_NUM - 1);
        // A missing row gives the same ERROR_GOLD_USE_NUM as a bad type, so callers must tell that
        // value apart from a real cost or limit.
        return UseNumDataPacket.Instance.GetData(use)?.value[nType] ?? UseNumGameData.ERROR_GOLD_USE_NUM;
    }

    /// <summary>
    /// Time.Ticks goes in where the methods for computer opponents take a seed, so the caller can't
    /// ask for the same name again.
    /// </summary>
    public static string GetRandomName(int group) =>
        RandomNameDataPacket.Instance.GetRandomName(Time.Ticks, group);

    public static bool CheckStrFilter(string str) => StrFilterDataPacket.Instance.CheckFilter(str);

    public static int CheckStrFilterType(string str) => StrFilterDataPacket.Instance.CheckFilterType(str);

    /// <summary>Computer opponents play at about the player's score.</summary>
    public int GetAIScore(int score, int seed) => Math.Max(500, score + new PyxRandom(seed).Next(200) - 100);

    /// <summary>Different skins for the computer's heroes, the same ones for the same seed; fewer when the pool is small.</summary>
    public int[]? GetAIs(int id, int num, int seed)
    {
        if (AIPlayerDataPacket.Instance.GetData(id) is not { } row)
            return null;
        // The result depends on the seed and on the order of the draws. Another call to random
        // before or inside the loop would change the picks for every seed.
        var random = new PyxRandom(seed);
        var pool = row.AI.AsSpan(0, row.GetAICount());
        // The loop below ends only because no more picks are asked for than there are different
        // ids. With a pool of 5, 5, 7 and num 3 this makes two places; a third could never be
        // filled. An empty pool makes none, so nothing is drawn from it.
        var picks = new int[Math.Min(num, CountDifferent(pool))];
        // The index moves on only when a new id is found; a repeated one is drawn again.
        for (var i = 0; i < picks.Length;)
        {
            var pick = pool[random.Next(pool.Length)];
            // Only the first i places are searched, because the rest still hold 0 and would make
            // an id of 0 look taken.
            if (Array.IndexOf(picks, pick, 0, i) < 0)
                picks[i++] = pick;
        }
        return picks;
    }

    /// <summary>
    /// Counts an id only where it first appears. In 5, 5, 7 the second 5 is found among the ids
    /// before it and skipped, which gives 2.
    /// </summary>
    private static int CountDifferent(ReadOnlySpan<int> ids)
    {
        var count = 0;
        for (var i = 0; i < ids.Length; i++)
        {
            if (ids[..i].IndexOf(ids[i]) < 0)
                count++;
        }
        return count;
    }
}
