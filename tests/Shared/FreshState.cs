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
/// Resets everything before each test: an empty scene without assets or a connection, the settings of the local world, a new
/// folder, the same random numbers and the same time, which only passes with the game's steps. An unexpected error makes the test
/// fail.
/// </summary>
public sealed class FreshStateAttribute : BeforeAfterTestAttribute
{
    /// <summary>Start time of all tests. Nothing begins or ends by the clock around it.</summary>
    internal static readonly DateTimeOffset Noon = new(2026, 12, 2, 12, 5, 0, TimeSpan.Zero);

    private static readonly string s_folders = Directory.CreateTempSubdirectory("tiv-tests").FullName;

    // deleted at the end, because something that a test has started may still write into its folder
    static FreshStateAttribute() => AppDomain.CurrentDomain.ProcessExit += static (_, _) => Directory.Delete(s_folders, recursive: true);

    internal static Loop Loop { get; private set; } = null!;

    /// <summary>Errors that the game has logged. Tests that cause errors on purpose remove them with <see cref="TakeErrors"/>.</summary>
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
        BeginAnew(); // done now, because the constructor of the next test runs before it is prepared
        string[] errors = TakeErrors();
        Assert.True(errors.Length == 0, string.Join('\n', errors));
    }

    /// <summary>
    /// Empties a table with everything that was derived from its rows. The game reads tables once, but tests hundreds of times,
    /// so old data would collect.
    /// </summary>
    private static void Empty(CGameTable.Table table)
    {
        table.Clear(blAll: true);
        for (Type? type = table.GetType(); type != null; type = type.BaseType)
        {
            const BindingFlags Own = BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public | BindingFlags.DeclaredOnly;
            foreach (FieldInfo field in type.GetFields(Own))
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
        Luck.Repeat(0); // a test may not depend on chance
        ServerClock.Set(Noon.ToUnixTimeSeconds());
        Redraw.IsQuiet = false; // the usual state after an answer from the server
        ProjectSetting.ServerSetting(new ProjectSettingData
        {
            UnwrapKey = "abcdefghijklmnop",
            OptionKey = "abcdefghijklmnopqrstuvwxyzabcdef",
            SignInPrefix = "sign-in-prefix-",
            WorldListPrefix = "world-list",
        });
    }
}
