/*
 * Draws one chat message as a row of a scrolling list. OnUpdateViews binds the row to a message:
 * TypeOf decides whose it is, ShowSpeaker fills in name and pictures, and ShowMessage the text or
 * emoticon. The list needs a height before the row is laid out, so GuessHeight estimates one;
 * OnLateFrame then measures the real row and reports it to the CUIChattingView above. That view
 * also tells which message is the newest, and OnFrame fades it in.
 */
using static Tiv.CLocalization;
using static Tiv.CUIChatting.EChatType;

namespace Tiv;

/// <summary>One line of the chat. The player's own stand at the right, those of others at the left with a portrait, and those of the game without one.</summary>
internal sealed class CUIChattingSlot : CUIScrollSlotBase
{
    private const float Bubble = 300;
    private const float Letter = 16;
    private const float Least = 62;
    private const float m_fFadeTime = 0.2f;

    private static readonly Color s_operator = Color.Parse("#FF6758");

    [Widget] private UIButton m_btnSlot = null!;
    [Widget] private UIBox m_Row = null!;

    /// <summary>Empty parts that push the player's own lines to the right.</summary>
    [Widget] private Node[] m_Push = [];
    [Widget] private Node m_Obj_Profile = null!;
    [Widget] private Picture m_Image_Thumbnail = null!;
    [Widget] private Picture m_Image_ThumbnailBG = null!;
    [Widget] private Picture m_Image_Badge = null!;
    [Widget] private Node m_Name = null!;
    [Widget] private Picture m_Image_GuildMark = null!;
    [Widget] private Label m_Text_ID = null!;
    [Widget] private UIBox m_Obj_Message = null!;
    [Widget] private Picture m_Image_BG = null!;
    [Widget] private Label m_Text_Message = null!;
    [Widget] private Picture m_Image_Emoticon = null!;
    [Widget] private Node m_Obj_Select = null!;
    private CNetData.CChatMessage? m_chatEntry;
    private float _fade = 1;

    public enum E_UserType
    {
        e_None,
        e_UserOhter,
        e_UserMe,
        e_UserSystem,
    }

    public E_UserType UserType { get; private set; }

    // found when first needed, because rows of a hidden list are filled before OnCreate runs
    private UIGroup Group => field ??= Node.Get<UIGroup>()!;
    private CUIChattingView View => field ??= Node.GetAbove<CUIChattingView>()!;

    private static float MessageSize => COption.ChattingFont ? 14 : 16;

    /// <summary>
    /// CT_SYSTEM_DEFAULT is ruled out first, so such a line never counts as the player's own,
    /// whatever its talker UID. Of the rest, a line without a sender belongs to the game.
    /// </summary>
    public static E_UserType TypeOf(CNetData.CChatMessage line) =>
        line.m_eChatType != CT_SYSTEM_DEFAULT && line.m_nTalkerUID == CNetData.s_Instance.MyPlayerID ? E_UserType.e_UserMe
        : line.m_Sender.Length > 0 ? E_UserType.e_UserOhter : E_UserType.e_UserSystem;

    /// <summary>
    /// Assumes that a letter takes 12 of the bubble's 300 units. With 100 letters that makes 1 + 4
    /// = 5 lines; at font size 16 they take 108, so a player's line gets 150 and one of the game
    /// 124. A single line at size 14 would give 60.9 and is raised to Least.
    /// </summary>
    public static float GuessHeight(CNetData.CChatMessage line)
    {
        bool system = TypeOf(line) == E_UserType.e_UserSystem;
        int lines = 1 + (int)(line.m_strFilterMsg.Length * Letter * 0.75f / Bubble);
        return system ? 16 + lines * MessageSize * 1.35f : Math.Max(Least, 42 + lines * MessageSize * 1.35f);
    }

    public override void OnUpdateViews(CBaseScrollItem? _item)
    {
        if (_item is not CNetData.CChatMessage line)
        {
            return;
        }
        m_chatEntry = line;
        UserType = TypeOf(line);
        bool speaks = UserType != E_UserType.e_UserSystem;
        bool mine = UserType == E_UserType.e_UserMe;
        // This and the settings below are made for both cases, so nothing stays from a message the
        // row showed before.
        m_Obj_Select.ActiveSelf = line.m_blSelect;
        m_Obj_Profile.ActiveSelf = m_Name.ActiveSelf = speaks;
        m_Obj_Profile.Index = mine ? 1 : 0;
        Array.ForEach(m_Push, room => room.ActiveSelf = mine);
        if (speaks)
        {
            ShowSpeaker(line);
        }
        m_Image_BG.Sprite = Sprites.Get(mine ? "row.hover" : "row.normal");
        ShowMessage(line, speaks);
        // Only the newest line starts invisible. Alpha is set here too, because OnFrame doesn't
        // touch it once _fade is 1.
        _fade = ReferenceEquals(View.Newest, line) ? 0 : 1;
        Group.Alpha = _fade;
    }

