namespace Tiv;

/// <summary>Shows how much money or points the character has.</summary>
internal sealed class PropertyComponent : CUIBase
{
    [Authored] private EPropertType m_ePropertType;
    [Authored] private bool m_UseSeparatorForMillion = true;
    [Widget(Optional = true)] private Picture? m_Icon;
    [Widget(Optional = true)] private Label? m_Count;

    /// <summary>Opens the store. Only shown for gold and diamonds, which are sold there.</summary>
    [Widget(Optional = true)] private UIButton? m_PlusButton = null;

    /// <summary>How many things of one kind the character has, if these are shown instead.</summary>
    private long? _things;

    private static CNetData.CPropertyData Owned => CNetData.s_Instance.m_PropertyData;

    public void SetProperty(EPropertType type)
    {
        (m_ePropertType, _things) = (type, null);
        if (m_Icon != null)
        {
            m_Icon.Sprite = Propert.Icon(type);
        }
        m_PlusButton?.Node.ActiveSelf = type is EPropertType.GOLD or EPropertType.DIA;
        Node.Get<HintArea>()?.Hint = Propert.Type(type);
        OnDraw();
    }

    /// <summary>Shows how many things of one kind the character has, for prices paid in things. The caller has to report each change.</summary>
    public void ShowThing(string name, Sprite? icon, long count)
    {
        _things = count;
        Node.Get<HintArea>()?.Hint = name;
        if (m_Icon != null)
        {
            m_Icon.Sprite = icon;
        }
        OnDraw();
    }

    protected override void OnCreate()
    {
        m_Icon ??= Node.GetBelow<Picture>();
        m_Count ??= Node.GetBelow<Label>();
        m_PlusButton?.Clicked.Add(static () => CUIStoreWindow.Show(EStoreCategory.Money));
        SetProperty(m_ePropertType);
    }

    protected override void OnDraw()
    {
        if (m_Count != null)
        {
            m_Count.Text = _things is { } things ? StringHelper.GroupSeparator(things) : Written(Owned.GetProperty(m_ePropertType));
        }
    }

    private string Written(long amount) => m_ePropertType switch
    {
        EPropertType.GOLD when m_UseSeparatorForMillion => StringHelper.GroupSeparatorForMillion(amount),
        // this rank may not see the fund
        EPropertType.GUILD_FUND when CNetData.s_Instance.m_GuildMyData.m_byGuildUserPosition > CGameTable.GuildData.ViewGold => "?",
        _ => StringHelper.GroupSeparator(amount),
    };
}
