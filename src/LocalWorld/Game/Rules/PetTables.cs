/*
 * Loads the pet tables once, in the constructor, and keeps them in memory for lookups such as
 * those of PetEffects. Tables that are searched by number stay dictionaries, while those that are
 * gone through row by row become lists and lose their keys. The properties can't be replaced, but
 * their collections can still be changed, and everyone who holds this object would see that.
 */
using static Tiv.CGameTable;

namespace Tiv.LocalWorld.Game;

/// <summary>The tables about pets.</summary>
internal sealed class PetTables
{
    public PetTables()
    {
        // The row type and the table's name have to match, and the compiler can't check the name
        // because it is only text.
        Kinds = GameData.Rows(new CPetData(), "PetData");
        Levels = GameData.Rows(new CPetLevel(), "PetLevel");
        Skills = GameData.Rows(new CPetSkill(), "PetSkill");
        SkillGroups = GameData.Rows(new CPetSkillGroup(), "PetSkillGroup");
        // Only the rows are kept, so code that needs a certain one has to search by its fields.
        Draws = [.. GameData.Rows(new CPetPickData(), "Pet_Pick").Values];
        Offers = GameData.Rows(new CPetRePickData(), "Pet_Repick");
        Collections = GameData.Rows(new CPetCollection(), "Pet_Collection");
        Forms = GameData.Rows(new CPetTransForm(), "Pet_TransForm");
        Achievements = [.. GameData.Rows(new CPetTranscendAchieve(), "Pet_Transcend").Values];
        Awakening = [.. GameData.All(new CPetAwakening(), "Pet_Awakening")];
        // Keyed by the pet instead of the row's own number. ToDictionary throws if two rows have
        // the same PetIndex, so a pet can have only one row here.
        Abilities = GameData.All(new CPetUniqueAbility(), "Pet_UniqueAbillity").ToDictionary(static row => row.PetIndex);
        Areas = GameData.Rows(new CPetAdventureArea(), "Pet_Adventure_Area");
        Episodes = [.. GameData.Rows(new CPetAdventureEpisode(), "Pet_Adventure_Episode").Values];
        Points = [.. GameData.Rows(new CPetAdventureSpec(), "Pet_Adventure_Spec").Values];
        Rewards = GameData.Rows(new CPetAdventureReward(), "Pet_Adventure_Reward");
        Mileage = GameData.Rows(new CPetAdventureMileage(), "Pet_Adventure_Mileage");
        // Config already exists at this point, because property initializers run before the
        // constructor's body.
        new CSettingsFile(Config).Load("Pet_Config");
    }

    /// <summary>
    /// The keys are the same pet numbers as in a character's Companions. PetEffects looks them up
    /// without a check, so a pet that a character owns must have a row here.
    /// </summary>
    public Dictionary<uint, SPetData> Kinds { get; }
    public Dictionary<int, SPetLevel> Levels { get; }
    public Dictionary<uint, SPetSkill> Skills { get; }
    public Dictionary<uint, SPetSkillGroup> SkillGroups { get; }
    public List<SPetPickData> Draws { get; }

    /// <summary>Rules for drawing a pet again, by grade.</summary>
    public Dictionary<uint, SPetRePickData> Offers { get; }
    public Dictionary<int, SPetCollection> Collections { get; }
    public Dictionary<uint, SPetTransForm> Forms { get; }
    /// <summary>
    /// PetEffects compares each row's TargetCount with the steps that the owner's pets of that
    /// PetGrade have reached.
    /// </summary>
    public List<SPetTranscendAchieve> Achievements { get; }
    public List<SPetAwakening> Awakening { get; }
    public Dictionary<uint, SPetUniqueAbility> Abilities { get; }
    public Dictionary<int, SPetAdventureArea> Areas { get; }
    public List<SPetAdventureEpisode> Episodes { get; }
    public List<SPetAdventureSpec> Points { get; }
    public Dictionary<int, SPetAdventureReward> Rewards { get; }
    public Dictionary<int, SPetAdventureMileage> Mileage { get; }
    public CPetConfig Config { get; } = new();

    /// <summary>All pets of a grade, except for those of events.</summary>
    public uint[] OfGrade(EPatGrade grade) =>
        [.. Kinds.Where(kind => kind.Value.Grade == grade && !kind.Value.EventType).Select(static kind => kind.Key)];
}
