/*
 * Lists the letters and takes their content into the bag. CUIPost asks the server for the list
 * when it becomes visible, keeps the result in _letters and updates it from the events it hears.
 * OnDraw rebuilds a CUIPostSlot for each letter, and the button of a slot calls back into
 * ReqTakePost. _taking links a request to its answer, because the answer only says whether it
 * worked.
 */
namespace Tiv;

/// <summary>The letters from the game, which are only kept here.</summary>
internal sealed class CUIPost : CUIGroupView
{
    public const int MaxPostCount = 100;
    /// <summary>
    /// Holds back repeated requests when the view is shown again and again. ReqPostList(true)
    /// ignores it.
    /// </summary>
    private const float ListPause = 3;

    [Widget] private CUIListView m_scPost = null!;
    [Widget] private Label m_txtPostCount = null!;
    [Widget] private UIButton m_btnGetAllPost = null!;
    [Widget] private Label m_txtNoPost = null!;
    private readonly AnswerWait _wait;
    private readonly Pause _asks = new(ListPause);
    private List<CNetData.CPostBoxData> _letters = [];

    /// <summary>The letter whose content is being taken; 0 for none.</summary>
    private ulong _taking;

    /// <summary>
    /// The callback frees _taking, as otherwise ReqTakePost would refuse further letters.
    /// </summary>
    public CUIPost() => _wait = new AnswerWait(this, () => _taking = 0);

    private static CNetHandler Net => CNetHandler.s_Instance;

    public void ReqPostList(bool immediately)
    {
        if (!immediately && _asks.Runs)
        {
            return;
        }
        // Begins for immediate requests too, so showing the view shortly afterwards doesn't ask
        // again.
        _asks.Begin();
        _taking = 0;
        _wait.For(Net.cs_post_box_list_req);
    }

    /// <summary>Takes the content of a letter. Only one request is possible at a time.</summary>
    public void ReqTakePost(ulong letter)
    {
        if (_taking == 0)
        {
            _taking = letter;
            _wait.For(() => Net.cs_post_box_receive_req(letter));
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnGetAllPost.Clicked.Add(Net.cs_post_box_receive_all_req);
        // The list is replaced as a whole, while a single new letter is added to the one at hand.
        this.Hear(Net.PostsListed, posts => _letters = posts);
        this.Hear(Net.PostArrived, post => _letters.Add(post));
        this.Hear(Net.PostTaken, OnTaken);
        this.Hear(Net.AllPostsTaken, OnAllTaken);
    }

    protected override void OnVisible(bool visible)
    {
        if (visible)
        {
            ReqPostList(false);
        }
    }

    private void OnTaken(bool taken)
    {
        // The message appears only if the letter was still in the list.
        if (taken && _letters.RemoveAll(letter => letter.m_lPostID == _taking) > 0)
        {
            CNotice.Log(CLocalization.GetValue("msg_get_post"));
        }
        // Cleared after a failure too, so the player can try again.
        _taking = 0;
    }

    private void OnAllTaken((Protocol.ErrorCode Result, int Taken) answer)
    {
        if (answer.Result == 0)
        {
            // Looks at the letters held before the new list is requested. If one has expired, the
            // message doesn't claim that all were taken.
            bool isExpired = _letters.Exists(static letter => GameTimer.TimeLeft(letter.m_lExpirationTime) == TimeSpan.Zero);
            CNotice.Log(CLocalization.GetValue(isExpired ? "msg_get_post" : "msg_get_all_post"));
        }
        // An error can come after part of the letters were taken. With an error and 3 taken, the
        // list is still requested, so that those 3 disappear.
        if (answer.Result == 0 || answer.Taken > 0)
        {
            ReqPostList(true);
        }
    }

    protected override void OnDraw()
    {
        // Without this, each redraw would add the letters a second time.
        m_scPost.ReleaseAllObject();
        foreach (CNetData.CPostBoxData letter in _letters)
        {
            m_scPost.AddObject<CUIPostSlot>().SetSlot(letter, letter.m_lPostID == _taking);
        }
        int count = _letters.Count;
        m_txtPostCount.Text = CLocalization.Format("Text_PostCount", count, MaxPostCount);
        CGameUtility.SetButtonActive(m_btnGetAllPost, Needs.Rewards(count > 0));
        m_txtNoPost.Node.ActiveSelf = count == 0;
    }
}

/// <summary>A letter with its content.</summary>
internal sealed class CUIPostSlot : CUIBase
{
    [Widget] private Node m_trSlot = null!;
    [Widget] private Label m_txtMessage = null!;
    [Widget] private Label m_txtItemName = null!;
    [Widget] private Label m_txtSender = null!;
    [Widget] private Label m_txtLeftTime = null!;
    [Widget] private UIButton m_btnTake = null!;
    /// <summary>
    /// Kept for the button, whose handler is added once while the slot is created.
    /// </summary>
    private ulong _letter;

