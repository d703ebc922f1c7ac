/*
 * Describes what stands on the map as a chain of records, from any object through creatures to
 * players, NPCs, monsters and destroyable objects. Fields serves both directions: the same calls
 * read or write, depending on the wire, so their order is the layout of the message. A derived
 * record runs its base's Fields first and then adds its own part. The player's own character can
 * also be built without a message, by CPlayerData.Of from the full player data.
 */
namespace Tiv;

/// <summary>Records of characters in the world.</summary>
internal sealed partial class CNetData
{
    /// <summary>Record of any object in the world.</summary>
    public partial class CWorldObjData
    {
        /// <summary>0 means an empty entry.</summary>
        [Sent] public uint m_nOID;
        [Sent(1)] public EObjectBaseType m_bType;
        [Sent(1)] public EAppearType m_bAppearType;
        [Sent] public STZonePos m_zPos;
    }

    public class CCreatureData : CWorldObjData
    {
        private const int MaxDebuffs = 15;

        public byte m_bAlive;
        public byte m_bLevel;
        public uint m_nTargetOID;
        public byte m_bTeamID;
        public int m_nMaxHP;
        public int m_nCurHP;
        /// <summary>
        /// Holds only real debuffs after reading, without the empty places of the message.
        /// </summary>
        public readonly List<uint> m_vecDebuff = [];

        /// <summary>The world that a player comes from; only sent for players.</summary>
        public int m_nOriginWorld;

        public override void Fields(Wire wire)
        {
            base.Fields(wire);
            wire.Field(ref m_bAlive);
            wire.Field(ref m_bLevel);
            wire.Field(ref m_nTargetOID);
            wire.Field(ref m_bTeamID);
            wire.Field(ref m_nMaxHP);
            wire.Field(ref m_nCurHP);
            Debuffs(wire);
        }

        /// <summary>A fixed number of debuffs, some of which may be empty.</summary>
        private void Debuffs(Wire wire)
        {
            // Runs through all 15 places whatever the list holds, as the fields after them depend
            // on the fixed length. When writing, debuffs beyond the fifteenth are left out.
            for (int i = 0; i < MaxDebuffs; i++)
            {
                // Past the end of the list this gives 0, the mark of an empty place: two debuffs
                // are written as two numbers and 13 zeros.
                uint debuff = wire.Reads ? 0 : m_vecDebuff.ElementAtOrDefault(i);
                wire.Field(ref debuff);
                if (wire.Reads && debuff != 0)
                {
                    // Appends without clearing the list, so reading expects a new record. Gaps
                    // close up: 7, 0, 9 becomes 7, 9.
                    m_vecDebuff.Add(debuff);
                }
            }
        }
    }

    /// <summary>Another player, or the player's own character as others see it.</summary>
    public sealed class CPlayerData : CCreatureData
    {
        public uint m_nPlayerUID;
        public string m_strPlayerName = "";
        public byte m_bClass;
        public byte m_bHair;
        public byte m_bAdmin;
        public uint m_nGuildUID;
        public short m_sGuildMark;
        public byte m_byAlignment;
        public byte m_byWantedGrade;
        public uint m_nPetIdx;
        public int m_nPetLevel;
        public uint m_nTitleIndex;
        public byte m_byHaveCastleMaster;
        public int m_nNonameNum;
        public bool m_blMercenary;
        public bool m_blWeaponSoulEffect;
        public bool m_blOccupyWanted;
        public int m_nPetTransIndex;

        /// <summary>The visible gear: top, bottoms, weapon.</summary>
        public readonly PartItem[] m_PartItem = [new(), new(), new()];
        /// <summary>
        /// This and the next field aren't part of Fields, so a record read from a message leaves
        /// them at 0; Of fills both.
        /// </summary>
        public byte m_byPrevAlignment;
        public uint m_nLastSummonPetIdx;

        public override void Fields(Wire wire)
        {
            base.Fields(wire);
            wire.Field(ref m_nPlayerUID);
            wire.Text(ref m_strPlayerName, MAX_PLAYER_NAME_SIZE);
            wire.Field(ref m_bClass);
            wire.Field(ref m_bHair);
            // The gear comes between hair and admin here although it is declared further down. The
            // order of these calls counts, not that of the declarations.
            wire.Records(m_PartItem);
            wire.Field(ref m_bAdmin);
            wire.Field(ref m_nGuildUID);
            wire.Field(ref m_sGuildMark);
            wire.Field(ref m_byAlignment);
            wire.Field(ref m_byWantedGrade);
            wire.Field(ref m_nPetIdx);
            wire.Field(ref m_nPetLevel);
            wire.Field(ref m_nTitleIndex);
            wire.Field(ref m_byHaveCastleMaster);
            wire.Field(ref m_nNonameNum);
            wire.Field(ref m_blMercenary);
            wire.Field(ref m_blWeaponSoulEffect);
            wire.Field(ref m_blOccupyWanted);
            // Declared in the base class but handled here, because only a player's message
            // contains it.
            wire.Field(ref m_nOriginWorld);
            wire.Field(ref m_nPetTransIndex);
        }

