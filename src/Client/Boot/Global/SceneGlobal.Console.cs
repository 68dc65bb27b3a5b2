using Runemarch.Engine;
using Console = Runemarch.Client.Framework.VardoConsole.Console;

namespace Runemarch.Client.Boot;

public sealed partial class SceneGlobal
{
    private const string ConsoleTemplate = "gui/parts/developer/console";

    /// <summary>From now on a shake brings the console up. Until somebody may use it, it doesn't exist.</summary>
    public void ShowConsole()
    {
        if (Console.instance is null)
            Object.Host!.Assets.Load<SceneObject>(ConsoleTemplate)!.Copy(UICamera!.Object).SetLayerBelow(Layers.UIGlobal);
        Console.instance!.Object.Active = true;
    }
}
