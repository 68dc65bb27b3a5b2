using Runemarch.Client.Battle.Board;

// What the board calls of the computer players' room. The room's own files take the place of this one.
namespace Runemarch.Client.Battle.Ai;

public class BaseAI(CharObject unit)
{
    protected CharObject Char { get; } = unit;

    public virtual bool Think() => false;

    public virtual void Reset()
    {
    }
}
