/*
 * Wraps a native Speex encoder or decoder, together with the bit record that it works on, as one
 * SafeHandle. The factory methods check for the library first and return null without it. After
 * that Encode turns samples into the bytes of one packet, and Decode does the reverse. The codec's
 * state lives on between calls, so an instance should serve one continuous stream.
 */
using System.Runtime.InteropServices;
using Runemarch.Engine;

namespace Runemarch.Client.State;

/// <summary>One direction of narrow-band Speex, by the system's library.</summary>
public sealed unsafe partial class Speex : SafeHandle
{
    private const string Library = "libspeex.so.1";
    private const int FrameLength = 160;
    private const int NarrowBand = 0;
    private const int SetEnhancement = 0;

    /// <summary>More than the library's record of a stream of bits takes on any machine.</summary>
    private const int BitsRecordBytes = 256;

    private readonly bool encodes;
    /// <summary>
    /// Native memory, so its address stays fixed while the library keeps using it; ReleaseHandle
    /// frees it.
    /// </summary>
    private readonly void* bits = NativeMemory.AllocZeroed(BitsRecordBytes);

    private Speex(bool encodes) : base(0, ownsHandle: true)
    {
        this.encodes = encodes;
        var mode = speex_lib_get_mode(NarrowBand);
        SetHandle(encodes ? speex_encoder_init(mode) : speex_decoder_init(mode));
        speex_bits_init(bits);
        var on = 1;
        // Enhancement is a setting of the decoder, so an encoder skips the call.
        if (!encodes)
            _ = speex_decoder_ctl(handle, SetEnhancement, &on);
    }

    public override bool IsInvalid => handle == 0;

    /// <summary>Null, and a line in the log, on a machine without the library.</summary>
    public static Speex? NewEncoder() => IsThere() ? new Speex(encodes: true) : null;

    public static Speex? NewDecoder() => IsThere() ? new Speex(encodes: false) : null;

    /// <summary>Whole frames only. Returns the number of bytes.</summary>
    public int Encode(Span<short> samples, Span<byte> into)
    {
        // Empties the bit record so that the last packet's frames aren't sent again; the encoder's
        // own state is kept.
        speex_bits_reset(bits);
        fixed (short* from = samples)
        {
            // A rest shorter than a frame is left out: of 400 samples two frames, or 320 samples,
            // are encoded.
            for (var at = 0; at + FrameLength <= samples.Length; at += FrameLength)
                _ = speex_encode_int(handle, from + at, bits);
        }
        fixed (byte* to = into)
            return speex_bits_write(bits, to, into.Length);
    }

    /// <summary>False when the data doesn't hold frames for all the samples.</summary>
    public bool Decode(ReadOnlySpan<byte> data, Span<short> into)
    {
        // The loop below writes 160 samples at a time, so any other length would let the library
        // write past the end of the span.
        if (data.IsEmpty || into.Length % FrameLength != 0)
            return false;
        fixed (byte* from = data)
            speex_bits_read_from(bits, from, data.Length);
        fixed (short* to = into)
        {
            for (var at = 0; at < into.Length; at += FrameLength)
            {
                // A result other than 0 means the end of the stream or damaged data, and a
                // negative remainder means that the frame read more bits than there were. Frames
                // decoded before that stay in the span, so the caller must drop it on false.
                if (speex_decode_int(handle, bits, to + at) != 0 || speex_bits_remaining(bits) < 0)
                    return false;
            }
        }
        return true;
    }

    protected override bool ReleaseHandle()
    {
        // Encoder and decoder states each have their own destroy function, which is why the
        // direction is remembered.
        if (encodes)
            speex_encoder_destroy(handle);
        else
            speex_decoder_destroy(handle);
        // The library releases what the record points to, so this has to come before the record
        // itself is freed.
        speex_bits_destroy(bits);
        NativeMemory.Free(bits);
        return true;
    }

    private static bool IsThere()
    {
        // The loaded library isn't freed again. Without this check the first imported call would
        // throw on a machine that lacks it.
        if (NativeLibrary.TryLoad(Library, out _))
            return true;
        Log.Error("Speex can't be used without {0}: install the package libspeex1, or choose another codec.", Library);
        return false;
    }

    [LibraryImport(Library)]
    private static partial nint speex_lib_get_mode(int mode);

    [LibraryImport(Library)]
    private static partial nint speex_encoder_init(nint mode);

    [LibraryImport(Library)]
    private static partial nint speex_decoder_init(nint mode);

    [LibraryImport(Library)]
    private static partial void speex_encoder_destroy(nint state);

    [LibraryImport(Library)]
    private static partial void speex_decoder_destroy(nint state);

    [LibraryImport(Library)]
    private static partial int speex_decoder_ctl(nint state, int request, int* value);

    [LibraryImport(Library)]
    private static partial int speex_encode_int(nint state, short* samples, void* bits);

    [LibraryImport(Library)]
    private static partial int speex_decode_int(nint state, void* bits, short* samples);

    [LibraryImport(Library)]
    private static partial void speex_bits_init(void* bits);

    [LibraryImport(Library)]
    private static partial void speex_bits_reset(void* bits);

    [LibraryImport(Library)]
    private static partial void speex_bits_destroy(void* bits);

    [LibraryImport(Library)]
    private static partial int speex_bits_write(void* bits, byte* bytes, int room);

    [LibraryImport(Library)]
    private static partial void speex_bits_read_from(void* bits, byte* bytes, int length);

    [LibraryImport(Library)]
    private static partial int speex_bits_remaining(void* bits);
}
