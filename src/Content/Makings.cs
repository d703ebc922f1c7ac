/*
 * Describes the tables, sounds, models and pictures of the game as Making records, each with the
 * text on which its files depend and a function that makes them. That text is the identity of the
 * work: if it stays the same and the files exist, FinishedFolder keeps them. The functions run
 * later and in parallel, so what they share must only be read. Pictures reads finished models
 * while it lists, so the work from Models must be done first.
 */
using System.Reflection;
using System.Security.Cryptography;
using Tiv.Content.Figures;
using Tiv.Content.Maps;
using Tiv.Content.Maps.Pictures;
using Tiv.Content.Models;
using Tiv.Content.Sounds;

namespace Tiv.Content;

/// <summary>Lists all finished files and what each is made from.</summary>
internal static class Makings
{
    /// <summary>The music that plays before the character is in the world.</summary>
    private const string Title = "title";

    /// <summary>The pictures that are needed before the character is in the world: for films and loading screens.</summary>
    private static readonly string[] s_first = ["Film/", "Loading/UI_"];

    /// <summary>A hash of the code that makes one kind of content.</summary>
    public static string By(string kind) =>
        typeof(Makings).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().Single(entry => entry.Key == kind).Value!;

    /// <summary>
    /// The tables and all maps are one piece of work, so any change makes them all again. The
    /// folder isn't part of From; what changes in it counts only through texts. The maps are built
    /// inside the function, hence only when they are needed.
    /// </summary>
    public static IEnumerable<Making> Tables(string sources, string texts)
    {
        WorldCheck.ReadAll(sources);
        yield return new Making(typeof(CGameTable).Module.ModuleVersionId + By("Tables") + texts, () =>
            TableBuilder.Build(sources).Select(static table => KeyValuePair.Create("Table/" + table.Key, table.Value))
                .Concat(Maps(sources).Select(static map => KeyValuePair.Create($"Scenes/Map_{map.Key}.map", map.Value.Write()))));
    }

    public static IEnumerable<Making> Sounds(string sources)
    {
        string recipes = File.ReadAllText(Path.Combine(sources, "sounds.txt"));
        string score = File.ReadAllText(Path.Combine(sources, "music.txt"));
        var music = MusicText.Read(score);
        foreach (IGrouping<string, MusicPiece> pieces in music.Pieces.GroupBy(static piece => piece.Name))
        {
            // The whole score is in From, so a change to one piece makes all music again. The name
            // keeps the digests apart; with equal ones, a finished piece would pass for another
            // that is missing.
            yield return new Making(By("Sounds") + score + pieces.Key, () =>
            {
                var file = new VorbisFile();
                foreach (MusicPiece piece in pieces)
                {
                    MusicPlayer.Play(music, piece, file.Add);
                }
                return [new($"Sound/BGM/{pieces.Key}.ogg", file.End())];
            }, Effort: 40, Later: pieces.Key != Title);
        }
        foreach ((string name, Func<Wave> play) in SoundRecipes.Read(recipes))
        {
            yield return new Making(By("Sounds") + recipes + name, () => [new($"Sound/{name}.wav", play().ToFile())]);
        }
    }

    public static IEnumerable<Making> Models(string sources)
    {
        var movements = new Movements(sources);
        // Takes several names because figures with an equal recipe share one model: it is made
        // once, and the same bytes go under each name. A new name in the group makes the model
        // again.
        Making Model(IEnumerable<string> names, string from, Func<ModelData> make) => new(By("Shapes") + from + string.Concat(names), () =>
        {
            byte[] file = ModelFile.Write(make());
            return names.Select(name => KeyValuePair.Create(name + ".model", file));
        });
        return FigureModels.All(movements).GroupBy(static figure => figure.Value, static figure => figure.Key)
            .Select(names => Model(names, movements.Text(names.Key.Movements), names.Key.Make))
            .Concat(SceneryModels.All().Select(thing => Model([thing.Key], "", thing.Value)));
    }

