/*
 * Makes the clips of people from texts in the code. Make picks arm keys and a stance for the grip,
 * puts them into the texts of Standing and Running, and hands each text to ClipMaker with its
 * events. Attacks chooses the blows that suit the grip; the remaining movements are the same for
 * all. WithLobby adds renamed copies to finished clips. A text has a heading with name, seconds
 * and loop or hold, then keys for each bone, whose times are shares of the clip: 1 is its end,
 * however long it lasts.
 */
namespace Tiv.Content.Figures;

/// <summary>How people hold what they carry; everything else they do alike.</summary>
internal enum Grip
{
    /// <summary>Nothing in the hands; they rest before the belly.</summary>
    Empty,

    /// <summary>A blade upright at the shoulder.</summary>
    Blade,

    /// <summary>A staff or spear on the ground.</summary>
    Staff,

    /// <summary>A bow in the left hand.</summary>
    Bow,
}

/// <summary>The movements of people.</summary>
internal static class PeopleClips
{
    /// <summary>
    /// These names go into the clips as text, so the compiler can't notice when they no longer
    /// match their receiver.
    /// </summary>
    private const string Blow = "HandleAttack";
    private const string Heard = "HandleSound";
    private const string Step = "HandleStepRun";

    public static ClipData[] Make(Body body, Grip grip)
    {
        // Five strings for standing, then three for running. A right hand that carries nothing
        // swings from 38 to -38 in a run; with a blade the arm only goes from 24 to 2, and with a
        // staff from 12 to -22, which keeps the weapon steady.
        Arms arms = grip switch
        {
            Grip.Blade => new("0 8,0,4; .5 10,0,6", "0 -122,0,-14; .5 -119,0,-14", "0 -4,0,72", "0 6,0,0; .5 8,0,2", "0 -34,-10,0; .5 -30,-10,0",
                "0 24,0,10; .5 2,0,8", "0 -120,0,-12; .5 -112,0,-12", "0 -2,0,72; .5 -8,0,72"),
            Grip.Staff => new("0 -28,0,2; .5 -25,0,4", "0 -52,0,-12; .5 -56,0,-12", "0 68,0,4; .5 69,0,4", "0 10,0,-6; .5 8,0,-4", "0 -40,-20,0; .5 -46,-20,0",
                "0 12,0,-6; .5 -22,0,-6", "0 -70,0,0; .5 -70,0,0", "0 100,0,0; .5 116,0,0"),
            Grip.Bow => new("0 6,0,-4; .5 9,0,-4", "0 -30,0,0; .5 -34,0,0", "0 10,0,0", "0 -14,0,2; .5 -12,0,3", "0 -40,0,0; .5 -43,0,0",
                "0 38,0,-6; .5 -38,0,-6", "0 -70,0,0; .5 -95,0,0", "0 0,0,0"),
            _ => new("0 -8,0,-12", "0 -75,-48,0; .5 -70,-48,0", "0 0,0,0", "0 -8,0,-12", "0 -75,-48,0; .5 -70,-48,0",
                "0 38,0,-6; .5 -38,0,-6", "0 -70,0,0; .5 -95,0,0", "0 0,0,0"),
        };
        // A blade has the wide stance even at rest, so its Stand differs from its Stand_Battle
        // only in height and pace.
        bool wide = grip == Grip.Blade;
        // The steps at .02 and .52 come just after the first keys of !R and !L in Running, at 0
        // and .5; they must be moved together.
        return
        [
            ClipMaker.Make(body, Standing("Stand 2.4 loop", arms, wide, low: 0)),
            ClipMaker.Make(body, Standing("Stand_Battle 1.5 loop", arms, wide: true, low: 0.05f)),
            ClipMaker.Make(body, Running(arms), new ClipEvent(0.02f, Step, ""), new ClipEvent(0.52f, Step, "")),
            .. Attacks(body, grip),
            ClipMaker.Make(body, KnockBack),
            ClipMaker.Make(body, Death, new ClipEvent(0.4f, Heard, "Sound/s_Fight/death,0.8")),
            ClipMaker.Make(body, PickUp),
            ClipMaker.Make(body, Working),
        ];
    }

