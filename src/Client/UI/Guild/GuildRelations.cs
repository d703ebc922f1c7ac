/*
 * Checks who may change the relations to other guilds, words the reasons against a change, and
 * sends the requests. The rows call MayAlly or MayFight first and then an action such as Accept or
 * ReleaseEnemy; the actions don't check the right themselves, so a new caller has to. Each action
 * asks the player in a message box and sends its request from the callback.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Who may decide about allies and hostile guilds, and which guilds can't become one.</summary>
internal static class GuildRelations
{
    private static CNetHandler Net => CNetHandler.s_Instance;
    private static CNetData.CGuildMyData Mine => CNetData.s_Instance.m_GuildMyData;
    private static CGameTable.CGuildData Rules => CGameTable.GuildData;

    /// <summary>Returns whether the player may decide about this, and tells them if not.</summary>
    public static bool MayAlly() => May(Rules.Union_SignUp);
    public static bool MayFight() => May(Rules.Hostile_SignUp);

    /// <summary>Why this guild can't be asked for an alliance; null if it can.</summary>
    public static string? AllianceRefusal(string name) =>
        Mine.FindEnemyGuild(name) ? Format("Text_RegisgerAllianceGuildFail_EnemyGuild", name)
        : Mine.FindApplyGuildAlliance(name) ? Format("Text_AlreadyApplyAllianceGuild", name)
        : name == Mine.m_GuildName ? GetValue("Text_CantRegisterAllienctGuildMyGuild")
        : Mine.ApplyGuildAlliance.Count >= Rules.Guild_Request_Limit ? Format("msg_MaxAllianceGuild", name)
        : null;

    /// <summary>
    /// Why this guild can't be declared hostile; null if it can. The first match wins, and a
    /// pending alliance request is enough to prevent it.
    /// </summary>
    public static string? EnemyRefusal(string name) =>
        Mine.FindAllianceGuild(name) ? GetValue("Text_RegisgerEnemyGuildFail_AllianceGuild")
        : Mine.FindApplyGuildAlliance(name) ? GetValue("Text_CantReqestEnemyGuildBecauseApplyAllianceGuild")
        : name == Mine.m_GuildName ? GetValue("Text_CantRegisterEnemyGuildMyGuild")
        : null;

    public static void ReleaseAlly(uint guild, string name) =>
        Confirm("Text_AskReleaseAllianceGuild", name, () => Net.cs_guild_alliance_askdel_req((int)guild, delete: true, name));
    public static void ReleaseEnemy(uint guild, string name) =>
        Confirm("Text_AskReleaseEnemyGuild", name, () => Net.cs_guild_enemy_adddel_req((int)guild, delete: true, name));
    /// <summary>
    /// Sends the same message as Refuse, with accept: false; only the question to the player
    /// differs.
    /// </summary>
    public static void Withdraw(uint guild, string name) => CMessageBox.AskToWithdraw(Format("Text_AskCancelAllianceGuildRequest", name),
        () => Net.cs_guild_alliance_ask_ans_req((int)guild, accept: false));
    public static void Refuse(uint guild, string name) =>
        Confirm("Text_AskRefuseReceiveAllianceGuild", name, () => Net.cs_guild_alliance_ask_ans_req((int)guild, accept: false));

    /// <summary>
    /// Checks the local guild data first. If something stands against the alliance, the player sees
    /// the reason and no request is sent.
    /// </summary>
    public static void Accept(uint guild, string name)
    {
        // An existing relation is reported before the limit, so a full list of allies doesn't hide
        // the more exact reason.
        string? refusal = Mine.FindEnemyGuild(name) ? Format("Text_RegisgerAllianceGuildFail_EnemyGuild", name)
            : Mine.FindAllianceGuild(name) ? GetValue("ERR_GUILD_ALREADY_ALLI")
            : Mine.IsMaxGuildAlliance() ? Format("msg_MaxApplyAllianceGuild", "") : null;
        if (refusal != null)
        {
            CMessageBox.Show(refusal);
        }
        else
        {
            Confirm("Text_AskAcceptApplyAlliance", name, () => Net.cs_guild_alliance_ask_ans_req((int)guild, accept: true));
        }
    }

    /// <summary>
    /// Asks the question, a localization key that is filled with the name, and runs the act only on
    /// Ok. Any other answer drops it silently.
    /// </summary>
    public static void Confirm(string question, string name, Action act) =>
        CMessageBox.Show(Format(question, name), CMessageBox.EButtonType.OkCancel, answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                act();
            }
        });

    /// <summary>
    /// Takes the position as a number from GuildData. A refusal shows a message, so call this when
    /// the player acts, not while drawing.
    /// </summary>
    private static bool May(int right)
    {
        bool may = CNetData.s_Instance.IsGuildPosition((EGuildUserPosition)right);
        if (!may)
        {
            CUITextHelper.NotGuildAuthorityMessageShow();
        }
        return may;
    }
}
