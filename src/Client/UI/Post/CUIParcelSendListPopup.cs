/*
 * Lets the player pick a friend or a guild member and passes the choice to the callback given to
 * Open. Both sources are turned into the same Recipient items, so search, order and slots work
 * alike for them. OnDraw builds the found list from the player's data and the written text, and
 * the scroll list reads it by index. A tap in a slot goes up to SelectRecipient, which reports the
 * choice and closes the popup.
 */
using static Tiv.CNetData;

namespace Tiv;

/// <summary>Chooses the recipient among friends and guild members.</summary>
internal sealed class CUIParcelSendListPopup : CUIBase
{
    [Widget] private UIButton m_btnClose = null!;
    [Widget] private UIToggle m_tglFriend = null!;
    [Widget] private UIToggle m_tglGuild = null!;
    [Widget] private TextInput m_inpFindRecipient = null!;
    [Widget] private UIButton m_btnReset = null!;
    [Widget] private CUIScrollViewBaseUint m_scrollview = null!;
    [Widget] private Label m_txtNobody = null!;
    private ParcelSendListType m_eSendListType;
    /// <summary>
    /// Replaced as a whole by OnDraw. The scroll list asks for its items by index in the latest
    /// one.
    /// </summary>
    private List<Recipient> _found = [];
    /// <summary>
    /// Does nothing until Open sets the real callback, so it needs no check for null.
    /// </summary>
    private Action<uint, string> _choose = static (_, _) => { };

    public enum ParcelSendListType { PSLT_Friend, PSLT_Guild }

    public sealed class Recipient(uint uid, EPlayerClass playerClass, string name, bool online) : CBaseScrollItem
    {
        public uint Uid => uid;
        public EPlayerClass Class => playerClass;
        public string Name => name;
        public bool Online => online;
    }

    public Signal Closed { get; } = new();

    private static CNetData Data => s_Instance;
    private static CNetHandler Net => CNetHandler.s_Instance;

    public void Open(Action<uint, string> choose)
    {
        _choose = choose;
        ACTIVE = true;
        m_tglFriend.On = true;
        SetListType(ParcelSendListType.PSLT_Friend);
    }

    public void SelectRecipient(Recipient chosen)
    {
        // The callback runs before Closed is raised, so listeners to Closed already find the
        // recipient set.
        _choose(chosen.Uid, chosen.Name);
        Close();
    }

    internal static List<Recipient> Find(IEnumerable<Recipient> all, string text) =>
        [.. all.Where(one => StringHelper.Finds(one.Name, text))];

    protected override void OnCreate()
    {
        m_scrollview.OnGetItem = at => _found.ElementAtOrDefault(at);
        m_btnClose.Clicked.Add(Close);
        m_btnReset.Clicked.Add(() => m_inpFindRecipient.Value = "");
        // One handler is enough for two tabs: when the guild tab goes off, the friends are shown.
        m_tglGuild.Changed.Add(on => SetListType(on ? ParcelSendListType.PSLT_Guild : ParcelSendListType.PSLT_Friend));
    }

    private void Close()
    {
        ACTIVE = false;
        Closed.Raise();
    }

    private void SetListType(ParcelSendListType list)
    {
        m_eSendListType = list;
        m_inpFindRecipient.Value = "";
        // Members are requested only if the player has a guild. OnDraw shows them from the
        // player's data once they are there.
        if (list == ParcelSendListType.PSLT_Guild && Data.GetGuildUID() != 0)
        {
            Net.AskAndWait(Net.cs_guild_member_list_req);
        }
        m_scrollview.Place = Vector2.UnitY;
    }

    protected override void OnDraw()
    {
        // A friend is online if the last log-off time is 0. A guild member is online if the last
        // log-on isn't older than the last log-off: on at 500 and off at 400 means online, and so
        // do equal times. The player is left out of the guild's members.
        IEnumerable<Recipient> all = m_eSendListType == ParcelSendListType.PSLT_Friend
            ? Data.m_FriendData.listFriendInfo.Select(static friend =>
                new Recipient((uint)friend.m_nTargetID, (EPlayerClass)friend.m_nTargetClass,
                    friend.m_strTargetName, friend.m_lLastLogOffTime == 0))
            : Data.m_dicGuildMember.Values.Where(static member => member.m_nPlayerUID != Data.MyPlayerID)
                .Select(static member => new Recipient(member.m_nPlayerUID, (EPlayerClass)member.m_byJobClass,
                    member.m_strPlayerName, member.m_LastOnTime >= member.m_LastOffTime));
        // The sort is stable, so those online come first and both groups keep their former order.
        // The search afterwards doesn't change it.
        _found = Find(all.OrderByDescending(static one => one.Online), m_inpFindRecipient.Written);
        m_scrollview.SetListItems(_found.Count);
        m_txtNobody.Node.ActiveSelf = _found.Count == 0;
        // An empty guild tab has two reasons, and the text tells the player without a guild from
        // the one whose search finds nobody.
        bool hasNoGuild = m_eSendListType == ParcelSendListType.PSLT_Guild && !Data.IsGuild();
        m_txtNobody.Text = CLocalization.GetValue(hasNoGuild ? "Text_CantDomainContensNoGuild" : "Text_ParcelNobody");
    }
}

internal sealed class CUIParcelSendListPopupSlot : CUIScrollSlotBase
{
    [Widget] private Picture m_imgClass = null!;
    [Widget] private Label m_txtNickname = null!;
    [Widget] private Node m_imgOnline = null!;
    [Widget] private Label m_txtOnlineState = null!;
    [Widget] private UIButton m_btnSelect = null!;
    /// <summary>
    /// The handler is added once and reads the recipient at the tap, so it stays right when the
    /// slot is given another item.
    /// </summary>
    private CUIParcelSendListPopup.Recipient? _shown;

    public override void OnUpdateViews(CBaseScrollItem? _item)
    {
        // Null or another kind of item leaves the slot as it was.
        if (_item is not CUIParcelSendListPopup.Recipient recipient)
        {
            return;
        }
        _shown = recipient;
        m_imgClass.Sprite = CGameUtility.GetClassFaceSprite(recipient.Class);
        m_txtNickname.Text = recipient.Name;
        m_imgOnline.ActiveSelf = recipient.Online;
        m_txtOnlineState.Text = CLocalization.GetValue(recipient.Online ? "Text_FriendOnline" : "Text_FriendOffline");
    }

    protected override void OnCreate() => m_btnSelect.Clicked.Add(() =>
    {
        if (_shown != null)
        {
            Node.GetAbove<CUIParcelSendListPopup>()!.SelectRecipient(_shown);
        }
    });
}
