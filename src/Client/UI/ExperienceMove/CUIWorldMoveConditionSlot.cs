namespace Tiv;

/// <summary>A condition: whether it is met, and what to do about it.</summary>
internal sealed class CUIWorldMoveConditionSlot : CUIBase
{
    [Widget] private Label m_txtType = null!;
    [Widget] private Label m_txtDetailInfo = null!;
    [Widget] private Node m_txtStateOn = null!;
    [Widget] private Node m_txtStateOff = null!;

    public bool m_bIsTransferable { get; private set; }

    /// <param name="type">The condition. The name of its value is the key of its texts.</param>
    public void SetConditionSlot(Enum type, bool _bIsTransferable)
    {
        (string key, bool met) = (type.ToString(), _bIsTransferable);
        m_bIsTransferable = met;
        m_txtType.Text = CLocalization.GetValue(key);
        m_txtDetailInfo.Text = CLocalization.GetValue($"{key}_{(met ? "EXPLAIN" : "MESSAGE")}");
        (m_txtStateOn.ActiveSelf, m_txtStateOff.ActiveSelf) = (met, !met);
    }
}
