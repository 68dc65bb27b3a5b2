using System.Numerics;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Boot;
using Runemarch.Client.Net;

namespace Runemarch.Client.State;

/// <summary>What a battle asks of the player's records, and what the lobby keeps of a battle.</summary>
public sealed class BattleDesk : IBattleOffice
{
    private static readonly Vector3 beside = new(10, 0, 0);

    public DateTime ServerTime => VynGlobal.serverUtcTime;

    public int GetStageTowerNum(int stageID) => StageManager.Instance.GetStageTowerNum(stageID);

    public void OnBattleDone(int stageID)
    {
        // Nobody can surrender any more, say.
        SceneGlobal.Instance.WithdrawQuestions();
        StageManager.Instance.lastCompleteStage = stageID;
        // Friends hunt legends too, and may have no guild to go back to. After another battle nobody looks for a legend of before.
        ManagerGuild.Instance.returnToGuildLegend = ManagerMatch.Instance.isFriendWeaponMode && ManagerGuild.Instance.HasGuild();
    }

    /// <summary>A stranger lends once, and is offered as a friend when the match is over.</summary>
    public void OnWeaponBorrowed(uint lenderID)
    {
        if ((ManagerFriend.Instance.InvitePlayer = ManagerFriend.Instance.GetReCommendData(lenderID)) is { } lender)
            lender.bWeaponCanUse = false;
    }

    /// <summary>Mission notes wait, and what belongs to all scenes makes room for the board.</summary>
    public void OnBattleShown(bool isShown)
    {
        if (!SceneGlobalSingleton.IsTouched())
            return;
        // The lender of a match that ended without its last page isn't offered after this one.
        if (isShown)
            ManagerFriend.Instance.InvitePlayer = null;
        SceneGlobal.Instance.SetMissionNoteLock(isShown, eMissionNoteLock.BATTLE);
        SceneGlobal.Instance.Object.Position = isShown ? beside : Vector3.Zero;
    }
}
