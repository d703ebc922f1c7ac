namespace Tiv;

/// <summary>Lines of the rankings.</summary>
internal sealed partial class CNetData
{
    public class CCharRankData : IWireRecord
    {
        public uint nLastRank;
        public uint nRank;
        public int nClass;
        public uint nPlayerUID;
        public string strchName = "";
        public string strGuildName = "";

        public virtual void Fields(Wire wire)
        {
            wire.Field(ref nLastRank);
            wire.Field(ref nRank);
            wire.Field(ref nClass);
            wire.Field(ref nPlayerUID);
            wire.Text(ref strchName, MAX_PLAYER_NAME_SIZE);
            wire.Text(ref strGuildName, MAX_GUILD_NAME_SIZE);
        }
    }

    public sealed class CCharWorldRankData : CCharRankData
    {
        public int nWorldID;

        public override void Fields(Wire wire)
        {
            base.Fields(wire);
            wire.Field(ref nWorldID);
        }
    }

    public sealed class CGuildWorldRankData : IWireRecord
    {
        public uint nLastRank;
        public uint nRank;
        public int nLevel;
        public int nGuildID;
        public string strchGuildName = "";
        public string strchName = "";
        public short nMark;
        public int nWorldID;

        public void Fields(Wire wire)
        {
            wire.Field(ref nLastRank);
            wire.Field(ref nRank);
            wire.Field(ref nLevel);
            wire.Field(ref nGuildID);
            wire.Text(ref strchGuildName, MAX_GUILD_NAME_SIZE);
            wire.Text(ref strchName, MAX_PLAYER_NAME_SIZE);
            wire.Field(ref nMark);
            wire.Field(ref nWorldID);
        }
    }

    public sealed class CSeasonAchieveRankData : IWireRecord
    {
        public uint nLastRank;
        public uint nRank;
        public uint nClass;
        public uint nPlayerUID;
        public ulong seasonAchivePoint;
        public string strName = "";
        public string strGuildName = "";

        public void Fields(Wire wire)
        {
            wire.Field(ref nLastRank);
            wire.Field(ref nRank);
            wire.Field(ref nClass);
            wire.Field(ref nPlayerUID);
            wire.Field(ref seasonAchivePoint);
            wire.Text(ref strName, MAX_PLAYER_NAME_SIZE);
            wire.Text(ref strGuildName, MAX_GUILD_NAME_SIZE);
        }
    }
}
