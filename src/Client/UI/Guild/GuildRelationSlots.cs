/*
 * Shows other guilds as rows (alliance requests, hostile guilds and allies) and turns clicks on
 * them into requests. Each row's SetSlotData hands its data to Show, which keeps it in Guild. The
 * handlers are bound in OnCreate and read Guild at the click, so a row can be given another guild
 * without binding again. Buttons for relations go through Bind, which checks the player's right
 * and calls GuildRelations; those for the shared chat go through ForMaster and send their requests
 * from here. SetUnionChatState chooses the chat button from CNetData, and has to run again when
 * that data changes.
 */
using static Tiv.CLocalization;
using static Tiv.CNetData;
using static Tiv.CNetData.CGuildAllianceData;

namespace Tiv;

/// <summary>A row with another guild: its mark, name, level and master.</summary>
internal abstract class OtherGuildSlot : CUIBase
{
    [Widget] private Picture m_imgGuildMark = null!;
    [Widget] private Label m_txtLevel = null!;
    [Widget] private Label m_txtGuildName = null!;
    [Widget] private Label m_txtGuildMasterName = null!;

    /// <summary>
    /// Starts as an empty object, so that code reading it before the first Show doesn't meet null.
    /// An ally row that is emptied keeps its last guild here.
    /// </summary>
    protected CGuildAllianceData Guild { get; private set; } = new();

    protected void Show(CGuildAllianceData guild)
    {
        Guild = guild;
        m_imgGuildMark.Sprite = CSpriteAtlas.GetGuildMarkSprite(guild.m_nGuildMark);
        CUITextHelper.SetGuildLevel(m_txtLevel, guild.m_nGuildLevel);
        m_txtGuildName.Text = guild.m_GuildName;
        m_txtGuildMasterName.Text = guild.m_GuildMasterName;
    }

    /// <summary>Lets the button act only for players who may decide about allies or, with <paramref name="fight"/>, about hostile guilds.</summary>
    protected void Bind(UIButton button, Action<uint, string> act, bool fight = false) => button.Clicked.Add(() =>
    {
        // The right is checked at each click, not when binding, so a change of position counts at
        // once. There is no else branch because MayAlly and MayFight tell the player themselves.
        if (fight ? GuildRelations.MayFight() : GuildRelations.MayAlly())
        {
            act(Guild.m_nGuildUID, Guild.m_GuildName);
        }
    });
}

/// <summary>A request for an alliance, received or sent.</summary>
internal sealed class CUIGuildAllianceRequestSlot : OtherGuildSlot
{
    [Widget] private Label m_txtWay = null!;
    [Widget] private UIButton m_btnApplyRequest = null!;
    [Widget] private UIButton m_btnRefuseRequest = null!;
    [Widget] private UIButton m_btnCancelRequest = null!;

    public void SetSlotData(CGuildAllianceData guild)
    {
        Show(guild);
        // Any type other than Received counts as sent. A received request offers accepting and
        // refusing, a sent one only withdrawing.
        bool received = guild.RequestType == E_AllianceRequestType.Received;
        m_txtWay.Text = GetValue(received ? "Text_Guild_Received" : "Text_Guild_Sent");
        m_btnApplyRequest.Node.ActiveSelf = m_btnRefuseRequest.Node.ActiveSelf = received;
        m_btnCancelRequest.Node.ActiveSelf = !received;
    }

    protected override void OnCreate()
    {
        Bind(m_btnApplyRequest, GuildRelations.Accept);
        Bind(m_btnRefuseRequest, GuildRelations.Refuse);
        Bind(m_btnCancelRequest, GuildRelations.Withdraw);
    }
}

/// <summary>
/// A hostile guild. Its button passes fight: true, so Bind asks for the right to decide about
/// hostile guilds instead of the one about allies.
/// </summary>
internal sealed class CUIGuildEnemySlot : OtherGuildSlot
{
    [Widget] private UIButton m_btnUnregister = null!;

    public void SetSlotData(CGuildAllianceData guild) => Show(guild);

    protected override void OnCreate() => Bind(m_btnUnregister, GuildRelations.ReleaseEnemy, fight: true);
}

