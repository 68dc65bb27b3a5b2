using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Net;

// The room's way from open to finished.
public sealed partial class ManagerMatch
{
    private const string Lobby = "lobby";
    private const string Login = "login";
    private const string Versus = "showvs";

    private static readonly WorldValue<IMatchPages?> _pages = new();

    /// <summary>Outlives the session, which ends with every logout.</summary>
    public static IMatchPages? Pages
    {
        get => _pages.Value;
        set => _pages.Value = value;
    }

    /// <summary>The stage to play again straight from the result; 0 for none.</summary>
    public int GoNextStage { get; set; }

    /// <summary>Matches against strangers show their players first; everything else begins at once.</summary>
    public bool isIntroduced => isRankMode || isFreeMode || isChallengeMode();

    private static SceneBase? Scene => SceneController.Instance.CurScene;

    public void SwitchMapState(int mapstate)
    {
        var before = MapState;
        MapState = mapstate;
        switch (mapstate)
        {
            case MAP_STATE_NONE:
                LeaveRoom(before);
                break;
            case MAP_STATE_READY:
                PlayerHeroSetting.Clear();
                NetBattleQueue.Instance.ForgetEarly();
                if (GoNextStage > 0)
                {
                    GameGlobal.Instance.ReBattle();
                    GoNextStage = 0;
                    return;
                }
                if (!isIntroduced && Scene is { SceneName: Lobby or Login, SubSceneName: not Versus })
                    GameGlobal.Instance.SwitchBattle();
                break;
        }
        Pages?.OnMapState(before, mapstate);
    }

    private void LeaveRoom(int before)
    {
        if (Scene?.SceneName != Lobby)
        {
            GameGlobal.Instance.SwitchLobby();
            return;
        }
        GameGlobal.Instance.StageID = 0;
        // After a search the room of friends stays as it was.
        if (before != MAP_STATE_LOOK)
            InitFightInfo();
    }
}