    /// <summary>How a class shows itself before it goes into the world: the same movements, but nobody is hit.</summary>
    public static ClipData[] WithLobby(ClipData[] clips)
    {
        // Needs clips with these three names, as Make returns them; First throws if one is
        // missing. The given clips keep their events, because only the copies are emptied.
        return [.. clips, Called("Select_Stand", "Stand"), Called("Creat_Stand", "Stand_Battle"), Called("Creat_Action", "Attack_B")];

        ClipData Called(string name, string like) => clips.First(clip => clip.Name == like) with { Name = name, Events = [] };
    }

    private static ClipData[] Attacks(Body body, Grip grip)
    {
        var swing = new ClipEvent(0.3f, Heard, grip switch
        {
            Grip.Blade => "Sound/s_Fight/swing_heavy_*,0.8",
            Grip.Bow => "Sound/s_Fight/arrow_*,0.7",
            _ => "Sound/s_Fight/swing_light_*,0.8",
        });
        string strike = grip switch { Grip.Blade => Slash, Grip.Bow => Shot, _ => Thrust };
        // Must agree with the keys of the texts: .42 lies within the sweep of both blade blows,
        // .48 is where Thrust is stretched and Shot lets go.
        float moment = grip == Grip.Blade ? 0.42f : 0.48f;
        // Only a blade has a second blow of its own; the other grips repeat the first under the
        // name Attack_B.
        return
        [
            ClipMaker.Make(body, "Attack_A" + strike, swing, new ClipEvent(moment, Blow, "")),
            ClipMaker.Make(body, "Attack_B" + (grip == Grip.Blade ? BackSlash : strike), swing, new ClipEvent(moment, Blow, "")),
            ClipMaker.Make(body, "Skill_A" + Cast, new ClipEvent(0.5f, Blow, "")),
            ClipMaker.Make(body, "Skill_B" + Cast, new ClipEvent(0.5f, Blow, "")),
        ];
    }

    /// <summary>
    /// Each string holds the keys of one bone and is set behind its name in the text. As all are
    /// strings, swapped arguments compile and show only in the movement. The left arm has none for
    /// running, because Running swings it alike for each grip.
    /// </summary>
    private readonly record struct Arms(string RightUpper, string RightFore, string RightHand, string LeftUpper, string LeftFore, string RunUpper, string RunFore, string RunHand);

    /// <summary>
    /// Invariant formatting matters because numbers are computed here: a decimal comma would look
    /// like the comma between two numbers. In battle with -.045 and low .05 the height becomes
    /// about -.095. In the wide stance the pelvis turns by 18, and Spine, Spine1 and Head turn back
    /// by 6 each, so the face still looks ahead.
    /// </summary>
    private static string Standing(string head, Arms arms, bool wide, float low) => FormattableString.Invariant($"""
        {head}
        @Bip01: 0 0,{(wide ? -0.045f : -0.012f) - low},0; .5 0,{(wide ? -0.06f : -0.022f) - low},0
        Bip01 Pelvis: 0 0,{(wide ? 18 : -4)},0
        Bip01 Spine: 0 3,{(wide ? -6 : 2)},0; .5 5,{(wide ? -6 : 2)},0
        Bip01 Spine1: 0 -2,{(wide ? -6 : 3)},0; .5 1,{(wide ? -6 : 3)},0
        Bip01 Head: 0 -7,{(wide ? -6 : 3)},0; .5 -10,{(wide ? -6 : 3)},0
        Bip01 R UpperArm: {arms.RightUpper}
        Bip01 R Forearm: {arms.RightFore}
        Bip01 R Hand: {arms.RightHand}
        Bip01 L UpperArm: {arms.LeftUpper}
        Bip01 L Forearm: {arms.LeftFore}
        Cape01: 0 3,0,0; .5 7,0,0
        Cape02: .15 2,0,2; .65 8,0,-2
        Hair01: .1 0,0,1; .6 4,0,-1
        !L: 0 {(wide ? 0.07f : 0)},0,{(wide ? 0.13f : 0.03f)},0,.25,{(wide ? 12 : 10)}
        !R: 0 {(wide ? 0.07f : 0)},0,{(wide ? -0.10f : -0.02f)},0,.3,{(wide ? 30 : 14)}
        """);