/// <summary>An ally, and the state of the chat that both guilds can share.</summary>
internal sealed class CUIGuildAllianceSlot : OtherGuildSlot
{
    /// <summary>
    /// How long Answer waits between refusing the other invitations and accepting the chosen one.
    /// </summary>
    private const float RefusesOthersFor = 0.8f;

    [Widget] private Node m_objGuild = null!;
    [Widget] private Node m_objGuildEmpty = null!;
    [Widget] private UIButton m_btnUnRegisterAllianceGuild = null!;
    [Widget] private UIButton m_btnUnionGuildChatRequest = null!;
    [Widget] private UIButton m_btnUnionGuildChatApply = null!;
    [Widget] private UIButton m_btnUnionGuildChatCancel = null!;
    [Widget] private UIButton m_btnUnionGuildChatExit = null!;
    [Widget] private UIButton m_btnUnionGuildChatImpossible = null!;
    /// <summary>
    /// The chat invitation that links both guilds, or 0 if there is none. SetUnionChatState
    /// replaces it, so handlers copy it before they open a message box.
    /// </summary>
    private long m_lInviteUID;

    /// <summary>
    /// Each state that SetUnionChatState chooses shows exactly one of the five chat buttons and
    /// hides the other four.
    /// </summary>
    public enum E_UnionGuildState
    {
        E_UnionGuildChatInit,
        E_UnionGuildRequestPossible,
        E_UnionGuildChatReceive,
        E_UnionGulidChatRequest,
        E_UnionGuildChatConnected,
        E_UnionGuildChatRequestImpossible,
    }

    private static CNetHandler Net => CNetHandler.s_Instance;
    private static CNetData Data => CNetData.s_Instance;
    /// <summary>
    /// The guild that hosts the shared chat the player's guild is in; 0 if it is in none.
    /// </summary>
    private static int Host => Data.m_GuildMyData.m_nUnionChatHost;

    /// <summary>True if the player's guild is a guest in the chat of another guild.</summary>
    private static bool IsGuest => Host != 0 && Host != (int)Data.GetGuildUID();

    /// <summary>
    /// With null, only the empty look is switched on; Guild and the invitation stay as they were.
    /// </summary>
    public void SetSlotData(CGuildAllianceData? guild)
    {
        (m_objGuild.ActiveSelf, m_objGuildEmpty.ActiveSelf) = (guild != null, guild == null);
        if (guild != null)
        {
            Show(guild);
            // Has to follow Show, because it looks up the chat entry by the UID in Guild.
            SetUnionChatState();
        }
    }

    protected override void OnCreate()
    {
        Bind(m_btnUnRegisterAllianceGuild, GuildRelations.ReleaseAlly);
        CGameUtility.SetButtonActive(m_btnUnionGuildChatImpossible, GetValue("ERR_GAC_CANNOT_INVITE"));
        ForMaster(m_btnUnionGuildChatRequest, () =>
        {
            // Only a guest is turned away: a guild that hosts a chat, or is in none, may invite.
            // It is checked again here because the button was chosen when the row was last
            // refreshed.
            if (IsGuest)
            {
                CNotice.Refuse(GetValue("Text_GuideCantUnionChat"));
            }
            else
            {
                int asked = (int)Guild.m_nGuildUID; // this row may show another guild by the time the player answers
                GuildRelations.Confirm("Text_GuildUnionChatRequest", Guild.m_GuildName, () => Net.cs_gac_invite_req(asked));
            }
        });
        ForMaster(m_btnUnionGuildChatCancel, () =>
        {
            long invitation = m_lInviteUID;
            // The assignment inside the call runs only when the callback does. It notes the
            // invitation in CNetData and sends the same value.
            CMessageBox.AskToWithdraw(Format("Text_GuildUnionChatRequestCancel", Guild.m_GuildName),
                () => Net.cs_gac_cancel_req(Data.m_lUnionChatCancelInvitedUID = invitation));
        });
        ForMaster(m_btnUnionGuildChatExit, () =>
        {
            long invitation = m_lInviteUID;
            GuildRelations.Confirm("Text_GuildUnionChatExit", Guild.m_GuildName,
                () => Net.cs_gac_close_req(Data.m_lUnionChatExitRequest = invitation));
        });
        ForMaster(m_btnUnionGuildChatApply, Answer);
    }

