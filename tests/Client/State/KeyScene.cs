using Runemarch.Engine;
using Runemarch.Tests.Client.Framework;

namespace Runemarch.Tests.Client.State;

/// <summary>Notes the keys that it hears.</summary>
internal sealed class KeyScene : TestScene
{
    public List<Key> Keys { get; } = [];

    public override void RecvKeyCode(Key key) => Keys.Add(key);
}
