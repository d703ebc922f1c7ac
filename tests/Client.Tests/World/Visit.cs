using Tiv.Content;

namespace Tiv;

/// <summary>Runs the client without a window in a local world.</summary>
internal static class Visit
{
    private const float FrameLength = 0.05f;

    /// <summary>Enters the world up to the first map. The caller chooses the character.</summary>
    public static void Enter(TestWorld world)
    {
        string content = ContentFolder.Find();
        TestWorld.LoadTables();
        GameAssets.Open([content, .. ContentBuild.Begin(content)]);
        CUIUtile.AddChild(null, "UI/Resources");
        CGameManager.CreateInstance();
        CSceneLoadManager.CreateInstance();
        CNetHandler net = CNetHandler.s_Instance;
        net.ReadyForLogin.Add(() => net.cs_user_session_login_first_req("player", 5));
        net.Waiting.Add(_ => net.cs_user_player_list_req());
        Assert.True(net.Connect(new CServerAddress.ServerAddr("127.0.0.1", world.Port)));
        Until(world, static () => CMapManager.IsMapStart && !CSceneLoadManager.s_blLoading && CActorMyPlayer.HasInstance, "the map");
    }

    /// <summary>Enters as the world's ready-made character.</summary>
    public static void EnterWritten(TestWorld world)
    {
        CNetHandler net = CNetHandler.s_Instance;
        net.CharactersListed.Add(() => net.cs_user_player_select_req(net.NetData.m_MyPlayerList[0].m_nPlayerUID));
        Enter(world);
    }

    /// <summary>Runs one frame. All messages arrive between two frames, however slow the computer is.</summary>
    public static void Frame(TestWorld world, float length)
    {
        FreshStateAttribute.Loop.Step(length);
        Outside.Await(() => world.World.Pass(0));
        world.World.Pass(length);
        Outside.Await(() => world.World.Pass(0));
    }

    public static void Until(TestWorld world, Func<bool> holds, string what)
    {
        for (int frame = 0; !holds(); frame++)
        {
            Assert.True(frame < 20_000, $"Waited for {what} in vain. {string.Join('\n', FreshStateAttribute.Errors)}");
            Frame(world, FrameLength);
        }
    }
}
