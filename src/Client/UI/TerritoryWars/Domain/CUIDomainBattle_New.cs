namespace Tiv;

/// <summary>The window for domains: the bidding for them, and where they lie.</summary>
[Window(UI_UID.DomainBattle, "UI/DomainBattleWindow_New", Layer.Full, Content = [ContentDefine.CONTENT_DOMAIN])]
internal sealed class CUIDomainBattle_New : CUIGroupWindow
{
    public CUIDomainBattle_New() => m_blCloseDestroy = false;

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
