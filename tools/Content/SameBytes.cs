/*
 * Compares written bytes with an existing file piece by piece, without holding the new content as
 * a whole. The position in the known file marks how far the comparison has come, so writes must
 * arrive in order from the start. Ask IsSame after the last write and before disposal.
 */
namespace Runemarch.Tools.Content;

/// <summary>Takes bytes as a file would and says whether they are what the file holds already.</summary>
internal sealed class SameBytes(string file) : Stream
{
    private readonly FileStream known = File.OpenRead(file);
    private readonly byte[] part = new byte[1 << 16];
    private bool isSame = true;

    /// <summary>
    /// Equal bytes aren't enough: six matching bytes against a file of ten leave the position at 6,
    /// and that is a difference.
    /// </summary>
    public bool IsSame => isSame && known.Position == known.Length;

    public override bool CanRead => false;

    public override bool CanSeek => false;

    public override bool CanWrite => true;

    public override long Length => known.Length;

    public override long Position
    {
        get => known.Position;
        set => throw new NotSupportedException();
    }

    public override void Write(ReadOnlySpan<byte> buffer)
    {
        while (isSame && buffer.Length > 0)
        {
            var count = known.ReadAtLeast(part.AsSpan(0, Math.Min(part.Length, buffer.Length)), Math.Min(part.Length, buffer.Length), false);
            // A count of 0 means the file ended first. With three bytes left and five arriving,
            // one turn matches three and the next reads none.
            isSame = count > 0 && buffer[..count].SequenceEqual(part.AsSpan(0, count));
            buffer = buffer[count..];
        }
    }

    public override void Write(byte[] buffer, int offset, int count) => Write(buffer.AsSpan(offset, count));

    public override void Flush()
    {
    }

    public override int Read(byte[] buffer, int offset, int count) => throw new NotSupportedException();

    public override long Seek(long offset, SeekOrigin origin) => throw new NotSupportedException();

    public override void SetLength(long value) => throw new NotSupportedException();

    protected override void Dispose(bool disposing)
    {
        known.Dispose();
        base.Dispose(disposing);
    }
}
