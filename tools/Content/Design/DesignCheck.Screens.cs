using Runemarch.Client.Data;

namespace Runemarch.Tools.Content.Design;

public sealed partial class DesignCheck
{
    private void CheckScreens()
    {
    }
}
