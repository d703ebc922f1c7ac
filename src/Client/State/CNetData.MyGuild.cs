/*
 * Holds the player's guild record and answers questions about its allies, enemies and alliance
 * requests. CGuildMyData.Fields reads or writes the record in one fixed sequence and leaves the
 * alliance, enemy and buff tables to Slots, which gives every slot an entry, used or not. Lookups
 * and limits therefore work on tables that may contain empty records. Alliance requests are not
 * part of that sequence; they come in one at a time through AddApplyGuildAlliance.
 */
namespace Tiv;

/// <summary>The player's guild with its allies, enemies and buffs.</summary>
internal sealed partial class CNetData
{
    /// <summary>An ally, an enemy, or a guild that has asked for an alliance or was asked.</summary>
    public sealed partial class CGuildAllianceData
    {
        [Sent] public uint m_nGuildUID;
        [Sent] public short m_nGuildMark;
        [Sent(MAX_GUILD_NAME_SIZE)] public string m_GuildName = "";
        [Sent] public int m_nGuildLevel;
        [Sent(MAX_PLAYER_NAME_SIZE)] public string m_GuildMasterName = "";

        /// <summary>For a requested alliance: whether the player's guild has asked or was asked.</summary>
        public E_AllianceRequestType RequestType { get; set; }

        public enum E_AllianceRequestType
        {
            /// <summary>
            /// The zero value, so a new record has it until AddApplyGuildAlliance sets another.
            /// </summary>
            None,
            Sent = 2,
            Received = 3,
        }
    }

    /// <summary>A buff of the guild, with the three members who paid for it.</summary>
    public sealed partial class CPremiumBuffData
    {
        [Sent] public uint m_nPremiumBuffID;
        [Sent] public long m_tPremiumBuffEndTime;
        /// <summary>
        /// The number in the field name ties a member's UID, name and hours together, so the three
        /// groups must be filled in the same order.
        /// </summary>
        [Sent] public uint m_n1stPlayerUID;
        [Sent] public uint m_n2stPlayerUID;
        [Sent] public uint m_n3stPlayerUID;
        [Sent(MAX_PLAYER_NAME_SIZE)] public string m_ch1stPlayerName = "";
        [Sent(MAX_PLAYER_NAME_SIZE)] public string m_ch2stPlayerName = "";
        [Sent(MAX_PLAYER_NAME_SIZE)] public string m_ch3stPlayerName = "";
        [Sent] public int m_nPlayer1_buff_hour;
        [Sent] public int m_nPlayer2_buff_hour;
        [Sent] public int m_nPlayer3_buff_hour;
    }

    /// <summary>The full record of the player's guild.</summary>
    public sealed class CGuildMyData : IWireRecord
    {
        public uint m_nGuildUID;
        public string m_GuildName = "";
        public short m_nGuildMark;
        public int m_nGuildLevel;
        public long m_lGuildExp;
        public uint m_nGuildRanking;
        public long m_GuildGold;
        public uint m_nGuildMasterUIID;
        public string m_GuildMasterName = "";
        public int m_nCurMemberCount;
        public string m_GuildGreeting = "";
        public string m_GuildNotice = "";
        public byte m_byJoinType;
        public int m_nFreeCash;
        public int m_nTodayAttendCnt;
        public int m_nYesterdayAttendCnt;
        public int m_nAgitMapID;
        public long m_tAgitEndTime;
        public int m_nHaveCastleId;
        public int m_nToday;
        public int m_nAttendRecieveDay;
        public int m_nGroupAttendRecieveDay;
        public int m_nDonationLastDay;
        public int m_nDonationCnt;
        public long m_nContributePoint;
        public long m_tMyJoinTime;
        public long m_lUpkeepGold;
        public bool m_bIsPaidUpkeepGold;
        public long m_tUpkeepGoldRewardDate;
        public byte m_byUpkeepGoldPayType;
        public long m_lPaidUpkeepGold;
        public bool m_bGuildRecommendRegist;

