using System.Globalization;
using System.Runtime.CompilerServices;

namespace Runemarch.Tests;

internal static class Culture
{
    /// <summary>The tests' own texts have numbers in them, which some regions write otherwise.</summary>
    [ModuleInitializer]
    internal static void Take() => CultureInfo.CurrentCulture = CultureInfo.DefaultThreadCurrentCulture = CultureInfo.InvariantCulture;
}
