namespace Tiv;

/// <summary>Domains: the bidding for them, and where they lie.</summary>
internal sealed class CUIDomainBattle_New : CUIGroupWindow
{
    public CUIDomainBattle_New() => (m_nUID, m_blCloseDestroy) = (UI_UID.DomainBattle, false);

    public enum EGroupView
    {
        E_None, E_DomainBattleView, E_Domain,
    }

    public override void Open()
    {
        SelectViewID = (int)EGroupView.E_DomainBattleView;
        base.Open();
    }
}
