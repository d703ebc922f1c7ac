/*
 * Carries changes to a party member's place and health without the rest of the member's data, and
 * describes a player involved in a request or an invitation. A status passes through Fields, and
 * CopyTo then writes it over a CPartyMember that already exists.
 */
namespace Tiv;

internal sealed partial class CNetData
{
    /// <summary>The place and state of a party member.</summary>
    public struct CPartyMemberStatus : IWireRecord
    {
        public uint m_nPlayerUID;
        public uint m_ServerID;
        public long m_ZoneUID;
        public uint m_MapIndex;
        public Vector3 m_Pos;
        public int m_nCurHP;
        public int m_nMaxHP;
        public int m_nCurMP;
        public int m_nMaxMP;

        public void Fields(Wire wire)
        {
            wire.Field(ref m_nPlayerUID);
            wire.Field(ref m_ServerID);
            wire.Field(ref m_ZoneUID);
            wire.Field(ref m_MapIndex);
            // The height isn't part of the message, only X and Z are, so Y gets a fixed 1.
            // CPartyMember.Fields does the same.
            m_Pos.Y = 1;
            wire.Field(ref m_Pos.X);
            wire.Field(ref m_Pos.Z);
            wire.Field(ref m_nCurHP);
            wire.Field(ref m_nMaxHP);
            wire.Field(ref m_nCurMP);
            wire.Field(ref m_nMaxMP);
        }

        /// <summary>
        /// Leaves out m_nPlayerUID: the caller uses it to pick the right member first, as nothing
        /// here compares the two.
        /// </summary>
        public readonly void CopyTo(CPartyMember member)
        {
            member.m_ServerID = m_ServerID;
            member.m_ZoneUID = m_ZoneUID;
            member.m_MapIndex = m_MapIndex;
            member.m_Pos = m_Pos;
            member.m_nCurHP = m_nCurHP;
            member.m_nMaxHP = m_nMaxHP;
            member.m_nCurMP = m_nCurMP;
            member.m_nMaxMP = m_nMaxMP;
        }
    }

    /// <summary>A player who wants to join the party, or invites the player into theirs.</summary>
    public sealed record PartyCandidate(uint PlayerUID, string Name, int Team, bool Mercenary, int NonameNumber)
    {
        /// <summary>
        /// Optional, unlike the constructor's values: if not set, the numbers are 0 and the guild
        /// name is empty.
        /// </summary>
        public byte JobClass { get; init; }
        public uint GuildUID { get; init; }
        public string GuildName { get; init; } = "";
        public short GuildMark { get; init; }
    }
}
