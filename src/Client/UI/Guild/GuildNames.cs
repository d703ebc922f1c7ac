using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Checks the names of guilds, and whether the player may join or found a guild again.</summary>
internal static class GuildNames
{
    public const int Shortest = 2;
    public const int Longest = 8;

    public static string WrongLength => Format("msg_guildname_length", Shortest, Longest);

    public static bool HasLength(string text) => text.Length is >= Shortest and <= Longest;

    /// <summary>Why this name isn't allowed; null if it is.</summary>
    public static string? Refusal(string name) => !HasLength(name) ? WrongLength
        : !StringHelper.IsNameCheck(name) ? GetValue("msg_nickname_special")
        : CGameTable.NameFilter.IsCheck(name) || CGameTable.ChatFilter.IsCheck(name) ? GetValue("msg_nickname_filter")
        : null;

    /// <summary>How long the player has to wait after leaving a guild; null if they needn't wait.</summary>
    public static string? Delay()
    {
        long left = CNetData.s_Instance.m_MyPlayer.m_lLastGuildLeaveDate;
        long wait = left + CGameTable.GuildData.ReJoin_delay - GameTimer.GetServerTime();
        return left > 0 && wait > 0 ? Format("msg_guildname_reJoin_delay", StringHelper.TimeFormatString(wait)) : null;
    }
}
