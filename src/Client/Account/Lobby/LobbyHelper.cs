namespace Tiv;

/// <summary>The rules for character names.</summary>
internal static class LobbyHelper
{
    private const int ShortestName = 2;
    private const int LongestName = 8;

    public static string LevelAndClass(CNetData.CPlayerLoginData player) =>
        $"{StringHelper.Level(player.m_bLevel)} {CGameUtility.GetClassName((EPlayerClass)player.m_bClass)}";

    /// <summary>
    /// Tells the player what is wrong with a name and returns to the field. The field takes longer names than allowed, so that none
    /// is cut off silently.
    /// </summary>
    public static bool IsAllowNickname(string strName, TextInput field)
    {
        string? fault = Fault(strName);
        if (fault != null)
        {
            CMessageBox.Show(fault, result: _ =>
            {
                if (field != null)
                {
                    field.Focus();
                }
            });
        }
        return fault == null;
    }

    /// <summary>What is wrong with the name; null if it is allowed.</summary>
    public static string? Fault(string strName) =>
        strName.Length is < ShortestName or > LongestName ? CLocalization.Format("msg_nickname_length", ShortestName, LongestName)
        : !StringHelper.IsNameCheck(strName) ? CLocalization.GetValue("msg_nickname_special")
        : CGameTable.NameFilter.IsCheck(strName) || CGameTable.ChatFilter.IsCheck(strName) ? CLocalization.GetValue("msg_nickname_filter")
        : null;
}
