using static Tiv.CLocalization;
using static Tiv.CUIChatting.EChatFontColorType;
using static Tiv.CUIChatting.EChatType;

namespace Tiv;

/// <summary>The two choices of a channel: the one whose lines are shown, and the one the player writes in.</summary>
internal sealed partial class CUIChatting
{
    private static readonly string[] s_labels =
    [
        "CT_WhisperBtn", "CT_PartyBtn", "CT_GuildBtn", "CT_WorldBtn",
        "CT_DefaultBtn", "CT_CombatBtn", "CT_UnionChatBtn", "CT_MapTypeBtn",
    ];

    /// <summary>One button for each channel, in the order of <see cref="EChatType"/>.</summary>
    [Widget] private UIToggle[] m_listSideBtn = [];
    [Widget] private UIButton m_btnSelectCategory = null!;
    [Widget] private Label m_textChatStateBtn = null!;
    [Widget] private Picture m_imgButtonArrow = null!;

    /// <summary>The channel that the player writes in.</summary>
    public EChatType CurrentChatType { get; private set; } = CT_DEFAULT;

    public bool MayWrite =>
        !(CMapManager.HasInstance && CMapManager.s_Instance.IsNotPlayerInfo)
        && (CurrentChatType != CT_COMBAT || LeadsTeam);

    private static bool LeadsTeam => !CNetData.s_Instance.SiegeWarMercenarySoldierManager.IsMercenary
        && (EGuildUserPosition)CNetData.s_Instance.m_GuildMyData.m_byGuildUserPosition
            is EGuildUserPosition.GUP_MASTER or EGuildUserPosition.GUP_SUBMASTER;

    /// <summary>Name of a channel. For players below the required level, the name of the world channel says which level that is.</summary>
    public static string LabelText(EChatType channel, ChatPlace place) =>
        channel == CT_WORLD && !place.IsGrownUp
            ? Format("CT_WorldRequireLevel", CGameTable.GameConfig.ChattingUseWorldLevel)
            : GetValue(s_labels[(int)channel]);

    /// <summary>The channel whose lines are shown.</summary>
    public EChatType GetSelectChatType { get; private set; } = CT_WORLD;

    /// <summary>The channel that the player writes in has closed. The text stays in the field until they choose another one, so that no strangers read it.</summary>
    private bool IsClosed => !ChatPlace.Here.IsOpen(CurrentChatType);

    /// <summary>Shows the channels that are open now. If the shown one has closed, another one is shown; the one that the player writes in stays.</summary>
    public void CheckSideButton()
    {
        ChatPlace place = ChatPlace.Here;
        for (int at = 0; at < m_listSideBtn.Length; at++)
        {
            var channel = (EChatType)at;
            m_listSideBtn[at].Node.ActiveSelf = place.Has(channel);
            m_listSideBtn[at].WhyOff = place.IsOpen(channel) ? null : place.WhyClosed(channel);
            m_listSideBtn[at].Caption!.Node.Get<Label>()!.Text = LabelText(channel, place);
        }
        if (!place.IsOpen(GetSelectChatType))
        {
            Listen(place.Choose(GetSelectChatType));
        }
        ShowCategory();
    }

    public void SelectChatCategory(EChatType channel)
    {
        GetSelectChatType = channel;
        if (IsVisible)
        {
            ShowChannel(channel);
        }
    }

    /// <param name="fromSelector">True if the player has chosen the channel in the menu for writing.</param>
    public void ChangeChatCategory(EChatType kind, bool fromSelector = false)
    {
        if (kind == CurrentChatType || kind is < 0 or > CT_MAPTYPE)
        {
            return;
        }
        if (kind == CT_UNIONCHAT && fromSelector && CNetData.s_Instance.m_GuildMyData.m_nUnionChatHost == 0)
        {
            ChattingHelper.SystemChat(CT_SYSTEM_DEFAULT, GetValue("Text_GuildUnionChatNotCreate"));
            return;
        }
        string written = m_InputFieldMsg.Value[ReceiverPrefix.Length..];
        string unsent = _unaddressed.Length > 0 ? _unaddressed : IsClosed ? written : "";
        if (unsent.Length == 0)
        {
            _drafts[CurrentChatType] = written; // drafts are kept for each channel, so that private words don't end up in a public one
            unsent = _drafts.Remove(kind, out string? waiting) ? waiting : "";
        }
        CurrentChatType = kind;
        if (kind != CT_WHISPER && CurrentTab != E_ChattingViewType.e_Macro)
        {
            GetWhisperReceiverName = "";
        }
        bool nobody = kind == CT_WHISPER && GetWhisperReceiverName.Length == 0;
        (_unaddressed, m_InputFieldMsg.Value) = nobody ? (unsent, "") : ("", unsent);
        ShowCategory();
    }

