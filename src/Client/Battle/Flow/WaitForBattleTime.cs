using Runemarch.Client.Framework;

namespace Runemarch.Client.Battle.Flow;

/// <summary>Waits on the battle clock, counted from its first step.</summary>
public sealed class WaitForBattleTime(float seconds) : PyxRoutine
{
    private readonly int _duration = (int)MathF.Ceiling(seconds / BattleTime.deltaTime);
    private int _endFrame = -1;

    public override bool MoveNext()
    {
        if (_endFrame < 0)
        {
            _endFrame = BattleTime.frameCount + _duration;
            return _duration > 0;
        }

        return BattleTime.frameCount < _endFrame;
    }
}
