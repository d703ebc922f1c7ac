namespace Tiv;

/// <summary>The player's profile pictures and frames.</summary>
internal sealed partial class CNetData
{
    public List<StProfile> Profiles { get; } = [];

    /// <summary>New ones that the player hasn't looked at yet.</summary>
    public List<StProfile> NewProfiles { get; } = [];

    /// <summary>The player's choice until the server confirms it.</summary>
    public int ChangedProfileIcon { get; set; }
    public int ChangedProfileFrame { get; set; }

    public partial struct StProfile
    {
        public const int Frame = 2;

        [Sent] public int ProfileType;
        [Sent] public int Index;
    }
}
