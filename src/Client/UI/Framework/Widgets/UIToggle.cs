namespace Tiv;

/// <summary>A toggle with a sound. If it is a tab, it knows the number of the page it opens.</summary>
internal sealed class UIToggle : Toggle
{
    [Authored] private CUISoundManager.ESoundType m_eSoundType = CUISoundManager.ESoundType.BTTN_CLK;
    [Authored] private int m_nGroupViewID;
    [Authored] public CUIGroupView? m_GroupView;

    /// <summary>Raised at every press, even if the toggle was on already.</summary>
    public Signal Touched { get; } = new();

    /// <summary>Number of the page that this tab opens. If the template sets none, it is taken from the node's name.</summary>
    public int GroupViewID
    {
        get => m_nGroupViewID != 0 ? m_nGroupViewID : m_nGroupViewID = StringHelper.ToOnlyInt(Node.Name);
        set => m_nGroupViewID = value;
    }

    public bool Disabled
    {
        get => !Interactable;
        set => Interactable = !value;
    }

    protected override void OnClick()
    {
        CUISoundManager.Play(m_eSoundType, alarm: false);
        base.OnClick();
        Touched.Raise();
    }

    protected override void OnClickWhileOff()
    {
        CUISoundManager.Play(m_eSoundType, alarm: false);
        if (WhyOff is { Length: > 0 } reason)
        {
            CNotice.Refuse(reason);
        }
    }
}
