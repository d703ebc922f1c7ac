/*
 * Checks the movements of figures by calculating with their poses instead of drawing them. Clips
 * makes the clips of a class from the shared s_texts, and Human.Body.Standing turns a pose into
 * the places and turns of the bones, from which the tests measure feet, weapons, arms and the
 * bowstring. The test of clothes goes further and puts meshes of a whole model into the pose.
 * Several tests collect the names of failing clips first, so that one failure shows them together.
 */
using Tiv.Content;
using Tiv.Content.Figures;
using Tiv.Content.Models;

namespace Tiv;

public class MovementTests
{
    /// <summary>
    /// Speed over the ground that the feet in "Run" have to match to within 15 percent, so from
    /// 4.25 to 5.75.
    /// </summary>
    private const float RunSpeed = 5;

    /// <summary>Depth to which a figure may sink into the grass.</summary>
    private const float Sinks = 0.12f;

    private static readonly Movements s_texts = new(ContentFolder.Find());

    public static TheoryData<string> AllClasses => [.. Classes.Names];

    [Theory]
    [MemberData(nameof(AllClasses))]
    public void EverySkillIsShownAndItsBlowFallsWhenItIsFelt(string name)
    {
        TestWorld.LoadTables();
        // "Warrior" becomes UC_WARRIOR. Parse throws if a class has no such member, so a new class
        // needs one.
        EUseClass user = Enum.Parse<EUseClass>($"UC_{name.ToUpperInvariant()}");
        ClipData[] clips = Clips(name);
        foreach (CGameTable.SSkillData skill in CGameTable.PlayerSkill.GetKeyList()
            .Select(static key => CGameTable.PlayerSkill.GetValue(key)!))
        {
            // Use_Class can combine several classes as flags, hence HasFlag. UC_COMMON is compared
            // separately, because it stands for no single class.
            if (skill.Skill_Type == ESkillType.ST_Passive || (skill.Use_Class != EUseClass.UC_COMMON && !skill.Use_Class.HasFlag(user)))
            {
                continue;
            }
            ClipData? shown = clips.FirstOrDefault(clip => clip.Name == skill.Ani_Name);
            Assert.True(shown != null, $"{skill.Index} has no {skill.Ani_Name}");
            if (skill.m_Damage_Value > 0)
            {
                // With the tolerance, the blow of a base skill has to fall between 0.32 and 0.38,
                // and any other between 0.47 and 0.53. Single also fails if a clip has two blows
                // or none. Skills without damage need no such event.
                float felt = skill.Skill_Atk_Series == ESkillAttackSeries.SAS_BASE_SKILL ? 0.35f : 0.5f;
                Assert.Equal(felt, Assert.Single(shown.Events, static moment => moment.Method == "HandleAttack").Time, 0.03f);
            }
        }
    }

    [Theory]
    [MemberData(nameof(AllClasses))]
    public void FeetOnTheGroundGoBackAsFastAsTheFigureRuns(string name)
    {
        ClipData run = Clips(name).Single(static clip => clip.Name == "Run");
        // The poses include both ends of the clip, so 13 poses make 12 steps: a length of 0.6
        // gives 0.05 for each.
        float apart = run.Length / (run.Poses.Length - 1);
        Vector3[] places = [.. run.Poses.Select(static pose => Human.Body.Standing(pose).Places[Human.Body["Bip01 R Foot"]])];
        // A step counts only if the foot is below 0.14 at both of its ends, because a raised foot
        // swings forward. Z falls while the foot goes back, so a step from 0.30 to 0.05 in 0.05
        // gives a speed of 5. If the foot never came down, Average would throw on the empty list.
        float[] speeds = [.. places.Zip(places.Skip(1))
            .Where(static step => MathF.Max(step.First.Y, step.Second.Y) < 0.14f)
            .Select(step => (step.First.Z - step.Second.Z) / apart)];
        Assert.InRange(speeds.Average(), RunSpeed * 0.85f, RunSpeed * 1.15f);
    }

    /// <summary>
    /// The offset is a point in the space of the hand's bone. Archer and Sorceress have two rows,
    /// so that points on both sides of the hand are tested.
    /// </summary>
    [Theory]
    [InlineData("Warrior", "Bip01 Prop1", 0, 0, 1.27f)]
    [InlineData("Archer", "Bip01 Prop2", 0, .72f, 0)]
    [InlineData("Archer", "Bip01 Prop2", 0, -.72f, 0)]
    [InlineData("Sorceress", "Bip01 Prop1", .05f, 1.2f, .2f)]
    [InlineData("Sorceress", "Bip01 Prop1", -.04f, -.7f, -.13f)]
    [InlineData("Rogue", "Bip01 Prop1", 0, 0, .72f)]
    [InlineData("Paladin", "Bip01 Prop1", .05f, .9f, .16f)]
    [InlineData("Warlock", "Bip01 Prop1", .07f, 1.3f, .24f)]
    [InlineData("Lancer", "Bip01 Prop1", .07f, 1.4f, .25f)]
    public void WeaponsStayAboveTheGround(string name, string hand, float x, float y, float z)
    {
        int held = Human.Body[hand];
        List<string> below = [];
        foreach (ClipData clip in Clips(name).Where(static clip => clip.Name is not ("Death" or "PickUp")))
        {
            // The offset turns with the bone before the bone's place is added. The pattern only
            // gives names to both results of Standing within one expression.
            float lowest = clip.Poses.Min(pose => Human.Body.Standing(pose) is var (places, turns)
                ? (places[held] + Vector3.Transform(new Vector3(x, y, z), turns[held])).Y
                : 0);
            // A lowest point of -0.10 is let through, and one of -0.15 is listed.
            if (lowest < -Sinks)
            {
                below.Add($"{clip.Name} {lowest:0.00}");
            }
        }
        Assert.Empty(below);
    }