    protected override void OnCreate()
    {
        m_btnSlot.Clicked.Add(() =>
        {
            // The menu opens only for lines of others, on maps that don't restrict the channels;
            // on a cross-world map the talker must also be on the player's team.
            if (UserType == E_UserType.e_UserOhter && CMapManager.Rules.Channels.Length == 0
                && !(CMapManager.Rules.IsCrossWorld && !CUICrossWorldManager.IsSameTeamInCrossWorld(m_chatEntry!.m_nTalkerUID)))
            {
                View.SetSelectChatSlot(m_chatEntry!);
            }
        });
    }

    protected override void OnFrame()
    {
        if (_fade < 1)
        {
            // A frame of 0.05 seconds adds 0.25, so the fade takes four such frames. Min keeps a
            // long frame from going past 1.
            _fade = Math.Min(1, _fade + GameTimer.DeltaTime / m_fFadeTime);
            Group.Alpha = _fade;
        }
    }

    protected override void OnLateFrame()
    {
        // The view sets m_nlNew when it guesses a height, and RefreshChatData clears it, so a row
        // is measured once for each guess.
        if (m_chatEntry is { m_nlNew: true } line)
        {
            // Without this, Size.Y could still be that of the layout before the new text.
            m_Row.LayoutNow();
            View.RefreshChatData(this, line, m_Row.Size.Y);
        }
    }

    /// <summary>Name of the sender and, in a whisper, of the receiver.</summary>
    internal static string NameText(CNetData.CChatMessage line)
    {
        string sender = line.m_Sender;
        // CT_COMBAT shows the guild position instead of the name, and a type that isn't listed
        // gives an empty text.
        return line.m_eChatType switch
        {
            CT_WHISPER or CT_ALLFILTERSKIP => Format(TypeOf(line) == E_UserType.e_UserOhter ? "CT_RECVWHISPER" : "CT_SENDWHISPER", sender),
            CT_PARTY => Format("CT_PARTY", sender),
            CT_GUILD => Format("CT_GUILD", sender),
            CT_WORLD => Format("CT_WORLD", sender),
            CT_DEFAULT => Format("CT_DEFAULT", sender),
            CT_COMBAT => Format("CT_COMBAT", CUITextHelper.GetGuildPosition(line.m_byGuildPosition)),
            CT_UNIONCHAT => Format("CT_UNION", sender),
            CT_MAPTYPE => Format("CT_MapType", sender),
            _ => "",
        };
    }

    private void ShowSpeaker(CNetData.CChatMessage line)
    {
        m_Text_ID.Text = NameText(line);
        m_Text_ID.Color = CUIChatting.ChattingTypeColor(line.m_eChatType);
        // Index 0 means no profile picture: the face of the class is shown instead, without a
        // frame.
        bool portrait = line.m_nProfileImageIndex != 0;
        m_Image_Thumbnail.Sprite = portrait
            ? CGameUtility.GetCharacterProfileSprite(line.m_nProfileImageIndex)
            : CGameUtility.GetClassFaceSprite(line.m_ePlayerClass);
        Show(m_Image_ThumbnailBG, portrait ? CGameUtility.GetCharacterProfileSprite(line.m_nProfileFrameIndex) : null);
        bool hasGuildMark = line.m_eChatType != CT_COMBAT && line.m_sGuildMarkIdx != 0;
        Show(m_Image_GuildMark, hasGuildMark ? CSpriteAtlas.GetGuildMarkSprite(line.m_sGuildMarkIdx) : null);
        int rank = CNetData.s_Instance.GetRankerPlayer(line.m_nTalkerUID);
        // A rank below 1 means that the talker has no medal.
        Show(m_Image_Badge, rank < 1 ? null : CSpriteAtlas.GetIconSprite(CGameTable.RankData.GetRankingMedalIcon(rank)));
    }

    private void ShowMessage(CNetData.CChatMessage line, bool speaks)
    {
        // Lines of the game are always shown as text, even if they would match an emoticon.
        Sprite? emoticon = speaks && ChattingHelper.EmoticonOf(line.m_strFilterMsg) is { } row
            ? CSpriteAtlas.GetIconSprite(row.m_strImageName)
            : null;
        Show(m_Image_Emoticon, emoticon);
        // The bubble and the emoticon exclude each other.
        m_Obj_Message.Node.ActiveSelf = emoticon == null;
        m_Image_BG.Enabled = speaks;
        m_Text_Message.FontSize = MessageSize;
        m_Text_Message.Color = speaks ? CUIChatting.ChattingTypeColor(line.m_eChatType)
            : line.m_eChatType == CT_SYSTEM_GMMESSAGE ? s_operator
            : CUIChatting.ChattingSystemColor(CUIChatting.EChatSystemMsgColorType.CT_CRSystemMsg);
        m_Text_Message.Text = line.Counted(line.Times);
        // Must follow the font size and the text, which Preferred depends on. A text 120.3 wide
        // with margins of 20 gives 121 + 20 = 141, and longer ones stop at 300. Lines of the game
        // fill the row.
        m_Obj_Message.Wide = speaks
            ? Length.Of(Math.Min(MathF.Ceiling(m_Text_Message.Preferred.X) + m_Text_Message.Box.Margin.Sum.X, Bubble))
            : Length.Fill;
    }

    private static void Show(Picture picture, Sprite? sprite)
    {
        picture.Sprite = sprite;
        // Hides the node when there is no sprite and shows it again for the next message that has
        // one.
        picture.Node.ActiveSelf = sprite != null;
    }
}
