namespace Tiv.Engine;

/// <summary>
/// Gives every box its size and place: first all widths, from the outside in, then all heights, because the height of a
/// text depends on its width.
/// </summary>
internal static class LayoutPass
{
    /// <summary>Differences smaller than this can't be seen and are ignored.</summary>
    private const float Rounding = 0.5f;

    private static int s_stamp;

    public static void Run(UIBox root, Vector2 size)
    {
        for (int axis = 0; axis < 2; axis++)
        {
            s_stamp++;
            root.Place(axis, -root.Pivot[axis] * size[axis], size[axis]);
            Children(root, axis);
        }
    }

    /// <summary>Sets the width of a box that no group arranges, and of everything below it. Returns the height that the box needs.</summary>
    public static float Free(UIBox box, float left, float width)
    {
        s_stamp++;
        box.Place(0, left, width);
        Children(box, 0);
        s_stamp++;
        return Wanted(box, 1);
    }

    /// <summary>Sets the height and place of that box. Called after its width was set.</summary>
    public static void Free(UIBox box, float low)
    {
        box.Place(1, low, Wanted(box, 1));
        Children(box, 1);
    }

    /// <summary>The size a box would have if there were space enough.</summary>
    public static float Wanted(UIBox box, int axis)
    {
        if (box.MeasuredAt == s_stamp)
        {
            return box.Measured[axis];
        }
        Length length = axis == 0 ? box.Wide : box.High;
        float wanted = length.Kind switch
        {
            LengthKind.Fixed => length.Value,
            LengthKind.AtLeast => Math.Max(length.Value, Content(box, axis, least: true)),
            LengthKind.Own => box.ExtraSize[axis] > 0 ? box.ExtraSize[axis] : Content(box, axis),
            _ => Content(box, axis),
        };
        Vector2 measured = box.Measured;
        measured[axis] = wanted;
        (box.Measured, box.MeasuredAt) = (measured, s_stamp);
        return wanted;
    }

    /// <summary>The size along one axis of a box that hasn't been laid out yet, if its size along the other is given.</summary>
    public static float Natural(UIBox box, int axis, float across)
    {
        s_stamp++;
        if (axis == 1)
        {
            box.Place(0, 0, across);
            Children(box, 0);
            s_stamp++;
        }
        return Wanted(box, axis);
    }

    /// <summary>
    /// The smallest size a box can shrink to: wide enough for its longest word, high enough for its text. Pictures may
    /// stick out at the top and bottom.
    /// </summary>
    private static float Least(UIBox box, int axis) => (axis == 0 ? box.Wide : box.High).Kind switch
    {
        LengthKind.Content or LengthKind.Fill => Content(box, axis, least: true),
        LengthKind.Fixed when axis == 1 => 0,
        _ => Wanted(box, axis),
    };

    private static float Content(UIBox box, int axis, bool least = false)
    {
        float content = 0;
        LayoutGroup? group = null;
        foreach (Component component in box.Node.ComponentList)
        {
            switch (component)
            {
                case Graphic graphic:
                    float own = axis == 0 ? (least ? graphic.LeastWidth : graphic.PreferredWidth)
                        : least && graphic is not Label ? 0
                        : graphic.PreferredHeight(box.Size.X);
                    content = Math.Max(content, own);
                    break;
                case LayoutGroup { Idle: false } found:
                    group = found;
                    break;
            }
        }
        return group is null ? content : Math.Max(content, GroupContent(box, group, axis, least));
    }

    private static float GroupContent(UIBox box, LayoutGroup group, int axis, bool least)
    {
        List<UIBox> children = Take(box);
        float padding = group.Padding.Sum[axis];
        float result = 0;
        bool along = axis == 0 ? group.Kind == Arrangement.Row : group.Kind == Arrangement.Column;
        if (group.Kind == Arrangement.Grid)
        {
            float cell = children.Count == 0 ? 0 : children.Max(child => Outer(child, axis, least));
            int cells = axis == 0 ? Math.Min(group.Columns, children.Count) : (children.Count + group.Columns - 1) / group.Columns;
            result = cells * cell + Math.Max(0, cells - 1) * group.Gap;
        }
        else
        {
            foreach (UIBox child in children)
            {
                float wanted = Outer(child, axis, least && (axis == 0 || !along));
                result = along ? result + wanted : Math.Max(result, wanted);
            }
            result += along ? Math.Max(0, children.Count - 1) * group.Gap : 0;
        }
        Pool<UIBox>.Give(children);
        return result + padding;
    }

    private static float Outer(UIBox child, int axis, bool least = false) =>
        (least ? Least(child, axis) : Wanted(child, axis)) + child.Margin.Sum[axis];

    private static void Children(UIBox parent, int axis)
    {
        LayoutGroup? group = parent.Node.Get<LayoutGroup>() is { Idle: false } found ? found : null;
        List<UIBox> children = Take(parent);
        switch (group?.Kind)
        {
            case Arrangement.Row when axis == 0:
            case Arrangement.Column when axis == 1:
                Along(parent, group, children, axis);
                break;
            case Arrangement.Row or Arrangement.Column:
                Across(parent, group, children, axis);
                break;
            case Arrangement.Grid:
                Cells(parent, group, children, axis);
                break;
            default:
                foreach (UIBox child in children)
                {
                    Free(parent, child, axis, group?.Padding ?? default);
                }
                break;
        }
        foreach (UIBox child in children)
        {
            Children(child, axis);
        }
        Pool<UIBox>.Give(children);
    }

