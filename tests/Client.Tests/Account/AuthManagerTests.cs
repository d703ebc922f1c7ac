/*
 * Tests signing in, linking and the guest account that is kept in guest.dat. AuthManager answers
 * through callbacks that add their codes to _ends, so one list shows both the results and how many
 * calls were answered. Wait steps the shared loop so that a pending answer can arrive. The manager
 * and the current PlatformServices are static, so Dispose signs out and puts plain services back
 * after each test.
 */
namespace Tiv;

public sealed class AuthManagerTests : IDisposable
{
    private readonly List<AuthErrorCode> _ends = [];

    public void Dispose()
    {
        AuthManager.s_Instance.Signout();
        PlatformServices.Current = new();
    }

    [Fact]
    public void AWayThatTheDeviceLacksEndsWithACode()
    {
        AuthManager.s_Instance.Signin(Provider.Type.GOOGLE, _ends.Add);
        // The first sign-in has to end before the second starts, because a call during an open one
        // is ignored, as ASecondTapChangesNothing shows.
        Wait();
        AuthManager.s_Instance.Signin(Provider.Type.APPLE, _ends.Add);
        Wait();
        Assert.Equal([AuthErrorCode.InvalidProviderId, AuthErrorCode.InvalidProviderId], _ends);
        Assert.False(AuthManager.IsLoggedIn);
        Assert.Equal(Provider.Type.NONE, AuthManager.ProviderTypeLoggedIn);
    }

    [Fact]
    public void ASecondTapChangesNothing()
    {
        var services = new Slow();
        PlatformServices.Current = services;
        AuthManager.s_Instance.Signin(Provider.Type.GOOGLE, _ends.Add);
        AuthManager.s_Instance.Signin(Provider.Type.FACEBOOK, _ends.Add);
        // Both calls were made while this task was still open. Its result reaches only the first
        // callback, so _ends holds one code and not two.
        services.Answer.SetResult(new Identity(AuthErrorCode.Cancelled));
        Wait();
        Assert.Equal([AuthErrorCode.Cancelled], _ends);
    }

    [Fact]
    public void OnlyAGuestWhoIsSignedInCanBeLinked()
    {
        AuthManager.s_Instance.Signout(); // an earlier test may have signed in
        AuthManager.s_Instance.LinkAuth(Provider.Type.GOOGLE, _ends.Add);
        AuthManager.s_Instance.AutoSignin(_ends.Add);
        // No Wait comes before this check, so both refusals have to arrive within the calls
        // themselves.
        Assert.Equal([AuthErrorCode.Failure, AuthErrorCode.InvalidProviderId], _ends);
    }

    [Fact]
    public void AGuestIsTheSameNextTime()
    {
        Identity first = GuestAccount.Read();
        Assert.Equal(AuthErrorCode.None, first.Code);
        Assert.Equal(28, first.UserID.Length);
        Assert.Equal(first, GuestAccount.Read());
    }

    /// <summary>Files that were cut off by a crash, damaged, or written with the key of another server.</summary>
    [Theory]
    [InlineData("")]
    [InlineData("no cipher")]
    [InlineData("q83vASNFZ4mrze8BI0VniavN7wEjRWeJq83vASNFZ4k=")]
    public void AnUnreadableGuestIsKeptBesideTheNewOne(string file)
    {
        string place = PathHelper.CachPath("guest.dat");
        File.WriteAllText(place, file);
        Assert.Equal(AuthErrorCode.None, GuestAccount.Read().Code);
        // The unreadable text has to survive unchanged, even when it is empty. The two reads below
        // then have to agree on the new guest.
        Assert.Equal(file, File.ReadAllText(place + ".damaged"));
        Assert.Equal(GuestAccount.Read(), GuestAccount.Read());
    }

    [Fact]
    public async Task ATiedAccountIsTheSameAndNoGuestAnyMore()
    {
        PlatformServices services = PlatformServices.Current;
        Identity guest = await services.SignIn(Provider.Type.GUEST);
        Assert.Equal(AuthErrorCode.InvalidProviderId, (await services.SignIn(Provider.Type.GOOGLE)).Code);
        try
        {
            // Linking keeps the guest's identity, and the sign-in that was refused above now
            // returns it too.
            Assert.Equal(guest, await services.Link(Provider.Type.GOOGLE));
            Assert.Equal(guest, await services.SignIn(Provider.Type.GOOGLE));
            Assert.Equal([Provider.Type.GOOGLE], services.Providers);
        }
        finally
        {
            // Runs even when a check fails, so the linked account isn't left for a later test that
            // reads the same place.
            File.Delete(PathHelper.CachPath("guest.dat"));
        }
    }

    [Fact]
    public void ProvidersHaveNames()
    {
        Assert.Equal("GOOGLE", Provider.ToProviderString(Provider.Type.GOOGLE));
        Assert.Equal(Provider.Type.FACEBOOK, Provider.ToProdiverType("facebook"));
        Assert.Equal("Google", CUILoginPlatformObject.Name(Provider.Type.GOOGLE));
    }

    private static void Wait()
    {
        for (int i = 0; i < 5; i++)
        {
            FreshStateAttribute.Loop.Step(0.1f);
        }
    }

    private sealed class Slow : PlatformServices
    {
        public TaskCompletionSource<Identity> Answer { get; } = new();

        public override Task<Identity> SignIn(Provider.Type provider) => Answer.Task;
    }
}