    /// <summary>
    /// Chooses the chat button for the ally in Guild. It only reads CNetData and sends nothing, so
    /// it can be repeated at will.
    /// </summary>
    public void SetUnionChatState()
    {
        UnionGuildData? known = Data.m_unionChatInfos.UnionGuildData.Find(entry => entry.m_nGuildID == (int)Guild.m_nGuildUID);
        m_lInviteUID = known?.m_lInviteUID ?? 0;
        // The order matters: the first two cases deal with a missing entry, so the later ones can
        // read known. An entry that isn't connected is a pending invitation, and the host tells
        // its direction. If the player's guild is 9 and HostGuildUID is 7, the entry of ally 7
        // offers accepting; if HostGuildUID is 9, it offers withdrawing.
        E_UnionGuildState state = known == null && IsGuest ? E_UnionGuildState.E_UnionGuildChatRequestImpossible
            : known == null ? E_UnionGuildState.E_UnionGuildRequestPossible
            : known.m_eUnionChatState == EUnionChatState.e_UNIONCHAT_CONNECTED ? E_UnionGuildState.E_UnionGuildChatConnected
            : Data.m_unionChatInfos.HostGuildUID == (int)Data.GetGuildUID() ? E_UnionGuildState.E_UnionGulidChatRequest
            : E_UnionGuildState.E_UnionGuildChatReceive;
        m_btnUnionGuildChatRequest.Node.ActiveSelf = state == E_UnionGuildState.E_UnionGuildRequestPossible;
        m_btnUnionGuildChatApply.Node.ActiveSelf = state == E_UnionGuildState.E_UnionGuildChatReceive;
        m_btnUnionGuildChatCancel.Node.ActiveSelf = state == E_UnionGuildState.E_UnionGulidChatRequest;
        m_btnUnionGuildChatExit.Node.ActiveSelf = state == E_UnionGuildState.E_UnionGuildChatConnected;
        m_btnUnionGuildChatImpossible.Node.ActiveSelf = state == E_UnionGuildState.E_UnionGuildChatRequestImpossible;
    }

    /// <summary>
    /// Like Bind, but demands the guild master, whatever positions GuildData allows to decide about
    /// allies.
    /// </summary>
    private static void ForMaster(UIButton button, Action act) => button.Clicked.Add(() =>
    {
        if (Data.IsGuildMaster())
        {
            act();
        }
        else
        {
            CUITextHelper.NotGuildAuthorityMessageShow();
        }
    });

    /// <summary>Accepts an invitation to a shared chat, and refuses all others before.</summary>
    private void Answer()
    {
        // Stricter than IsGuest: a guild that hosts a chat itself can't accept an invitation
        // either.
        if (Host != 0)
        {
            CNotice.Refuse(GetValue("Text_GuideCantUnionChat"));
            return;
        }
        (long invitation, int host) = (m_lInviteUID, (int)Guild.m_nGuildUID);
        CMessageBox.ShowTwoButton(Format("Text_GuildUnionChatApply", Guild.m_GuildName),
            GetValue("Text_BtnAccept"), GetValue("Text_BtnRefuse"), answer =>
        {
            // Here Cancel is the button for refusing, so it sends a request, too. A result other
            // than Cancel or Ok sends nothing.
            if (answer == CMessageBox.EButtonResult.Cancel)
            {
                Net.cs_gac_refuse_req(Data.m_lUnionChatRefuseGuildUID = invitation);
            }
            else if (answer == CMessageBox.EButtonResult.Ok)
            {
                float wait = 0;
                if (Data.IsGuestCheckUnionChatRecieve())
                {
                    ChattingHelper.AutoRefuseReceiveUnionChat(host);
                    wait = RefusesOthersFor;
                }
                // With other invitations to refuse, the acceptance is sent after 0.8, otherwise
                // with a wait of 0. The invitation is noted in CNetData only when the delayed call
                // runs.
                Net.CallAfter(wait, () => Net.cs_gac_accept_req(Data.m_lInviteUID = invitation));
            }
        });
    }
}
