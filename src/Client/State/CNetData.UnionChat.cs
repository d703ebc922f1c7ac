/*
 * Holds the state of the shared chat and the two messages that describe it, one with each guild's
 * invitation and one with the guilds' names. Neither message carries a count, so both Fields
 * methods make Union_Max_Count entries before reading, and the game table must be loaded by then.
 * IsGuestCheckUnionChatRecieve combines the invitations with the player's own guild data.
 */
namespace Tiv;

/// <summary>The shared chat of allied guilds.</summary>
internal sealed partial class CNetData
{
    public UnionChatInfos m_unionChatInfos { get; set; } = new();
    public UnionChatRooomGuildInfos m_cUnionChatRoomGuildInfos { get; set; } = new();
    public int m_nUnionChatRequestGuildUID { get; set; }
    public long m_lInviteUID { get; set; }
    public long m_lUnionChatRefuseGuildUID { get; set; }
    public long m_lUnionChatCancelInvitedUID { get; set; }
    public long m_lUnionChatExitRequest { get; set; }

    /// <summary>True if the player is the master of a guild that has been invited to a shared chat.</summary>
    public bool IsGuestCheckUnionChatRecieve()
    {
        int host = m_GuildMyData.m_nUnionChatHost;
        // With own guild 7 and host 3, a master gets true for an entry of guild 7 with a nonzero
        // invitation, and false once its state is CONNECTED. If the host is 7 itself, the result
        // is false at once.
        return host != m_GuildMyData.m_nGuildUID
            && m_GuildMyData.m_byGuildUserPosition == (byte)EGuildUserPosition.GUP_MASTER
            && m_unionChatInfos.UnionGuildData.Exists(guild =>
                guild.m_nGuildID != host && guild is { m_lInviteUID: not 0, m_eUnionChatState: EUnionChatState.e_UNIONCHAT_INVITING });
    }

    public enum EUnionChatState
    {
        /// <summary>
        /// This is value 0, so an unfilled entry looks invited too; only a nonzero m_lInviteUID
        /// tells them apart. The numbers are sent, so their order matters.
        /// </summary>
        e_UNIONCHAT_INVITING,
        e_UNIONCHAT_CONNECTED,
    }

    public sealed partial class UnionGuildData
    {
        [Sent] public long m_lInviteUID;
        [Sent] public int m_nGuildID;
        [Sent] public EUnionChatState m_eUnionChatState;
    }

    /// <summary>The guilds in the shared chat. Their number is a setting of the game and not part of the message.</summary>
    public sealed class UnionChatInfos : IWireRecord
    {
        public int HostGuildUID;

        public List<UnionGuildData> UnionGuildData { get; } = [];

        public bool IsProgressUnionChat() =>
            UnionGuildData.Exists(guild => guild.m_eUnionChatState == EUnionChatState.e_UNIONCHAT_CONNECTED);

        public void Fields(Wire wire)
        {
            // Only tops the list up: later messages overwrite the same objects.
            while (wire.Reads && UnionGuildData.Count < CGameTable.GuildData.Union_Max_Count)
            {
                UnionGuildData.Add(new UnionGuildData());
            }
            wire.Field(ref HostGuildUID);
            foreach (UnionGuildData guild in UnionGuildData)
            {
                wire.Record(guild);
            }
        }
    }

    public sealed partial class UnionChatRooomGuildInfo
    {
        [Sent] public int m_nGuildUID;
        [Sent(MAX_GUILD_NAME_SIZE)] public string m_strGuildName = "";
        [Sent(MAX_PLAYER_NAME_SIZE)] public string m_strGuildMasterName = "";
    }

    /// <summary>The host and its guests, with the greatest possible number of entries.</summary>
    public sealed class UnionChatRooomGuildInfos : IWireRecord
    {
        public UnionChatRooomGuildInfo Host { get; init; } = new();
        public List<UnionChatRooomGuildInfo> ListGuest { get; } = [];

        public void Fields(Wire wire)
        {
            wire.Record(Host);
            if (wire.Reads)
            {
                ListGuest.Clear();
                // Each entry needs its own object, as reading fills them one by one. Guests are
                // replaced with every message, while Host is overwritten in place.
                ListGuest.AddRange(Enumerable.Range(0, CGameTable.GuildData.Union_Max_Count).Select(_ => new UnionChatRooomGuildInfo()));
            }
            foreach (UnionChatRooomGuildInfo guest in ListGuest)
            {
                wire.Record(guest);
            }
        }
    }
}