    /// <summary>Chooses an open channel when the chat opens, unless the player has already written something.</summary>
    private void BeginWriting()
    {
        if (m_InputFieldMsg.Value.Length > ReceiverPrefix.Length)
        {
            return;
        }
        ChatPlace place = ChatPlace.Here;
        if (place.Choose(GetSelectChatType) is var open && open != GetSelectChatType)
        {
            SelectChatCategory(open);
        }
        // the player's own lines must appear in the shown list
        if (!place.IsOpen(CurrentChatType) || (CurrentChatType == CT_DEFAULT && GetSelectChatType != CT_WORLD))
        {
            ChangeChatCategory(GetSelectChatType);
        }
    }

    private void InitChannels()
    {
        for (int at = 0; at < m_listSideBtn.Length; at++)
        {
            var channel = (EChatType)at;
            m_listSideBtn[at].Changed.Add(_ =>
            {
                ShowChannel(channel); // also leads back from the settings to the lines
                m_InputFieldMsg.Focus();
            });
        }
        m_btnSelectCategory.Clicked.Add(m_objChatDropDownMenu.Toggle);
        m_objChatDropDownMenu.Changed.Add(open =>
            m_imgButtonArrow.Sprite = Sprites.Get(open ? "UI_Icon_arrowFilter_UP" : "UI_Icon_arrowFilter_DW"));
    }

    private void ShowChannel(EChatType channel)
    {
        bool shown = m_ChatView.SelectChatType == (int)channel;
        ChangeTab(E_ChattingViewType.e_Chatting);
        Listen(channel);
        if (!shown)
        {
            ChangeChatCategory(channel);
        }
    }

    private void Listen(EChatType channel)
    {
        GetSelectChatType = channel;
        if (IsVisible)
        {
            m_ChatView.SetChattingList((int)channel);
        }
        LightChannel();
        SetChattingTitle();
    }

    /// <summary>Marks the shown channel. None is marked while settings or another page replace the lines.</summary>
    private void LightChannel()
    {
        for (int at = 0; at < m_listSideBtn.Length; at++)
        {
            m_listSideBtn[at].SetQuietly(CurrentTab == E_ChattingViewType.e_Chatting && at == (int)GetSelectChatType);
        }
    }

    /// <summary>Shows name, colour and hint of the channel that the player writes in.</summary>
    private void ShowCategory()
    {
        Color colour = ChattingTypeColor(CurrentChatType);
        m_textChatStateBtn.Text = GetValue(s_labels[(int)CurrentChatType]);
        m_InputFieldMsg.Interactable = CurrentTab == E_ChattingViewType.e_Chatting && MayWrite;
        m_InputFieldMsg.Shown!.Color = colour;
        m_InputFieldMsg.Placeholder!.Color = MayWrite ? colour.WithAlpha(0.6f) : ChattingTypeColor(CT_CRDefault);
        m_InputFieldMsg.Placeholder.Text = GetValue(
            CMapManager.HasInstance && CMapManager.s_Instance.IsNotPlayerInfo ? "Text_Not_Chat"
            : CurrentTab == E_ChattingViewType.e_Macro ? "Text_InputChatGuideMessage"
            : IsClosed ? "Text_Chat_Closed"
            : CurrentChatType switch
            {
                CT_WHISPER => "Text_Chat_WhisperInputCharacterNameGuilde",
                CT_COMBAT when !LeadsTeam => "Text_GuideChatCombat",
                _ => "Text_InputGuideMessage",
            });
        m_btnWhisperCancelSenderName.Node.ActiveSelf = CurrentChatType == CT_WHISPER && CurrentTab != E_ChattingViewType.e_Macro;
        ShowReceiver();
        m_MacroView.ChangeChatCategory();
    }
}
