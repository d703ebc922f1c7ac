namespace Tiv;

internal static class CollectionExtension
{
    /// <summary>Remembers when its content came from the server, and tells when it is old enough to ask again.</summary>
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