    private static string Running(Arms arms) => $"""
        Run .62 loop
        @Bip01: 0 0,-.05,0; .14 0,-.085,0; .36 0,.035,0; .5 0,-.05,0; .64 0,-.085,0; .86 0,.035,0
        Bip01: 0 9,0,0
        Bip01 Pelvis: 0 2,10,2; .5 2,-10,-2
        Bip01 Spine: 0 4,-8,-1; .5 4,8,1
        Bip01 Spine1: 0 3,-12,0; .5 3,12,0
        Bip01 Head: 0 -14,8,0; .5 -14,-8,0
        Bip01 R UpperArm: {arms.RunUpper}
        Bip01 R Forearm: {arms.RunFore}
        Bip01 R Hand: {arms.RunHand}
        Bip01 L UpperArm: 0 -42,0,-4; .5 40,0,-4
        Bip01 L Forearm: 0 -92,0,0; .5 -62,0,0
        Cape01: 0 34,0,0; .25 40,0,0; .5 34,0,0; .75 40,0,0
        Cape02: .1 14,0,4; .35 26,0,0; .6 14,0,-4; .85 26,0,0
        Hair01: 0 26,0,0; .25 34,0,0; .5 26,0,0; .75 34,0,0
        !R: 0 -.04,0,.26,-12; .12 -.04,0,.05,0; .30 -.04,.02,-.26,28; .42 -.04,.22,-.40,70; .62 -.03,.34,-.14,45; .82 -.03,.20,.24,0; .93 -.04,.06,.31,-16
        !L: .5 -.04,0,.26,-12; .62 -.04,0,.05,0; .80 -.04,.02,-.26,28; .92 -.04,.22,-.40,70; 1.12 -.03,.34,-.14,45; 1.32 -.03,.20,.24,0; 1.43 -.04,.06,.31,-16
        """;

    /// <summary>
    /// The space before .8 separates it from the name that Attacks puts in front: "Attack_A .8
    /// hold". The right arm is raised to -138 at .28 and falls from -112 to -50 between .40 and
    /// .47, where the blow lands. Its first and last keys equal the blade's stance in Make, and
    /// those of the feet the wide stance in Standing; if a stance changes, change them too.
    /// </summary>
    private const string Slash = """
         .8 hold
        @Bip01: 0 0,-.05,0; .28 0,-.01,-.08; .45 0,-.16,.16; .62 0,-.17,.18; 1 0,-.05,0
        Bip01: 0 0,0,0; .28 -8,0,0; .45 14,0,0; .62 16,0,0; 1 0,0,0
        Bip01 Pelvis: 0 0,18,0; .28 0,34,0; .45 0,-16,0; .62 0,-20,0; 1 0,18,0
        Bip01 Spine: 0 3,-6,0; .28 -10,14,0; .45 18,-14,0; .62 20,-16,0; 1 3,-6,0
        Bip01 Spine1: 0 -2,-6,0; .28 -12,18,0; .45 18,-18,0; .62 20,-20,0; 1 -2,-6,0
        Bip01 Head: 0 2,-6,0; .28 12,-40,0; .45 -22,20,0; .62 -24,24,0; 1 2,-6,0
        Bip01 R UpperArm: 0 8,0,4; .28 -138,0,26; .40 -112,0,10; .47 -50,0,-20; .62 -32,0,-30; 1 8,0,4
        Bip01 R Forearm: 0 -122,0,-14; .28 -42,0,0; .45 -12,0,0; .62 -12,0,0; 1 -122,0,-14
        Bip01 R Hand: 0 -4,0,72; .28 62,0,60; .45 42,0,0; .62 46,0,0; 1 -4,0,72
        Bip01 L UpperArm: 0 6,0,0; .28 -50,0,20; .45 40,0,30; .62 46,0,30; 1 6,0,0
        Bip01 L Forearm: 0 -34,0,0; .28 -50,0,0; .45 -30,0,0; 1 -34,0,0
        Cape01: 0 3,0,0; .3 16,0,0; .5 40,0,0; 1 3,0,0
        Cape02: 0 3,0,0; .35 -10,0,0; .55 34,0,0; 1 3,0,0
        !L: 0 .07,0,.13,0,.25,12; .28 .07,.05,.10,-10,.25,12; .45 .08,0,.42,0,.25,12; .72 .08,0,.42,0,.25,12; 1 .07,0,.13,0,.25,12
        !R: 0 .07,0,-.10,0,.3,30; .45 .07,.02,-.24,20,.3,30; .72 .07,.02,-.24,20,.3,30; 1 .07,0,-.10,0,.3,30
        """;

