using R3;

namespace Tiv;

/// <summary>Listening that ends with the listener.</summary>
internal static class Hearing
{
    public static void Hear<T>(this Component owner, Signal<T> signal, Action<T> call)
    {
        signal.Add(call);
        Disposable.Create(() => signal.Remove(call)).EndWith(owner);
    }

    public static void Hear(this Component owner, Signal signal, Action call)
    {
        signal.Add(call);
        Disposable.Create(() => signal.Remove(call)).EndWith(owner);
    }
}
