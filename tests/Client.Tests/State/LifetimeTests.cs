/*
 * Proves that state disappears with the life it belongs to, without a list of fields to reset. One
 * test walks a small sample singleton through the ends of map, character and session. Another
 * fills the state of the real singletons, ends a life and compares text snapshots from before and
 * after. The last inspects static fields by reflection, since these escape the reset and need a
 * mark. A new singleton or static field in the client is therefore checked here without any change
 * to the tests.
 */
using System.Collections;
using System.Reflection;
using System.Runtime.Loader;

namespace Tiv;

/// <summary>State of a character is reset with it, without any special code.</summary>
public sealed class LifetimeTests
{
    /// <summary>An example of a class that is added later.</summary>
    private sealed class Keeper : Singleton<Keeper>
    {
        public int Steps = 3;
        public readonly List<uint> Seen = [];
        public readonly Dictionary<string, int[]> Scores = new() { ["begun"] = [1, 2] };
        public Record Best { get; set; } = new();
        public Signal Changed { get; } = new();

        /// <summary>
        /// Marks move a member away from the character's life: this one already ends with the map,
        /// while World outlasts the character.
        /// </summary>
        [Lasts(Life.Map)] public bool Asked { get; set; }
        [Lasts(Life.Session)] public Record World { get; } = new();

        public sealed class Record
        {
            public string Name = "nobody";
            /// <summary>
            /// A mark inside a longer-lasting object still counts, so Mine is cleared with the
            /// character although the World that holds it stays.
            /// </summary>
            [Lasts(Life.Character)] public int Mine;
        }
    }

    [Fact]
    public void ANewClassNeedsNoEntry()
    {
        Keeper keeper = Keeper.s_Instance;
        // Kept to show later that the reset brings back the first object and not merely an equal
        // one.
        Keeper.Record first = keeper.Best;
        keeper.Changed.Add(static () => { });
        keeper.Steps = 4;
        keeper.Asked = true;
        keeper.World.Name = "Ferry";
        keeper.World.Mine = 5;
        keeper.Best.Name = "Iseul";
        keeper.Best = new Keeper.Record { Name = "Millet" };
        keeper.Seen.Add(1);
        // Changes an array inside the dictionary, so that restoring just the dictionary's entries
        // wouldn't be enough.
        keeper.Scores["begun"][0] = 9;
        keeper.Scores.Add("more", []);

        // Lives end from the shortest to the longest, and after each one the longer-lasting values
        // must still be there. Steps has no mark and so survives the map with its 4.
        CNetData.End(Life.Map);
        Assert.Equal((4, false, "Millet"), (keeper.Steps, keeper.Asked, keeper.Best.Name));
        CNetData.End(Life.Character);
        Assert.Equal((3, "nobody", "Ferry", 0), (keeper.Steps, keeper.Best.Name, keeper.World.Name, keeper.World.Mine));
        Assert.Same(first, keeper.Best);
        Assert.Empty(keeper.Seen);
        Assert.Equal([1, 2], Assert.Single(keeper.Scores).Value);
        // Listeners aren't state: the handler added above stays subscribed after the character is
        // gone.
        Assert.Equal(1, keeper.Changed.Count);
        CNetData.End(Life.Session);
        Assert.Equal("nobody", keeper.World.Name);
    }

    [Theory]
    [InlineData((int)Life.Character)]
    [InlineData((int)Life.Session)]
    public void NothingUnmarkedIsLeft(int life)
    {
        CNetData data = CNetData.s_Instance;
        foreach (Type type in typeof(CNetData).Assembly.GetTypes())
        {
            // Reads each unmarked singleton's instance before the holders are collected. The
            // property is looked up on the generic base, because reflection doesn't return
            // inherited static members by default.
            if (type.BaseType is { IsGenericType: true } kind
                && (kind.GetGenericTypeDefinition() == typeof(Singleton<>) || kind.GetGenericTypeDefinition() == typeof(MonoSingleton<>))
                && type.GetCustomAttribute<LastsAttribute>() == null)
            {
                _ = kind.GetProperty("s_Instance")!.GetValue(null);
            }
        }
        object[] holders = StateText.Holders;
        SortedDictionary<string, string> before = StateText.Of((Life)life, holders);
        foreach (object holder in holders)
        {
            StateFill.Fill(holder, Life.Session);
        }
        // Guards against an empty proof: if filling had changed little, the comparison after the
        // reset would pass without showing anything.
        Assert.True(StateText.Of((Life)life, holders).Except(before).Count() > 1000);

        CNetData.End((Life)life);
        // Pairs are compared by key and value, so what remains is each line that is new or differs
        // from the first snapshot, named in the failure.
        Assert.Empty(StateText.Of((Life)life, holders).Except(before).Select(static line => $"{line.Key} = {line.Value}"));
        Assert.Equal((Life)life == Life.Character ? 1 : 0, data.m_nOpenSlotCount); // the character slots belong to the account
        // Also clears what the character's end leaves behind, so that the filled values don't
        // reach later tests.
        CNetData.End(Life.Session);
    }

    /// <summary>Static fields aren't reset with the character, so each one has to be marked as lasting.</summary>
    [Fact]
    public void NothingOfTheCharacterIsStatic()
    {
        // Loads the client a second time, so its static fields hold their initial values and not
        // what other tests have put there.
        var fresh = new AssemblyLoadContext("Nobody has played yet", isCollectible: true);
        fresh.Resolving += static (_, name) => AssemblyLoadContext.Default.LoadFromAssemblyName(name);
        // Constants are skipped, and read-only fields count just when their value can still be
        // filled. Types with open type parameters are left out, as their static fields can't be
        // read. The array is complete before the context is unloaded.
        string[] unmarked =
        [
            .. from type in fresh.LoadFromAssemblyPath(typeof(CNetData).Assembly.Location).GetTypes()
               where !type.ContainsGenericParameters && !IsWritten(type) && !IsMarked(type)
               from field in type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
               where !field.IsLiteral
                   && !IsMarked(field)
                   && !IsOfScene(field.FieldType)
                   && (!field.IsInitOnly || IsToBeFilled(field.GetValue(null)))
               select $"{type.Name}.{field.Name}",
        ];
        fresh.Unload();
        Assert.True(unmarked.Length == 0,
            $"Keep it in the store or in a singleton, or mark it with [Lasts(Life.Program)]: {string.Join(", ", unmarked)}");

        static bool IsWritten(Type type) => type.Name.Contains('<');
        static bool IsOfScene(Type type) => typeof(EngineObject).IsAssignableFrom(type) || type.GenericTypeArguments.Any(IsOfScene);
        // An empty collection in a read-only field is there to be filled later; an empty array
        // can't grow and is harmless.
        static bool IsToBeFilled(object? value) =>
            value is ICollection { Count: 0 } and not Array
                || value?.GetType().Name.StartsWith("ReactiveProperty", StringComparison.Ordinal) == true;
        // Compares the attribute's name, because a type that is loaded twice is not equal to
        // itself. A mark on an outer type covers the nested ones. The field behind an automatic
        // property is called "<Name>…", so the name between the brackets leads to the property
        // that carries the mark.
        static bool IsMarked(MemberInfo member) =>
            member.CustomAttributes.Any(static mark => mark.AttributeType.Name == nameof(LastsAttribute))
                || (member is Type { DeclaringType: { } outer } && IsMarked(outer))
                || (member is FieldInfo
                    && member.Name.StartsWith('<')
                    && IsMarked(member.DeclaringType!.GetProperty(member.Name[1..member.Name.IndexOf('>')],
                        BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic)!));
    }
}
