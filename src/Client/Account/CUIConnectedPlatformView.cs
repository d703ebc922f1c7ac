/*
 * Shows one row for each provider in a fixed list and marks the one the player is signed in with.
 * Initialize has to come first, because the other methods only walk the rows it made and do
 * nothing on an empty list. For a guest, SetAnonymous clears the marks and gives the rows a
 * callback; a touch then passes the row's provider to it. UpdateView sets the marks from
 * AuthManager's saved provider, and ResetCallback makes touches ask for nothing again.
 */
namespace Tiv;

/// <summary>The accounts that other devices know too. A guest can tie his own to one of them.</summary>
internal sealed class CUIConnectedPlatformView : CUIBase
{
    private static readonly Provider.Type[] s_shown = [Provider.Type.GOOGLE, Provider.Type.FACEBOOK];

    private CUIListView platformObjects = null!;

    /// <summary>
    /// Read from the list anew at each loop, so it follows the present rows. It relies on every row
    /// having been added as a CUIConnectedPlatformObject; another kind of row would give null here.
    /// </summary>
    private IEnumerable<CUIConnectedPlatformObject> Platforms => platformObjects.List.Select(static row => row.Get<CUIConnectedPlatformObject>()!);

    public void Initialize()
    {
        // Without this, a second call would add the same providers again below the old rows.
        platformObjects.ReleaseAllObject();
        foreach (Provider.Type provider in s_shown)
        {
            platformObjects.AddObject<CUIConnectedPlatformObject>().Initialize(provider);
        }
    }

    /// <summary>From now on a touch asks for that provider.</summary>
    public void SetAnonymous(Action<Provider.Type> startLinkAuthCallback)
    {
        foreach (CUIConnectedPlatformObject platform in Platforms)
        {
            platform.SetConnected(false);
            platform.StartLinkAuthCallback = startLinkAuthCallback;
        }
    }

    public void UpdateView()
    {
        foreach (CUIConnectedPlatformObject platform in Platforms)
        {
            // A guest's provider is GUEST, which has no row here, so for guests every row ends up
            // unmarked.
            platform.SetConnected(platform.Type == AuthManager.ProviderTypeLoggedIn);
        }
    }

    /// <summary>The player thought better of it.</summary>
    public void ResetConnect()
    {
        foreach (CUIConnectedPlatformObject platform in Platforms)
        {
            platform.SetConnected(false);
        }
    }

    public void ResetCallback()
    {
        foreach (CUIConnectedPlatformObject platform in Platforms)
        {
            platform.StartLinkAuthCallback = null;
        }
    }
}

/// <summary>One provider: tied, or still to be.</summary>
internal sealed class CUIConnectedPlatformObject : CUIBase
{
    private const string TextOn = "Text_Provider_Connect_On";
    private const string TextOff = "Text_Provider_Connect_Off";

    private static readonly Color s_nameOn = Color.Parse("FFFFFF");
    private static readonly Color s_connectedOn = Color.Parse("FF8900");
    private static readonly Color s_off = Color.Parse("646464");

    private Label nameText = null!;
    private Label connectedText = null!;
    private UIToggle toggle = null!;

    public Provider.Type Type { get; private set; }

    /// <summary>Null once the account is tied.</summary>
    public Action<Provider.Type>? StartLinkAuthCallback { get; set; }

    public void Initialize(Provider.Type provider)
    {
        Type = provider;
        nameText.Text = CUILoginPlatformObject.Name(provider);
        SetConnected(false);
    }

    public void SetConnected(bool isConnected)
    {
        toggle.SetQuietly(isConnected);
        nameText.Color = isConnected ? s_nameOn : s_off;
        connectedText.Color = isConnected ? s_connectedOn : s_off;
        connectedText.Text = CLocalization.GetValue(isConnected ? TextOn : TextOff);
    }

    /// <summary>A touch only asks; the mark follows the answer.</summary>
    protected override void OnCreate() => toggle.Changed.Add(_ =>
    {
        // The touch may have changed the toggle, so it is set back to the account's real state
        // before asking. If a guest touches GOOGLE, the comparison of GOOGLE with GUEST is false,
        // the row shows as not tied, and then the callback gets GOOGLE.
        SetConnected(Type == AuthManager.ProviderTypeLoggedIn);
        StartLinkAuthCallback?.Invoke(Type);
    });
}
