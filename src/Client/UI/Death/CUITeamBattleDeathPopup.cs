/*
 * Asks the player to confirm a paid revival: Open fills in coin, price and remaining times, and
 * the accept button hides the panel and raises Accepted, to which the owner answers by paying.
 */
namespace Tiv;

/// <summary>Asks whether to get up at once: what it costs, and how often it is still possible.</summary>
internal sealed class CUITeamBattleDeathPopup : CUIBase
{
    [Widget] private Label m_Text = null!;
    [Widget] private Picture m_RevivalImg = null!;
    [Widget] private Label m_RevivalCost = null!;
    [Widget] private UIButton m_BtnAccept = null!;
    [Widget] private UIButton m_BtnCancel = null!;

    public Signal Accepted { get; } = new();

    public void Open(EPropertType coin, int price, int? left)
    {
        ACTIVE = true;
        // A null left means no limit, so the text leaves out the number of times.
        m_Text.Text = left is { } times
            ? CLocalization.Format("Text_DomainBattleRevival", StringHelper.GroupSeparator(price), times)
            : CLocalization.Format("Text_RevivalAtOnce", StringHelper.GroupSeparator(price));
        m_RevivalImg.Sprite = Propert.Icon(coin);
        m_RevivalCost.Text = StringHelper.GroupSeparator(price);
    }

    protected override void OnCreate()
    {
        m_BtnAccept.Clicked.Add(() =>
        {
            // Hidden before the signal, so that the panel is gone when listeners show a message or
            // close the window.
            ACTIVE = false;
            Accepted.Raise();
        });
        m_BtnCancel.Clicked.Add(() => ACTIVE = false);
    }
}