        /// <summary>
        /// This field and the three below are not touched by Fields. Reading a new record leaves
        /// them as they were, so they have to be set separately.
        /// </summary>
        public byte m_byGuildUserPosition;
        public int m_nDomainID;
        public byte m_byHaveCastle;
        public int m_nUnionChatHost;

        // By slot. An empty slot has the guild number 0.
        public readonly SortedDictionary<int, CGuildAllianceData> GuildAlliance = [];
        public readonly SortedDictionary<int, CGuildAllianceData> GuildEnemy = [];
        /// <summary>
        /// The tables are sorted by slot, so going through them follows the slot order.
        /// </summary>
        public readonly SortedDictionary<int, CPremiumBuffData> PremiumBuff = [];
        /// <summary>
        /// Not touched by Fields either: reading the guild record again neither clears nor
        /// refreshes the requests.
        /// </summary>
        public readonly List<CGuildAllianceData> ApplyGuildAlliance = [];

        /// <summary>
        /// The order of the calls is the format in both directions. A field added to the class
        /// travels only if it is also added here, at the place where the other side expects it.
        /// </summary>
        public void Fields(Wire wire)
        {
            wire.Field(ref m_nGuildUID);
            wire.Text(ref m_GuildName, MAX_GUILD_NAME_SIZE);
            wire.Field(ref m_nGuildMark);
            wire.Field(ref m_nGuildLevel);
            wire.Field(ref m_lGuildExp);
            wire.Field(ref m_nGuildRanking);
            wire.Field(ref m_GuildGold);
            wire.Field(ref m_nGuildMasterUIID);
            wire.Text(ref m_GuildMasterName, MAX_PLAYER_NAME_SIZE);
            wire.Field(ref m_nCurMemberCount);
            wire.Text(ref m_GuildGreeting, MAX_GUILD_GREETING_SIZE);
            wire.Text(ref m_GuildNotice, MAX_GUILD_NOTICE_SIZE);
            wire.Field(ref m_byJoinType);
            wire.Field(ref m_nFreeCash);
            wire.Field(ref m_nTodayAttendCnt);
            wire.Field(ref m_nYesterdayAttendCnt);
            wire.Field(ref m_nAgitMapID);
            wire.Field(ref m_tAgitEndTime);
            wire.Field(ref m_nHaveCastleId);
            wire.Field(ref m_nToday);
            wire.Field(ref m_nAttendRecieveDay);
            wire.Field(ref m_nGroupAttendRecieveDay);
            wire.Field(ref m_nDonationLastDay);
            wire.Field(ref m_nDonationCnt);
            wire.Field(ref m_nContributePoint);
            wire.Field(ref m_tMyJoinTime);
            // Each table takes up its full number of slots, however few are used, so the upkeep
            // fields always follow at the same point.
            Slots(wire, GuildAlliance, MAX_GUILD_ALLIANCE_CNT);
            Slots(wire, GuildEnemy, MAX_GUILD_ENEMY_CNT);
            Slots(wire, PremiumBuff, MAX_GUILD_PREMIUMBUFF_CNT);
            wire.Field(ref m_lUpkeepGold);
            wire.Field(ref m_bIsPaidUpkeepGold);
            wire.Field(ref m_tUpkeepGoldRewardDate);
            wire.Field(ref m_byUpkeepGoldPayType);
            wire.Field(ref m_lPaidUpkeepGold);
            wire.Field(ref m_bGuildRecommendRegist);
        }

        public void AddApplyGuildAlliance(CGuildAllianceData.E_AllianceRequestType type, CGuildAllianceData guild)
        {
            // A record without a name or number stands for no guild and is dropped without notice.
            // Nothing checks for a repeated request; FindApplyGuildAlliance can tell beforehand.
            if (guild.m_GuildName.Length > 0 && guild.m_nGuildUID != 0)
            {
                // Marks the caller's object itself, which the list then holds.
                guild.RequestType = type;
                ApplyGuildAlliance.Add(guild);
            }
        }