    /// <summary>In some poses, a staff went through its owner's skirt and boot, and a bow through the archer's hat.</summary>
    [Theory]
    [MemberData(nameof(AllClasses))]
    public void WhoeverStandsHoldsTheWeaponOutOfTheClothes(string name)
    {
        // The centre of a weapon's triangle counts as inside the cloth only if rays to all four
        // sides hit it in less than this distance. A point beside a skirt has at least one open
        // side, and isn't counted.
        const float Near = 1;
        Vector3[] sides = [Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ];
        ModelData model = Classes.Make(name, s_texts);
        IEnumerable<string> through = from clip in model.Clips
            where clip.Name is "Stand" or "Stand_Talk" or "Creat_Stand"
            from worn in (string[])["head", "bottoms"]
            let cloth = Tree(Shown(clip, worn))
            let within = Centres(Shown(clip, "weapon")).Count(point => sides.All(side => cloth.Cast(point, side, Near) < Near))
            where within > 0
            select $"{clip.Name} {worn} {within}";
        Assert.Empty(through);

        // The model is reduced to one part and one clip, and the clip is handed over as "Stand"
        // whatever its real name is, so that Faces.Standing shows the pose under test.
        MeshData Shown(ClipData clip, string part) => Faces.Standing(model with
        {
            Parts = [model.Parts.Single(worn => worn.Name == $"{name.ToLowerInvariant()}_{part}_2")],
            Clips = [clip with { Name = "Stand" }],
        });

        static TriangleTree Tree(MeshData mesh)
        {
            var tree = new TriangleTree();
            tree.Add(mesh);
            tree.Build();
            return tree;
        }
    }

    /// <summary>A warrior's arm went through his body.</summary>
    [Theory]
    [MemberData(nameof(AllClasses))]
    public void NoArmRunsThroughTheBody(string name)
    {
        const float Brushes = 2;
        Body body = Human.Body;
        var trunk = new Trunk(body);
        // The deepest pose decides, so a single bad one is enough to list the clip with its arm.
        IEnumerable<string> through = from clip in Clips(name)
            from arm in body.Arms
            let deepest = clip.Poses.Max(pose => body.Standing(pose) is var (places, turns)
                ? trunk.Depth(places[arm.Upper], places[arm.Middle], places[arm.End], places, turns)
                : 0)
            where deepest > Brushes
            select $"{clip.Name} {arm.Key} {deepest:0.00}";
        Assert.Empty(through);
    }

    /// <summary>The bowstring bent in mid-air, while the hand that should have drawn it lay on the chest.</summary>
    [Fact]
    public void TheHandHoldsADrawnBowstring()
    {
        const float Drawn = 0.3f;
        (int bowstring, int hand) = (Human.Body["Bowstring"], Human.Body["Bip01 Prop1"]);
        // Drawing the string moves it towards lower Z, so the distance drawn is the place at rest
        // minus the place in the pose.
        float rest = Human.Body.Skeleton.Places[bowstring].Z;
        List<string> shots = [];
        foreach (ClipData clip in Clips("Archer"))
        {
            foreach (BonePose[] pose in clip.Poses.Where(pose => rest - pose[bowstring].Position.Z > Drawn))
            {
                Vector3[] places = Human.Body.Standing(pose).Places;
                Assert.InRange(Vector3.Distance(places[bowstring], places[hand]), 0, 0.04f);
                shots.Add(clip.Name);
            }
        }
        // Without this, the test would also pass if no clip ever drew the string, because the loop
        // would then compare nothing.
        Assert.Superset(new HashSet<string> { "Creat_Stand", "Attack_A", "Attack_B", "Skill_A" }, shots.ToHashSet());
    }

    [Fact]
    public void AMisspeltLineIsToldWithItsMovement()
    {
        Directory.CreateDirectory(PathHelper.CachPath("movements"));
        File.WriteAllText(PathHelper.CachPath("movements/people.txt"), "# all\n[Stand 1 loop]\nR amr: 0,0,1");
        var texts = new Movements(PathHelper.DataFolder);
        Assert.Contains("people.txt:2: Stand leads R amr", Assert.Throws<SourceFault>(() => texts.Make(Human.Body, "people")).Message);
    }

    private static ClipData[] Clips(string name) => s_texts.Make(Human.Body, "people", name.ToLowerInvariant());

    private static IEnumerable<Vector3> Centres(MeshData mesh) =>
        mesh.Indices.Chunk(3).Select(corners => corners.Aggregate(Vector3.Zero, (sum, corner) => sum + mesh.Vertices[corner].Position) / 3);
}
