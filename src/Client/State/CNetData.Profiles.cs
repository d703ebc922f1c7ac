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

    public struct StProfile : IWireRecord
    {
        public const int Frame = 2;

        public int ProfileType;
        public int Index;

        public void Fields(Wire wire)
        {
            wire.Field(ref ProfileType);
            wire.Field(ref Index);
        }
    }
}
