namespace Tiv;

/// <summary>Portraits and frames of the player.</summary>
internal sealed partial class CNetData
{
    public List<StProfile> Profiles { get; } = [];

    /// <summary>Those that the player hasn't looked at yet.</summary>
    public List<StProfile> NewProfiles { get; } = [];

    /// <summary>A choice that the server hasn't confirmed.</summary>
    public int ChangedProfileIcon { get; set; }
    public int ChangedProfileFrame { get; set; }

    public partial struct StProfile
    {
        public const int Frame = 2;

        [Sent] public int ProfileType;
        [Sent] public int Index;
    }
}
