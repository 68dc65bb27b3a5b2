using Runemarch.Engine;
namespace Runemarch.Desktop;
internal sealed class Hands(Input input)
{
    public void Read() => _ = input;
}
