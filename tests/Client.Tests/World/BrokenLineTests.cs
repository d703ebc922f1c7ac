using Tiv.Content;
using Tiv.LocalWorld.Web;

namespace Tiv;

/// <summary>
/// Plays from the login into the world, to another map, back to the choice of characters and into the world again, while the
/// connection breaks. The requests are recorded on a first journey, so new ones are tested automatically.
/// </summary>
public sealed class BrokenLineTests : IAsyncDisposable
{
    private const float FrameLength = 0.2f;
    private const double Patience = 60;
    private const double Calm = 3;
    private const int LongestWay = 6;
    private const uint Elsewhere = 1;

    private readonly TestWorld _world = new("guest");
    private readonly WebServer _web;
    private readonly HashSet<(int Part, int Request)> _heard = [];

    /// <summary>Called when a part of the journey sends a request for the first time.</summary>
    private Action<int> _new = static _ => { };
    private string _trial = "";
    private int _part;
    private double _waited;

    public BrokenLineTests()
    {
        _web = new WebServer(new WebOptions
        {
            Port = 0, SignInPrefix = "sign-in-prefix-", WorldListPrefix = "world-list", GamePort = _world.Port,
        }, new());
        _world.World.Asked += request =>
        {
            if (_heard.Add((_part, request)))
            {
                _waited = 0;
                _new(request);
            }
        };
    }

    public async ValueTask DisposeAsync()
    {
        await _web.DisposeAsync();
        _world.Dispose();
    }

    /// <summary>
    /// The connection breaks once for each request, before or after it is carried out, and often while the last loss is still
    /// being dealt with. The first request of each part is tested every time.
    /// </summary>
    [Fact]
    public void ThePlayerArrivesHoweverOftenTheLineBreaks()
    {
        Start();
        HashSet<int> known = [];
        int losses = 0;
        _new = request =>
        {
            if (known.Add(request) || _heard.Count(heard => heard.Part == _part) <= LongestWay)
            {
                _world.Answers.Run($"{(losses++ % 2 == 0 ? "loseat" : "loseafter")} {request}");
            }
        };
        Travel();
        Assert.InRange(losses, 40, 400);
    }

    /// <summary>Takes many minutes, so it only runs when asked for.</summary>
    [Fact(Explicit = true)]
    public void ThePlayerArrivesWhicheverRequestIsLost()
    {
        Start();
        Travel();
        foreach ((int Part, int Request) lost in _heard.ToArray())
        {
            foreach (string fault in (string[])["loseat", "loseafter"])
            {
                _trial = $"{fault} {lost.Request}";
                _heard.Clear();
                _new = request =>
                {
                    if ((_part, request) == lost)
                    {
                        _world.Answers.Run(_trial);
                    }
                };
                Travel();
            }
        }
    }

    /// <summary>A slow answer could still open the choice of characters after the player had cancelled.</summary>
    [Fact]
    public void WhoSignsOutWhileTheCharactersAreLoadedComesToTheLogin()
    {
        Start();
        Until(InWorld, "the world");
        List<NetTrouble> troubles = [];
        CNetHandler.s_Instance.Troubled.Add(troubles.Add);
        CNetHandler.s_Instance.cs_user_goto_loginsvr_req();
        while (CGameManager.s_Instance.m_eCurrGameStep != CGameManager.EGameStep.GS_LOBBY)
        {
            Frame();
        }
        CGameManager.s_Instance.BackToLogin();
        Until(static () => IsThere("m_btnLogin"), "the login");
        Assert.Empty(troubles);
    }

    private void Start()
    {
        ProjectSetting.ServerSetting(new ProjectSettingData
        {
            UnwrapKey = TestWorld.Key, OptionKey = "abcdefghijklmnopqrstuvwxyzabcdef",
            SignInPrefix = "sign-in-prefix-", WorldListPrefix = "world-list",
            DownloadUrl = $"{_web.Address}client/dev/", ServerAuthUrl = $"{_web.Address}auth.php", ServerUrl = $"{_web.Address}api/",
        });
        string content = ContentFolder.Find();
        GameAssets.Open([content, .. ContentBuild.Begin(content)]);
        GameState.GameStarter();
        Until(static () => GameState.s_Instance.IsGameLoad, "the tables");
        CGameManager.s_Instance.MoveGameStep(CGameManager.EGameStep.GS_LOGIN);
    }

