using System.Collections;
using static Tiv.CUISlotBase.EventType;

namespace Tiv;

/// <summary>A page that improves a soul stone with a scroll or a second stone. A light shines first, then the request is sent.</summary>
internal abstract class CUISoulStoneBench : CUISoulStoneView
{
    [Widget] protected ThingPlace _target = null!;
    [Widget] protected ThingPlace _material = null!;
    [Widget] protected Label m_txtSoulStoneName = null!;
    [Widget] protected Label m_txtPrice = null!;
    [Widget] protected Button _start = null!;

    /// <summary>Shown as long as no stone is selected.</summary>
    [Widget] private Node _guide = null!;
    [Widget] private Node _details = null!;

    /// <summary>The chance of success, on pages where the improvement can fail.</summary>
    [Widget(Optional = true)] private Label? _chance = null;

    private readonly AnswerWait _wait;

    /// <summary>The first request since the player pressed the button. In automatic mode others follow.</summary>
    private OpenRequest? _first;

    protected CUISoulStoneBench() => _wait = new AnswerWait(this, GiveUp);

    protected enum EState { NONE, EFFECT_PLAY, ACK_WAIT, AUTO_NOTIFYING, AFTER_REGRANT_REQ }

    protected EState State { get; private set; }

    protected static StoneLights Lights => Window.m_uiEff;
    protected static long Gold => Data.m_PropertyData.Gold;

    /// <summary>Why the player can't begin; null if they can.</summary>
    protected abstract string? WhyNot { get; }

    /// <summary>The price in gold; 0 if no stone is selected.</summary>
    protected abstract long Price { get; }

    protected virtual float Chance(CNetData.CItemData stone) => 1;

    /// <summary>True if a tap on the screen ends the light early.</summary>
    protected virtual bool CanSkip => true;

    protected override void OnDraw()
    {
        _target.Refresh();
        _material.Refresh();
        CNetData.CItemData? stone = _target.Item;
        (_guide.ActiveSelf, _details.ActiveSelf) = (stone == null, stone != null);
        m_txtSoulStoneName.Text = stone == null
            ? ""
            : CSoulStoneHelper.GetItemLocalNameWithEnchant(stone, CSoulStoneHelper.RED_ENCHANT_COLOR_CODE);
        CGameUtility.ShowPrice(m_txtPrice, Price, Gold);
        if (_chance != null)
        {
            CGameUtility.ShowChance(_chance, stone == null ? 1 : Chance(stone));
        }
        CGameUtility.SetButtonActive(_start, Needs.Ready(State == EState.NONE) ?? WhyNot);
        if (stone != null)
        {
            Show(stone, CSoulStoneHelper.Row(stone)!);
        }
    }

    public override void Mark(CUISoulStoneSlot slot, CNetData.CItemData item) =>
        slot.SetSelect(item.m_item_uid == _target.Uid || item.m_item_uid == _material.Uid);

    public override void OnEventBaseSlotClick(CUISoulStoneSlot slot, CNetData.CItemData item)
    {
        if (State == EState.NONE)
        {
            ThingPlace place = PlaceOf(item);
            place.Put(place.Uid == item.m_item_uid ? 0 : item.m_item_uid);
        }
    }

    public override void Take(CNetData.CItemData item)
    {
        if (State == EState.NONE)
        {
            PlaceOf(item).Put(item.m_item_uid);
        }
    }

    /// <summary>Empties the place that was tapped.</summary>
    public override void OnEventBaseSlotClick(CUISlotBase _slot, bool _blLong, CUISlotBase.EventType _type)
    {
        if (State == EState.NONE)
        {
            (_type == Evt_EnchantMaterial ? _material : _target).Put(0);
        }
    }

    public override void Open()
    {
        SetState(EState.NONE);
        base.Open();
    }

    public override void Close()
    {
        SetState(EState.NONE);
        _target.Put(0);
        _material.Put(0);
        base.Close();
    }

    protected abstract void Show(CNetData.CItemData stone, CGameTable.SItemDataSoulStone row);
    protected abstract void Send(ulong stone, ulong material);

    protected override void UIInitial()
    {
        base.UIInitial();
        _target.Listen(this, Evt_EnchantItem);
        _material.Listen(this, Evt_EnchantMaterial);
        _start.Clicked.Add(Begin);
    }

    protected void SetState(EState state)
    {
        State = state;
        Redraw.Ask(); // the state can change without a message from the server
        Window.SetBlock(state != EState.NONE, chooses: state == EState.AFTER_REGRANT_REQ);
    }

    /// <summary>Sends the request at once, without a light before it.</summary>
    protected void Ask()
    {
        Lights.StopAllEffects();
        if (!Net.IsConnected)
        {
            Net.ServerErrorCode(Protocol.ErrorCode.ERR_UNKNOWN);
            GiveUp();
            return;
        }
        Await(() => Net.WatchNext(ref _first, () => Send(_target.Uid, _material.Uid)));
    }

    protected void Await(Action request)
    {
        SetState(EState.ACK_WAIT);
        _wait.For(request);
    }

    private void GiveUp() => SetState(EState.NONE);

    private void Begin()
    {
        if (State == EState.NONE && WhyNot == null)
        {
            SetState(EState.EFFECT_PLAY);
            _first = null;
            StartRoutine(ShineThenAsk());
        }
    }

    private ThingPlace PlaceOf(CNetData.CItemData item) => CSoulStoneHelper.Row(item) == null ? _material : _target;

    private IEnumerator ShineThenAsk()
    {
        Lights.StopAllEffects();
        Lights.PlayEffectStartEnchant();
        do
        {
            yield return null;
        }
        while (State == EState.EFFECT_PLAY && Lights.IsStarting && !(CanSkip && CGameUtility.GetMouseDownOrTouch()));
        if (State == EState.EFFECT_PLAY)
        {
            Ask();
        }
    }
}
