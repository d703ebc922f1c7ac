/*
 * Drives a run of soul enchantments, one request at a time. Open stores the item, the scroll stack
 * and the callbacks, then Ask sends the first request. The owner reports each result through
 * OnSoulEnchantAutoContinue, which either ends the run or, after a short pause, leads back to Ask
 * through AskAgain. Await watches beside this for a request that ends without a result. A run ends
 * through Close, which calls the stop callback, or through a lost line, which calls the lost
 * callback instead.
 */
using System.Collections;

namespace Tiv;

/// <summary>Enchants a soul again and again, until it has its last grade, scrolls or gold run out, or the player stops it.</summary>
internal sealed class AutoEnchantPopup : CUIBase
{
    private const float Pause = 0.3f;

    [Widget] private Label _grade = null!;
    [Widget] private Node materialSlotParent = null!;
    [Widget] private Node goldSlotParent = null!;
    [Widget] private Label materialAmountText = null!;
    [Widget] private Label goldText = null!;
    [Widget] private Button stopButton = null!;

    /// <summary>
    /// Ids are kept instead of the item objects, because the soul and the scrolls are looked up
    /// afresh after each attempt and may be gone by then.
    /// </summary>
    private ulong _itemUid;
    private ulong _materialUid;
    private int _tryCount;
    private byte _firstGrade;
    private int _spentMaterialMax;
    private long _spentGoldMax;
    private OpenRequest? _first;
    private Action? _asked;
    private Action? _lost;
    private Action? _enchantStopCallback;

    public enum AutoEnchantState { Stop, Start }

    public AutoEnchantState EnchantState { get; private set; }

    private static CNetData Data => CNetData.s_Instance;
    private static int Price => CGameTable.GameConfig.Item_Soulenchant_Gold;

    /// <summary>True if the soul has reached its last grade, or if this kind of item has no soul.</summary>
    public static bool IsLastGrade(CNetData.CItemData item)
    {
        uint grades = CGameTable.ItemData.GetValue(item.m_item_index)?.SoulEnchant_GroupID ?? 0;
        // A missing or empty group fails the pattern and counts as finished. The last row stands
        // for the highest grade, so the rows of a group must be in rising order.
        return CGameTable.SoulEnchantData.GetDataFromGroupId(grades) is not [.., var last] || item.m_bSoulEnchant >= last.Grade;
    }

    /// <param name="lost">Called if the line was lost before the answer came, so that the result isn't known yet.</param>
    public void Open(CNetData.CItemData itemData, CNetData.CItemData materialData, Action asked, Action lost, Action enchantStopCallback)
    {
        _itemUid = itemData.m_item_uid;
        _materialUid = materialData.m_item_uid;
        _tryCount = 0;
        _first = null;
        _firstGrade = itemData.m_bSoulEnchant;
        _asked = asked;
        _lost = lost;
        _enchantStopCallback = enchantStopCallback;
        (_spentMaterialMax, _spentGoldMax) = (materialData.m_cCnt, Data.m_PropertyData.Gold);
        ACTIVE = true;
        EnchantState = AutoEnchantState.Start;
        CUISlotBase material = CUIUtile.GetSlotPool<CUISlotBase>(materialSlotParent, "UI/ItemSlot")!;
        material.SetItem(materialData);
        material.SetIconCount(0);
        CUIUtile.GetSlotPool<CUISlotBase>(goldSlotParent, "UI/ItemSlot")?.SetIcon(EPropertType.GOLD, 0);
        Ask();
    }

    /// <summary>Whether the soul has risen since the run began, and what the whole run has brought and cost.</summary>
    public (bool Rose, string Told) Sum(CNetData.CItemData item)
    {
        bool rose = item.m_bSoulEnchant > _firstGrade;
        // The cast comes before the multiplication, so a long run can't overflow int. Three tries
        // at a price of 500 give 1500.
        string cost = CLocalization.Format("Text_SoulEnchantRunCost", _tryCount, StringHelper.GroupSeparator((long)_tryCount * Price));
        return (rose, rose ? $"{CLocalization.Format("Text_SoulEnchantRunGrades", _firstGrade, item.m_bSoulEnchant)} {cost}" : cost);
    }

