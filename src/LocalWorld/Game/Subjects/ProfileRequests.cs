namespace Tiv.LocalWorld.Game;

/// <summary>Portraits and frames, and a character's alignment.</summary>
internal sealed partial class ProfileRequests(World world) : Requests(world)
{
    /// <summary>A portrait or frame that comes with a title, by title.</summary>
    private static readonly Dictionary<uint, int> s_earned = new() { [3] = 2, [6] = 12 };

    [Request(Protocol.CS_PLAYER_MY_ALIGNMENT_REQ)]
    private void Alignment(Hero hero)
    {
        hero.Send(Answers.SC_PLAYER_MY_ALIGNMENT_ACK(hero.Character.Uid, (byte)EPlayerAlignment.PA_NORMAL, 0));
    }

    /// <summary>Sends the portraits and frames that the player has earned by titles.</summary>
    [Request(Protocol.CS_PROFILE_LIST_REQ)]
    private void List(Hero hero)
    {
        int[] earned = [.. s_earned.Where(entry => hero.Character.Titles?.Contains(entry.Key) == true).Select(static entry => entry.Value)];
        hero.Send(Answers.SC_PROFILE_LIST_ACK([.. earned.Select(profile => Record(hero, profile))]));
    }

    /// <summary>Tells the player about a portrait or frame that came with a new title.</summary>
    public static void Earn(Hero hero, uint title)
    {
        if (s_earned.TryGetValue(title, out int profile))
        {
            hero.Send(Answers.SC_PROFILE_NEW_ACK(Record(hero, profile)));
        }
    }

    [Request(Protocol.CS_PROFILE_CHANGE_REQ)]
    private void Change(Hero hero, int portrait, int frame)
    {
        bool may = Owns(portrait, 1) && Owns(frame, CNetData.StProfile.Frame);
        if (may)
        {
            (hero.Character.Portrait, hero.Character.Frame) = (portrait, frame);
        }
        hero.Send(Answers.SC_PROFILE_CHANGE_ACK(may ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_NO_PROFILE));

        bool Owns(int key, int kind) => hero.Zone.Data.Profiles.GetValueOrDefault(key) is { } row && row.UseType == kind
            && (row.IsDefaultProfile || s_earned.Any(entry => entry.Value == key && hero.Character.Titles?.Contains(entry.Key) == true))
            && (row.PlayerClass == (int)EPlayerClass.PC_COMMON || row.PlayerClass == hero.Character.Class);
    }

    private static CNetData.StProfile Record(Hero hero, int profile) =>
        new() { ProfileType = hero.Zone.Data.Profiles[profile].UseType, Index = profile };
}
