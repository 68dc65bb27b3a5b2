using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

/// <summary>The head-up display of a battle.</summary>
public sealed partial class PanelBattle : PanelBase, IBattleHud
{
    public const string PanelName = "Panel_battle_main";

    public SceneObject MapAll = null!;
    public SceneObject UIBtnTurn = null!;

    public void OnBattleSetCamera()
    {
    }

    public void WaitPlayerSync(bool wait)
    {
    }

    public void AddChat(CharObject unit, int stringId)
    {
    }

    public void AddPingSpot(CharObject unit, int stringId, MapVector cell)
    {
    }

    public void PlayResetLevel()
    {
    }

    protected override void OnPanelAwake()
    {
        UIEvent(MapAll).onClick = _ => SceneBattle.Instance.onMap(SceneBattle.Instance.MouseToMapPoint(), 1);
        UIEvent(UIBtnTurn).onClick = _ => SceneBattle.Instance.SendPlayerSyncTurn(false);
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
}
