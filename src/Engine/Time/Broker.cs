using R3;

namespace Tiv.Engine;

/// <summary>
/// Passes messages between parts of the program: one channel for each record type. Subscribers are called at once, in
/// the order in which they subscribed.
/// </summary>
public static class Broker
{
    public static void Publish<T>(T message) => Channel<T>.Subject.OnNext(message);
    public static Observable<T> Receive<T>() => Channel<T>.Subject;

    private static class Channel<T>
    {
        public static Subject<T> Subject { get; private set; } = new();

        static Channel() => Loop.Restarted += static () => Subject = new Subject<T>();
    }
}
