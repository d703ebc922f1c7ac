/*
 * Turns classes, grades, ranks, alignments and teams into picture names, which most methods pass
 * on to CSpriteAtlas to get the sprite. The world boss and team marks return the name itself, so
 * their callers must load the picture. Values out of range are handled differently: some methods
 * return null, some use an empty name, and monster cards fall back to the first frame. The team
 * mark also depends on the current map, because siege and domain wars number their teams
 * differently.
 */
namespace Tiv;

/// <summary>Icons of classes, ranks and alignments.</summary>
internal static partial class CGameUtility
{
    /// <summary>
    /// Ordered by team number less one: team 1 defends, and teams 2 to 4 are the attackers 1 to 3.
    /// </summary>
    private static readonly string[] s_siegeMarks =
    [
        "UI_SiegeWar_Icon_Defense_Big", "UI_SiegeWar_Icon_AttackTeam1_Big",
        "UI_SiegeWar_Icon_AttackTeam2_Big", "UI_SiegeWar_Icon_AttackTeam3_Big",
    ];

    /// <summary>The icon of a class: its weapon.</summary>
    public static Sprite? GetClassSprite(EPlayerClass playerClass) => CSpriteAtlas.GetIconSprite(playerClass switch
    {
        EPlayerClass.PC_WARRIOR => "sword",
        EPlayerClass.PC_ARCHER => "bow",
        EPlayerClass.PC_SORCERESS => "staff",
        EPlayerClass.PC_ROGUE => "knife-ice-night",
        EPlayerClass.PC_PALADIN => "mallet",
        EPlayerClass.PC_WARLOCK => "stick-brass-paper",
        EPlayerClass.PC_LANCER => "spear",
        _ => "",
    });

    /// <summary>The face of a class, for players without a profile picture.</summary>
    /// <param name="hair">The character's hairstyle; 0 if it isn't known.</param>
    public static Sprite? GetClassFaceSprite(EPlayerClass playerClass, uint hair = 0)
    {
        // The second face is used only if the hairstyle has a row whose Head ends in "_2"; a
        // warrior then gets "face-warrior_2". An unknown hairstyle leaves the plain face.
        string other = CGameTable.CustomizeData.TryGet(hair, out var row) && row.Head.EndsWith("_2", StringComparison.Ordinal) ? "_2" : "";
        return CSpriteAtlas.GetIconSprite(playerClass switch
        {
            EPlayerClass.PC_WARRIOR => "face-warrior",
            EPlayerClass.PC_ARCHER => "face-archer",
            EPlayerClass.PC_SORCERESS => "face-sorceress",
            EPlayerClass.PC_ROGUE => "face-rogue",
            EPlayerClass.PC_PALADIN => "face-paladin",
            EPlayerClass.PC_WARLOCK => "face-warlock",
            EPlayerClass.PC_LANCER => "face-lancer",
            _ => "",
        } + other);
    }

    /// <summary>
    /// Null if the profile table has no such key.
    /// </summary>
    public static Sprite? GetCharacterProfileSprite(int key) =>
        CGameTable.PlayerProfile.TryGet(key, out var row) ? CSpriteAtlas.GetItemSprite(row.ProfileImage) : null;

    /// <summary>
    /// The pictures count from 0 but the alignments from 1, so alignment 1 uses
    /// "UI_Icon_Alignment00" and 5 uses "UI_Icon_Alignment04". Other values give null.
    /// </summary>
    public static Sprite? GetPlayerAlignmentImage(EPlayerAlignment alignment) =>
        (int)alignment is >= 1 and <= 5 ? CSpriteAtlas.GetIconSprite($"UI_Icon_Alignment0{(int)alignment - 1}") : null;

    /// <summary>The frame of a monster card.</summary>
    public static Sprite? GetMonsterCodeGradeSprite(EItemGrade grade) =>
        CSpriteAtlas.GetIconSprite($"UI_Monsterslot_fram_0{((int)grade is >= 0 and < 6 ? (int)grade : 0) + 1}");

    /// <summary>The icon for the first three ranks.</summary>
    public static Sprite? GetRankImage(int rank) => rank is >= 1 and <= 3 ? CSpriteAtlas.GetIconSprite($"UI_Icon_Ranking_{rank}") : null;

    public static Sprite? GetRankMaskImage(RankingMask mask) => CSpriteAtlas.GetIconSprite(mask switch
    {
        RankingMask.RANK_NONE => "UI_Icon_arrow_Zero",
        RankingMask.RANK_NEW => "UI_Icon_New",
        RankingMask.RANK_UP => "UI_Icon_arrowSort_UP",
        RankingMask.RANK_DOWN => "UI_Icon_arrowSort_DW",
        _ => "",
    });

    /// <summary>
    /// Here the picture has the same number as the rank, with no shift as for alignments; ranks
    /// outside 1 to 5 give an empty name.
    /// </summary>
    public static string GetWorldBossRankMark(EWorldBossRank rank) =>
        (int)rank is >= 1 and <= 5 ? $"UI_Icon_WorldBoss_Rank0{(int)rank}" : "";

    /// <summary>The sign of a team on the map of its war; empty elsewhere.</summary>
    public static string GetTeamBattleResultTeamMark(int team) =>
        CMapManager.IsSiegeWarMap ? Of(s_siegeMarks, team - 1, "")
        : CMapManager.IsDomainWarMap && team is >= 5 and <= 10 ? $"UI_MainSearch_Domain_Team{(char)('A' + team - 5)}"
        : "";
}
