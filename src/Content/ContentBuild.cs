using System.Reflection;
using System.Security.Cryptography;
using System.Text;
using Tiv.Content.Figures;
using Tiv.Content.Maps;
using Tiv.Content.Maps.Pictures;
using Tiv.Content.Models;
using Tiv.Content.Sounds;

namespace Tiv.Content;

/// <summary>Finished content, made anew whenever its sources or the builder have changed.</summary>
internal static class ContentBuild
{
    /// <summary>A published program finds it among its sources, and has nothing left to make.</summary>
    public const string Finished = "finished";

    private const string Stamp = "built-from";

    /// <summary>How Windows, Linux and macOS say that somebody else holds a file.</summary>
    private static readonly int[] s_held = [unchecked((int)0x80070020), 11, 35];

    /// <summary>A whole map takes some hundred megabytes while it is drawn, and a piece of music while it is played.</summary>
    private const int LargeAtOnce = 3;

    /// <summary>Returns the folders of the finished files.</summary>
    /// <param name="tell">Hears what takes a while.</param>
    public static string[] Ensure(string sources, string output, Action<string>? tell = null)
    {
        string shipped = Path.Combine(sources, Finished);
        if (Directory.Exists(shipped))
        {
            return Directory.GetDirectories(shipped);
        }
        using FileStream alone = Alone(output);
        string sounds = Path.Combine(sources, "sounds");
        string heard = Path.Combine(output, "heard");
        Renew(heard, State(sounds), folder =>
        {
            tell?.Invoke("Making sounds and music, once.");
            WriteSounds(sounds, Path.Combine(folder, "Sound"));
        });
        string maps = Path.Combine(sources, "maps");
        string read = Path.Combine(output, "read");
        Guid records = typeof(CGameTable).Module.ModuleVersionId;
        Renew(read, records + State(Path.Combine(sources, "tables"), Path.Combine(sources, "texts"), maps), folder =>
        {
            Write(Path.Combine(folder, "Table"), TableBuilder.Build(sources));
            Write(Path.Combine(folder, "Scenes"), Maps(sources).ToDictionary(static map => $"Map_{map.Key}.map", static map => map.Value.Write()));
        });
        string seen = Path.Combine(output, "seen");
        Renew(seen, State(maps, Path.Combine(sources, "movements")), folder =>
        {
            tell?.Invoke("Making models and pictures, once.");
            WriteModels(folder, new Movements(sources));
            WritePictures(folder, Maps(sources), MapBuilder.Views(sources, TableBuilder.ReadLabels(sources)));
            Parallel.ForEach(Faces.All(model => ModelFile.Read(File.ReadAllBytes(Path.Combine(folder, model + ".model")))), face => WriteFile(folder, face.Key, face.Value()));
        });
        return [heard, read, seen];
    }

    private static Dictionary<uint, MapFile> Maps(string sources) => MapBuilder.BuildAll(sources, TableBuilder.ReadLabels(sources));

    /// <summary>Another program has the file, which is no fault of the disk.</summary>
    public static bool IsHeld(IOException fault) => s_held.Contains(fault.HResult);

    /// <summary>A second game that starts meanwhile waits for what the first one makes.</summary>
    private static FileStream Alone(string output)
    {
        Directory.CreateDirectory(output);
        while (true)
        {
            try
            {
                return new FileStream(Path.Combine(output, "lock"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException busy) when (IsHeld(busy))
            {
                Thread.Sleep(100);
            }
        }
    }

    private static void Renew(string folder, string state, Action<string> build)
    {
        string stamp = Path.Combine(folder, Stamp);
        if (File.Exists(stamp) && File.ReadAllText(stamp) == state)
        {
            return;
        }
        if (Directory.Exists(folder))
        {
            Directory.Delete(folder, recursive: true);
        }
        Directory.CreateDirectory(folder);
        build(folder);
        File.WriteAllText(stamp, state);
    }

    private static void WriteSounds(string sources, string folder)
    {
        Dictionary<string, Func<Wave>> sounds = SoundRecipes.Read(File.ReadAllText(Path.Combine(sources, "sounds.txt")));
        var music = MusicText.Read(File.ReadAllText(Path.Combine(sources, "music.txt")));
        Parallel.ForEach(music.Pieces.GroupBy(static piece => piece.Name), new ParallelOptions { MaxDegreeOfParallelism = LargeAtOnce }, pieces =>
        {
            var file = new VorbisFile();
            foreach (MusicPiece piece in pieces)
            {
                file.Add(MusicPlayer.Play(music, piece));
            }
            WriteFile(folder, $"BGM/{pieces.Key}.ogg", file.End());
        });
        Parallel.ForEach(sounds, sound => WriteFile(folder, sound.Key + ".wav", sound.Value().ToFile()));
    }

    private static void Write(string folder, Dictionary<string, byte[]> files)
    {
        Directory.CreateDirectory(folder);
        foreach ((string name, byte[] file) in files)
        {
            File.WriteAllBytes(Path.Combine(folder, name), file);
        }
    }

    /// <summary>Maps that look alike share theirs.</summary>
    private static void WritePictures(string folder, Dictionary<uint, MapFile> maps, ILookup<uint, MapView> views)
    {
        Dictionary<string, MeshData> models = Directory.GetFiles(Path.Combine(folder, "Scenery")).ToDictionary(static file => Path.GetFileNameWithoutExtension(file), static file => ModelFile.Read(File.ReadAllBytes(file)).Parts[0]);
        Parallel.ForEach(maps.GroupBy(static map => map.Value.Looks()), new ParallelOptions { MaxDegreeOfParallelism = LargeAtOnce }, alike =>
        {
            var pictures = new MapPictures(alike.First().Value, models.GetValueOrDefault);
            byte[] small = pictures.SmallMap();
            byte[] loading = pictures.LoadingPicture();
            foreach ((uint number, _) in alike)
            {
                WriteFile(folder, $"UITexture/Map/MiniMap/Map_{number}.jpg", small);
                WriteFile(folder, $"UITexture/Loading/{(number == MapScene.Landing ? CSceneLoadManager.FirstPicture : $"Map_{number}")}.jpg", loading);
                foreach (MapView view in views[number])
                {
                    WriteFile(folder, $"UITexture/{view.Picture}.jpg", pictures.View(view, name => Faces.Standing(ModelFile.Read(File.ReadAllBytes(Path.Combine(folder, $"{name}.model"))))));
                }
            }
        });
    }

    private static void WriteModels(string folder, Movements movements)
    {
        Parallel.ForEach(FigureModels.All(movements).Concat(SceneryModels.All()), model =>
        {
            WriteFile(folder, model.Key + ".model", ModelFile.Write(model.Value()));
        });
    }

    private static void WriteFile(string folder, string name, byte[] file)
    {
        string path = Path.Combine(folder, name);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllBytes(path, file);
    }

    private static string State(params string[] sources)
    {
        using var state = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        state.AppendData(Encoding.UTF8.GetBytes(typeof(ContentBuild).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().Single(static entry => entry.Key == "Makers").Value!));
        foreach (string folder in sources)
        {
            foreach (string file in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
            {
                state.AppendData(Encoding.UTF8.GetBytes(file[folder.Length..]));
                state.AppendData(File.ReadAllBytes(file));
            }
        }
        return Convert.ToHexString(state.GetHashAndReset());
    }
}
