namespace Tiv;

/// <summary>A group of pages, one of which is visible. A swipe turns the page.</summary>
internal sealed class QuickSlotPager : CUIBase, IPointer
{
    /// <summary>Share of the width that a swipe needs to turn the page. Less may be a press that has slipped.</summary>
    private const float Turns = 0.4f;

    private readonly List<Node> _pages = [];
    private readonly List<Picture> _dots = [];

    [Widget] private Node m_Pages = null!;
    [Widget] private Node m_Dots = null!;

    /// <summary>Raised when another page is shown.</summary>
    public Signal Turned { get; } = new();

    public int Current { get; private set; }
    public bool CanDrag { get; set; } = true;

    public Node Page(int index) => _pages[index];

    /// <summary>Makes the pages as copies of the first one, each with a dot.</summary>
    public void MakePages(int count)
    {
        for (int index = 0; index < count; index++)
        {
            _pages.Add(index == 0 ? m_Pages.Child(0) : _pages[0].Copy(m_Pages));
            _dots.Add((index == 0 ? m_Dots.Child(0) : _dots[0].Node.Copy(m_Dots)).Get<Picture>()!);
        }
        GoTo(0);
    }

    public void GoTo(int page)
    {
        Current = ((page % _pages.Count) + _pages.Count) % _pages.Count;
        for (int index = 0; index < _pages.Count; index++)
        {
            _pages[index].ActiveSelf = index == Current;
            _dots[index].Sprite = Sprites.Get(index == Current ? "dot.on" : "dot");
        }
        Turned.Raise();
    }

    public bool TakesTaps => false;

    public void OnPointer(PointerKind kind, PointerEvent pointer)
    {
        if (kind is not (PointerKind.DragBegin or PointerKind.DragStep or PointerKind.DragEnd))
        {
            pointer.Passed = true;
        }
        else if (kind == PointerKind.DragEnd && CanDrag)
        {
            Vector2 way = pointer.Position - pointer.PressedAt;
            if (Math.Abs(way.X) > Math.Max(Math.Abs(way.Y), Turns * Node.Get<UIBox>()!.Size.X))
            {
                bool next = way.X < 0;
                int page = Math.Clamp(Current + (next ? 1 : -1), 0, _pages.Count - 1);
                if (page != Current)
                {
                    GoTo(page);
                    Tween.Restart(Page(page), next ? "next" : "back");
                }
            }
        }
    }
}
