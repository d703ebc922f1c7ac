namespace Tiv;

/// <summary>A button that chooses a target for the party, or for one member.</summary>
internal sealed class PartyTargetButton : CUIBase
{
    [Widget] private UIButton m_Button = null!;
    [Widget] private Node m_On = null!;
    [Widget] private Node m_All = null!;
    [Widget] private Picture m_Class = null!;
    [Widget] private Node m_Master = null!;
    [Widget] private Node m_Auto = null!;

    public Signal Clicked => m_Button.Clicked;

    /// <param name="marked">Whether a target is set.</param>
    /// <param name="member">The member whom the target is for; null for all.</param>
    /// <param name="master">Whether that member is the party's master.</param>
    public void Show(bool marked, CNetData.CPartyMember? member = null, bool master = false)
    {
        m_On.ActiveSelf = marked;
        m_Class.Sprite = member == null ? null : CGameUtility.GetClassSprite((EPlayerClass)member.m_JobClass);
        m_Class.Node.ActiveSelf = m_Class.Sprite != null;
        m_All.ActiveSelf = !m_Class.Node.ActiveSelf;
        m_Button.Hint = member == null ? "Hint_PartyTarget" : CLocalization.Format("Hint_MemberTarget", member.m_PlayerName);
        m_Master.ActiveSelf = master;
        m_Auto.ActiveSelf = member is { m_byAutoHunt: not 0 };
    }
}
