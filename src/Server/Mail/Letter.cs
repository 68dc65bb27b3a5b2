using Runemarch.Server.Goods;
using Runemarch.Server.Storage;

namespace Runemarch.Server.Mail;

/// <summary>A mail that waits for a player, with one reward; several go as a drop.</summary>
public sealed class Letter : Thing
{
    public uint To { get; set; }

    /// <summary>The row of the mail rewards whose title the client shows; 0 shows <see cref="Title"/>.</summary>
    public int Row { get; set; }

    /// <summary>Plain text, or JSON that names a row and the values for its title.</summary>
    public string Title { get; set; } = "";

    public Reward Reward { get; set; }

    /// <summary>Seconds since 1970.</summary>
    public long Sent { get; set; }

    /// <summary>Seconds since 1970; 0 never.</summary>
    public long Ends { get; set; }

    protected internal override long ShelfOwner => To;

    protected internal override long ShelfScore => Ends == 0 ? long.MaxValue : Ends;
}
