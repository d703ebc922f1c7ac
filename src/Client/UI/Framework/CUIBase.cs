namespace Tiv;

/// <summary>Base class of all windows and their parts.</summary>
internal abstract class CUIBase : Base
{
    /// <summary>After a lost connection this part asks for its news in its own way: see <see cref="Hearing.HearMissedNews"/>.</summary>
    public bool AsksAnew { get; set; }

    /// <summary>Whether the node itself is switched on. It may still be hidden because a parent is off.</summary>
    public bool ACTIVE
    {
        get => Node.ActiveSelf;
        set
        {
            if (Node != null)
            {
                Node.ActiveSelf = value;
            }
        }
    }

    public string NAME
    {
        get => Node.Name;
        set => Node.Name = value;
    }
}
