namespace Tiv;

internal static class CollectionExtension
{
    /// <summary>A list that remembers when it came from the server, and tells when to ask for it again.</summary>
    public sealed class TList<T>(TimeSpan refreshTime) : List<T>
    {
        public DateTime SavedTime { get; private set; }
        public TimeSpan RefreshTime { get; } = refreshTime;
        public bool IsRefreshTimeOver => SavedTime + RefreshTime < GameTimer.GetServerTimeToDateTime();

        public void SaveTime() => SavedTime = GameTimer.GetServerTimeToDateTime();

        public new void Clear()
        {
            base.Clear();
            SavedTime = default;
        }
    }
}
