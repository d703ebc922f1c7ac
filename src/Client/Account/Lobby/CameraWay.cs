namespace Tiv;

/// <summary>A position of the camera around a figure.</summary>
/// <param name="Side">Degrees around the figure; 0 is in front of it.</param>
/// <param name="LookUp">How far above the camera the point lies that it looks at.</param>
internal readonly record struct CameraPose(float Side, float Distance, float Height, float LookUp)
{
    public static CameraPose Between(CameraPose from, CameraPose to, float share) => new(float.Lerp(from.Side, to.Side, share),
            float.Lerp(from.Distance, to.Distance, share),
            float.Lerp(from.Height, to.Height, share),
            float.Lerp(from.LookUp, to.LookUp, share));
}

/// <summary>How the camera introduces a class.</summary>
/// <param name="Start">Where the flight begins.</param>
/// <param name="Seconds">How long the flight takes.</param>
/// <param name="Skill">The view of the class's skill: from the left, so that it strikes away from the panel.</param>
/// <param name="Stance">Degrees by which the figure turns aside in the selection.</param>
internal sealed record CameraWay(CameraPose Start, float Seconds, CameraPose Skill, float Stance)
{
    public static readonly CameraWay Plain = new(new(0, 9, 2.4f, -0.6f), 1.6f, new(-35, 7, 2.2f, -0.9f), 0);

    /// <summary>Heavy classes are seen from below, quick ones from the side, and those with a long range from afar.</summary>
    private static readonly Dictionary<EPlayerClass, CameraWay> s_classes = new()
    {
        [EPlayerClass.PC_WARRIOR] = new(new(-40, 3.2f, 0.5f, 1.1f), 1.8f, new(-38, 6.5f, 1.9f, -0.7f), 12),
        [EPlayerClass.PC_ARCHER] = new(new(70, 8, 1.6f, -0.3f), 1.6f, new(-48, 8, 2.2f, -0.9f), -14),
        [EPlayerClass.PC_SORCERESS] = new(new(-25, 9, 4.2f, -2.8f), 2.2f, new(-30, 8, 2.6f, -1.2f), 8),
        [EPlayerClass.PC_ROGUE] = new(new(110, 4, 1.4f, 0), 1.2f, new(-40, 6, 1.7f, -0.5f), 18),
        [EPlayerClass.PC_PALADIN] = new(new(0, 2.6f, 0.6f, 1), 2, new(-32, 7, 2, -0.8f), 0),
        [EPlayerClass.PC_WARLOCK] = new(new(-80, 5, 2.6f, -1), 2, new(-34, 8, 2.4f, -1.1f), -10),
        [EPlayerClass.PC_LANCER] = new(new(30, 10, 1, 0.6f), 1.7f, new(-44, 8, 2.2f, -0.9f), 10),
    };

    public static CameraWay Of(EPlayerClass playerClass) => s_classes.GetValueOrDefault(playerClass, Plain);
}
