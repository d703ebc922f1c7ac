namespace Tiv;

/// <summary>The gatekeeper takes members to their guild's hall. Each time, the server is asked whether the hall is rented.</summary>
internal static class GuildGate
{
    private const float AnswerTime = 0.3f;

    private static CNetData.CGuildMyData Mine => CNetData.s_Instance.m_GuildMyData;

    public static void Ask(uint gatekeeper)
    {
        if (Mine.m_nGuildUID == 0)
        {
            CNotice.Refuse(CLocalization.GetValue("Msg_CantGuildAgitBecauseNoGuld"));
        }
        else if (!CMessageBox.isVisible)
        {
            CNetHandler.s_Instance.cs_guild_detail_info_req();
            CUIManager.s_Instance.CallAfter(AnswerTime, () => Offer(gatekeeper));
        }
    }

    /// <summary>The journey to the guild's hall; 0 if there is none. The guild that owns a castle has a hall of its own.</summary>
    public static int Way(CNetData.CGuildMyData guild, CGameTable.CGuildData rules) =>
        guild.m_byHaveCastle == 1 && rules.Siege_Agit_WarpID != 0 ? rules.Siege_Agit_WarpID
        : guild.m_nAgitMapID != 0 ? rules.Guild_Agit_WarpID
        : 0;

    private static void Offer(uint gatekeeper)
    {
        if (CMessageBox.isVisible)
        {
            return; // the player has pressed twice, and the question is open already
        }
        CMessageBox.ShowTwoButton(CLocalization.GetValue("AskGuildAgitMove"),
            CLocalization.GetValue("OkButton"), CLocalization.GetValue("CancelButton"), answer =>
        {
            int way = Way(Mine, CGameTable.GuildData);
            if (answer == CMessageBox.EButtonResult.Ok && way != 0)
            {
                CNetHandler.s_Instance.cs_zone_free_warp_cost_req((uint)way, gatekeeper);
            }
            else if (answer == CMessageBox.EButtonResult.Ok)
            {
                CMessageBox.Show(CLocalization.GetValue("CantMoveGuildAgit"));
            }
        });
    }
}
