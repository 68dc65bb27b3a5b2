/*
 * Maps each logic id to a delegate that constructs its unit class in ChessClasses.Chars; the
 * module initializer runs before ordinary code in this assembly, so nothing has to call it.
 */
using System.Runtime.CompilerServices;

namespace Runemarch.Client.Battle.Board;

/// <summary>The classes behind the logic ids of monster rows.</summary>
internal static class UnitClasses
{
    [ModuleInitializer]
    internal static void Register()
    {
        var table = ChessClasses.Chars;
        // Id 0 yields a plain CharObject, without the extra event handlers of the subclasses
        // below.
        table.Register(0, static (factory, id, row, pos) => new CharObject(factory, id, row, pos));
        table.Register(10, static (factory, id, row, pos) => new Hero0010(factory, id, row, pos));
        table.Register(2101, static (factory, id, row, pos) => new Mon_2101(factory, id, row, pos));
        table.Register(2111, static (factory, id, row, pos) => new Mon_2111(factory, id, row, pos));
        table.Register(6607, static (factory, id, row, pos) => new Mon_6607(factory, id, row, pos));
    }
}
