/*
 * Lists message boxes by name, each with a function that asks SceneGlobal for the box and returns
 * it. No box is made until its function is called. Two entries first write to shared state that
 * their box gets no argument for, and nothing here sets those values back afterwards.
 */
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.State;

namespace Runemarch.Tests.Gallery;

/// <summary>A sample of every message box.</summary>
internal static class Boxes
{
    /// <summary>
    /// Long enough to break over several lines, unlike the short questions.
    /// </summary>
    private const string LongText = "A match against another player is still being played. If you leave now, it counts as lost, and the next one waits for ten minutes. Leave all the same?";

    /// <summary>
    /// The disassembling box comes twice, with an empty list and with seven entries, to show both
    /// cases.
    /// </summary>
    public static readonly (string Name, Func<PYXKelmMsgbox> Ask)[] All =
    [
        ("yesno", static () => SceneGlobal.RequestMsgbox_YesNo("Leave the battle?")),
        ("long", static () => SceneGlobal.RequestMsgbox_Custom(LongText, "Leave and lose", "Stay")),
        ("confirm", static () => SceneGlobal.RequestMsgbox_Confirm("The connection is back.")),
        ("warning", static () => SceneGlobal.ShowSystemMsg("This player's bag of friends is full.")),
        ("passing", static () => SceneGlobal.RequestMsgbox_Warning("No free place in the bag. Throw something away first, or buy what fits.", 3)),
        ("input", static () => SceneGlobal.RequestMsgbox_InputPage("New name", "Up to eight letters.", 8, "Corin")),
        ("energy", static () => SceneGlobal.RequestMsgbox_BuyEnergy()),
        ("pay", static () => SceneGlobal.RequestMsgbox_PayMoneyOrDiamond("Ashen Blade", "How do you want to pay?", 12000, 90)),
        ("break", static () => SceneGlobal.RequestMsgbox_Disassemble(1, [])),
        ("carried", static () => SceneGlobal.RequestMsgbox_Disassemble(1, [1, 2, 3, 4, 5, 6, 7])),
        ("reward", static () => SceneGlobal.RequestMsgbox_YesNoReward("Take the prize now?", "You get:", 3, 9021, 1)),
        ("invite", static () => SceneGlobal.RequestMsgbox_InvitePage(new SingleInvite { PlayerName = "Maren", HeroID = 1, FightType = 1, Rank = 12, Score = 1480 })),
        ("lender", static () =>
        {
            // The request below gets just a text, so the player it is about is set before it.
            ManagerFriend.Instance.InvitePlayer = new SinglePlayer { szName = "Zinnia (computer)" };
            return SceneGlobal.RequestMsgbox_Friend(GameData.GetUIString(PanelUiDefine.PANEL_FRIEND, 230));
        }),
        ("experience", static () =>
        {
            // The box takes no arguments, so the numbers go to the player first: 260 lies 60 above
            // the bottom of 200, on a span of 100.
            var player = PlayerGlobal.Instance;
            (player.level, player.exp, player.expBottom, player.expTop) = (4, 260, 200, 300);
            return SceneGlobal.RequestMsgbox_Exp();
        }),
        ("countdown", static () => SceneGlobal.RequestMsgbox_TimeCost("The server rests for a while.", 754)),
    ];
}