    /// <summary>
    /// Turns the other way: the pelvis goes from -30 to 26, where Slash goes from 34 to -16. The
    /// upper arm stays near -80 and sweeps sideways, from -40 at .28 through 0 at .40 to 50 at .48.
    /// It begins and ends in the same pose as Slash.
    /// </summary>
    private const string BackSlash = """
         .8 hold
        @Bip01: 0 0,-.05,0; .28 0,-.08,-.04; .45 0,-.10,.14; .62 0,-.10,.15; 1 0,-.05,0
        Bip01 Pelvis: 0 0,18,0; .28 0,-30,0; .45 0,26,0; .62 0,30,0; 1 0,18,0
        Bip01 Spine: 0 3,-6,0; .28 8,-20,0; .45 4,16,0; .62 4,18,0; 1 3,-6,0
        Bip01 Spine1: 0 -2,-6,0; .28 8,-24,0; .45 0,22,0; .62 0,24,0; 1 -2,-6,0
        Bip01 Head: 0 2,-6,0; .28 -6,40,0; .45 -4,-30,0; .62 -4,-34,0; 1 2,-6,0
        Bip01 R UpperArm: 0 8,0,4; .28 -70,0,-40; .40 -80,0,0; .48 -78,0,50; .62 -70,0,60; 1 8,0,4
        Bip01 R Forearm: 0 -122,0,-14; .28 -70,0,0; .45 -14,0,0; .62 -12,0,0; 1 -122,0,-14
        Bip01 R Hand: 0 -4,0,72; .28 40,0,0; .45 60,0,0; .62 60,0,0; 1 -4,0,72
        Bip01 L UpperArm: 0 6,0,0; .28 -30,0,30; .45 20,0,40; .62 24,0,40; 1 6,0,0
        Bip01 L Forearm: 0 -34,0,0; .28 -50,0,0; .45 -30,0,0; 1 -34,0,0
        Cape01: 0 3,0,0; .3 20,0,10; .5 34,0,-16; 1 3,0,0
        !L: 0 .07,0,.13,0,.25,12; .45 .08,0,.34,0,.25,12; .72 .08,0,.34,0,.25,12; 1 .07,0,.13,0,.25,12
        !R: 0 .07,0,-.10,0,.3,30; .45 .07,.02,-.20,16,.3,30; .72 .07,.02,-.20,16,.3,30; 1 .07,0,-.10,0,.3,30
        """;

