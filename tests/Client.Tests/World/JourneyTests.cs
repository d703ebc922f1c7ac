using Tiv.Content;

namespace Tiv;

/// <summary>The client itself, without a window, from the login into a fight in the local world.</summary>
public sealed class JourneyTests : IDisposable
{
    private const float FrameLength = 0.05f;
    private readonly TestWorld _world = new(crowd: true);

    public void Dispose() => _world.Dispose();

    [Fact]
    public void ACharacterEntersSeesOthersWalkAndWinsAFight()
    {
        string content = ContentFolder.Find();
        TestWorld.LoadTables();
        GameAssets.Open([content, .. ContentBuild.Ensure(content, Path.Combine(AppContext.BaseDirectory, "../../../player/content"))]);
        CUIUtile.AddChild(null, "UI/Resources");
        CGameManager.CreateInstance();
        CSceneLoadManager.CreateInstance();
        CNetHandler net = CNetHandler.s_Instance;
        List<NetTrouble> troubles = [];
        net.Troubled.Add(troubles.Add);
        net.ReadyForLogin.Add(() => net.cs_user_session_login_first_req("player", 5));
        net.Waiting.Add(_ => net.cs_user_player_list_req());
        net.CharactersListed.Add(() => net.cs_user_player_create_req("Ferry", (int)EPlayerClass.PC_WARRIOR, 21));
        net.CharacterCreated.Add(made => net.cs_user_player_select_req(made.PlayerUID));
        Assert.True(net.Connect(new CServerAddress.ServerAddr("127.0.0.1", _world.Port)));

        Until(static () => CMapManager.IsMapStart && !CSceneLoadManager.s_blLoading && CActorMyPlayer.HasInstance, "the map");
        CActorMyPlayer me = CActorMyPlayer.s_Instance;
        Until(static () => CResManager.s_Instance.EnterPlayers.Count > 1, "others");
        Dictionary<uint, Vector3> places = CResManager.s_Instance.EnterPlayers.Keys.Select(CResManager.s_Instance.FindPlayer).OfType<CActorPlayer>().Where(static other => !other.IsMyPlayer)
            .ToDictionary(static other => other.m_nID, static other => other.Node.Position);
        Until(() => places.Any(place => CResManager.s_Instance.FindPlayer(place.Key) is { } other && Vector3.Distance(other.Node.Position, place.Value) > 1), "somebody who walks");

        long experience = CNetData.s_Instance.m_PropertyData.Exp;
        _world.Answers.Run("teleport 50,22");
        Until(() => Vector3.Distance(me.Node.Position, new Vector3(50, 1, 22)) < 2, "the gardens");
        me.ProcessAuto = CActorMyPlayer.EAutoType.AT_BATTLE;
        Until(() => CNetData.s_Instance.m_PropertyData.Exp > experience, "a victory");
        net.Clear();
        Assert.Empty(troubles);
        Assert.True(FreshStateAttribute.Errors.Count == 0, FreshStateAttribute.Errors.FirstOrDefault());
    }

    private void Until(Func<bool> holds, string what)
    {
        for (int frame = 0; !holds(); frame++)
        {
            Assert.True(frame < 20_000, $"Waited for {what} in vain. {string.Join('\n', FreshStateAttribute.Errors)}");
            FreshStateAttribute.Loop.Step(FrameLength);
            _world.World.Pass(FrameLength);
            Thread.Sleep(1); // messages are on their way
        }
    }
}
