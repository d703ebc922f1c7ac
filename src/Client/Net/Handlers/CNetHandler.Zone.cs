namespace Tiv;

/// <summary>Where the player is, and where the way leads.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>Where the server has the player, also while the map is still being built.</summary>
    public SEnterZoneInfo m_CurEnterZoneInfo;

    public Journey Journey { get; private set; } = new Journey.Nowhere();

    /// <summary>Where the way leads; empty while there is none.</summary>
    public SEnterZoneInfoNext m_NextEnterZoneInfo => Journey is Journey.Asked asked ? asked.To : default;

    /// <summary>On the way from one place to the next.</summary>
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

        /// <summary>Left from here.</summary>
        public CNetData.STZonePos m_sCurPos;

        /// <summary>Wanted there.</summary>
        public CNetData.STZonePos m_sIwantPos;
    }

    public uint MapID => m_CurEnterZoneInfo.m_nMapID;
    public long ZoneUID => m_CurEnterZoneInfo.m_lZoneUID;

    /// <summary>The map before the connection was last closed.</summary>
    public uint PrevMapIndex { get; private set; }
    public int ChannelID { get; set; }
    public List<int> ChannelList { get; } = [];
}
