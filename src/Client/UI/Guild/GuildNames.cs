using static Tiv.CLocalization;

namespace Tiv;

/// <summary>What a guild may be called, and when somebody may join or found one again.</summary>
internal static class GuildNames
{
    public const int Shortest = 2;
    public const int Longest = 8;

    public static string WrongLength => Format("msg_guildname_length", Shortest, Longest);

    public static bool HasLength(string text) => text.Length is >= Shortest and <= Longest;

    /// <summary>Null for a name that will do.</summary>
    public static string? Refusal(string name) => !HasLength(name) ? WrongLength
        : !StringHelper.IsNameCheck(name) ? GetValue("msg_nickname_special")
        : CGameTable.NameFilter.IsCheck(name) || CGameTable.ChatFilter.IsCheck(name) ? GetValue("msg_nickname_filter")
        : null;

    /// <summary>Null unless the player left a guild a moment ago.</summary>
    public static string? Delay()
    {
        long left = CNetData.s_Instance.m_MyPlayer.m_lLastGuildLeaveDate;
        long wait = left + CGameTable.GuildData.ReJoin_delay - GameTimer.GetServerTime();
        return left > 0 && wait > 0 ? Format("msg_guildname_reJoin_delay", StringHelper.TimeFormatString(wait)) : null;
    }
}
