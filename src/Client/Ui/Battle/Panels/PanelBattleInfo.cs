using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Ui.Kit;

namespace Runemarch.Client.Ui.Battle;

/// <summary>Everything about one unit, on a page over the battle. It follows the battle while it is open.</summary>
public sealed class PanelBattleInfo : PanelBase
{
    private const uint Own = 1;
    private const uint Enemy = 2;

    public aGroupHeroInfo heroInfoPage = new();

    // The units that the head-up display shows.
    private static CharObject? _curPlayer => SceneBattle.Instance.CurrentPlayer;

    private static CharObject? _curEnemy => SceneBattle.Instance.CurrentEnemy;

    public void SetClickHeroData(uint heroInfoType)
    {
        var unit = heroInfoType switch
        {
            Own => _curPlayer,
            Enemy => _curEnemy,
            _ => heroInfoPage.HeroObj,
        };
        if (unit is null)
            return;
        heroInfoPage.SetData(unit, IsEnemy(unit));
        PanelManager.Instance.SetPanelActive(Name, true);
        heroInfoPage.SetActive(true);
    }

    protected override void OnPanelAwake()
    {
        UIEvent(heroInfoPage.btnHeroInfoClose).onClick = _ => heroInfoPage.SetActive(false);
        foreach (var area in heroInfoPage.btnLabelCollider)
            UIEvent(area).onClick = _ => heroInfoPage.SetActive(false);
        foreach (var cell in heroInfoPage.skillHandler.Concat(heroInfoPage.summonSkill))
            UIEvent(cell).onClick = _ => ShowSkill(cell.GetSkillID());
        foreach (var cell in heroInfoPage.weapon)
            cell.InitPressEvent();
    }

    protected override void OnPanelStart()
    {
    }

    protected override void OnPanelEnable()
    {
    }

    protected override void OnPanelDisable()
    {
    }

    protected override void OnPanelDestroy()
    {
    }

    /// <summary>The page goes on with another unit of the same player, and stays with a unit that nobody shows any more.</summary>
    protected override void OnPanelDirty()
    {
        if (!heroInfoPage.isActive() || heroInfoPage.GetCharObject() is not { } shown)
            return;
        if (_curPlayer is { } player && player.GetBattlePlayer() is { } owner && owner == shown.GetBattlePlayer())
            heroInfoPage.SetData(player, IsEnemy(player));
        else if (_curEnemy == shown)
            heroInfoPage.SetData(shown, IsEnemy(shown));
    }

    private static bool IsEnemy(CharObject unit) => !unit.IsInTeam(BattleGlobal.Instance.MyPlayerTeamID);

    private void ShowSkill(int id)
    {
        if (heroInfoPage.GetCharObject() is not { } unit || GameData.Instance.GetSkillData(id) is not { } row)
            return;
        PanelManager.Instance.SetPanelActive(ShowSkillParam.PanelName, true, new ShowSkillParam
        {
            title = row.Name,
            content = GameData.Instance.GetSkillFormatDes(id, unit),
            ID = id,
            showType = SkillShowMode.BattleSkill,
        });
        MarkUIDirty();
        PanelManager.Instance.MarkPanelDirty(PanelBattle.PanelName);
    }
}
