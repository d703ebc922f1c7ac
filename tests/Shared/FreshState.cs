using System.Collections;
using System.Reflection;
using Tiv;
using Tiv.LocalWorld.Game;
using Xunit.Sdk;
using Xunit.v3;

[assembly: Parallelization(Mode = ParallelMode.None)]
[assembly: FreshState]

namespace Tiv;

/// <summary>
/// Every test begins in an empty world without assets or a line, with the settings of the local one, a folder of its own, the
/// same luck and the same day, on which no more time passes than the game was stepped by. An error that it doesn't expect fails it.
/// </summary>
public sealed class FreshStateAttribute : BeforeAfterTestAttribute
{
    /// <summary>Far from whatever begins or ends by the clock.</summary>
    internal static readonly DateTimeOffset Noon = new(2026, 12, 2, 12, 5, 0, TimeSpan.Zero);

    private static readonly string s_folders = Directory.CreateTempSubdirectory("tiv-tests").FullName;

    // what a test leaves running may still write after its end
    static FreshStateAttribute() => AppDomain.CurrentDomain.ProcessExit += static (_, _) => Directory.Delete(s_folders, recursive: true);

    internal static Loop Loop { get; private set; } = null!;

    /// <summary>What the game has logged as an error. Who brings one about on purpose takes it with <see cref="TakeErrors"/>.</summary>
    internal static List<string> Errors { get; } = [];

    internal static string[] TakeErrors()
    {
        string[] errors = [.. Errors];
        Errors.Clear();
        return errors;
    }

    public override void Before(MethodInfo methodUnderTest, IXunitTest test)
    {
        Errors.Clear();
        EngineLog.Sink = static (level, text) =>
        {
            if (level == LogLevel.Error)
            {
                Errors.Add(text);
            }
        };
        PathHelper.DataFolder = Directory.CreateDirectory(Path.Combine(s_folders, Path.GetRandomFileName())).FullName;
        BeginAnew();
        CLocalization.LanguageIndex = CLocalization.ELanguage.Korean;
        CLocalization.Load("<Table/>");
        CLoading.Reset();
        Loop = new Loop();
        GameTimer.Device = new SteppedTime(Noon);
        GameTimer.SetServerTime(Noon.ToUnixTimeSeconds());
    }

    public override void After(MethodInfo methodUnderTest, IXunitTest test)
    {
        if (CNetHandler.HasInstance)
        {
            CNetHandler.s_Instance.Clear();
        }
        Scenes.Assets = null;
        Outside.Forget();
        COption.Reset();
        foreach (CGameTable.LoadStep step in CGameTable.LoadOrder("", ""))
        {
            if (step.Load.Target is CGameTable.Table table)
            {
                Empty(table);
            }
        }
        BeginAnew(); // the next test's constructor runs before anything is made fresh
        string[] errors = TakeErrors();
        Assert.True(errors.Length == 0, string.Join('\n', errors));
    }

    /// <summary>A program reads its tables once, the tests hundreds of times: what a table has gathered beside its rows goes too, or every game would have more of it than the one before.</summary>
    private static void Empty(CGameTable.Table table)
    {
        table.Clear(blAll: true);
        for (Type? type = table.GetType(); type != null; type = type.BaseType)
        {
            foreach (FieldInfo field in type.GetFields(BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public | BindingFlags.DeclaredOnly))
            {
                Empty(field.GetValue(table));
            }
        }

        static void Empty(object? gathered)
        {
            if (gathered is Array parts)
            {
                foreach (object? part in parts)
                {
                    Empty(part);
                }
            }
            else if (gathered is IDictionary rows)
            {
                rows.Clear();
            }
            else if (gathered is IList list)
            {
                list.Clear();
            }
        }
    }

    private static void BeginAnew()
    {
        Luck.Repeat(0); // a test never fails by luck
        ServerClock.Set(Noon.ToUnixTimeSeconds());
        News.IsQuiet = false; // as after every answer that came by the line
        ProjectSetting.ServerSetting(new ProjectSettingData
        {
            UnwrapKey = "abcdefghijklmnop",
            OptionKey = "abcdefghijklmnopqrstuvwxyzabcdef",
            SignInPrefix = "sign-in-prefix-",
            WorldListPrefix = "world-list",
        });
    }
}
