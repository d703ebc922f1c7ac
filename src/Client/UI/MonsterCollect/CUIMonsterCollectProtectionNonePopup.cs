namespace Tiv;

/// <summary>Asks before something is given away for good. For ordinary items, the player can switch this question off.</summary>
internal sealed class CUIMonsterCollectProtectionNonePopup : CUIBase
{
    [Widget] private UIButton m_Register = null!;
    [Widget] private Node m_costIcon = null!;
    [Widget] private Label m_CostGold = null!;
    [Widget] private Node m_tokenIcon = null!;
    [Widget] private Label m_CostToken = null!;
    [Widget] private Label m_Description = null!;
    [Widget] private UIToggle m_HideOptionCheck = null!;
    private Action? _register;

    /// <param name="Pins">The price in gold and in pins. Pins keep the old effect; 0 if the player doesn't want to keep it.</param>
    public sealed record Cost(long Gold, int Pins, int OwnPins);

    /// <param name="dear">True if something better may be lost. The question then always appears.</param>
    public void Open(string description, Cost? cost, bool dear, Action register)
    {
        if (COption.AlramHideCollectionPopup && !dear)
        {
            register();
            return;
        }
        _register = register;
        ACTIVE = true;
        m_Description.Text = description;
        m_HideOptionCheck.SetQuietly(false);
        m_HideOptionCheck.Node.ActiveSelf = !dear;
        m_costIcon.ActiveSelf = cost != null;
        m_CostGold.Text = StringHelper.GroupSeparator(cost?.Gold ?? 0);
        m_tokenIcon.ActiveSelf = cost is { Pins: > 0 };
        m_CostToken.Text = StringHelper.GroupSeparator(cost?.Pins ?? 0);
    }

    public void Close() => ACTIVE = false;

    protected override void OnCreate() => m_Register.Clicked.Add(() =>
    {
        Close();
        if (m_HideOptionCheck.On)
        {
            COption.AlramHideCollectionPopup = true;
            COption.Save();
        }
        _register?.Invoke();
    });
}

/// <summary>Says that the player has too few pins to keep the old effect, and leads to the store.</summary>
internal sealed class CUIMonsterCollectProtectionPopup : CUIBase
{
    [Widget] private UIButton m_Shop = null!;

    public void Close() => ACTIVE = false;

    protected override void OnCreate() => m_Shop.Clicked.Add(() =>
    {
        Close();
        CUIManager.s_Instance.GetCreateWindow<CUIStoreWindow>()?.Open(EStoreCategory.Package);
    });
}
