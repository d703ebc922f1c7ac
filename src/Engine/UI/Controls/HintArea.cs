namespace Tiv.Engine;

/// <summary>Says what it is or does to a mouse that rests on it.</summary>
public interface IHinted
{
    Node Node { get; }

    /// <summary>A key of the texts, or the words themselves.</summary>
    string? Hint { get; }
}

/// <summary>The hint of something that isn't pressed. Whatever else the pointer does there is for those above.</summary>
public sealed class HintArea : Component, IPointer, IHinted
{
    public string? Hint { get; set; }
    public bool TakesTaps => false;

    public void OnPointer(PointerKind kind, PointerEvent pointer) => pointer.Passed = true;
}
