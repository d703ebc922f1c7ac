/*
 * Defines one line of each kind of ranking: characters, characters across worlds, guilds across
 * worlds, and seasons. The classes only carry data, and the Ranking lists hold them.
 */
namespace Tiv;

/// <summary>Entries of the rankings.</summary>
internal sealed partial class CNetData
{
    public partial class CCharRankData
    {
        [Sent] public uint nLastRank;
        [Sent] public uint nRank;
        [Sent] public int nClass;
        /// <summary>
        /// CCharWorldRankData inherits these fields and adds the world, so a change here affects
        /// both kinds of line.
        /// </summary>
        [Sent] public uint nPlayerUID;
        [Sent(MAX_PLAYER_NAME_SIZE)] public string strchName = "";
        [Sent(MAX_GUILD_NAME_SIZE)] public string strGuildName = "";
    }

    public sealed partial class CCharWorldRankData : CCharRankData
    {
        [Sent] public int nWorldID;
    }

    public sealed partial class CGuildWorldRankData
    {
        [Sent] public uint nLastRank;
        [Sent] public uint nRank;
        [Sent] public int nLevel;
        [Sent] public int nGuildID;
        /// <summary>
        /// The guild's name comes before the player's here, the reverse of the character rankings.
        /// </summary>
        [Sent(MAX_GUILD_NAME_SIZE)] public string strchGuildName = "";
        [Sent(MAX_PLAYER_NAME_SIZE)] public string strchName = "";
        [Sent] public short nMark;
        [Sent] public int nWorldID;
    }

    public sealed partial class CSeasonAchieveRankData
    {
        [Sent] public uint nLastRank;
        [Sent] public uint nRank;
        [Sent] public uint nClass;
        [Sent] public uint nPlayerUID;
        /// <summary>
        /// The points stand between the character's number and the names, so this line can't share
        /// the layout of CCharRankData.
        /// </summary>
        [Sent] public ulong seasonAchivePoint;
        [Sent(MAX_PLAYER_NAME_SIZE)] public string strName = "";
        [Sent(MAX_GUILD_NAME_SIZE)] public string strGuildName = "";
    }
}
