using System.Collections;

namespace Tiv;

/// <summary>All tables of the game. They are empty until <see cref="TableLoad"/> has run, and don't change afterwards.</summary>
[Lasts(Life.Program)]
internal static partial class CGameTable
{
    public const float FLOAT_CONVERT = 0.001f;
    public const int HP_POTION_AUTO_COUNT = 3;

    private static readonly TimeSpan s_frameShare = TimeSpan.FromMilliseconds(12);

    /// <summary>Tables whose rows are freed when the scene changes, and read again when needed.</summary>
    private static Table[] Forgetful =>
        [
            LocalName, Localization, PlayerLevel, PlayerSkill, BuffData, EffectData, NpcStore, NpcStoreItem, NpcData, NpcActionData,
            NpcActionSkill, MonsterData, MonsterSkill, PetData, PetLevel, PetSkill, PetSkillGroup, PetCollection, ObjectDataArea,
            ObjectDataInteraction, ObjectDataDestroy, ObjectSkill, MapData, GuildRaidDungeon, MapDataDungeon, MapDataBattle, WorldMapData,
            WarpData, MapGroup, DungeonReward, ItemData, ItemEnchant, ItemEnchantData, ItemDissolve, ItemMake, ItemGetLink, ItemSkill,
            QuestTalkData, TalkData, MissionData, AchievementData, GuildGroupAttendance, GuildLevel, GuildMark, GuildShareData,
            GuildMissionData, BattlePowerData, SummonGroupData, StatConstantData, PlayerAPBonusData, ItemEnchantSoulStone,
            SoulStoneRandomEffect, ItemCollection, ItemRegister, StoreData, PetPickData, PetRePickData, PetPickDisplayData,
            PetPickEventData, PetAdventureArea, PetAdventureEpisode, PetAdventureSpec, PetAdventureReward, PetAdventureMileage,
            SoulEnchantData, TitleData, TitleEffectData, TitleRegisterData, MonsterCollectRandom, MonsterCollection, TaxData, HelpUrlData,
            RuneTableData, AchievementEXPData, RuneEnchantTableData, RuneEffectFilterData, MonsterEffectFilterData, ItemEffectFilterData,
            EventNovice, UseLimitIgnoreData, GuildRaceSchedule, GuildRaceInfo, GuildRaceTier, GuildRaceCollosseumPoint, GuildRaceReward,
            SeasonDungeonMissionData, WorldSiegeWarReward,
        ];

    /// <summary>Frees rows that can be read again; with <paramref name="blAll"/> all rows of these tables.</summary>
    public static void Clear(bool blAll)
    {
        foreach (Table table in Forgetful)
        {
            table.Clear(blAll);
        }
    }

    /// <summary>Loads all tables within a few frames and reports the progress. A game played step by step needs one, on every machine.</summary>
    public static IEnumerator TableLoad(Action<float> progress)
    {
        LoadStep[] steps = LoadOrder(CLocalization.GetTableLanguage(), CLocalization.GetLanguage());
        long frame = GameTimer.Device.GetTimestamp();
        for (int done = 0; done < steps.Length; done++)
        {
            LoadStep step = steps[done];
            step.Load(step.FileName, step.KeepRows);
            step.Then?.Invoke();
            if (GameTimer.Device.GetElapsedTime(frame) > s_frameShare)
            {
                progress((done + 1f) / steps.Length);
                yield return null;
                frame = GameTimer.Device.GetTimestamp();
            }
        }
        progress(1);
    }

    /// <summary>A file with settings as names and values. Only the order counts; unreadable values become 0.</summary>
    internal sealed class CSettingsFile(object settings)
    {
        public object Settings => settings;

        public void Load(string fileName, bool keepRows = true)
        {
            var reader = new CTableReader(Contents(fileName)) { Named = true };
            reader.ReadInt32();
            reader.Fill(settings, RowLayout.Of(settings.GetType()));
        }
    }
}
