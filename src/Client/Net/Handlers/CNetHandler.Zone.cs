namespace Tiv;

/// <summary>Where the player is, and where the way leads.</summary>
internal sealed partial class CNetHandler
{
    public SEnterZoneInfo m_CurEnterZoneInfo;
    public SEnterZoneInfoNext m_NextEnterZoneInfo;
    private bool m_bZoneSelect;

    public struct SEnterZoneInfo
    {
        public uint m_nMapID;
        public long m_lZoneUID;
        public int m_nExitPotalID;
        public CNetData.STZonePos m_sCurPos;
        public uint m_nPrevMapID;
        public CNetData.STZonePos m_sPrevPos;

        public void Reset() => this = default;
    }

    public struct SEnterZoneInfoNext
    {
        public uint m_nMapID;
        public long m_lZoneUID;
        public int m_nExitPotalID;

        /// <summary>Left from here.</summary>
        public CNetData.STZonePos m_sCurPos;

        /// <summary>Wanted there.</summary>
        public CNetData.STZonePos m_sIwantPos;

        public void Reset() => this = default;
    }

    public uint MapID => m_CurEnterZoneInfo.m_nMapID;
    public long ZoneUID => m_CurEnterZoneInfo.m_lZoneUID;

    /// <summary>The map before the connection was last closed.</summary>
    public uint PrevMapIndex { get; private set; }
    public int ChannelID { get; set; }
    public List<int> ChannelList { get; } = [];

    /// <summary>The request to enter the next zone.</summary>
    private CNetMsg GetNextZoneEnter()
    {
        CNetMsg msg = FreeSendMsg(Protocol.CS_ZONE_ENTER_REQ);
        msg.Add(m_NextEnterZoneInfo.m_nMapID);
        msg.Add(m_NextEnterZoneInfo.m_lZoneUID);
        msg.Add(m_NextEnterZoneInfo.m_nExitPotalID);
        m_NextEnterZoneInfo.m_sCurPos.Add(msg);
        m_NextEnterZoneInfo.m_sIwantPos.Add(msg);
        return msg;
    }
}
