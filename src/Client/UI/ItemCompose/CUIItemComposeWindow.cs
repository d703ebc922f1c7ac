/*
 * Lets the player fill six slots from the bag and sends them to the server to be fused. The slots
 * themselves hold the selection, and OnDraw derives the price, the glows and the button from them.
 * The compose button leads through AskToGiveBetter and Begin to Send, which notes the items and
 * sends the request. OnComposed then empties the slots and hands the result to
 * CUIItemComposeResultPopup. If the answer is lost, OfferAfterLoss finds out from the inventory
 * whether the fusion took place.
 */
using System.Collections;

namespace Tiv;

/// <summary>Fuses six items into one. The bag beside it only shows items that can be fused.</summary>
[Window(UI_UID.ItemCompose, "UI/SynthesisWindow", Layer.Full, Button = "Btn_ItemCompose", Level = 16,
    Content = [ContentDefine.CONTENT_ITEM_COMPOSE])]
internal sealed class CUIItemComposeWindow : CUIWindow, IInvenFilter
{
    /// <summary>The request is sent after this share of the light's duration.</summary>
    private const float SendAt = 0.73f;

    [Widget] private CUIItemComposeMaterialSlot[] m_arrMaterialSlot = [];
    [Widget] private Label m_txtPrice = null!;
    [Widget] private Button m_btnCompose = null!;
    [Widget] private Node m_trInvenParent = null!;

    /// <summary>The more items are placed, the more of these glows are shown. Their colour is that of the possible result.</summary>
    [Widget] private Picture[] _glows = [];
    [Widget] private Effect _start = null!;
    private readonly AnswerWait _wait;
    private Routine? _starting;

    public CUIItemComposeWindow() => _wait = new AnswerWait(this, () => StartRoutine(OfferAfterLoss()));

    /// <summary>The items of the last fusion.</summary>
    private ulong[] _sent = [];

    public enum EState { DEFAULT, PLAYING_COMPOSE_START_EFFECT }

    public EState State { get; private set; }

    /// <summary>
    /// An empty slot has index 0 and is left out, so the length is the number of filled slots.
    /// </summary>
    private uint[] Materials => [.. m_arrMaterialSlot.Select(static slot => slot.GetMaterialItemIndex).Where(static index => index != 0)];

    /// <summary>
    /// The tab plays no part: the same items pass in all of them.
    /// </summary>
    public bool VisibleCheck(CNetData.CItemData _item, int _nTab) => ItemComposeHelper.IsMaterial(_item);

    /// <summary>
    /// Handles clicks in the bag and on the material slots alike. Clicks are ignored while the
    /// start effect plays, so the items can't change before they are sent.
    /// </summary>
    public override void OnEventBaseSlotClick(CUISlotBase _slot, bool _blLong, CUISlotBase.EventType _type)
    {
        if (_slot.ItemData is not { } item || State != EState.DEFAULT)
        {
            return;
        }
        if (Holding(item.m_item_uid) is { } place)
        {
            // A click on an item already placed takes it out again, whether it was clicked in the
            // bag or in its slot.
            place.SetMaterial(0);
        }
        else if (_type != CUISlotBase.EventType.EvT_Inventory || Holding(0) == null)
        {
            // Only a click in the bag can add an item, and only if a slot is free. Holding(0)
            // finds a free one, because an empty slot reports uid 0.
            return;
        }
        else if (item is { m_cPower: < 1, m_bSoulEnchant: 0 })
        {
            // Items with m_cPower below 1 and no soul enchant go in at once; others need a
            // confirmation, as fusing uses them up.
            Add(item.m_item_uid);
        }
        else
        {
            CMessageBox.ShowTwoButton(CLocalization.GetValue("Msg_ItemCompose_Enchant_Confirm"), CLocalization.GetValue("RegisterButton"),
                CLocalization.GetSysValue(CLocalization.SYS_KEY_TYPE.CancelButton), result =>
                {
                    if (result == CMessageBox.EButtonResult.Ok)
                    {
                        Add(item.m_item_uid);
                    }
                }, CLocalization.GetValue("Text_ItemCompose_Enchant_Confirm_Title"));
        }
    }

    /// <summary>
    /// Returns true without asking the base class while the effect plays, so the key doesn't reach
    /// the usual handling.
    /// </summary>
    public override bool Escape() => State == EState.PLAYING_COMPOSE_START_EFFECT || base.Escape();

    protected override void UIInitial()
    {
        base.UIInitial();
        Array.ForEach(m_arrMaterialSlot, slot => slot.Initialize(this));
        m_btnCompose.Clicked.Add(OnClickComposeButton);
        this.Hear(CNetHandler.s_Instance.ItemComposed, OnComposed);
        this.Hear(CNetHandler.s_Instance.ItemComposedAgain, static item =>
        {
            // Reports a second item bought through OfferAfterLoss, where no popup is open to show
            // it. An item of 0 is a refusal and gives no notice.
            if (item != 0 && !CUIManager.s_Instance.IsVisible(UI_UID.ItemComposeResultPopup))
            {
                CNotice.Log(CLocalization.Format("msg_item_pickup", ItemMake.NameOf(item, 0, soul: false)));
            }
        });
    }

    protected override void OnVisible(bool visible)
    {
        if (!visible)
        {
            // Hiding the window before Send has run drops the fusion: the routine stops and
            // nothing is requested.
            StopRoutine(_starting);
            State = EState.DEFAULT;
            CUIInven.CloseInventory(this);
        }
        else if (CUIManager.s_Instance.GetorCreateUIInven is { } bag)
        {
            bag.SetParent(m_trInvenParent, false);
            bag.Open(this, false);
        }
    }

