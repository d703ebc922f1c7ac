namespace Tiv;

/// <summary>Constants of the game's rules that aren't in any table, grouped by feature.</summary>
internal static class GameDefine
{
    /// <summary>The most that a character can own of each currency.</summary>
    public static class PropertyMax
    {
        public const int MAX_NORMAL_SOUL = 9_000;
    }

    public static class OccupyWarConst
    {
        public const int MAX_OCCUPY_TEAM_COUNT = 4;
    }

    /// <summary>Kinds of events that are counted to distinguish players from programs.</summary>
    public static class MACRO_CHECK
    {
        public const int WORLDMAP_ZOOMOUT = 1;
        public const int MAINHUD_ATTACKBUTTON = 2;
        public const int WAREHOUSE_UI = 3;
        public const int STORE_UI = 4;
        public const int AUCTION_UI = 5;
    }

    /// <summary>The colours of an event's board.</summary>
    public record struct ColorBGData(Color m_crBG, Color m_crFX_1, Color m_crLight, Color m_crTitle);
}
