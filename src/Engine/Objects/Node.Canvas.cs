namespace Tiv.Engine;

public sealed partial class Node
{
    /// <summary>The canvas that draws this node, if any. It is told of every change below it.</summary>
    internal Canvas? Canvas { get; private set; }

    internal void JoinCanvas(Canvas? canvas)
    {
        canvas = Get<Canvas>() ?? canvas;
        if (ReferenceEquals(canvas, Canvas))
        {
            return;
        }
        Canvas = canvas;
        foreach (Node child in _children)
        {
            child.JoinCanvas(canvas);
        }
    }
}
