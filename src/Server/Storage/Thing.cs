namespace Runemarch.Server.Storage;

/// <summary>What is stored apart from any one player: a guild, a mail, a replay, an order. It lies on a <see cref="Shelf{T}"/>.</summary>
public abstract class Thing
{
    /// <summary>Given by the shelf: rising from 1, and never used twice.</summary>
    public uint Id { get; set; }

    /// <summary>A text that no other thing of the shelf has, whatever the case of its letters: a name, a trade's number.</summary>
    protected internal virtual string? ShelfKey => null;

    /// <summary>The player or guild whose things are listed together.</summary>
    protected internal virtual long ShelfOwner => 0;

    /// <summary>What the things are ranked by: power, views, a time.</summary>
    protected internal virtual long ShelfScore => 0;
}