    /// <param name="taking">True if the content is already on its way into the bag.</param>
    public void SetSlot(CNetData.CPostBoxData post, bool taking)
    {
        _letter = post.m_lPostID;
        ShowContent(post);
        string memo = CNetHandler.ThreeCountryTypeJson2String(post.m_chMemo);
        // The memo is either a text key or plain text. Plain text is split so that OneLine treats
        // each line by itself and the line breaks survive.
        m_txtMessage.Text = CLocalization.IsExist(memo)
            ? CLocalization.GetValue(memo)
            : string.Join('\n', memo.Split('\n').Select(StringHelper.OneLine));
        // The number is padded to two digits: sender 5 gives gm_name_05. 0 means no sender is
        // shown.
        m_txtSender.Text = post.m_bySender == 0 ? "" : CGameTable.LocalName.GetValue($"gm_name_{post.m_bySender:00}");
        TimeSpan left = GameTimer.TimeLeft(post.m_lExpirationTime);
        m_txtLeftTime.Text = left > TimeSpan.Zero
            ? CLocalization.Format("Text_PostTimeLeft", StringHelper.DateFormatForPost(left))
            : CLocalization.GetValue("Text_Expired");
        // Expiry is checked first; the wait for a running request counts only if that check gives
        // null.
        CGameUtility.SetButtonActive(m_btnTake, Needs.That(left > TimeSpan.Zero, "ERR_TIME_EXPIRED") ?? Needs.Ready(!taking));
    }

    /// <summary>The kind of money in the letter; NONE if it contains none.</summary>
    internal static EPropertType Money(CNetData.EPostAttachType kind) => kind switch
    {
        CNetData.EPostAttachType.PAT_GOLD => EPropertType.GOLD,
        CNetData.EPostAttachType.PAT_CASH => EPropertType.DIA,
        CNetData.EPostAttachType.PAT_PURISOUL => EPropertType.NATURE_SOUL,
        CNetData.EPostAttachType.PAT_HONOR_COIN => EPropertType.HONOR_COIN,
        CNetData.EPostAttachType.PAT_MILEAGE => EPropertType.MILEAGE,
        CNetData.EPostAttachType.RAT_RED_GEM => EPropertType.REDGEM,
        CNetData.EPostAttachType.PAT_WORLD_COIN => EPropertType.WORLD_COIN,
        _ => EPropertType.NONE,
    };

    protected override void OnCreate() => m_btnTake.Clicked.Add(() => Node.GetAbove<CUIPost>()!.ReqTakePost(_letter));

    private void ShowContent(CNetData.CPostBoxData post)
    {
        // m_nValue has two meanings: a sum if the type is a kind of money, otherwise the index of
        // an item, whose number is in m_nNum.
        CNetData.CAttachedData content = post.m_stAttachedData;
        CUISlotBase slot = CUIUtile.GetSlotPool<CUISlotBase>(m_trSlot, "UI/BaseSlot")!;
        if (Money(content.m_byType) is not EPropertType.NONE and var money)
        {
            // The slot takes an int, so a larger sum is shown as 2147483647 instead of
            // overflowing.
            slot.SetIcon(money, (int)Math.Min(int.MaxValue, content.m_nValue));
            m_txtItemName.Text = Propert.Name(money);
            return;
        }
        CGameTable.SItemData? item = CGameTable.ItemData.GetValue(content.m_nValue);
        m_txtItemName.Text = item?.Name ?? "";
        if (item != null)
        {
            slot.SetIcon(content.m_nValue, EEquipType.ET_None, content.m_nNum, 0, false, false);
            slot.SetIconCount(content.m_nNum);
        }
        else if (post.m_chMemo == "POST_SEIGE_CASTLE_GIVEUP_GUILDMASTER")
        {
            slot.SetIcon("ICON_ITEM_MILEAGE");
        }
        else
        {
            // The slot comes from a pool and could otherwise still show earlier content.
            slot.ClearItem();
        }
    }
}
