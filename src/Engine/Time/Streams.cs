using R3;

namespace Tiv.Engine;

/// <summary>
/// Ties streams to components. The streams made here pause while the component is hidden and end with it; <see
/// cref="EndWith"/> only ends a subscription with the component and doesn't pause it.
/// </summary>
public static class Streams
{
    /// <summary>Sends a value once a frame while the component runs.</summary>
    public static Observable<Unit> Frames(this Component owner) => new FrameStream(owner);

    public static T EndWith<T>(this T subscription, Component owner) where T : IDisposable
    {
        owner.EndWithMe(subscription);
        return subscription;
    }

    private sealed class FrameStream(Component owner) : Observable<Unit>
    {
        protected override IDisposable SubscribeCore(Observer<Unit> observer)
        {
            var subscription = new FrameSubscription(owner, observer);
            Loop.Streams.Add(subscription);
            return subscription;
        }
    }

    private sealed class FrameSubscription(Component owner, Observer<Unit> observer) : IStepped, IDisposable
    {
        private bool _disposed;

        public bool Step()
        {
            if (_disposed)
            {
                return false;
            }
            if (owner.Gone)
            {
                observer.OnCompleted(Result.Success);
                return false;
            }
            if (owner.Running)
            {
                observer.OnNext(Unit.Default);
            }
            return !_disposed;
        }

        public void Dispose() => _disposed = true;
    }
}