        /// <summary>Takes over an announced change of gear or form.</summary>
        public void Wear(uint[] parts, bool glows, int shape)
        {
            Wear(parts);
            (m_blWeaponSoulEffect, m_nPetTransIndex) = (glows, shape);
        }

        /// <summary>
        /// Needs at least three entries in the order of m_PartItem; a shorter array throws, and
        /// further entries are ignored. Only the item numbers change, the rest of each PartItem
        /// stays.
        /// </summary>
        public void Wear(uint[] parts)
        {
            for (int i = 0; i < m_PartItem.Length; i++)
            {
                m_PartItem[i].m_item_index = parts[i];
            }
        }

        /// <summary>Creates the record of the player's own character from its full data.</summary>
        public static CPlayerData Of(CPlayerGameData player)
        {
            // The player's UID serves as the object's ID too. Health decides whether the character
            // is alive: 0 gives 0, anything above gives 1. Both alignments start equal, so no
            // change shows at first. What isn't listed keeps its default, for example the guild
            // mark, the team, the pet and the debuffs.
            CPlayerData data = new()
            {
                m_nOID = player.m_nPlayerUID,
                m_bType = EObjectBaseType.OT_ACTOR_PLAYER,
                m_zPos = player.m_ZonePos,
                m_bAlive = player.m_nHP > 0 ? (byte)1 : (byte)0,
                m_bLevel = player.m_bLevel,
                m_nMaxHP = player.m_Ability.m_nMaxHP,
                m_nCurHP = player.m_nHP,
                m_nPlayerUID = player.m_nPlayerUID,
                m_strPlayerName = player.m_strPlayerName,
                m_bClass = player.m_bClass,
                m_bHair = player.m_bHair,
                m_nGuildUID = player.m_nGuildUID,
                m_byAlignment = player.m_byAlignment,
                m_byPrevAlignment = player.m_byAlignment,
                m_nTitleIndex = player.m_nTitleIdx,
                m_nLastSummonPetIdx = (uint)player.m_nLastSummonPetIdx,
                m_byHaveCastleMaster = player.m_byHaveCastleMaster,
                m_nNonameNum = player.m_nNonameNum,
                m_blMercenary = player.m_blMercenary,
                m_nPetTransIndex = player.m_nPetTransIndex,
            };
            // MAX_PLAYER_PART and the length of m_PartItem are both 3 and must change together, or
            // this loop would miss parts or run past the array.
            for (int i = 0; i < MAX_PLAYER_PART; i++)
            {
                // EquipItemList gives the key by which GetEquipItem finds the worn item. If
                // nothing is found there, the part gets 0.
                data.m_PartItem[i].m_item_index = player.GetEquipItem(player.EquipItemList[i])?.m_item_index ?? 0;
            }
            return data;
        }
    }

    /// <summary>A monster or NPC from a table, at its place on the map.</summary>
    public partial class CNPCData : CCreatureData
    {
        [Sent] public uint m_nIndex;
        [Sent] public uint m_nBatchIdx;
    }

    public sealed partial class CMonsterData : CNPCData
    {
        [Sent] public bool m_isStop;
    }

    /// <summary>An NPC that can't be attacked. The server doesn't send its health.</summary>
    public class CNpcNormalData : CNPCData
    {
        private const int Health = 100;

        public override void Fields(Wire wire)
        {
            base.Fields(wire);
            // Has to follow the base call, which reads the health. Only a maximum of 0 is
            // replaced, and only when reading: 0 of 0 becomes 100 of 100, so the NPC counts as
            // unhurt, while any other maximum is kept as received.
            if (wire.Reads && m_nMaxHP == 0)
            {
                m_nMaxHP = m_nCurHP = Health;
            }
        }
    }

    public sealed partial class CNpcActionData : CNpcNormalData
    {
        [Sent] public bool m_isStop;
    }

    /// <summary>An object that can be destroyed.</summary>
    public sealed partial class CObjectDestroyData : CCreatureData
    {
        /// <summary>
        /// Has the same two fields as CNPCData but doesn't derive from it, so a type test for
        /// CNPCData doesn't match a destroyable object.
        /// </summary>
        [Sent] public uint m_nIndex;
        [Sent] public uint m_nBatchIdx;
    }
}
