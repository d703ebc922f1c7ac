using R3;

namespace Tiv;

/// <summary>Shows how much money or points the character has, and follows every change.</summary>
internal sealed class PropertyComponent : CUIBase
{
    [Authored] private EPropertType m_ePropertType;
    [Authored] private bool m_UseSeparatorForMillion = true;
    [Widget(Optional = true)] private Picture? m_Icon;
    [Widget(Optional = true)] private Label? m_Count;

    /// <summary>Opens the store. Only shown for gold and diamonds, which are sold there.</summary>
    [Widget(Optional = true)] private UIButton? m_PlusButton = null;
    private IDisposable? _following;

    private static CNetData.CPropertyData Owned => CNetData.s_Instance.m_PropertyData;

    public void SetProperty(EPropertType type)
    {
        m_ePropertType = type;
        if (m_Icon != null)
        {
            m_Icon.Sprite = Propert.Icon(type);
        }
        m_PlusButton?.Node.ActiveSelf = type is EPropertType.GOLD or EPropertType.DIA;
        Node.Get<HintArea>()?.Hint = Propert.Type(type);
        Follow();
    }

    /// <summary>Shows how many things of one kind the character has, for prices paid in things. The caller has to report each change.</summary>
    public void ShowThing(string name, Sprite? icon, long count)
    {
        Node.Get<HintArea>()?.Hint = name;
        if (m_Icon != null && m_Count != null)
        {
            (m_Icon.Sprite, m_Count.Text) = (icon, StringHelper.GroupSeparator(count));
        }
    }

    /// <summary>Shows the amount in red if the character can't pay the price.</summary>
    public void SetCostColor(long nCost)
    {
        if (m_Count != null)
        {
            m_Count.Color = Theme.Current.Color(Owned.GetProperty(m_ePropertType) < nCost ? "bad" : "text.strong");
        }
    }

    public void Clear()
    {
        if (m_Icon != null)
        {
            m_Icon.Sprite = null;
        }
        if (m_Count != null)
        {
            m_Count.Text = "0";
        }
    }

    protected override void OnCreate()
    {
        m_Icon ??= Node.GetBelow<Picture>();
        m_Count ??= Node.GetBelow<Label>();
        m_PlusButton?.Clicked.Add(static () => CUIStoreWindow.Show(EStoreCategory.Money));
        SetProperty(m_ePropertType);
    }

    /// <summary>The player's rank decides whether the guild's fund is shown, and the rank may change.</summary>
    protected override void OnDraw()
    {
        if (m_ePropertType == EPropertType.GUILD_FUND && m_Count != null)
        {
            m_Count.Text = Written(Owned.GuildFund);
        }
    }

    protected override void OnDestroyed() => _following?.Dispose();

    private void Follow()
    {
        _following?.Dispose();
        _following = Amounts(m_ePropertType)?.Subscribe(Write);
    }

    private static Observable<long>? Amounts(EPropertType type) => type switch
    {
        EPropertType.GOLD => Owned.ReGold,
        EPropertType.DIA => Owned.ReDia,
        EPropertType.HONOR_COIN => Owned.ReHonorCoin,
        EPropertType.GUILD_COIN => Owned.ReGuildCoin,
        EPropertType.MILEAGE => Owned.ReMileage,
        EPropertType.NORMAL_SOUL => Owned.ReNormalSoul.Select(static souls => (long)souls),
        EPropertType.NATURE_SOUL => Owned.ReNatureSoul.Select(static souls => (long)souls),
        EPropertType.GUILD_FUND => Owned.ReGuildFund,
        EPropertType.WORLD_COIN => Owned.ReWoridCoin,
        EPropertType.SEASON_COIN => Owned.ReSeasonCoin,
        EPropertType.REDGEM => Owned.ReRedGem,
        EPropertType.EXP => Owned.ReExp,
        _ => null,
    };

    private void Write(long amount)
    {
        if (m_Count != null)
        {
            m_Count.Text = Written(amount);
            SetCostColor(0);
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
