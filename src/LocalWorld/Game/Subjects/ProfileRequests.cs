namespace Tiv.LocalWorld.Game;

/// <summary>Standing among players, and the portraits that stand for them.</summary>
internal sealed class ProfileRequests(World world) : Requests(world)
{
    /// <summary>By title: a face, and a frame for it.</summary>
    private static readonly Dictionary<uint, int> s_earned = new() { [3] = 2, [6] = 12 };

    [Request(Protocol.CS_PLAYER_MY_ALIGNMENT_REQ)]
    private void Alignment(Hero hero, CNetMsg msg)
    {
        var answer = new CNetMsg(Protocol.SC_PLAYER_MY_ALIGNMENT_ACK);
        answer.Add(hero.Character.Uid);
        answer.Add((byte)EPlayerAlignment.PA_NORMAL);
        answer.Add(0);
        hero.Send(answer);
    }

    /// <summary>What came with titles.</summary>
    [Request(Protocol.CS_PROFILE_LIST_REQ)]
    private void List(Hero hero, CNetMsg msg)
    {
        int[] earned = [.. s_earned.Where(entry => hero.Character.Titles?.Contains(entry.Key) == true).Select(static entry => entry.Value)];
        var answer = new CNetMsg(Protocol.SC_PROFILE_LIST_ACK);
        answer.Add(earned.Length);
        Array.ForEach(earned, profile => Record(hero, profile).Add(answer));
        hero.Send(answer);
    }

    /// <summary>A title was earned, and perhaps a portrait with it.</summary>
    public static void Earn(Hero hero, uint title)
    {
        if (s_earned.TryGetValue(title, out int profile))
        {
            var news = new CNetMsg(Protocol.SC_PROFILE_NEW_ACK);
            Record(hero, profile).Add(news);
            hero.Send(news);
        }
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
        Answer(hero, Protocol.SC_PROFILE_CHANGE_ACK, may ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_NO_PROFILE);

        bool Owns(int key, int kind) => hero.Zone.Data.Profiles.GetValueOrDefault(key) is { } row && row.UseType == kind
            && (row.IsDefaultProfile || s_earned.Any(entry => entry.Value == key && hero.Character.Titles?.Contains(entry.Key) == true))
            && (row.PlayerClass == (int)EPlayerClass.PC_COMMON || row.PlayerClass == hero.Character.Class);
    }

    private static CNetData.StProfile Record(Hero hero, int profile) => new() { ProfileType = hero.Zone.Data.Profiles[profile].UseType, Index = profile };
}
