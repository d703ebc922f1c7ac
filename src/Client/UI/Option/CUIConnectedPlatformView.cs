namespace Tiv;

/// <summary>Lets a guest connect the account with a sign-in service, so that it can be used on other devices. Shows other players which service they use.</summary>
internal sealed class CUIConnectedPlatformView : CUIBase
{
    [Widget] private CUIListView platforms = null!;
    [Widget] private Label m_txtConnected = null!;

    protected override void OnDraw()
    {
        m_txtConnected.Text = CUILoginPlatformObject.Name(AuthManager.ProviderTypeLoggedIn);
        platforms.ReleaseAllObject();
        if (!AuthManager.IsAnonymous)
        {
            return;
        }
        foreach (Provider.Type provider in PlatformServices.Current.Linkable)
        {
            platforms.AddObject<CUILoginPlatformObject>().Show(provider, OnStartLinkAuth);
        }
    }

    private static void OnStartLinkAuth(Provider.Type provider) =>
        CMessageBox.Show(CLocalization.GetValue("msg_login_link_ask"), CMessageBox.EButtonType.OkCancel, answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                AuthManager.s_Instance.LinkAuth(provider, Tell);
            }
        });

    private static void Tell(AuthErrorCode result)
    {
        if ((result == AuthErrorCode.None ? "msg_login_link_ok" : Provider.Failure(result)) is { } text)
        {
            CMessageBox.Show(CLocalization.GetValue(text));
        }
    }
}
