namespace Tiv;

/// <summary>A toggle that can be heard. As a tab it knows the page it opens.</summary>
internal sealed class UIToggle : Toggle
{
    [Authored] private CUISoundManager.ESoundType m_eSoundType = CUISoundManager.ESoundType.BTTN_CLK;
    [Authored] private int m_nGroupViewID;
    [Authored] public CUIGroupView? m_GroupView;

    /// <summary>Somebody pressed it, also when it was on already.</summary>
    public Signal Touched { get; } = new();

    /// <summary>Without a number of its own, that in the node's name.</summary>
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
