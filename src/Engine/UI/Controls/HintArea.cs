namespace Tiv.Engine;

/// <summary>Shows a hint when the mouse rests on it.</summary>
public interface IHinted
{
    Node Node { get; }

    /// <summary>The key of a text, or the text itself.</summary>
    string? Hint { get; }
}

/// <summary>Gives a hint to something that can't be pressed. All other pointer events go on to the nodes above.</summary>
public sealed class HintArea : Component, IPointer, IHinted
{
    public string? Hint { get; set; }
    public bool TakesTaps => false;

    public void OnPointer(PointerKind kind, PointerEvent pointer) => pointer.Passed = true;
}
