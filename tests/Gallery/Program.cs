using System.Globalization;
using System.Numerics;
using Tiv;
using Tiv.Engine;

// gallery [--canvas 1280x720] [--content FOLDER] OUTPUT_FOLDER TEMPLATE...
string content = "content";
Vector2 size = new(1280, 720);
List<string> rest = [];
for (int i = 0; i < args.Length; i++)
{
    switch (args[i])
    {
        case "--canvas":
            float[] sides = [.. args[++i].Split('x').Select(side => float.Parse(side, CultureInfo.InvariantCulture))];
            size = new Vector2(sides[0], sides[1]);
            break;
        case "--content": content = args[++i]; break;
        default: rest.Add(args[i]); break;
    }
}
if (rest.Count < 2)
{
    Console.Error.WriteLine("gallery [--canvas 1280x720] [--content FOLDER] OUTPUT_FOLDER TEMPLATE...");
    return 1;
}
using var screen = new Screen("Gallery", (int)size.X, (int)size.Y, headless: true);
var loop = new Loop(screen);
AssetStore assets = GameAssets.Open(content);
Directory.CreateDirectory(rest[0]);
int failed = 0;
foreach (string path in rest.Skip(1))
{
    var root = new Node("Canvas");
    root.Add<UIBox>();
    root.Add<Canvas>();
    if (assets.Get<Template>(path) is not { } template)
    {
        Console.Error.WriteLine($"There is no usable template {path}.");
        failed++;
        continue;
    }
    template.Create(root);
    for (int frame = 0; frame < 3; frame++)
    {
        loop.Step(0.1f);
    }
    File.WriteAllBytes(Path.Combine(rest[0], path.Replace('/', '-') + ".png"), screen.Picture());
    EngineObject.DestroyNow(root);
}
return failed;