    /// <summary>The pictures of all maps; maps that look alike share theirs. A picture is made again if a model that it shows has changed.</summary>
    public static IEnumerable<Making> Pictures(string sources, string models)
    {
        var prints = new Dictionary<string, string>();
        byte[] Model(string model) => File.ReadAllBytes(Path.Combine(models, model + ".model"));
        // Keeps the hashes, since maps can show the same things. Only the listing uses prints; the
        // functions that draw in parallel don't touch it.
        string Print(string model) =>
            prints.TryGetValue(model, out string? known) ? known : prints[model] = Convert.ToHexString(SHA256.HashData(Model(model)));
        string Seen(IEnumerable<string> shown) => By("Pictures") + string.Concat(shown.Distinct().Select(Print));
        Dictionary<string, MeshData> scenery = Directory.GetFiles(Path.Combine(models, "Scenery"))
            .ToDictionary(static file => Path.GetFileNameWithoutExtension(file),
                static file => ModelFile.Read(File.ReadAllBytes(file)).Parts[0]);

        ILookup<uint, MapView> views = MapBuilder.Views(sources, TableBuilder.ReadLabels(sources));
        foreach (IGrouping<string, KeyValuePair<uint, MapFile>> alike in Maps(sources).GroupBy(static map => map.Value.Looks()))
        {
            MapFile map = alike.First().Value;
            uint[] numbers = [.. alike.Select(static map => map.Key)];
            // Views are listed under the first map of their text, so each is taken once, even if
            // that text serves several maps.
            MapView[] taken = [.. numbers.SelectMany(number => views[number])];
            // Things without a file in Scenery, as effects can be, are left out because Print
            // would fail to read them.
            IEnumerable<string> shown = map.Things.Select(static things => things.Model)
                .Where(scenery.ContainsKey)
                .Select(static model => "Scenery/" + model)
                .Concat(taken.SelectMany(static view => view.Figures).Select(static figure => figure.Model));
            // The numbers belong to the text because files are named after them: a further map
            // that looks alike needs its own.
            string wanted = string.Join(' ', numbers)
                + string.Concat(taken.Select(static view => $"{view}{string.Join(' ', view.Figures)}"));
            yield return new Making(Seen(shown) + wanted + alike.Key, Draw, Effort: 20,
                Later: !taken.Any(static view => Array.Exists(s_first, view.Picture.StartsWith)), Maps: numbers);

            // The files come one by one, so pictures stays open until the last is taken, and each
            // can be written before the next is drawn.
            IEnumerable<KeyValuePair<string, byte[]>> Draw()
            {
                using var pictures = new MapPictures(map, scenery.GetValueOrDefault);
                (byte[] small, byte[]? surroundings) = pictures.SmallMap();
                byte[] loading = pictures.LoadingPicture();
                foreach (uint number in numbers)
                {
                    yield return new($"UITexture/Map/MiniMap/Map_{number}.jpg", small);
                    if (surroundings != null)
                    {
                        yield return new($"UITexture/Map/MiniMap/Map_{number}{MapScene.Surroundings}.jpg", surroundings);
                    }
                    string shownFirst = number == MapScene.Landing ? CSceneLoadManager.FirstPicture : $"Map_{number}";
                    yield return new($"UITexture/Loading/{shownFirst}.jpg", loading);
                }
                foreach (MapView view in taken)
                {
                    yield return new($"UITexture/{view.Picture}.jpg",
                        pictures.View(view, name => Faces.Standing(ModelFile.Read(Model(name)))));
                }
            }
        }
        foreach (Portrait face in Faces.All())
        {
            // The hash has a face drawn again once its model changes; the name of the picture
            // keeps apart faces that show the same model.
            yield return new Making(Seen([face.Model]) + face.Picture,
                () => [new(face.Picture, face.Draw(ModelFile.Read(Model(face.Model))))]);
        }
    }

    private static Dictionary<uint, MapFile> Maps(string sources) => MapBuilder.BuildAll(sources, TableBuilder.ReadLabels(sources));
}
