using System.Globalization;

namespace Tiv;

/// <summary>A search field that suggests things whose names contain the typed text.</summary>
[Window(UI_UID.AutoComboBox, "UI/AutoCompleteComboBox", Layer.Popup)]
internal sealed class CUIAutoComboBox : CUIPopup
{
    [Widget] private TextInput _mainInput = null!;
    [Widget] private CUIScrollViewBaseUint _scrollRect = null!;
    [Widget] private Node _nothing = null!;
    private List<ItemProps> _shown = [];
    private EAutoComplete m_CollectType;
    private Action<uint, string>? onClickReceiver;

    /// <summary>A thing that can be found. The number is the one its window knows it by.</summary>
    public sealed class ItemProps(uint index, string name) : CBaseScrollItem
    {
        public uint m_nItemIndex => index;
        public string m_strItemName => name;
    }

    public List<ItemProps> AvailableOptions { get; } = [];
    private List<ItemProps> Found => AvailableOptions.FindAll(option => StringHelper.Finds(option.m_strItemName, _mainInput.Written));

    /// <summary>Remembers which kind of things is searched. True if it has changed, so that a new list is needed.</summary>
    public bool GetType(EAutoComplete family)
    {
        bool changes = family != m_CollectType;
        m_CollectType = family;
        return changes;
    }

    /// <summary>Prepares the search. The list of things is only requested if their kind has changed.</summary>
    public void SetDropBox(Action<uint, string> onClick, Func<IEnumerable<ItemProps>> onGetList, EAutoComplete family)
    {
        if (GetType(family))
        {
            AvailableOptions.Clear();
            AvailableOptions.AddRange(onGetList());
            AvailableOptions.Sort(static (a, b) =>
                string.Compare(a.m_strItemName, b.m_strItemName, CultureInfo.CurrentCulture, CompareOptions.None));
        }
        onClickReceiver = onClick;
        Open();
        _mainInput.Value = "";
        _mainInput.Focus();
    }

    public void Choose(ItemProps option)
    {
        _mainInput.Value = option.m_strItemName;
        onClickReceiver?.Invoke(option.m_nItemIndex, option.m_strItemName);
    }

    public void CloseBomboBox() => Close();

    protected override void UIInitial()
    {
        base.UIInitial();
        _scrollRect.OnGetItem = at => _shown.ElementAtOrDefault(at);
        _mainInput.Submitted.Add(_ =>
        {
            if (Found.FirstOrDefault() is { } first)
            {
                Choose(first);
            }
        });
    }

    protected override void OnDraw()
    {
        _shown = Found;
        _scrollRect.SetListItems(_shown.Count);
        _nothing.ActiveSelf = _shown.Count == 0;
    }
}

/// <summary>A row with one suggested name.</summary>
internal sealed class AutoComboRow : CUIScrollSlotBase
{
    [Widget] private UIButton m_Button = null!;
    [Widget] private Label m_Name = null!;
    private CUIAutoComboBox.ItemProps? _option;

    public override void OnUpdateViews(CBaseScrollItem? _item)
    {
        _option = _item as CUIAutoComboBox.ItemProps;
        m_Name.Text = _option?.m_strItemName ?? "";
    }

    protected override void OnCreate() => m_Button.Clicked.Add(() =>
    {
        if (_option != null)
        {
            Node.GetAbove<CUIAutoComboBox>()!.Choose(_option);
        }
    });
}
