using System.Runtime.CompilerServices;
using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Ai;

/// <summary>Tells the board which class stands behind each <c>aimode</c>.</summary>
internal static class AiClasses
{
    [ModuleInitializer]
    internal static void Register()
    {
        ChessClasses.AIs.Register(4, static (unit, _) => new ComAI_0004(unit));
        ChessClasses.AIs.Register(5, static (unit, _) => new ComAI_0005(unit));
        ChessClasses.AIs.Register(6, static (unit, _) => new ComAI_0006(unit));
        ChessClasses.AIs.Register(7, static (unit, _) => new ComAI_0007(unit));
        ChessClasses.AIs.Register(9, static (unit, index) => new ComAI_0009(unit, index));
        ChessClasses.AIs.Register(10, static (unit, index) => new ComAI_0010(unit, index));
        ChessClasses.AIs.Register(11, static (unit, index) => new ComAI_0011(unit, index));
        ChessClasses.AIs.Register(99, static (unit, _) => new ComAI_0099(unit));
    }
}
