using System.Globalization;
using Tiv;
using Tiv.Gallery;

// gallery NAME PICTURE.png, or gallery [--only "UI/Item*"] OUTPUT_FOLDER for all, with an index
// gallery --movements Player/Warrior/Warrior PICTURE.jpg [Attack_A...] for a figure's movements
string content = "content";
CLocalization.LanguageIndex = CLocalization.ELanguage.English;
string only = "*";
Vector2 size = new(1280, 720);
string? figure = null;
float distance = 24;
float facing = 130;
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
        case "--movements" when i + 1 < args.Length: figure = args[++i]; break;
        case "--distance" when i + 1 < args.Length: distance = float.Parse(args[++i], CultureInfo.InvariantCulture); break;
        case "--facing" when i + 1 < args.Length: facing = float.Parse(args[++i], CultureInfo.InvariantCulture); break;
        default: rest.Add(args[i]); break;
    }
}
if (rest.Count == 0)
{
    Console.Error.WriteLine("gallery [--canvas 1280x720] [--content FOLDER] [--language Korean] NAME PICTURE.png\ngallery [--canvas 1280x720] [--content FOLDER] [--language Korean] [--only \"UI/Item*\"] OUTPUT_FOLDER [NAME...]\ngallery --movements FIGURE [--distance 24] [--facing 130] PICTURE.jpg [MOVEMENT...]");
    return 1;
}
if (figure != null)
{
    File.WriteAllBytes(rest[0], Strips.Draw(content, figure, [.. rest.Skip(1)], distance, facing));
    return 0;
}
using var pictures = new Pictures(content, size);
if (rest.Count == 2 && rest[1].EndsWith(".png", StringComparison.OrdinalIgnoreCase))
{
    return pictures.Draw(rest[0], rest[1], all: false) ? 0 : 1;
}
return pictures.DrawAll(rest[0], rest.Count > 1 ? rest[1..] : pictures.Names(only));
