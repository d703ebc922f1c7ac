namespace Tiv;

/// <summary>The post box. Its rows are the only place where the letters are kept.</summary>
internal sealed class CUIPost : CUIGroupView
{
    public const int MaxPostCount = 100;
    private const float ListPause = 3;

    [Widget] private CUIListView m_scPost = null!;
    [Widget] private Label m_txtPostCount = null!;
    [Widget] private UIButton m_btnGetAllPost = null!;
    [Widget] private Label m_txtNoPost = null!;
    private readonly AnswerWait _wait;
    private float? m_fLastListReqTime;
    private CUIPostSlot? m_postSlotReceiver;

    public CUIPost() => _wait = new AnswerWait(this, () => m_postSlotReceiver = null);

    private static CNetHandler Net => CNetHandler.s_Instance;

    public void ReqPostList(bool immediately)
    {
        if (!immediately && Clock.Now - m_fLastListReqTime < ListPause)
        {
            return;
        }
        m_fLastListReqTime = Clock.Now;
        m_postSlotReceiver = null;
        _wait.For(Net.cs_post_box_list_req);
    }

    public void AddPost(CNetData.CPostBoxData post)
    {
        m_scPost.AddObject<CUIPostSlot>().SetSlot(post);
        ShowCount();
    }

    /// <summary>One at a time; false while another one is on its way.</summary>
    public bool ReqTakePost(CUIPostSlot slot)
    {
        if (m_postSlotReceiver != null)
        {
            return false;
        }
        m_postSlotReceiver = slot;
        _wait.For(() => Net.cs_post_box_receive_req(slot.PostID));
        return true;
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_btnGetAllPost.Clicked.Add(Net.cs_post_box_receive_all_req);
        this.Hear(Net.PostsListed, OnListed);
        this.Hear(Net.PostArrived, AddPost);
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

    private void OnListed(List<CNetData.CPostBoxData> posts)
    {
        m_scPost.ReleaseAllObject();
        posts.ForEach(AddPost);
        ShowCount();
    }

    private void OnTaken(bool taken)
    {
        CUIPostSlot? slot = m_postSlotReceiver.Alive();
        m_postSlotReceiver = null;
        if (slot == null)
        {
            return;
        }
        if (!taken)
        {
            slot.ResTakeFail();
            return;
        }
        CNotice.Log(CLocalization.GetValue("msg_get_post"));
        m_scPost.ReleaseObject(slot.Node);
        ShowCount();
    }

    private void OnAllTaken((int Result, int Taken) answer)
    {
        if (answer.Result == 0)
        {
            CNotice.Log(CLocalization.GetValue("msg_get_all_post"));
        }
        if (answer.Result == 0 || answer.Taken > 0)
        {
            ReqPostList(true);
        }
    }

    private void ShowCount()
    {
        int count = m_scPost.ListCount;
        m_txtPostCount.Text = CLocalization.Format("Text_PostCount", count, MaxPostCount);
        CGameUtility.SetButtonActive(m_btnGetAllPost, count > 0);
        m_txtNoPost.Node.ActiveSelf = count == 0;
    }
}

/// <summary>A letter and what lies in it.</summary>
internal sealed class CUIPostSlot : CUIBase
{
    [Widget] private Node m_trSlot = null!;
    [Widget] private Label m_txtMessage = null!;
    [Widget] private Label m_txtItemName = null!;
    [Widget] private Label m_txtSender = null!;
    [Widget] private Label m_txtLeftTime = null!;
    [Widget] private UIButton m_btnTake = null!;
    private CNetData.CPostBoxData? m_postData;

    public ulong PostID => m_postData?.m_lPostID ?? 0;

    public void SetSlot(CNetData.CPostBoxData post)
    {
        m_postData = post;
        ShowContent(post);
        string memo = CNetHandler.ThreeCountryTypeJson2String(post.m_chMemo);
        m_txtMessage.Text = CLocalization.IsExist(memo) ? CLocalization.GetValue(memo) : string.Join('\n', memo.Split('\n').Select(StringHelper.OneLine));
        m_txtSender.Text = post.m_bySender == 0 ? "" : CGameTable.LocalName.GetValue($"gm_name_{post.m_bySender:00}");
        CGameUtility.SetButtonActive(m_btnTake, true);
        ShowTime();
    }

    public void ResTakeFail() => CGameUtility.SetButtonActive(m_btnTake, true);

    /// <summary>None for what isn't money.</summary>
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

    protected override void OnCreate()
    {
        m_btnTake.Clicked.Add(() =>
        {
            if (Node.GetAbove<CUIPost>()!.ReqTakePost(this))
            {
                CGameUtility.SetButtonActive(m_btnTake, false);
            }
        });
        CallAfter(1, ShowTime, every: 1);
    }

    private void ShowTime()
    {
        TimeSpan left = GameTimer.TimeLeft(m_postData?.m_lExpirationTime ?? 0);
        m_txtLeftTime.Text = left > TimeSpan.Zero ? CLocalization.Format("Text_PostTimeLeft", StringHelper.DateFormatForPost(left)) : CLocalization.GetValue("Text_Expired");
        if (left <= TimeSpan.Zero)
        {
            CGameUtility.SetButtonActive(m_btnTake, false);
        }
    }

    private void ShowContent(CNetData.CPostBoxData post)
    {
        CNetData.CAttachedData content = post.m_stAttachedData;
        CUISlotBase slot = CUIUtile.GetSlotPool<CUISlotBase>(m_trSlot, "UI/BaseSlot")!;
        if (Money(content.m_byType) is not EPropertType.NONE and var money)
        {
            slot.SetIcon(money, (int)Math.Min(int.MaxValue, content.m_nValue));
            m_txtItemName.Text = money == EPropertType.REDGEM ? CLocalization.GetValue("txt_hattin_point") : Propert.Name(money);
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
            slot.ClearIcon();
        }
    }
}
