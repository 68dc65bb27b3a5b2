using Runemarch.Engine;

namespace Runemarch.Client.Framework;

/// <summary>Writes one bundle into the cache while it arrives. Under its own name there is only ever a whole file.</summary>
/// <param name="fileSize">What the index says; 0 takes whatever the server announces.</param>
public sealed class PyxAssetDownloadHandler(string assetName, string filePath, int fileSize) : IFileReceiver
{
    /// <summary>Behind the name of a file that is still arriving.</summary>
    internal const string Unfinished = ".half";

    private const int Failed = -1;
    private const int Unwritable = -2;

    private readonly string _name = assetName;
    private readonly string _path = filePath;
    private FileStream? _stream;
    private int _size = fileSize;
    private int _length;

    public bool isError => _size < 0;

    /// <summary>The disk is to blame: another try won't help.</summary>
    public bool isFatalError => _size < Failed;

    public int bytesReceived => _length;

    private string Half => _path + Unfinished;

    public override string ToString() => _name;

    public bool ReceiveContentLength(long contentLength)
    {
        if (_size == 0 && contentLength is > 0 and <= int.MaxValue - PyxAssetManager.HeaderLength)
            _size = (int)contentLength;
        else if (_size > 0 && contentLength >= 0 && contentLength != _size)
            _size = Failed;
        return !isError;
    }

    public bool ReceiveData(ReadOnlySpan<byte> data)
    {
        if (isError)
            return false;
        _length += data.Length;
        if (_size > 0 && _length > _size)
        {
            _size = Failed;
            return false;
        }
        try
        {
            (_stream ??= Begin()).Write(data);
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error("[PyxAssetDownloadHandler] error to write : {0}", _name);
            _size = Unwritable;
            return false;
        }
    }

    /// <summary>The transfer is over: a whole file takes its place, everything else goes.</summary>
    public void Done(bool cancel)
    {
        if (!isError && (cancel || _length == 0 || (_size > 0 && _length != _size)))
            _size = Failed;
        if (isError)
            _length = 0;
        if (_stream is null)
            return;
        try
        {
            // Else a power cut may leave the name and the length without the content.
            if (!isError)
                _stream.Flush(flushToDisk: true);
            _stream.Dispose();
            if (isError)
                File.Delete(Half);
            else
                File.Move(Half, _path, overwrite: true);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            _size = Unwritable;
            _length = 0;
        }
    }

    private FileStream Begin()
    {
        var stream = new FileStream(Half, FileMode.Create, FileAccess.Write, FileShare.None);
        if (_size > 0)
            stream.SetLength(_size + PyxAssetManager.HeaderLength);
        stream.Write(PyxAssetManager.BUNDLE_HEADER);
        return stream;
    }
}
