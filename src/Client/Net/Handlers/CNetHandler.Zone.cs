namespace Tiv;

/// <summary>The player's present map and the next one.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>The player's place according to the server, also while the map is still loading.</summary>
    public SEnterZoneInfo m_CurEnterZoneInfo;

    public Journey Journey { get; private set; } = new Journey.Nowhere();

    /// <summary>The goal of the present journey; empty if there is none.</summary>
    public SEnterZoneInfoNext m_NextEnterZoneInfo => Journey is Journey.Asked asked ? asked.To : default;

    /// <summary>True during a journey to another map.</summary>
    public bool ZoneSelecting => Journey is Journey.Asked or Journey.Loading || CSceneLoadManager.s_blLoading;

    public partial struct SEnterZoneInfo
    {
        [Sent] public uint m_nMapID;
        [Sent] public long m_lZoneUID;
        [Sent] public int m_nExitPotalID;
        [Sent] public CNetData.STZonePos m_sCurPos;
        [Sent] public uint m_nPrevMapID;
        [Sent] public CNetData.STZonePos m_sPrevPos;

        public void Reset() => this = default;
    }

    public struct SEnterZoneInfoNext
    {
        public uint m_nMapID;
        public long m_lZoneUID;
        public int m_nExitPotalID;

        /// <summary>The place where the journey begins.</summary>
        public CNetData.STZonePos m_sCurPos;

        /// <summary>The place to arrive at.</summary>
        public CNetData.STZonePos m_sIwantPos;
    }

    public uint MapID => m_CurEnterZoneInfo.m_nMapID;
    public long ZoneUID => m_CurEnterZoneInfo.m_lZoneUID;

    /// <summary>The player's map before the connection was last closed.</summary>
    public uint PrevMapIndex { get; private set; }
    public int ChannelID { get; set; }
    public List<int> ChannelList { get; } = [];
}
