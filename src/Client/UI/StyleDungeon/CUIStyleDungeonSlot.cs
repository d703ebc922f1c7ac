/*
 * Rows for the two lists of the dungeon window, one for dungeons and one for categories. Both work
 * alike: the owner hands over a value and a callback, and either a tap on the toggle or a direct
 * call of Select reports that value back.
 */
namespace Tiv;

/// <summary>A dungeon in the list.</summary>
internal sealed class CUIStyleDungeonSlot : CUIBase
{
    [Widget] private UIToggle m_toggle = null!;
    [Widget] private Label m_txtSlotName = null!;
    [Widget] private Label m_txtUserCount = null!;
    private Action<uint>? _select;

    public uint CurrentMapIndex { get; private set; }

    public void SetSlot(uint map, Action<uint> select)
    {
        CurrentMapIndex = map;
        _select = select;
        NAME = $"Boss{map}";
        var dungeon = new SStyleDungeonUIInfo(map);
        m_txtSlotName.Text = dungeon.strDunName;
        m_txtUserCount.Text = CLocalization.Format("Text_StyleDunSlotPlayerCountFormat", dungeon.nPlayerMaxCount);
        m_toggle.SetQuietly(false);
    }

    /// <summary>Selects the dungeon, even if the toggle is on already because the row was used before.</summary>
    public void Select()
    {
        // Set quietly, since a Changed event from here would run Select a second time.
        m_toggle.SetQuietly(true);
        _select?.Invoke(CurrentMapIndex);
    }

    /// <summary>
    /// The handler reads the map and callback when it is tapped, so a reused row needs no new
    /// handler. Switching off is ignored.
    /// </summary>
    protected override void OnCreate() => m_toggle.Changed.Add(on =>
    {
        if (on)
        {
            Select();
        }
    });
}

/// <summary>A category of dungeons.</summary>
internal sealed class StyleDungeonTab : CUIBase
{
    [Widget] private UIToggle m_toggle = null!;
    private Action<int>? _select;

    public int Category { get; private set; }

    public void Show(int category, Action<int> select)
    {
        (Category, _select) = (category, select);
        // The key is built from the number: category 2 reads CT_STYLE_MAP_2.
        m_toggle.Node.GetBelow<Label>()!.Text = CLocalization.GetValue($"CT_STYLE_MAP_{category}");
        m_toggle.SetQuietly(false);
    }

    public void Select()
    {
        m_toggle.SetQuietly(true);
        _select?.Invoke(Category);
    }

    protected override void OnCreate() => m_toggle.Changed.Add(on =>
    {
        if (on)
        {
            Select();
        }
    });
}
