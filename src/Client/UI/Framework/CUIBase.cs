namespace Tiv;

/// <summary>What windows and their parts derive from.</summary>
internal abstract class CUIBase : Base
{
    /// <summary>Whether the node itself is switched on.</summary>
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
