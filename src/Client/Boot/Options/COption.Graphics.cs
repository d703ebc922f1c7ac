namespace Tiv;

internal static partial class COption
{
    public enum EGraphicQuality { HIGHEST, HIGH, MIDDLE, LOW, CUSTOM }
    public enum EGraphicOption { LOW, MIDDLE, HIGH, HIGHEST }
    public enum EFrameControl { E_Frame_60, E_Frame_30, E_Frame_15 }
    public enum EShowOtherUser { E_ShowOtherUserHigh, E_ShowOtherUserMiddle, E_ShowOtherUserLow }

    [Option("UseScreenShakingEffect")] public static bool UseScrrenShakingEffect { get; set; } = true;
    [Option] public static EGraphicQuality GraphicQuality { get; set; } = EGraphicQuality.HIGH;
    [Option] public static EGraphicOption GraphicTexture { get; set; } = EGraphicOption.HIGH;
    [Option] public static EGraphicOption GraphicShadow { get; set; } = EGraphicOption.HIGH;
    [Option] public static EGraphicOption GraphicResolution { get; set; } = EGraphicOption.HIGH;
    [Option] public static EFrameControl FrameControl { get; set; } = EFrameControl.E_Frame_30;
    [Option] public static EShowOtherUser ShowOtherUser { get; set; } = EShowOtherUser.E_ShowOtherUserMiddle;
    [Option] public static bool PostProcess { get; set; } = true;
    [Option] public static bool EtcEffect { get; set; } = true;

    /// <summary>The defaults for computers with a graphics card: the choices of <see cref="EGraphicQuality.HIGHEST"/>.</summary>
    private static void BeginWithCard() => (GraphicQuality, GraphicResolution, FrameControl, ShowOtherUser) =
        (EGraphicQuality.HIGHEST, EGraphicOption.HIGHEST, EFrameControl.E_Frame_60, EShowOtherUser.E_ShowOtherUserHigh);

    /// <summary>How many other players are shown at once.</summary>
    public static int VisiblePlayerCountMax => ShowOtherUser switch
    {
        EShowOtherUser.E_ShowOtherUserHigh => 60,
        EShowOtherUser.E_ShowOtherUserMiddle => 40,
        _ => 20,
    };

    // There are fewer monsters and NPCs than players, so the player can't change these limits.
    public static int VisibleMonsterCountMax => 60;
    public static int VisibleNpcCountMax => 60;
    public static int VisiblePetCountMax => VisiblePlayerCountMax;

    /// <summary>Applies the chosen frame rate. Called on each map, as some need at least 30; the player's choice stays saved.</summary>
    public static void SetFrameRate() => App.TargetRate = FrameControl switch
    {
        EFrameControl.E_Frame_60 => 60,
        EFrameControl.E_Frame_15 when NeedsFrames == null => 15,
        _ => 30,
    };

    /// <summary>Why 15 frames a second aren't allowed on this map: in a large fight they would be a disadvantage. Null on other maps.</summary>
    public static string? NeedsFrames =>
        CGameTable.GameConfig.MonarchFrameLimit == 1 && CMapManager.Rules.IsFast ? CMapManager.Rules.WhyNot : null;

    /// <summary>Limits the number of lines in which the world is drawn.</summary>
    public static void SetGraphicResolution() => Quality.Lines = GraphicResolution switch
    {
        EGraphicOption.LOW => 450,
        EGraphicOption.MIDDLE => 720,
        EGraphicOption.HIGH => 900,
        _ => int.MaxValue, // as many as the display has
    };

    public static void SetGraphicShadow()
    {
        if (CResManager.HasInstance)
        {
            List<CObjectBase> objects = [];
            CResManager.s_Instance.CollectObjects(objects);
            objects.ForEach(static shown => shown.SetObjectShadow());
        }
    }

    public static void SetGraphicTexture() => App.TextureLimit = GraphicTexture switch
    {
        EGraphicOption.LOW => 2,
        EGraphicOption.MIDDLE => 1,
        _ => 0,
    };
}