    private void Travel()
    {
        CNetHandler net = CNetHandler.s_Instance;
        Go(0, static () => { }, InWorld);
        Go(1, () => _world.Answers.Run($"move {Elsewhere}"), () => InWorld() && net.MapID == Elsewhere);
        Go(2, net.cs_user_goto_loginsvr_req, static () => IsThere("Select"));
        Go(0, static () => { }, InWorld);
        Go(3, CGameManager.s_Instance.BackToLogin, static () => IsThere("m_btnLogin"));

        void Go(int part, Action setOut, Func<bool> isThere)
        {
            _part = part;
            setOut();
            Until(() => isThere() || GaveUp(), $"part {part}");
            if (!isThere())
            {
                setOut();
                Until(isThere, $"part {part} on the second way");
            }
        }
    }

    /// <summary>A journey that was lost twice is given up. The player stays on the same map, and travels again.</summary>
    private bool GaveUp() => _part is 1 or 2 && _waited > 20 && InWorld();

    /// <summary>Whether the player can continue: nothing covers the world, and it reacts.</summary>
    private static bool InWorld() =>
        CMapManager.IsMapStart
            && !CSceneLoadManager.s_blLoading
            && CActorMyPlayer.HasInstance
            && CNetHandler.s_Instance.IsLogin
            && IsThere("MainUI")
            && !CLoading.Background
            && !CMessageBox.isVisible;

    private static bool IsThere(string name) =>
        Node.Named(name) != null && !CUIResources.s_Instance.FadeImage.Node.ActiveSelf && !CUIResources.s_Instance.Disconnect;

    /// <summary>Describes in words what the player sees.</summary>
    private static string Picture()
    {
        IEnumerable<string> texts = Scenes.Roots.SelectMany(static root => root.ActiveBelow<Label>())
            .Select(static label => label.Text)
            .Where(static text => text.Length > 0);
        return string.Join(" | ", texts.Take(40))
            + $" fade {CUIResources.s_Instance.FadeImage.Node.ActiveSelf} circle {CLoading.Circle}"
            + $" state {CNetHandler.s_Instance.NetState} map {CNetHandler.s_Instance.MapID}"
            + $" {CGameManager.s_Instance.m_eCurrGameStep} loading {CSceneLoadManager.s_blLoading}";
    }

    /// <summary>Waits until a condition has been true for a while, because late answers may still change it.</summary>
    private void Until(Func<bool> holds, string what)
    {
        double held = 0;
        for (_waited = 0; held < Calm; _waited += FrameLength)
        {
            Assert.True(_waited < Patience,
                $"Waited for {what} in vain {_trial}: {Picture()} {string.Join('\n', FreshStateAttribute.Errors)}");
            Frame();
            held = holds() ? held + FrameLength : 0;
            if (held == 0 && _waited % 1 < FrameLength)
            {
                Press();
            }
        }
    }

    /// <summary>Presses any button that leads on, like a player who doesn't read.</summary>
    private static void Press()
    {
        if (CLoading.Circle || CUIResources.s_Instance.FadeImage.Node.ActiveSelf || CLoading.Background)
        {
            return;
        }
        foreach (string name in (string[])
        [
            "m_OkButton", "m_YesButton", "m_AllConfirmButton", "m_btnGuest", "m_btnConfirm", "m_btnLogin", "m_btnGameStart",
        ])
        {
            if (Node.Named(name)?.GetBelow<UIButton>() is { Usable: true } button)
            {
                button.Clicked.Raise();
                return;
            }
        }
    }

    private void Frame() => Visit.Frame(_world, FrameLength);
}
