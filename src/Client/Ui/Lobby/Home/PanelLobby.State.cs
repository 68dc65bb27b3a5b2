using System.Numerics;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Lobby;

// What other screens set and ask. It outlasts every battle.
public sealed partial class PanelLobby
{
    public const string PanelName = "Panel_lobby";

    private static readonly WorldValue<Kept> kept = new(static () => new Kept());

    public enum eActivityMode
    {
        Daily = 1,
        Expert = 2,
        Achievement = 3,
    }

    public static int ChooseHeroID
    {
        get => LobbyState.Instance.ChooseHeroID;
        set => LobbyState.Instance.ChooseHeroID = value;
    }

    public static int ChooseHeroSkinIndex
    {
        get => kept.Value.SkinIndex;
        private set => kept.Value.SkinIndex = value;
    }

    /// <summary>Which list of quests is shown.</summary>
    public static eActivityMode activityMode
    {
        get => kept.Value.ActivityMode;
        set => kept.Value.ActivityMode = value;
    }

    /// <summary>The carousel is built anew when the panel is next shown.</summary>
    public static bool NeedUpdateHeroList
    {
        get => LobbyState.Instance.NeedUpdateHeroList;
        set => LobbyState.Instance.NeedUpdateHeroList = value;
    }

    /// <summary>The next redraw builds the list of quests anew.</summary>
    public static bool UpdateMissionList
    {
        get => LobbyState.Instance.UpdateMissionList;
        set => LobbyState.Instance.UpdateMissionList = value;
    }

    /// <summary>The quest that the list points at; -1 for none.</summary>
    public static int MissionTipID
    {
        get => kept.Value.MissionTipID;
        set => kept.Value.MissionTipID = value;
    }

    public static bool isOpenQQvip
    {
        get => kept.Value.IsOpenQQvip;
        set => kept.Value.IsOpenQQvip = value;
    }

    /// <summary>The carousel marks the heroes that are free to use.</summary>
    public static bool EnableFree
    {
        get => kept.Value.EnableFree;
        set
        {
            kept.Value.EnableFree = value;
            MarkDirty();
        }
    }

    /// <summary>Where the quests' button stands in the world; zero while the panel is hidden.</summary>
    public static Vector3 EventButtonPosition => Shown?.btnMenuEvent.Position ?? Vector3.Zero;

    private static PanelLobby? Shown => PanelManager.Instance.GetPanel<PanelLobby>(PanelName) is { IsActive: true } panel ? panel : null;

    public static void MarkDirty() => PanelManager.Instance.MarkPanelDirty(PanelName);

    /// <summary>The next redraw builds the carousel anew.</summary>
    public static void UpdateHeroList() => LobbyState.Instance.UpdateHeroList();

    /// <summary>The next redraw shows this list of quests.</summary>
    public static void ShowQuests(eActivityMode mode)
    {
        (activityMode, UpdateMissionList) = (mode, true);
        MarkDirty();
    }

    /// <summary>Another player has come, who has chosen nothing yet.</summary>
    public static void ForgetChoices() => kept.Value = new Kept { IsDebug = kept.Value.IsDebug };

    private sealed class Kept
    {
        public int SkinIndex;
        public eActivityMode ActivityMode = eActivityMode.Expert;
        public int MissionTipID = -1;
        public bool IsOpenQQvip;
        public bool EnableFree;
        public bool IsDebug;
    }
}
