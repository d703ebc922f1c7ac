/*
 * Builds the icon files byte by byte around PNG pictures, which Picture paints from the sprite
 * "program". ForWindows packs four sizes behind a table that says where each picture starts.
 * ForMac packs a single picture, with its lengths written by BigEndian because BinaryWriter would
 * write the low byte first.
 */
using SkiaSharp;
using Tiv.Engine;

namespace Tiv.Publish;

/// <summary>Writes the program's icon in the formats that operating systems need.</summary>
internal static class IconFile
{
    private const int Largest = 256;

    public static byte[] ForWindows()
    {
        int[] sizes = [16, 32, 48, Largest];
        byte[][] pictures = [.. sizes.Select(Picture)];
        using var memory = new MemoryStream();
        using var file = new BinaryWriter(memory);
        file.Write((short)0);
        file.Write((short)1); // 1 is an icon, 2 would be a mouse pointer
        file.Write((short)sizes.Length);
        // The first picture starts after the head of 6 bytes and one entry of 16 bytes for each
        // size: 6 + 16 * 4 = 70.
        int at = 6 + 16 * sizes.Length;
        for (int i = 0; i < sizes.Length; i++)
        {
            file.Write((byte)sizes[i]); // 0 stands for 256
            file.Write((byte)sizes[i]);
            file.Write((short)0);
            file.Write((short)1);
            file.Write((short)32); // bits for each pixel
            file.Write(pictures[i].Length);
            file.Write(at);
            at += pictures[i].Length;
        }
        // The pictures must follow in the order of their entries, because the positions were added
        // up that way.
        Array.ForEach(pictures, file.Write);
        return memory.ToArray();
    }

    public static byte[] ForMac()
    {
        byte[] picture = Picture(Largest);
        const int Head = 8;
        using var memory = new MemoryStream();
        memory.Write("icns"u8);
        // Both lengths count their own heads: a picture of 1000 bytes gives 1016 here and 1008
        // below.
        memory.Write(BigEndian(Head + Head + picture.Length));
        memory.Write("ic08"u8); // the code for 256 pixels
        memory.Write(BigEndian(Head + picture.Length));
        memory.Write(picture);
        return memory.ToArray();
    }

    private static byte[] BigEndian(int number) => [(byte)(number >> 24), (byte)(number >> 16), (byte)(number >> 8), (byte)number];

    private static byte[] Picture(int size)
    {
        // Paint gets the factor between the two widths: 3 for a drawing 16 wide and a size of 48.
        Sprite drawing = Sprites.Get("program")!;
        using SKBitmap painted = drawing.Paint(size / drawing.Size.X);
        using SKData file = painted.Encode(SKEncodedImageFormat.Png, 100);
        return file.ToArray();
    }
}
