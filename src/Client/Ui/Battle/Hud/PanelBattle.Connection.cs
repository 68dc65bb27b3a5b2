using System.Collections;
using System.Numerics;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Boot;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

// How well the other players can be reached.
public sealed partial class PanelBattle
{
    private const int WorstPing = 3000;

    private static readonly Color offColor = new(0.3f, 0.3f, 0.3f);
    private static readonly Vector3 pingPlace = new(343, 615, 0);

    public SceneObject tfPing = null!;

    /// <summary>Stands there until a first answer has been timed.</summary>
    public SceneObject spPing = null!;
    public Sprite[] spPings = [];
    public SceneObject spPingX = null!;
    public SceneObject spPingWait = null!;

    /// <summary>1 the best; exactly that before the first measurement.</summary>
    private float lastPingPercent = 1;

    private bool IsUnmeasured => lastPingPercent == 1;

    private static bool PlaysWithOthers => ManagerMatch.Instance.isMultiPlayer && !SceneBattle.isNotMainPlayer;

    public void UpdatePing()
    {
        if (!PlaysWithOthers)
            return;
        if (SceneGlobal.lastPingTime < 0)
        {
            if (!spPingX.Active)
                spPing.Active = false;
            spPingX.Active = true;
            return;
        }
        spPingX.Active = false;
        if (!spPingWait.Active)
            spPing.Active = IsUnmeasured;
        lastPingPercent = (WorstPing - Math.Clamp(SceneGlobal.lastPingTime, 0, WorstPing)) / (float)WorstPing;
        var lit = (int)MathF.Round(lastPingPercent * spPings.Length);
        for (var i = 0; i < spPings.Length; i++)
            spPings[i].Color = i <= lit ? Color.White : offColor;
    }

    public void WaitPing(bool val)
    {
        if (!PlaysWithOthers)
            return;
        spPingWait.Active = val;
        spPing.Active = !val && IsUnmeasured;
    }

    /// <summary>Dots over the heroes for whose players everybody waits.</summary>
    public void WaitPlayerSync(bool val)
    {
        if (!PlaysWithOthers)
            return;
        foreach (var unit in BattleGlobal.Instance.GetUnSyncCharObjs(val))
        {
            if (FindChat(unit) is null)
                AddNewChat(unit, "...", -1);
        }
    }

    /// <summary>Shows the connection large until there is one.</summary>
    public IEnumerator coWaitConnect()
    {
        tfPing.MoveLocalTo(Vector3.Zero, 0.5f);
        tfPing.ScaleTo(new Vector3(2, 2, 1), 0.5f);
        while (SceneGlobal.lastPingTime < 0)
            yield return null;
        tfPing.MoveLocalTo(pingPlace, 0.5f);
        tfPing.ScaleTo(1, 0.5f);
    }
}
