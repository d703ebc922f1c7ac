/*
 * Runs the chat window as a set of pages of which one is shown at a time, with CurrentTab as the
 * shared state. UIInitial connects buttons, views and network signals once; after that, buttons,
 * Escape and Close all switch pages through ChangeTab, which brings the views, input field,
 * channel marks and title into line. Open first settles which channels are usable and only then
 * fills the list. Unsent texts survive Close and are deleted only where the player leaves the chat
 * through Escape or the close button.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>The chat window: the lines of one channel, and a field to write in. Prepared lines, emoticons and settings are shown in place of the lines.</summary>
[Window(UI_UID.Chat, "UI/Chatting_Popup", Layer.Popup, Button = "Btn_Chatting", Content = [ContentDefine.CONTENT_CHATTING])]
internal sealed partial class CUIChatting : CUIPopup
{
    [Widget] private UIBox m_panel = null!;
    [Widget] private Label m_txtTitle = null!;
    [Widget] private CUIChattingView m_ChatView = null!;
    [Widget] private CUIChattingMacroView m_MacroView = null!;
    [Widget] private Node m_goSetting = null!;
    [Widget] private CUIOptionRadioBtnSlot m_Font = null!;
    [Widget] private CUIChattingEmoticon m_goChattingEmoticon = null!;
    [Widget] private UIButton m_Btn_Macro = null!;
    [Widget] private UIButton m_Btn_Setting = null!;
    [Widget] private UIButton m_Btn_Emoticon = null!;
    [Widget] private UIButton m_Btn_Block = null!;
    [Widget] private CUIChattingBlockView m_BlockView = null!;
    [Widget] private CUIChattingCommunityGroup m_ChattingCommunityGroup = null!;
    [Widget] private Node m_objBottomInputField = null!;
    [Widget] private CUIChatDropDownMenu m_objChatDropDownMenu = null!;

    /// <summary>
    /// The chosen channels, the drafts and the count of sent lines are fields of this object, so
    /// they last only as long as the window object is kept.
    /// </summary>
    public CUIChatting() => m_blCloseDestroy = false;

    public enum E_ChattingViewType
    {
        e_Chatting,
        e_Macro,
        e_Block,
        e_Setting,
        e_Emoticon,
    }

    /// <summary>
    /// Set only in ChangeTab, since the pages, the marked channel, the hint and the title must all
    /// follow it.
    /// </summary>
    public E_ChattingViewType CurrentTab { get; private set; }

    /// <summary>Width of the screen that the chat covers, from the left.</summary>
    public float Covers => IsVisible ? m_panel.Size.X : 0;

    public override void Open()
    {
        base.Open();
        CUIManager.s_Instance.m_UIMainHUD?.UISmallChat.OffSmallChat();
        CUIManager.s_Instance.CloseWindow(UI_UID.EmoticonPopup);
        // This call and BeginWriting may replace GetSelectChatType if that channel has closed, so
        // the list is opened after both, with the final choice.
        CheckSideButton();
        BeginWriting();
        m_ChatView.Open((int)GetSelectChatType);
    }

    public override void Close()
    {
        base.Close();
        m_objChatDropDownMenu.Close();
        // Leaves the window on the lines, so that the next opening doesn't begin on settings or
        // another page.
        ChangeTab(E_ChattingViewType.e_Chatting);
    }

    /// <summary>
    /// Each call undoes one layer: first the player group, then the channel menu, then a page other
    /// than the lines, and last the window itself. True means that the key has been used up.
    /// </summary>
    public override bool Escape()
    {
        // The second call runs only if the first returns false, so an open menu stays for the next
        // press.
        if (m_ChattingCommunityGroup.SetDeActive() || m_objChatDropDownMenu.Close())
        {
            return true;
        }
        if (IsVisible && CurrentTab != E_ChattingViewType.e_Chatting)
        {
            ChangeTab(E_ChattingViewType.e_Chatting);
            return true;
        }
        bool left = base.Escape();
        // The drafts go only if the base class has really handled the key.
        if (left)
        {
            ForgetDraft();
        }
        return left;
    }

    /// <summary>The close button first leads back from settings and other pages to the lines.</summary>
    public override void OnCloseButton()
    {
        if (CurrentTab != E_ChattingViewType.e_Chatting)
        {
            ChangeTab(E_ChattingViewType.e_Chatting);
        }
        else
        {
            // Close alone keeps the drafts, because other callers may close the window without the
            // player wanting to leave.
            Close();
            ForgetDraft();
        }
    }

    /// <summary>
    /// Shows one page and hides the others. CurrentTab is set first, because LightChannel,
    /// ShowCategory and SetChattingTitle read it.
    /// </summary>
    public void ChangeTab(E_ChattingViewType type)
    {
        CurrentTab = type;
        m_ChattingCommunityGroup.SetDeActive();
        m_objChatDropDownMenu.Close();
        LightChannel();
        m_ChatView.ACTIVE = type == E_ChattingViewType.e_Chatting;
        m_MacroView.ACTIVE = type == E_ChattingViewType.e_Macro;
        m_BlockView.ACTIVE = type == E_ChattingViewType.e_Block;
        m_goSetting.ActiveSelf = type == E_ChattingViewType.e_Setting;
        m_goChattingEmoticon.ACTIVE = type == E_ChattingViewType.e_Emoticon;
        // The field stays visible below the prepared lines but can't be typed in there;
        // ShowCategory gives it a different hint.
        m_objBottomInputField.ActiveSelf = type is E_ChattingViewType.e_Chatting or E_ChattingViewType.e_Macro;
        m_InputFieldMsg.Interactable = type == E_ChattingViewType.e_Chatting && MayWrite;
        if (type == E_ChattingViewType.e_Chatting)
        {
            // Close and UIInitial also end up here, so the signal on the chat button goes out then
            // too.
            UISignal.SetSignal(UISignal.ESignalType.Btn_Chatting, false);
        }
        ShowCategory();
        SetChattingTitle();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_Btn_Macro.Clicked.Add(() => ChangeTab(E_ChattingViewType.e_Macro));
        m_Btn_Setting.Clicked.Add(() => ChangeTab(E_ChattingViewType.e_Setting));
        m_Btn_Emoticon.Clicked.Add(() => ChangeTab(E_ChattingViewType.e_Emoticon));
        m_Font.Chosen.Add(m_ChatView.ResetSlotSize);
        m_Btn_Block.Clicked.Add(() => ChangeTab(E_ChattingViewType.e_Block));
        m_BlockView.Init(banned => m_ChattingCommunityGroup.OnBlockDel((uint)banned.m_nBanUserUID, banned.m_strBanUserName));
        m_ChatView.Selected.Add(OnLine);
        // A tapped line goes to the player group through OnLine; when the group closes, it tells
        // the list to drop the highlight.
        m_ChattingCommunityGroup.Closed.Add(m_ChatView.SlectSlotFxOff);
        m_objChatDropDownMenu.Chosen.Add(kind =>
        {
            // Changes only the channel written in, not the shown one. With fromSelector, a union
            // channel that hasn't been created is refused with a system message.
            ChangeChatCategory(kind, fromSelector: true);
            m_InputFieldMsg.Focus();
        });
        m_MacroView.Init(this);
        m_goChattingEmoticon.Chosen.Add(SetSelectChattingEmoticon);
        InitChannels();
        InitInput();
        // Comes after m_MacroView.Init, because ShowCategory calls into that view.
        ChangeTab(E_ChattingViewType.e_Chatting);
        this.Hear(CNetData.s_Instance.ChatAdded, AddChat);
        // Party, guild and union changes can open or close channels, so the side buttons are
        // checked again.
        this.Hear(CNetHandler.s_Instance.PartyChanged, CheckSideButton);
        this.Hear(CNetHandler.s_Instance.GuildTold, OnGuild);
        this.Hear(CNetHandler.s_Instance.UnionChatChanged, CheckSideButton);
    }

    private void OnGuild(CNetHandler.EGuildNews news)
    {
        if (news == CNetHandler.EGuildNews.Membership)
        {
            CheckSideButton();
        }
    }

    /// <summary>Called when the player taps a line, or beside all of them (null).</summary>
    private void OnLine(CNetData.CChatMessage? line)
    {
        if (line == null)
        {
            m_ChattingCommunityGroup.SetDeActive();
            return;
        }
        // For an emoticon its name is passed on, for other lines the filtered text.
        string text = ChattingHelper.EmoticonOf(line.m_strFilterMsg) is { } emoticon ? emoticon.m_strName : line.m_strFilterMsg;
        m_ChattingCommunityGroup.SelectChatSlot(
            new CUIChattingCommunityGroup.SSelectCharacter(line.m_nTalkerUID, line.m_Sender, line.m_eChatType, text, line.m_lMsgSendTime));
    }

    /// <summary>Adds a new line to the open window. If it is closed, the line is read from the channel's list later.</summary>
    private void AddChat(CNetData.CChatMessage line)
    {
        if (IsVisible)
        {
            m_ChatView.AddChatBuffer(line);
        }
    }

    /// <summary>
    /// On the lines page the title names the shown channel, which may differ from the one written
    /// in. GetSelectChatType must then be 0 to 7, the range of s_labels.
    /// </summary>
    private void SetChattingTitle() => m_txtTitle.Text = GetValue(CurrentTab switch
    {
        E_ChattingViewType.e_Macro => "CT_ChatMecro",
        E_ChattingViewType.e_Setting => "CT_Option",
        E_ChattingViewType.e_Block => "CT_UserBlock",
        E_ChattingViewType.e_Emoticon => "CT_Emoticon",
        _ => s_labels[(int)GetSelectChatType],
    });
}