    /// <summary>Called after each attempt, whether it succeeded or failed.</summary>
    public void OnSoulEnchantAutoContinue()
    {
        // Counted before anything else, because Await compares this number to learn whether its
        // request was answered.
        _tryCount++;
        // The stop button takes effect here, after the attempt that was under way has been
        // counted. An item that is no longer in the bag ends the run as well.
        if (EnchantState == AutoEnchantState.Stop || Data.GetInvenItemFromUID(_itemUid) is not { } item || IsLastGrade(item))
        {
            Close();
            return;
        }
        // Looks for the one stack the run began with; other stacks of the same scroll don't
        // prolong it.
        string? missing = !Data.m_dicInvenItem.ContainsKey(_materialUid) ? "Text_SoulStone_AutoEnchant_End_Scroll"
            : Data.m_PropertyData.Gold < Price ? "Text_SoulStone_AutoEnchant_End_Gold"
            : null;
        if (missing == null)
        {
            StartRoutine(AskAgain());
        }
        else
        {
            CNotice.Refuse(CLocalization.GetValue(missing));
            Close();
        }
    }

    /// <summary>
    /// Merely marks the wish to stop. The request under way still gets its answer, and
    /// OnSoulEnchantAutoContinue or AskAgain then closes the window.
    /// </summary>
    public void OnEnchantStop() => EnchantState = AutoEnchantState.Stop;

    public void Close()
    {
        // The callback is taken out of its field before it is called, so a second Close, even one
        // made from within the callback, can't call it twice.
        Action? stopped = _enchantStopCallback;
        _enchantStopCallback = null;
        StopRoutines();
        ACTIVE = false;
        stopped?.Invoke();
    }

    protected override void OnCreate() => stopButton.Clicked.Add(OnEnchantStop);

    protected override void OnDraw()
    {
        _grade.Text = CLocalization.Format("Text_SoulEnchantRunGrade", Data.GetInvenItemFromUID(_itemUid)?.m_bSoulEnchant ?? 0);
        // Tries made over the scrolls held at the start, since each try uses one: 3 tries from a
        // stack of 10 show 3/10.
        materialAmountText.Text = $"{StringHelper.GroupSeparator(_tryCount)}/{StringHelper.GroupSeparator(_spentMaterialMax)}";
        goldText.Text = $"{StringHelper.GroupSeparator((long)_tryCount * Price)}/{StringHelper.GroupSeparator(_spentGoldMax)}";
    }

    private void Ask()
    {
        _asked?.Invoke();
        OpenRequest? request = CNetHandler.s_Instance.WatchNext(ref _first,
            () => CNetHandler.s_Instance.cs_item_soul_enchant_req(_itemUid, _materialUid));
        request?.Await();
        StartRoutine(Await(request));
    }

    private IEnumerator Await(OpenRequest? request)
    {
        // The count before the answer. If it is still the same once the request is over, no result
        // has come in.
        int answered = _tryCount;
        yield return Wait.Until(() => request is not { IsUnderWay: true });
        if (request == null && answered > 0)
        {
            Close(); // the line broke between two tries, so all results are known
        }
        else if (_tryCount == answered)
        {
            // Hides the window without Close, so the stop callback stays silent and _lost alone
            // tells the owner that the outcome is unknown.
            ACTIVE = false;
            _lost?.Invoke();
        }
    }

    private IEnumerator AskAgain()
    {
        yield return Wait.Seconds(Pause);
        // Catches a stop pressed during the pause, before another scroll is spent.
        if (EnchantState == AutoEnchantState.Stop)
        {
            Close();
        }
        else
        {
            Ask();
        }
    }
}