    /// <summary>Places a box by its own anchors.</summary>
    private static void Free(UIBox parent, UIBox child, int axis, Sides padding)
    {
        float room = parent.Size[axis] - padding.Sum[axis] - child.Margin.Sum[axis];
        float from = parent.Min[axis] + padding.Min[axis] + child.Margin.Min[axis];
        float span = child.AnchorMax[axis] - child.AnchorMin[axis];
        Length kind = axis == 0 ? child.Wide : child.High;
        float length = span > 0 || kind.Kind == LengthKind.Own ? room * span + child.ExtraSize[axis]
            : kind.Kind == LengthKind.Fill ? room
            : Wanted(child, axis);
        float pivot = from + room * (child.AnchorMin[axis] + span * child.Pivot[axis]) + child.Offset[axis];
        child.Place(axis, pivot - child.Pivot[axis] * length, length);
    }

    /// <summary>
    /// Places boxes one after another. If there isn't enough space, boxes with text become narrower, each in proportion
    /// to how much it can.
    /// </summary>
    private static void Along(UIBox parent, LayoutGroup group, List<UIBox> children, int axis)
    {
        float room = parent.Size[axis] - group.Padding.Sum[axis] - Math.Max(0, children.Count - 1) * group.Gap;
        int fills = 0;
        foreach (UIBox child in children)
        {
            bool fill = Fills(child, axis);
            fills += fill ? 1 : 0;
            room -= fill ? child.Margin.Sum[axis] : Outer(child, axis);
        }
        float share = fills > 0 ? Math.Max(0, room / fills) : 0;
        float yield = axis == 0 && room < -Rounding ? Math.Min(1, -room / Math.Max(1, children.Sum(Slack))) : 0;
        float at = group.Padding.Min[axis] + (fills > 0 ? 0 : Math.Max(0, room) * group.Before);
        foreach (UIBox child in children)
        {
            float length = Fills(child, axis) ? share : Wanted(child, axis) - (yield > 0 ? yield * Slack(child) : 0);
            at += axis == 0 ? child.Margin.Left : child.Margin.Top;
            child.Place(axis, axis == 0 ? parent.Min.X + at : parent.Max.Y - at - length, length);
            at += length + (axis == 0 ? child.Margin.Right : child.Margin.Bottom) + group.Gap;
        }
    }

    private static float Slack(UIBox child) => Fills(child, 0) ? 0 : Wanted(child, 0) - Least(child, 0);

    /// <summary>
    /// Places boxes across the direction of a row or column. In a column they fill the whole width; in a row they keep
    /// their height.
    /// </summary>
    private static void Across(UIBox parent, LayoutGroup group, List<UIBox> children, int axis)
    {
        float room = parent.Size[axis] - group.Padding.Sum[axis];
        foreach (UIBox child in children)
        {
            float inner = room - child.Margin.Sum[axis];
            LengthKind kind = (axis == 0 ? child.Wide : child.High).Kind;
            bool whole = kind == LengthKind.Fill || (group.Kind == Arrangement.Column && kind != LengthKind.Fixed);
            float length = whole ? inner : Math.Min(Wanted(child, axis), Math.Max(inner, 0));
            child.Place(axis, parent.Min[axis] + group.Padding.Min[axis] + child.Margin.Min[axis] + (inner - length) * group.Align, length);
        }
    }

    private static void Cells(UIBox parent, LayoutGroup group, List<UIBox> children, int axis)
    {
        int cells = axis == 0 ? group.Columns : (children.Count + group.Columns - 1) / group.Columns;
        float wanted = 0;
        bool fill = false;
        foreach (UIBox child in children)
        {
            wanted = Math.Max(wanted, Wanted(child, axis));
            fill |= Fills(child, axis);
        }
        float length = fill ? (parent.Size[axis] - group.Padding.Sum[axis] - (cells - 1) * group.Gap) / Math.Max(1, cells) : wanted;
        for (int i = 0; i < children.Count; i++)
        {
            int cell = axis == 0 ? i % group.Columns : i / group.Columns;
            float at = cell * (length + group.Gap);
            float from = axis == 0 ? parent.Min.X + group.Padding.Left + at : parent.Max.Y - group.Padding.Top - at - length;
            children[i].Place(axis, from, length);
        }
    }

    private static bool Fills(UIBox child, int axis) => (axis == 0 ? child.Wide : child.High).Kind == LengthKind.Fill;

    private static List<UIBox> Take(UIBox parent)
    {
        List<UIBox> children = Pool<UIBox>.Take();
        Node node = parent.Node;
        for (int i = 0; i < node.ChildCount; i++)
        {
            if (node.Child(i) is { ActiveSelf: true } child && child.Get<UIBox>() is { Hangs: false } box)
            {
                children.Add(box);
            }
        }
        return children;
    }
}
