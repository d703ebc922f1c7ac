namespace Tiv;

/// <summary>Numbers that belong to the game's rules and to no table, one group a feature.</summary>
internal static class GameDefine
{
    /// <summary>The most that a character can own.</summary>
    public static class PropertyMax
    {
        public const int MAX_NORMAL_SOUL = 9_000;
    }

    public static class OccupyWarConst
    {
        public const int MAX_OCCUPY_TEAM_COUNT = 4;
    }

    /// <summary>What is counted to tell players from programs.</summary>
    public static class MACRO_CHECK
    {
        public const int WORLDMAP_ZOOMOUT = 1;
        public const int MAINHUD_ATTACKBUTTON = 2;
        public const int WAREHOUSE_UI = 3;
        public const int STORE_UI = 4;
        public const int AUCTION_UI = 5;
    }

    /// <summary>Colours that a board of an event is drawn in.</summary>
    public record struct ColorBGData(Color m_crBG, Color m_crFX_1, Color m_crLight, Color m_crTitle);
}