        public bool FindApplyGuildAlliance(uint _nGuildUID) => ApplyGuildAlliance.Exists(guild => guild.m_nGuildUID == _nGuildUID);
        public bool FindApplyGuildAlliance(string _strGuildName) => ApplyGuildAlliance.Exists(guild => guild.m_GuildName == _strGuildName);
        /// <summary>
        /// Ask only for a real guild number, since an empty slot has 0 and would be found. The same
        /// holds for FindEnemyGuild.
        /// </summary>
        public bool FindAllianceGuild(int nGuildUID) => GuildAlliance.Values.Any(guild => guild.m_nGuildUID == nGuildUID);
        public bool FindAllianceGuild(string _strGuildName) => GuildAlliance.Values.Any(guild => guild.m_GuildName == _strGuildName);
        public bool FindEnemyGuild(int nGuildUID) => GuildEnemy.Values.Any(guild => guild.m_nGuildUID == nGuildUID);
        public bool FindEnemyGuild(string _strGuildName) => GuildEnemy.Values.Any(guild => guild.m_GuildName == _strGuildName);
        public string FindAllianceGuildName(uint _nGuildUID) =>
            GuildAlliance.Values.FirstOrDefault(guild => guild.m_nGuildUID == _nGuildUID)?.m_GuildName ?? "";
        /// <summary>
        /// Returns 0 if no ally has the name, the number that also marks an empty slot, so 0 is
        /// never an ally.
        /// </summary>
        public uint FindGuildAllianceUID(string _strGuildName) =>
            GuildAlliance.Values.FirstOrDefault(guild => guild.m_GuildName == _strGuildName)?.m_nGuildUID ?? 0;

        /// <summary>
        /// Empty slots have entries too, so the size of the table says nothing. With 5 slots, 3 of
        /// them used, and a limit of 3, the result is true.
        /// </summary>
        public bool IsMaxGuildAlliance() =>
            GuildAlliance.Values.Count(guild => guild.m_nGuildUID != 0) >= CGameTable.GuildData.Union_Max_Count;

        /// <summary>
        /// Stricter than the test for allies: an enemy needs a name as well as a number. Before any
        /// slot exists the answer is false, even with a limit of 0.
        /// </summary>
        public bool IsMaxGuildEnemy() =>
            GuildEnemy.Count > 0
            && GuildEnemy.Values.Count(guild => guild is { m_nGuildUID: not 0, m_GuildName.Length: > 0 })
                >= CGameTable.GuildData.Hostile_Max_Count;

        /// <summary>
        /// Takes the exact name, including case, and removes only the first match.
        /// </summary>
        public bool RemoveAllianceGuild(string _strGuildName)
        {
            foreach ((int slot, CGuildAllianceData guild) in GuildAlliance)
            {
                if (guild.m_GuildName == _strGuildName)
                {
                    // Changing the dictionary inside its own loop works only because the method
                    // returns at once. The slot is then missing rather than empty, until Slots
                    // adds it again.
                    return GuildAlliance.Remove(slot);
                }
            }
            return false;
        }

        /// <summary>
        /// T has to be a class so that wire.Record fills the very object the table holds.
        /// </summary>
        private static void Slots<T>(Wire wire, SortedDictionary<int, T> slots, int count) where T : class, IWireRecord, new()
        {
            // Neither slot numbers nor a length are sent; the position alone tells the slot. A
            // count of 3 means the records of slots 0, 1 and 2.
            for (int slot = 0; slot < count; slot++)
            {
                // Existing entries are reused, so reading updates them in place for whoever holds
                // one. When writing, a removed slot goes out as an empty record, which keeps the
                // later ones in position.
                if (!slots.TryGetValue(slot, out T? entry))
                {
                    slots.Add(slot, entry = new T());
                }
                wire.Record(entry);
            }
        }
    }
}
