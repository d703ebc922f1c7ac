using R3;

namespace Tiv;

/// <summary>Subscriptions that end when the listening component is destroyed.</summary>
internal static class Hearing
{
    public static void Hear<T>(this Component owner, Signal<T> signal, Action<T> call)
    {
        signal.Add(call);
        Disposable.Create(() => signal.Remove(call)).EndWith(owner);
    }

    /// <summary>Called when an item is added to the bag, removed, or changes its count.</summary>
    public static void HearBag(this Component owner, Action<CNetData.CItemData> call)
    {
        owner.Hear(CNetData.s_Instance.ItemAdded, call);
        owner.Hear(CNetData.s_Instance.ItemChanged, call);
        owner.Hear(CNetData.s_Instance.ItemRemoved, call);
    }

    /// <summary>
    /// For windows that need more after a lost connection, and on a new day, than what all do by themselves: a page asks again
    /// what it asked as it opened (<see cref="AnsweredPage"/>), and a box closes if it may have done what it is for
    /// (<see cref="CUIPopup"/>). With this, both do only what is given here. Hidden windows don't: they ask when they open again.
    /// </summary>
    public static void HearMissedNews(this CUIBase owner, Action askAnew)
    {
        owner.AsksAnew = true;
        owner.Hear(CNetHandler.s_Instance.NewsMissed, _ =>
        {
            if (owner.Node.Active)
            {
                askAnew();
            }
        });
    }

    /// <summary>Closes the window when the player is no longer in a guild.</summary>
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
