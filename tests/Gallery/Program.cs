using System.Globalization;
using System.Numerics;
using Tiv;
using Tiv.Engine;
using Tiv.Gallery;

// gallery NAME PICTURE.png, or gallery [--only "UI/Item*"] OUTPUT_FOLDER for all, with an index
string content = "content";
CLocalization.LanguageIndex = CLocalization.ELanguage.English;
string only = "*";
Vector2 size = new(1280, 720);
List<string> rest = [];
for (int i = 0; i < args.Length; i++)
{
    switch (args[i])
    {
        case "--canvas" when i + 1 < args.Length:
            float[] sides = [.. args[++i].Split('x').Select(side => float.Parse(side, CultureInfo.InvariantCulture))];
            size = new Vector2(sides[0], sides[^1]);
            break;
        case "--content" when i + 1 < args.Length: content = args[++i]; break;
        case "--language" when i + 1 < args.Length: CLocalization.LanguageIndex = Enum.Parse<CLocalization.ELanguage>(args[++i]); break;
        case "--only" when i + 1 < args.Length: only = args[++i]; break;
        default: rest.Add(args[i]); break;
    }
}
if (rest.Count == 0)
{
    Console.Error.WriteLine("gallery [--canvas 1280x720] [--content FOLDER] [--language Korean] NAME PICTURE.png\ngallery [--canvas 1280x720] [--content FOLDER] [--language Korean] [--only \"UI/Item*\"] OUTPUT_FOLDER [NAME...]");
    return 1;
}
using var pictures = new Pictures(content, size);
if (rest.Count == 2 && rest[1].EndsWith(".png", StringComparison.OrdinalIgnoreCase))
{
    return pictures.Draw(rest[0], rest[1], all: false) ? 0 : 1;
}
return pictures.DrawAll(rest[0], rest.Count > 1 ? rest[1..] : pictures.Names(only));
