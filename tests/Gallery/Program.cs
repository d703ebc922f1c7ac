/*
 * Turns the command line into one of three jobs: a strip of a figure's animations, one window's
 * picture, or a folder of pictures with an index. The loop takes out the options and leaves the
 * other arguments in rest, whose count and ending choose between the two window jobs. A figure is
 * handled first and returns before Pictures is created. The exit code is 0 on success, 1 for a
 * wrong call or a failed single picture, and the number of failed windows for a folder.
 */
using System.Globalization;
using Tiv;
using Tiv.Gallery;

// Draws one window: gallery NAME PICTURE.png. All windows with an index: gallery [--only "UI/Item*"] OUTPUT_FOLDER. Animations
// of a figure: gallery --movements Player/Warrior/Warrior PICTURE.jpg [Attack_A...]
string content = "content";
// Set before the loop, so that --language can replace it.
CLocalization.LanguageIndex = CLocalization.ELanguage.English;
string only = "*";
Vector2 size = new(1280, 720);
string? figure = null;
float distance = 24;
float facing = 130;
List<string> rest = [];
for (int i = 0; i < args.Length; i++)
{
    // An option takes its value with ++i, so --facing -90 works although -90 starts with a hyphen.
    // An option without a value fails its guard and falls to the case for unknown ones, which
    // therefore has to come after them.
    switch (args[i])
    {
        case "--canvas" when i + 1 < args.Length:
            // 1280x720 gives 1280 and 720; a single number such as 800 is both first and last, and
            // gives a square.
            float[] sides = [.. args[++i].Split('x').Select(side => float.Parse(side, CultureInfo.InvariantCulture))];
            size = new Vector2(sides[0], sides[^1]);
            break;
        case "--content" when i + 1 < args.Length: content = args[++i]; break;
        case "--language" when i + 1 < args.Length: CLocalization.LanguageIndex = Enum.Parse<CLocalization.ELanguage>(args[++i]); break;
        case "--only" when i + 1 < args.Length: only = args[++i]; break;
        case "--movements" when i + 1 < args.Length: figure = args[++i]; break;
        case "--distance" when i + 1 < args.Length: distance = float.Parse(args[++i], CultureInfo.InvariantCulture); break;
        case "--facing" when i + 1 < args.Length: facing = float.Parse(args[++i], CultureInfo.InvariantCulture); break;
        case ['-', ..] and not "--help": return Explain($"There is no {args[i]}, or its value is missing.");
        case "--help": return Explain("");
        default: rest.Add(args[i]); break;
    }
}
if (rest.Count == 0)
{
    return Explain("Say what to draw, and where to.");
}
if (figure != null)
{
    File.WriteAllBytes(rest[0], Strips.Draw(content, figure, [.. rest.Skip(1)], distance, facing));
    return 0;
}
using var pictures = new Pictures(content, size);
// Without the ending .png, the first argument is a folder and the second a window's name.
if (rest.Count == 2 && rest[1].EndsWith(".png", StringComparison.OrdinalIgnoreCase))
{
    return pictures.Draw(rest[0], rest[1], all: false) ? 0 : 1;
}
// Names given on the command line win; --only counts just when there are none.
return pictures.DrawAll(rest[0], rest.Count > 1 ? rest[1..] : pictures.Names(only));

// An empty fault means that help was asked for: the text goes to the normal output and the code is
// 0. TrimStart then removes the blank first line.
static int Explain(string fault)
{
    (fault.Length > 0 ? Console.Error : Console.Out).WriteLine($"""
        {fault}
        Pictures of windows, with the samples of their templates, and of figures.

        gallery NAME PICTURE.png                one window: gallery UI/BankWindow bank.png
        gallery FOLDER [NAME...]                several, or all, with an index
        gallery --movements FIGURE PICTURE.jpg [MOVEMENT...]

        --only "UI/Item*"       of all, those whose names fit
        --canvas 1280x720       size of the pictures
        --language Korean
        --content FOLDER        instead of ./content
        --distance 24           how far away a figure stands
        --facing 130            and where it looks, in degrees
        """.TrimStart());
    return fault.Length > 0 ? 1 : 0;
}