    /// <summary>
    /// Serves staff and empty hands alike, but its arms begin and end in the staff's stance. The
    /// right forearm is bent to -95 at .3 and opens to -16 at .48, the moment of the blow; the pose
    /// then stays nearly still until .7.
    /// </summary>
    private const string Thrust = """
         .9 hold
        @Bip01: 0 0,-.012,0; .3 0,-.06,-.06; .48 0,.02,.08; .7 0,.02,.08; 1 0,-.012,0
        Bip01 Pelvis: 0 0,-8,0; .3 0,24,0; .48 0,-18,0; .7 0,-18,0; 1 0,-8,0
        Bip01 Spine: 0 3,2,0; .3 8,8,0; .48 -8,-6,0; .7 -8,-6,0; 1 3,2,0
        Bip01 Spine1: 0 -2,3,0; .3 8,10,0; .48 -10,-8,0; .7 -10,-8,0; 1 -2,3,0
        Bip01 Head: 0 2,3,5; .3 0,-30,0; .48 4,24,0; .7 4,24,0; 1 2,3,5
        Bip01 R UpperArm: 0 -28,0,2; .3 10,0,20; .48 -118,0,6; .7 -116,0,6; 1 -28,0,2
        Bip01 R Forearm: 0 -52,0,-12; .3 -95,0,0; .48 -16,0,0; .7 -18,0,0; 1 -52,0,-12
        Bip01 R Hand: 0 68,0,4; .3 76,0,0; .48 108,0,0; .7 108,0,0; 1 68,0,4
        Bip01 L UpperArm: 0 10,0,-6; .3 -40,0,30; .48 -50,0,62; .7 -50,0,62; 1 10,0,-6
        Bip01 L Forearm: 0 -40,-20,0; .3 -70,0,0; .48 -20,0,0; .7 -20,0,0; 1 -40,-20,0
        Hair01: 0 0,0,0; .3 10,0,0; .5 30,0,0; 1 0,0,0
        !L: 0 0,0,.03,0,.25,10; .48 .02,0,.16,0,.25,10; .75 .02,0,.16,0,.25,10; 1 0,0,.03,0,.25,10
        !R: 0 0,0,-.02,0,.3,14; .48 .02,.03,-.14,24,.3,14; .75 .02,.03,-.14,24,.3,14; 1 0,0,-.02,0,.3,14
        """;

    /// <summary>
    /// The left arm is up from .28 to .6 while the right one draws. The right forearm is bent to
    /// -130 at .45 and opens to -110 at .52; the blow falls between. The body turns sideways by 40
    /// + 24 = 64 and the head back by 60, so it looks almost ahead.
    /// </summary>
    private const string Shot = """
         .9 hold
        @Bip01: 0 0,-.02,0; .3 0,-.06,-.02; .5 0,-.05,-.04; 1 0,-.02,0
        Bip01 Pelvis: 0 0,0,0; .3 0,40,0; .6 0,40,0; 1 0,0,0
        Bip01 Spine1: 0 0,0,0; .3 0,24,0; .6 0,24,0; 1 0,0,0
        Bip01 Head: 0 -7,0,0; .3 0,-60,0; .6 0,-60,0; 1 -7,0,0
        Bip01 L UpperArm: 0 -14,0,2; .28 -88,0,60; .6 -88,0,60; 1 -14,0,2
        Bip01 L Forearm: 0 -40,0,0; .28 -4,0,0; .6 -4,0,0; 1 -40,0,0
        Bip01 R UpperArm: 0 6,0,-4; .2 -80,0,-10; .45 -60,0,70; .52 -50,0,84; .65 -50,0,84; 1 6,0,-4
        Bip01 R Forearm: 0 -30,0,0; .2 -60,0,0; .45 -130,0,0; .52 -110,0,0; .65 -110,0,0; 1 -30,0,0
        Hair01: 0 0,0,0; .5 12,0,0; 1 0,0,0
        !L: 0 0,0,.03,0,.25,10; .3 .05,0,.20,0,.25,10; .7 .05,0,.20,0,.25,10; 1 0,0,.03,0,.25,10
        !R: 0 0,0,-.02,0,.3,14; .3 .06,0,-.16,0,.3,50; .7 .06,0,-.16,0,.3,50; 1 0,0,-.02,0,.3,14
        """;

