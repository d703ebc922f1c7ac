using static Tiv.CNetData.BingoSlotState;

namespace Tiv;

/// <summary>A cell of the bingo board: a shirt on the washing line, with a reward in its pocket.</summary>
internal sealed class AttrBingoSlot : CUIBase
{
    private const float BurstTime = 0.6f;
    private const float ShuffleTime = 0.15f;

    [Widget] private UIButton m_button = null!;
    [Widget] private CUIItemSlot m_reward = null!;
    [Widget] private Label m_txtSlotCount = null!;
    [Widget] private Node m_dimmed = null!;
    [Widget] private Node m_select = null!;
    [Widget] private Node m_complete = null!;
    [Widget] private Node m_line = null!;
    [Widget] private Node m_fxBurst = null!;
    [Widget] private Node m_fxShuffle = null!;
    private int m_slotNumber;
    private string _name = "";

    private CNetData.BingoSlotState _state;

    /// <summary>Taps are ignored while an answer is awaited.</summary>
    public Func<bool> IsLocked { get; set; } = static () => false;
    public Action<int>? Asked { get; set; }

    /// <summary>Numbers the cell, which counts from 0 for the server and from 1 for players.</summary>
    public void SetSlotReward(int number, uint item, int count)
    {
        m_slotNumber = number;
        m_txtSlotCount.Text = StringHelper.GroupSeparator(number + 1);
        _name = CGameTable.ItemData.GetValue(item)?.Name ?? "";
        m_reward.SetIcon(item, default, count, 0, false, false);
    }

    /// <param name="inLine">True if the cell belongs to a full line.</param>
    public void SetSlotState(CNetData.BingoSlotState state, bool inLine)
    {
        m_line.ActiveSelf = inLine;
        bool emptied = _state == BSS_REWARD && state == BSS_COMPLETE;
        _state = state;
        m_dimmed.ActiveSelf = state != BSS_REWARD;
        m_select.ActiveSelf = state == BSS_REWARD;
        m_complete.ActiveSelf = state == BSS_COMPLETE;
        if (emptied)
        {
            m_complete.Get<Tween>()!.Restart();
        }
    }

    public void PlayOpenFx() => Flash(m_fxBurst, BurstTime);
    public void PlayShuffleFx() => Flash(m_fxShuffle, ShuffleTime);

    protected override void OnCreate()
    {
        m_fxBurst.ActiveSelf = m_fxShuffle.ActiveSelf = m_line.ActiveSelf = false;
        m_button.Clicked.Add(OnClick);
    }

    private void OnClick()
    {
        if (_state != BSS_REWARD)
        {
            CUIManager.s_Instance.ItemNameToolTip(_name, m_reward.ImgItem.Box);
        }
        else if (!IsLocked())
        {
            Asked?.Invoke(m_slotNumber);
        }
    }

    private void Flash(Node effect, float time)
    {
        effect.ActiveSelf = true;
        CallAfter(time, () => effect.ActiveSelf = false);
    }
}
