using System.Runtime.InteropServices;
using System.Text;
using HarfBuzzSharp;
using SkiaSharp;
using Tiv.Engine;
using Face = HarfBuzzSharp.Face;

namespace Tiv.Publish;

/// <summary>
/// Takes the Noto fonts of this computer and reduces them to the characters that the game needs, so that it looks the
/// same everywhere.
/// </summary>
internal static unsafe partial class PackedFonts
{
    private const string Library = "libHarfBuzzSharp";
    private const string Notice = "/usr/share/doc/fonts-noto-cjk/copyright";
    private const string NoticeStart = "License: SIL";
    private const int Letters = 1; // the numbers by which the library knows the sets of what to keep and what to leave out
    private const int LeftOut = 3;
    private const int Names = 4;
    private const int Copyright = 0;
    private const int LastName = 14; // the last entry to keep: the address of the licence

    /// <summary>
    /// The characters to keep: Latin with accents, signs, kana and Korean. All others come from the fonts of the
    /// player's computer.
    /// </summary>
    private static readonly (uint First, uint Last)[] s_written =
    [
        (0x20, 0x24F), (0x2000, 0x27BF), (0x3000, 0x30FF), (0x3130, 0x318F), (0x3200, 0x33FF), (0xAC00, 0xD7A3), (0xFF00, 0xFFEF),
    ];

    /// <summary>Tables that aren't needed: they are for scripts with joined letters and for vertical text.</summary>
    private static readonly string[] s_unused = ["GSUB", "GPOS", "GDEF", "BASE", "VORG", "vhea", "vmtx", "DSIG"];

    /// <summary>Returns the reduced fonts. If the Noto fonts aren't installed, the list is empty and the reason is printed.</summary>
    /// <param name="licence">The licence, which has to be shipped with the fonts.</param>
    public static (string Name, byte[] File)[] Cut(out string licence)
    {
        (string Name, SKTypeface Face)[] used = [.. Theme.Current.Texts.Select(static text => (text.Font, text.Bold)).Distinct()
            .Select(static text => (Fonts.FileName(text.Font, text.Bold), Fonts.Face(text.Font, text.Bold).Typeface))];
        licence = "";
        if (!File.Exists(Notice) || used.Any(static font => !font.Face.FamilyName.StartsWith("Noto ", StringComparison.Ordinal)))
        {
            Console.Error.WriteLine("The fonts of the package fonts-noto-cjk aren't installed here."
                + " Players will see those of their own computers.");
            return [];
        }
        string terms = File.ReadAllText(Notice).Split("\n\n").Single(static part => part.StartsWith(NoticeStart, StringComparison.Ordinal));
        var text = new StringBuilder();
        var files = new List<(string, byte[])>();
        foreach ((string name, SKTypeface typeface) in used)
        {
            using SKStreamAsset stream = typeface.OpenStream(out int index);
            using SKData whole = SKData.Create(stream);
            using var blob = new Blob(whole.Data, (int)whole.Size, MemoryMode.ReadOnly);
            using var face = new Face(blob, index);
            files.Add((name, Cut(face.Handle)));
            text.Append($"\n==== {name}, a part of {typeface.FamilyName}: {NameOf(face.Handle, Copyright)}\n");
        }
        licence = $"{text}\n{string.Join('\n', terms.Split('\n').Skip(1).Select(static line => line.Trim() is "." ? "" : line.Trim()))}\n";
        return [.. files];
    }

    private static byte[] Cut(nint face)
    {
        nint wish = hb_subset_input_create_or_fail();
        foreach ((uint first, uint last) in s_written)
        {
            hb_set_add_range(hb_subset_input_set(wish, Letters), first, last);
        }
        hb_set_add_range(hb_subset_input_set(wish, Names), Copyright, LastName);
        foreach (string table in s_unused)
        {
            hb_set_add_range(hb_subset_input_set(wish, LeftOut), Tag.Parse(table), Tag.Parse(table));
        }
        nint cut = hb_subset_or_fail(face, wish);
        nint blob = hb_face_reference_blob(cut != 0 ? cut : throw new InvalidDataException("A font can't be cut."));
        byte* data = hb_blob_get_data(blob, out uint length);
        byte[] file = new ReadOnlySpan<byte>(data, (int)length).ToArray();
        hb_blob_destroy(blob);
        hb_face_destroy(cut);
        hb_subset_input_destroy(wish);
        return file;
    }

    private static string NameOf(nint face, uint name)
    {
        byte[] text = new byte[1024];
        uint length = (uint)text.Length;
        hb_ot_name_get_utf8(face, name, 0, ref length, text);
        return Encoding.UTF8.GetString(text, 0, (int)length);
    }

    [LibraryImport(Library)] private static partial nint hb_subset_input_create_or_fail();
    [LibraryImport(Library)] private static partial nint hb_subset_input_set(nint input, int kind);
    [LibraryImport(Library)] private static partial void hb_subset_input_destroy(nint input);
    [LibraryImport(Library)] private static partial void hb_set_add_range(nint set, uint first, uint last);
    [LibraryImport(Library)] private static partial nint hb_subset_or_fail(nint face, nint input);
    [LibraryImport(Library)] private static partial nint hb_face_reference_blob(nint face);
    [LibraryImport(Library)] private static partial void hb_face_destroy(nint face);
    [LibraryImport(Library)] private static partial byte* hb_blob_get_data(nint blob, out uint length);
    [LibraryImport(Library)] private static partial void hb_blob_destroy(nint blob);
    [LibraryImport(Library)] private static partial uint hb_ot_name_get_utf8(nint face,
        uint name, nint language, ref uint length, byte[] text);
}