    /// <summary>
    /// One text for both skills and every grip. The body crouches to -.12 at .34 with the forearms
    /// bent, then rises; the arms are up at .5, when the blow comes, and stay there until .7.
    /// </summary>
    private const string Cast = """
         1 hold
        @Bip01: 0 0,-.03,0; .34 0,-.12,-.05; .5 0,.05,.06; .7 0,.05,.06; 1 0,-.03,0
        Bip01 Spine: 0 3,0,0; .34 16,0,0; .5 -12,0,0; .7 -12,0,0; 1 3,0,0
        Bip01 Spine1: 0 0,0,0; .34 16,0,0; .5 -14,0,0; .7 -14,0,0; 1 0,0,0
        Bip01 Head: 0 -4,0,0; .34 -10,0,0; .5 -14,0,0; .7 -10,0,0; 1 -4,0,0
        Bip01 R UpperArm: 0 8,0,4; .34 -20,0,-20; .5 -150,0,26; .7 -146,0,30; 1 8,0,4
        Bip01 R Forearm: 0 -90,0,0; .34 -110,0,0; .5 -20,0,0; .7 -22,0,0; 1 -90,0,0
        Bip01 R Hand: 0 30,0,40; .34 20,0,40; .5 60,0,0; .7 60,0,0; 1 30,0,40
        Bip01 L UpperArm: 0 6,0,0; .34 -20,0,-20; .5 -140,0,34; .7 -136,0,38; 1 6,0,0
        Bip01 L Forearm: 0 -34,0,0; .34 -110,0,0; .5 -20,0,0; .7 -22,0,0; 1 -34,0,0
        Cape01: 0 3,0,0; .5 30,0,0; 1 3,0,0
        Hair01: 0 0,0,0; .5 30,0,0; 1 0,0,0
        !L: 0 .04,0,.08,0,.25,12; .5 .06,0,.14,0,.25,12; 1 .04,0,.08,0,.25,12
        !R: 0 .04,0,-.06,0,.3,24; .5 .06,0,-.12,0,.3,24; 1 .04,0,-.06,0,.3,24
        """;

    /// <summary>
    /// The jolt runs through the body: the head is furthest at .15, the spine at .2, hips and arms
    /// at .25, the feet at .3. With equal times the figure would tip like a board.
    /// </summary>
    private const string KnockBack = """
        KnockBack .45 hold
        @Bip01: 0 0,-.03,0; .25 0,-.10,-.14; 1 0,-.04,0
        Bip01 Spine: 0 3,0,0; .2 -18,8,0; 1 3,0,0
        Bip01 Spine1: 0 0,0,0; .2 -16,10,0; 1 0,0,0
        Bip01 Head: 0 -4,0,0; .15 18,-10,0; 1 -4,0,0
        Bip01 * UpperArm: 0 0,0,0; .25 -40,0,34; 1 0,0,0
        Bip01 * Forearm: 0 -60,0,0; .25 -80,0,0; 1 -60,0,0
        !L: 0 .03,0,.08,0; .3 .05,.03,.02,-10; 1 .03,0,.08,0
        !R: 0 .03,0,-.06,0; .3 .05,0,-.26,14; 1 .03,0,-.06,0
        """;

