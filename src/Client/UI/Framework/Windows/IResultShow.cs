namespace Tiv;

/// <summary>A window that tells a result only at the end of its show. What would give it away waits: the bag, the battle power, offers.</summary>
internal interface IResultShow
{
    bool KeepsSecret { get; }

    /// <summary>What the back key and the cross do until then: nobody leaves a result unseen.</summary>
    void EndShow();
}
