/*
 * Shows a set of buttons for one player and carries out the one that is clicked. SelectChatSlot
 * picks the buttons through Choices, while OnBlockDel offers only unblocking; both end in Show,
 * which stores the player in m_selectCharacterInfo and switches the buttons on or off. A click
 * runs OnActiveButton, which closes the menu and then acts on the stored player. The guild member
 * list can arrive while the menu is open, and OnGuild then adds the parcel button. The button
 * names used here must match the node names below m_goCommunityBtn.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>The menu about a player who has written a line, or who is blocked.</summary>
internal sealed class CUIChattingCommunityGroup : CUIBase
{
    /// <summary>
    /// Keyed by node name, the same string that Choices returns and OnActiveButton switches on.
    /// </summary>
    private readonly Dictionary<string, UIButton> _buttons = [];

    [Widget] private Label m_txtName = null!;
    [Widget] private Node m_goCommunityBtn = null!;
    /// <summary>
    /// Not cleared on closing: OnActiveButton closes the menu first and still reads Uid and Name
    /// from here afterwards.
    /// </summary>
    private SSelectCharacter m_selectCharacterInfo = new(0, "", default, "", 0);

    public readonly record struct SSelectCharacter(uint m_nSelectCharacterUID, string m_strCharacterName,
        CUIChatting.EChatType m_eChatType, string m_strChatMsg, long m_lSendTime);

    /// <summary>Raised when the menu closes.</summary>
    public Signal Closed { get; } = new();

    private static CNetData Data => CNetData.s_Instance;
    private static CNetHandler Net => CNetHandler.s_Instance;
    private uint Uid => m_selectCharacterInfo.m_nSelectCharacterUID;
    private string Name => m_selectCharacterInfo.m_strCharacterName;

    /// <summary>Opens the menu about a player. It stays closed for the player themselves, and on maps where players are unknown.</summary>
    public void SelectChatSlot(SSelectCharacter who)
    {
        if (who.m_nSelectCharacterUID == 0
            || who.m_strCharacterName.Length == 0
            || who.m_nSelectCharacterUID == Data.MyPlayerID
            || !CMapManager.HasInstance
            || CMapManager.s_Instance.IsNotPlayerInfo)
        {
            SetDeActive();
            return;
        }
        Show(who, Choices(who));
        // An empty list in spite of a guild means that it isn't loaded, so Choices has just left
        // out the parcel for a guild member who is no friend.
        if (Data.GetGuildUID() != 0 && Data.m_dicGuildMember.Count == 0)
        {
            Net.cs_guild_member_list_req(); // decides whether a parcel can be sent, which goes to friends and guild members
        }
    }

    public void OnBlockDel(uint uid, string name) => Show(new SSelectCharacter(uid, name, default, "", 0), ["Btn_Block_Del"]);

    /// <summary>Closes the menu. True if it was open.</summary>
    public bool SetDeActive()
    {
        // Read before ACTIVE is cleared, so that Closed is raised only when an open menu closes.
        // The report popup is closed either way.
        bool open = ACTIVE;
        ACTIVE = false;
        if (CUIManager.s_Instance.IsVisible(UI_UID.ChatDeclarationPopup))
        {
            CUIManager.s_Instance.CloseWindow(UI_UID.ChatDeclarationPopup);
        }
        if (open)
        {
            Closed.Raise();
        }
        return open;
    }

    /// <summary>
    /// Each pair of opposite buttons gives at most one entry. For a stranger who isn't blocked,
    /// while the player has no party, the result is Btn_Friend_Add, Btn_Party_Add, Btn_Block_Add,
    /// Btn_Whisper and Btn_Report. The order has no effect, as Show only asks whether a name is
    /// contained.
    /// </summary>
    internal static List<string> Choices(SSelectCharacter who)
    {
        uint uid = who.m_nSelectCharacterUID;
        bool friend = Data.m_FriendData.IsAlreadyFriend(who.m_strCharacterName);
        List<string> choices = [friend ? "Btn_Friend_Del" : "Btn_Friend_Add"];
        if (!Data.Party.IsParty || Net.IsPartyMaster)
        {
            choices.Add(Data.Party.IsPartyMember(uid) ? "Btn_Party_Del" : "Btn_Party_Add");
        }
        if (friend || Data.m_dicGuildMember.ContainsKey(uid))
        {
            choices.Add("Btn_Parcel");
        }
        return [.. choices, Data.CheckBanUser(who.m_strCharacterName) ? "Btn_Block_Del" : "Btn_Block_Add", "Btn_Whisper", "Btn_Report"];
    }

    protected override void OnCreate()
    {
        foreach (UIButton button in m_goCommunityBtn.AllBelow<UIButton>())
        {
            string name = button.Node.Name;
            // If two buttons share a node name, the later one replaces the earlier, which Show
            // then no longer switches.
            _buttons[name] = button;
            button.Clicked.Add(() => OnActiveButton(name));
        }
        this.Hear(Net.GuildTold, OnGuild);
    }

    private void Show(SSelectCharacter who, List<string> choices)
    {
        m_selectCharacterInfo = who;
        ACTIVE = true;
        m_txtName.Text = who.m_strCharacterName;
        foreach ((string name, UIButton button) in _buttons)
        {
            // Set for both cases, so no button is left over from the previous player.
            button.Node.ActiveSelf = choices.Contains(name);
        }
    }

    private void OnGuild(CNetHandler.EGuildNews news)
    {
        // Choices always includes Btn_Whisper and OnBlockDel doesn't, so its state tells the two
        // menus apart and keeps the parcel out of the unblocking menu.
        if (ACTIVE
            && news == CNetHandler.EGuildNews.Members
            && Data.m_dicGuildMember.ContainsKey(Uid)
            && _buttons["Btn_Whisper"].Node.ActiveSelf)
        {
            _buttons["Btn_Parcel"].Node.ActiveSelf = true;
        }
    }

    private void OnActiveButton(string button)
    {
        // Must come before the action: SetDeActive also closes the report popup, and would shut
        // the one that Report opens.
        SetDeActive();
        switch (button)
        {
            case "Btn_Friend_Add": AddFriend(); break;
            case "Btn_Friend_Del": Net.cs_delete_friend_req((int)Uid); break;
            case "Btn_Party_Add": Invite(); break;
            case "Btn_Party_Del": Net.cs_party_kick_req(Uid); break;
            case "Btn_Parcel": CUIPostWindow.OpenParcels()?.OpenSendWindow(Uid, Name); break;
            case "Btn_Block_Add": Net.cs_ban_add_req((int)Uid); break;
            case "Btn_Block_Del": Net.cs_ban_del_req((int)Uid); break;
            case "Btn_Whisper": Node.GetAbove<CUIChatting>()!.SetOpenWhisperMode(Name); break;
            case "Btn_Report": Report(); break;
        }
    }

    private void AddFriend()
    {
        if (Data.m_FriendData.IsAlreadyFriendRequest(Name))
        {
            CNotice.Refuse(GetValue("Text_CantRegisterRequestFriendAlreadyRequestFriend"));
        }
        else
        {
            Net.cs_ask_to_be_friend_req((int)Uid, "");
        }
    }

    private void Invite()
    {
        // A missing HUD and an empty refusal both count as no objection, and the invitation is
        // sent.
        if (CUIManager.s_Instance.m_UIMainHUD?.UIPartyHUD.InviteRefusal(Uid) is { Length: > 0 } refusal)
        {
            CNotice.Refuse(refusal);
        }
        else
        {
            Net.cs_party_invite_req(Uid, Name);
        }
    }

    private void Report()
    {
        if (ChattingHelper.IsChatReportTime)
        {
            string rest = StringHelper.TimeFormatString(ChattingHelper.ChatReportRests, blDayInHour: true, blMininuteInSecond: true);
            CMessageBox.Show(Format("Text_chat_Report_Cooltime", rest), GetValue("Text_BlockPopupTitle"));
        }
        else
        {
            // The popup needs the whole record, because a report also carries the text, the
            // channel and the time of the line.
            CUIManager.s_Instance.OpenWindow<CUIChattingDeclarationPopup>()?.SetData(m_selectCharacterInfo);
        }
    }
}