    /// <summary>
    /// The body hits the ground at .62, bounces from -.66 to -.63 at .70, and its hips lie still
    /// from .78. With Bip01 at .90, as in Human, -.67 leaves it .23 above the ground. Unlike the
    /// blows, it doesn't return to its first pose.
    /// </summary>
    private const string Death = """
        Death 1.3 hold
        @Bip01: 0 0,-.03,0; .18 0,-.10,-.05; .42 0,-.42,-.18; .62 0,-.66,-.42; .70 0,-.63,-.44; .78 0,-.67,-.45; 1 0,-.67,-.45
        Bip01: 0 0,0,0; .18 -12,0,0; .42 -34,0,5; .62 -88,0,8; .70 -80,0,8; .78 -87,0,8; 1 -87,0,8
        Bip01 Spine: 0 3,0,0; .18 -10,0,0; .42 16,0,0; .62 -6,0,0; 1 -3,0,0
        Bip01 Spine1: 0 0,0,0; .18 -12,0,0; .42 14,0,0; .62 -4,0,0; 1 -2,0,0
        Bip01 Head: 0 0,0,0; .18 -24,0,0; .42 24,0,0; .62 -12,20,0; 1 0,34,0
        Bip01 * UpperArm: 0 0,0,0; .2 -40,0,30; .45 -60,0,30; .64 -20,0,48; 1 0,0,44
        Bip01 * Forearm: 0 -30,0,0; .4 -50,0,0; .66 -20,0,0; 1 -12,0,0
        Bip01 R Hand: 0 30,0,0; .64 0,60,0; 1 0,80,0
        Cape01: 0 3,0,0; .6 -6,0,0; 1 -10,0,0
        Cape02: 0 3,0,0; .6 -4,0,0; 1 -6,0,0
        !L: 0 .03,0,.05,0; .42 .05,0,.06,0; .62 .08,.04,.34,-10; .74 .08,.02,.36,-40; 1 .1,.02,.37,-50
        !R: 0 .03,0,0,0; .42 .05,0,.12,0; .62 .03,.10,.26,-10; .74 .02,.0,.22,0; 1 .02,.0,.22,0
        """;

    /// <summary>
    /// The left arm does the reaching. The hips stay down at -.44 from .42 to .58 while its forearm
    /// bends from -14 to -50, so the hand comes up before the body does.
    /// </summary>
    private const string PickUp = """
        PickUp .9 hold
        @Bip01: 0 0,-.03,0; .42 0,-.44,-.06; .58 0,-.44,-.06; 1 0,-.03,0
        Bip01: 0 0,0,0; .42 22,0,0; .58 22,0,0; 1 0,0,0
        Bip01 Spine: 0 3,0,0; .42 26,-8,0; .58 26,-8,0; 1 3,0,0
        Bip01 Spine1: 0 0,0,0; .42 20,-12,0; .58 20,-12,0; 1 0,0,0
        Bip01 Head: 0 0,0,0; .42 -24,6,0; .58 -22,6,0; 1 0,0,0
        Bip01 L UpperArm: 0 6,0,0; .42 -58,0,-10; .58 -52,0,-10; 1 6,0,0
        Bip01 L Forearm: 0 -34,0,0; .42 -14,0,0; .58 -50,0,0; 1 -34,0,0
        Bip01 R UpperArm: 0 14,0,-8; .42 20,0,14; .58 20,0,14; 1 14,0,-8
        Bip01 R Forearm: 0 -38,0,0; .42 -50,0,0; .58 -50,0,0; 1 -38,0,0
        Bip01 R Hand: 0 22,0,0; .42 10,0,0; 1 22,0,0
        !L: 0 .02,0,.03,0; .42 .03,0,.20,0; .58 .03,0,.20,0; 1 .02,0,.03,0
        !R: 0 .02,0,-.02,0; .42 .04,.05,-.18,42; .58 .04,.05,-.18,42; 1 .02,0,-.02,0
        """;

    /// <summary>
    /// The arms exchange their keys at .5, so they work in turn. No key at 1 is needed, because the
    /// loop leads back to the first.
    /// </summary>
    private const string Working = """
        ControlAllTypeObject 1 loop
        @Bip01: 0 0,-.16,0; .5 0,-.2,.02
        Bip01 Spine: 0 22,0,0; .5 28,0,0
        Bip01 Spine1: 0 12,6,0; .5 16,-6,0
        Bip01 Head: 0 -16,0,0; .5 -20,0,0
        Bip01 R UpperArm: 0 -66,0,-4; .5 -44,0,-10
        Bip01 R Forearm: 0 -40,0,0; .5 -62,0,0
        Bip01 L UpperArm: 0 -44,0,-10; .5 -66,0,-4
        Bip01 L Forearm: 0 -62,0,0; .5 -40,0,0
        !L: 0 .04,0,.12,0
        !R: 0 .05,0,-.10,0
        """;
}
