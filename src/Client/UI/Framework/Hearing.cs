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

    /// <summary>Something came into the bag, went, or is more or less than before.</summary>
    public static void HearBag(this Component owner, Action<CNetData.CItemData> call)
    {
        owner.Hear(CNetData.s_Instance.ItemAdded, call);
        owner.Hear(CNetData.s_Instance.ItemChanged, call);
        owner.Hear(CNetData.s_Instance.ItemRemoved, call);
    }

    /// <summary>For what a window asks for as it opens: while the line was down, or with a new day, it may have changed. A window that isn't shown asks when it opens again.</summary>
    public static void HearMissedNews(this Component owner, Action askAnew) => owner.Hear(CNetHandler.s_Instance.NewsMissed, () =>
    {
        if (owner.Node.Active)
        {
            askAnew();
        }
    });

    /// <summary>For what only members of a guild see.</summary>
    public static void CloseWithGuild(this CUIWindow owner) => owner.Hear(CNetHandler.s_Instance.GuildTold, _ =>
    {
        if (owner.IsVisible && !CNetData.s_Instance.IsGuild())
        {
            owner.Close();
        }
    });

    public static void Hear(this Component owner, Signal signal, Action call)
    {
        signal.Add(call);
        Disposable.Create(() => signal.Remove(call)).EndWith(owner);
    }
}
