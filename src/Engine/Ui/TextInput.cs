/*
 * The component's Type accepts a text and changes no state.
 */
namespace Runemarch.Engine;

public sealed class TextInput : Component
{
    internal void Type(string text)
    {
    }
}