    protected override void OnFrame()
    {
        if (State == EState.PLAYING_COMPOSE_START_EFFECT && CGameUtility.GetMouseDownOrTouch())
        {
            // A press skips the rest of the effect and sends at once.
            Send();
        }
    }

    private CUIItemComposeMaterialSlot? Holding(ulong uid) => Array.Find(m_arrMaterialSlot, slot => slot.GetMaterialItemUid == uid);

    private void Add(ulong uid)
    {
        // Checks everything again, because a confirmation box may be answered after the slots or
        // the state have changed.
        if (State == EState.DEFAULT && Holding(uid) == null && Holding(0) is { } free)
        {
            free.SetMaterial(uid);
        }
    }

    protected override void OnDraw()
    {
        // Comes first, as all that follows reads the slots. An item that has left the inventory is
        // replaced by 0, which frees its slot.
        Array.ForEach(m_arrMaterialSlot, static slot =>
            slot.SetMaterial(CNetData.s_Instance.GetInvenItemFromUID(slot.GetMaterialItemUid)?.m_item_uid ?? 0));
        CUIInven.Present?.MarkSlots(uid => Holding(uid) != null);
        uint[] materials = Materials;
        long price = materials.Length == ItemComposeHelper.MAX_MATERIAL_COUNT ? CGameTable.GameConfig.Item_Compose_Price : 0;
        CGameUtility.ShowPrice(m_txtPrice, price, CNetData.s_Instance.m_PropertyData.Gold);
        Color colour = CGameUtility.GetItemGradeColor(ItemComposeHelper.GetExpectedGrade(materials));
        for (int level = 0; level < _glows.Length; level++)
        {
            // The glows light up at 2, 4 and 6 items: with 5 placed, levels 0 and 1 are on and
            // level 2 is off.
            _glows[level].Node.ActiveSelf = materials.Length >= 2 * (level + 1);
            _glows[level].Color = colour.WithAlpha(0.6f);
        }
        // A running effect is given as the reason before a lack of gold or items.
        CGameUtility.SetButtonActive(m_btnCompose, Needs.Ready(State == EState.DEFAULT) ?? WhyNot);
    }

    /// <summary>
    /// Gold is checked before the number of items, so if both are lacking, gold is named.
    /// </summary>
    private string? WhyNot => ItemComposeHelper.CheckComposeFirst(Materials.Length) switch
    {
        EComposeCheckResult.NOT_ENOUGH_GOLD => Needs.Gold(false),
        EComposeCheckResult.NOT_ENOUGH_MATERIAL => Needs.Materials(false),
        _ => null,
    };

    private void OnClickComposeButton() => AskToGiveBetter(() => _starting = StartRoutine(Begin()));

    /// <summary>A randomly chosen item decides the grade of the result. Asks before better items are fused, as the worst one may be chosen.</summary>
    private void AskToGiveBetter(Action fuse)
    {
        // The grade one above the worst item, up to the cap. Needs at least one material, as MinBy
        // throws on an empty uint array.
        EItemGrade least = ItemComposeHelper.GetExpectedGrade([Materials.MinBy(ItemComposeHelper.GetGrade)]);
        // Items at least two grades above the worst. If the worst has grade 1, the result may be
        // just grade 2, so an item of grade 3 is named in the question and one of grade 2 is not.
        uint[] better = Array.FindAll(Materials, item => ItemComposeHelper.GetGrade(item) > least);
        if (better.Length == 0)
        {
            fuse();
            return;
        }
        string names = ItemMake.NamesOf(better.Select(static item => (item, (CNetData.CItemData?)null)));
        CMessageBox.Show(CLocalization.Format("Text_ItemComposeWorse", names), CMessageBox.EButtonType.OkCancel, answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                fuse();
            }
        });
    }

    private IEnumerator Begin()
    {
        State = EState.PLAYING_COMPOSE_START_EFFECT;
        _start.Play();
        // An effect of 2 seconds sends the request after 1.46 seconds.
        yield return Wait.Seconds(_start.Duration * SendAt);
        Send();
    }

    private void Send()
    {
        // Send is reached from Begin or from a press; stopping the routine keeps it from sending a
        // second time.
        StopRoutine(_starting);
        State = EState.DEFAULT;
        List<uint> given = ItemComposeHelper.s_Instance.m_listMaterialIndex;
        // The price of a second result is worked out from this list after OnComposed has emptied
        // the slots, so it needs its own copy, without items of earlier fusions.
        given.Clear();
        given.AddRange(Materials);
        // Kept for OfferAfterLoss, since OnDraw clears slots whose items are gone.
        _sent = [.. m_arrMaterialSlot.Select(static slot => slot.GetMaterialItemUid)];
        _wait.For(() => CNetHandler.s_Instance.cs_item_compose_req(_sent));
    }

    /// <summary>Called if the line was lost before the answer came. The player has been told the result by then, but can still buy a second one.</summary>
    private IEnumerator OfferAfterLoss()
    {
        // The inventory says nothing reliable about the fusion until the connection has settled.
        yield return Wait.Until(static () => !CNetHandler.s_Instance.IsUnsettled);
        // If all sent items are gone, the fusion took place. If even one is left, no second result
        // is offered.
        if (Array.TrueForAll(_sent, static uid => CNetData.s_Instance.GetInvenItemFromUID(uid) == null))
        {
            ItemComposeHelper.s_Instance.OfferOneMore("Text_ComposeOneMoreLeft", CNetHandler.s_Instance.cs_item_compose_second_req);
        }
    }

    private void OnComposed((uint Item, uint[] Shown) made)
    {
        Array.ForEach(m_arrMaterialSlot, static slot => slot.SetMaterial(0));
        CUIManager.s_Instance.OpenWindow<CUIItemComposeResultPopup>()?.SetFirst(made.Item, made.Shown);
    }
}
