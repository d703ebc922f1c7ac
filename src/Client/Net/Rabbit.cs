/*
 * Turns a 16-byte key and an 8-byte starting value into one block of key stream and XORs packets
 * with it. The constructor does all the mixing: SetKey, then SetStart, then Extract, on a state
 * and counters that are dropped afterwards. ProcessBytes only reads the block, so the same call
 * encrypts and decrypts, and packets don't depend on each other. Each call starts at the block's
 * first byte, so data handled in pieces must be split at multiples of 16.
 */
using System.Buffers.Binary;

namespace Tiv;

/// <summary>
/// The stream cipher of the connection: Rabbit (RFC 4503), little-endian. All packets use the same first block, as the servers
/// expect it; so it offers no real secrecy.
/// </summary>
internal sealed class Rabbit
{
    private const int BlockBytes = 16;
    private static readonly uint[] s_constants =
        [0x4D34D34D, 0xD34D34D3, 0x34D34D34, 0x4D34D34D, 0xD34D34D3, 0x34D34D34, 0x4D34D34D, 0xD34D34D3];

    /// <summary>The block, repeated to the width that the processor handles at once.</summary>
    private readonly byte[] _block = new byte[Math.Max(BlockBytes, Vector<byte>.Count)];

    public Rabbit(ReadOnlySpan<byte> key, ReadOnlySpan<byte> iv)
    {
        if (key.Length != 16 || iv.Length != 8)
        {
            throw new ArgumentException("The key has 16 bytes, the starting value 8.");
        }
        Span<uint> state = stackalloc uint[8];
        Span<uint> counters = stackalloc uint[8];
        // Carried on from SetKey into SetStart; resetting it in between would change the block.
        uint carry = 0;
        SetKey(key, state, counters, ref carry);
        SetStart(iv, state, counters, ref carry);
        Extract(state, _block);
        // With 32-byte vectors, bytes 16 to 31 repeat 0 to 15; with 16-byte vectors nothing is
        // left to fill.
        for (int i = BlockBytes; i < _block.Length; i++)
        {
            _block[i] = _block[i - BlockBytes];
        }
    }

    /// <summary>Encrypts or decrypts a part of a packet in place.</summary>
    public void ProcessBytes(Span<byte> packet)
    {
        var block = new Vector<byte>(_block);
        int i = 0;
        for (; i + Vector<byte>.Count <= packet.Length; i += Vector<byte>.Count)
        {
            (new Vector<byte>(packet[i..]) ^ block).CopyTo(packet[i..]);
        }
        // The vector width is a multiple of 16, so the block continues in step: of 40 bytes with
        // 32-byte vectors, the last 8 use _block[0] to _block[7].
        for (; i < packet.Length; i++)
        {
            packet[i] ^= _block[i % BlockBytes];
        }
    }

    private static void SetKey(ReadOnlySpan<byte> key, Span<uint> state, Span<uint> counters, ref uint carry)
    {
        Span<uint> k = stackalloc uint[4];
        for (int i = 0; i < 4; i++)
        {
            k[i] = BinaryPrimitives.ReadUInt32LittleEndian(key[(i * 4)..]);
        }
        state[0] = k[0];
        state[2] = k[1];
        state[4] = k[2];
        state[6] = k[3];
        (state[1], state[3], state[5], state[7]) =
            ((k[3] << 16) | (k[2] >> 16), (k[0] << 16) | (k[3] >> 16), (k[1] << 16) | (k[0] >> 16), (k[2] << 16) | (k[1] >> 16));
        for (int i = 0; i < 4; i++)
        {
            counters[i * 2] = BitOperations.RotateLeft(k[(i + 2) % 4], 16);
            counters[i * 2 + 1] = (k[i] & 0xFFFF0000) | (k[(i + 1) % 4] & 0xFFFF);
        }
        Repeat(4, state, counters, ref carry);
        for (int i = 0; i < 8; i++)
        {
            counters[i] ^= state[(i + 4) & 7];
        }
    }

    private static void SetStart(ReadOnlySpan<byte> iv, Span<uint> state, Span<uint> counters, ref uint carry)
    {
        uint i0 = BinaryPrimitives.ReadUInt32LittleEndian(iv);
        uint i2 = BinaryPrimitives.ReadUInt32LittleEndian(iv[4..]);
        // The odd words interleave halves: bytes 00 to 07 give i0 = 03020100, i2 = 07060504, i1 =
        // 07060302 and i3 = 05040100.
        uint i1 = (i0 >> 16) | (i2 & 0xFFFF0000);
        uint i3 = (i2 << 16) | (i0 & 0xFFFF);
        ReadOnlySpan<uint> words = [i0, i1, i2, i3];
        for (int i = 0; i < 8; i++)
        {
            counters[i] ^= words[i & 3];
        }
        Repeat(4, state, counters, ref carry);
    }

    private static void Repeat(int times, Span<uint> state, Span<uint> counters, ref uint carry)
    {
        Span<uint> g = stackalloc uint[8];
        for (int round = 0; round < times; round++)
        {
            for (int i = 0; i < 8; i++)
            {
                // Added in 64 bits to keep the overflow: FFFFFFFF + 4D34D34D leaves 4D34D34C and
                // carries 1 into the next counter, or from the last into the next round's first.
                ulong sum = (ulong)counters[i] + s_constants[i] + carry;
                counters[i] = (uint)sum;
                carry = (uint)(sum >> 32);
                // The inner sum wraps at 32 bits before it is squared in 64.
                ulong square = (ulong)(state[i] + counters[i]) * (state[i] + counters[i]);
                g[i] = (uint)square ^ (uint)(square >> 32);
            }
            // A separate loop, since state[0] already needs g[7] and g[6].
            for (int i = 0; i < 8; i++)
            {
                uint last = g[(i + 7) & 7];
                uint before = g[(i + 6) & 7];
                state[i] = (i & 1) == 0
                    ? g[i] + BitOperations.RotateLeft(last, 16) + BitOperations.RotateLeft(before, 16)
                    : g[i] + BitOperations.RotateLeft(last, 8) + before;
            }
        }
    }

    private static void Extract(ReadOnlySpan<uint> x, Span<byte> block)
    {
        for (int i = 0; i < 4; i++)
        {
            // Indexes wrap at 8: word 3 mixes x[6], x[3] and x[1].
            uint word = x[i * 2] ^ (x[(i * 2 + 5) & 7] >> 16) ^ (x[(i * 2 + 3) & 7] << 16);
            BinaryPrimitives.WriteUInt32LittleEndian(block[(i * 4)..], word);
        }
    }
}
