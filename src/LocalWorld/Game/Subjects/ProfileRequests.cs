namespace Tiv.LocalWorld.Game;

/// <summary>Standing among players, and the portraits that stand for them.</summary>
internal sealed class ProfileRequests(World world) : Requests(world)
{
    [Request(Protocol.CS_PLAYER_MY_ALIGNMENT_REQ)]
    private void Alignment(Hero hero, CNetMsg msg)
    {
        var answer = new CNetMsg(Protocol.SC_PLAYER_MY_ALIGNMENT_ACK);
        answer.Add(hero.Character.Uid);
        answer.Add((byte)EPlayerAlignment.PA_NORMAL);
        answer.Add(0);
        hero.Send(answer);
    }

    /// <summary>Nobody has earned any yet.</summary>
    [Request(Protocol.CS_PROFILE_LIST_REQ)]
    private void List(Hero hero, CNetMsg msg)
    {
        var answer = new CNetMsg(Protocol.SC_PROFILE_LIST_ACK);
        answer.Add(0);
        hero.Send(answer);
    }

    [Request(Protocol.CS_PROFILE_CHANGE_REQ)]
    private void Change(Hero hero, CNetMsg msg)
    {
        (int portrait, int frame) = (msg.GetInt(), msg.GetInt());
        bool may = msg.IsWhole() && Owns(portrait, 1) && Owns(frame, CNetData.StProfile.Frame);
        if (may)
        {
            (hero.Character.Portrait, hero.Character.Frame) = (portrait, frame);
        }
        var answer = new CNetMsg(Protocol.SC_PROFILE_CHANGE_ACK);
        answer.Add((int)(may ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_WRONG_PARAMETER));
        hero.Send(answer);

        bool Owns(int key, int kind) => hero.Zone.Data.Profiles.GetValueOrDefault(key) is { IsDefaultProfile: true } row && row.UseType == kind && (row.PlayerClass == (int)EPlayerClass.PC_COMMON || row.PlayerClass == hero.Character.Class);
    }
}
