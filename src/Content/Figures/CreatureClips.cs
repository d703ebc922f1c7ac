/*
 * Builds a fixed set of clips for a body that is animated through its root, spine and head alone,
 * with no limb tracks. Each clip is a small text: a heading with name, seconds and loop or hold,
 * then one track per line. A plain bone name turns it in degrees, @ shifts it and % scales it.
 */
namespace Tiv.Content.Figures;

/// <summary>Hops, swells and sinks together.</summary>
internal static class CreatureClips
{
    /// <summary>
    /// Key times are shares of the clip, not seconds: .5 in the 1.2 second Social falls at 0.6
    /// seconds. Held clips have keys at 1, so KnockBack returns to rest while Death stays flattened
    /// at .44 height.
    /// </summary>
    public static ClipData[] Make(Body body, string voice) =>
    [
        ClipMaker.Make(body, """
            Stand 2.6 loop
            %Bip01: 0 1,1,1; .45 1.05,.94,1.05; .62 1.05,.94,1.05
            %Bip01 Spine: .08 1,1,1; .55 1.03,.96,1.03
            Bip01 Spine: 0 0,0,0; .3 0,12,0; .7 0,12,0
            Bip01 Head: 0 0,0,3; .5 5,0,-3
            """),
        ClipMaker.Make(body, """
            Run .8 loop
            @Bip01: 0 0,0,0; .36 0,0,0; .54 0,.24,0; .70 0,0,0
            %Bip01: 0 1.14,.80,1.14; .20 1.08,.94,1.08; .36 .97,1.12,.97; .54 .96,1.06,.96; .70 1.03,.94,1.03; .80 1.18,.74,1.18
            Bip01 Spine: 0 6,0,0; .3 12,0,0; .6 -8,0,0
            Bip01 Head: 0 8,0,0; .34 12,0,0; .7 -14,0,0
            """, new ClipEvent(0.72f, "HandleStepRun", "")),
        Attack(body, voice, "Attack_A"),
        Attack(body, voice, "Attack_B"),
        ClipMaker.Make(body, """
            KnockBack .4 hold
            @Bip01: 0 0,0,0; .3 0,.05,-.2; 1 0,0,0
            %Bip01: 0 1,1,1; .25 1.14,.82,1.14; 1 1,1,1
            Bip01 Spine: 0 0,0,0; .25 -20,0,0; 1 0,0,0
            """),
        ClipMaker.Make(body, """
            Death 1.2 hold
            %Bip01: 0 1,1,1; .18 .94,1.10,.94; .55 1.28,.54,1.28; 1 1.38,.44,1.38
            Bip01 Head: 0 0,0,0; .4 0,0,-10; .7 0,0,-34; 1 0,0,-40
            """, new ClipEvent(0.05f, "HandleSound", $"Sound/s_Mob/{voice}_*")),
        ClipMaker.Make(body, """
            Social 1.2 loop
            @Bip01: 0 0,0,0; .25 0,.2,0; .5 0,0,0; .75 0,.2,0
            Bip01 Spine: 0 0,0,10; .5 0,0,-10
            """),
    ];

    /// <summary>
    /// The first text line is indented one space deeper than the closing quotes; that space remains
    /// and parts name from length, giving "Attack_A .8 hold".
    /// </summary>
    private static ClipData Attack(Body body, string voice, string name) => ClipMaker.Make(body, name + """
         .8 hold
        @Bip01: 0 0,0,0; .34 0,0,-.12; .5 0,.06,.5; .72 0,0,.5; 1 0,0,0
        %Bip01: 0 1,1,1; .34 .93,1.18,.93; .5 1.10,.84,1.16; .72 1.14,.78,1.18; 1 1,1,1
        Bip01 Spine: 0 0,0,0; .34 -18,0,0; .5 24,0,0; .72 20,0,0; 1 0,0,0
        Bip01 Head: 0 0,0,0; .34 -20,0,0; .5 26,0,0; .72 22,0,0; 1 0,0,0
        """, new ClipEvent(0.1f, "HandleSound", $"Sound/s_Mob/{voice}_*,0.9"), new ClipEvent(0.5f, "HandleAttack", ""));
}
