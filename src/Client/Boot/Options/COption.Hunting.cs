/*
 * Holds the choices for automatic hunting, parties and picking up items. They are plain values
 * that the hunting code reads; setting one here starts nothing. Only AutoHuntingSearchInViewport
 * is worked out, from the search scope, at each call.
 */
namespace Tiv;

internal static partial class COption
{
    /// <summary>
    /// Only NEARNESS limits the search to the screen; the other three, OFF included, make
    /// AutoHuntingSearchInViewport false. The values are numbered by their order, so a name put in
    /// the middle would shift those after it.
    /// </summary>
    public enum EAutoHuntingSearchScopeType { NEARNESS, LONGDISTANCE, INPLACE, OFF }
    public enum EUseAutomaticBuff { OFF, ON, MOTIONDETECTION }
    /// <summary>
    /// Used for both InviteParty and JoinParty, which are set independently of each other.
    /// </summary>
    public enum EInviteParty { ALL, FRIEND, DECLINEPARTY }

    /// <summary>The lowest grade of items that is picked up automatically.</summary>
    public enum ERatingPick { ALL, MAGIC, RARE, EPIC, LEGENDARY, MYTH, ANCIENT, PRIMORDIAL, OFF }

    [Option("AutoHuntingSearchScope")] public static EAutoHuntingSearchScopeType AutoHuntingSearchScopeType { get; set; } =
        EAutoHuntingSearchScopeType.LONGDISTANCE;
    /// <summary>
    /// The attribute has a name of its own, spelled differently from the property, so renaming the
    /// property leaves that name as it is.
    /// </summary>
    [Option("QuestFirstSearch")] public static bool QuestFirsetSearch { get; set; } = true;
    [Option] public static bool AttackMonstersFirstSearch { get; set; }
    [Option] public static bool MannerMode { get; set; }
    [Option] public static bool QuestAutoChange { get; set; } = true;
    [Option] public static bool AutoReact_Monster { get; set; } = true;
    [Option] public static bool MissionFirsetSearch { get; set; } = true;
    [Option("AutomaticUseBuff")] public static EUseAutomaticBuff UseAutomaticBuff { get; set; } = EUseAutomaticBuff.MOTIONDETECTION;
    [Option] public static bool UseQuickSlotPriority { get; set; } = true;
    [Option] public static EInviteParty InviteParty { get; set; } = EInviteParty.ALL;
    [Option] public static EInviteParty JoinParty { get; set; } = EInviteParty.ALL;
    [Option] public static bool SelectTargetKeep { get; set; }
    /// <summary>
    /// Equipment, consumption and material each have their own limit. ALL leaves out no grade,
    /// while RARE, for example, leaves out everything below rare.
    /// </summary>
    [Option("PickEquip")] public static ERatingPick RatingPickEquip { get; set; } = ERatingPick.ALL;
    [Option("PickConsumption")] public static ERatingPick RatingPickConsumption { get; set; } = ERatingPick.ALL;
    [Option("PickMaterial")] public static ERatingPick RatingPickMaterial { get; set; } = ERatingPick.ALL;
    [Option] public static bool AcquisitionPriorityItem { get; set; } = true;
    [Option] public static bool AcquisitionAutoEtcItem { get; set; } = true;
    [Option] public static bool AcquisitionAutoPick { get; set; } = true;
    [Option] public static bool AcquisitionAutoOwnPick { get; set; }

    /// <summary>True if automatic hunting only looks for targets that are on the screen.</summary>
    public static bool AutoHuntingSearchInViewport => AutoHuntingSearchScopeType == EAutoHuntingSearchScopeType.NEARNESS;
}
