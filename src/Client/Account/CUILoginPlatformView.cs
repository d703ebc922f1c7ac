namespace Tiv;

/// <summary>Offers the sign-in providers that this device has.</summary>
internal sealed class CUILoginPlatformView : CUIBase
{
    private CUIListView platforms = null!;
    private Action<Provider.Type>? _eventCallback;

    public bool IsVisible => ACTIVE;

    public void Initialize(Action<Provider.Type> callback)
    {
        _eventCallback = callback;
        Visible(false);
    }

    public void Visible(bool isVisible)
    {
        if (isVisible)
        {
            SetPlatforms();
        }
        ACTIVE = isVisible;
    }

    private void SetPlatforms()
    {
        platforms.ReleaseAllObject();
        foreach (Provider.Type provider in PlatformServices.Current.Providers)
        {
            platforms.AddObject<CUILoginPlatformObject>().Show(provider, chosen => _eventCallback?.Invoke(chosen));
        }
    }
}

/// <summary>One sign-in provider in the list.</summary>
internal sealed class CUILoginPlatformObject : CUIBase
{
    private UIButton m_btnSelect = null!;
    private Action<Provider.Type>? _chosen;

    public Provider.Type Type { get; private set; }

    public void Show(Provider.Type provider, Action<Provider.Type> chosen)
    {
        (Type, _chosen) = (provider, chosen);
        m_btnSelect.Node.GetBelow<Label>()!.Text = Name(provider);
        m_btnSelect.Node.Name = $"m_btn{StringHelper.ToTitleCase(provider.ToString())}"; // scripts find the button by this name
    }

    /// <summary>The provider's name, which is the same in every language; only "guest" is translated.</summary>
    public static string Name(Provider.Type provider) =>
        provider == Provider.Type.GUEST
            ? CLocalization.GetValue("Text_GuestAccount")
            : StringHelper.ToTitleCase(Provider.ToProviderString(provider));

    protected override void OnCreate() => m_btnSelect.Clicked.Add(() => _chosen?.Invoke(Type));
}
