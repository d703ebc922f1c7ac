using System.Globalization;

namespace Tiv;

/// <summary>Finds one of many things by a part of its name.</summary>
[Window(UI_UID.AutoComboBox, "UI/AutoCompleteComboBox", Layer.Popup)]
internal sealed class CUIAutoComboBox : CUIPopup
{
    [Widget] private TextInput _mainInput = null!;
    [Widget] private CUIScrollViewBaseUint _scrollRect = null!;
    [Widget] private Node _nothing = null!;
    private List<ItemProps> _shown = [];
    private EAutoComplete m_CollectType;
    private Action<uint, string>? onClickReceiver;

    /// <summary>What can be found, with the number that its window knows it by.</summary>
    public sealed class ItemProps(uint index, string name) : CBaseScrollItem
    {
        public uint m_nItemIndex => index;
        public string m_strItemName => name;
    }

    public List<ItemProps> AvailableOptions { get; } = [];
    private List<ItemProps> Found => AvailableOptions.FindAll(option => StringHelper.Finds(option.m_strItemName, _mainInput.Written));

    /// <summary>True when things of another kind are asked for than are known here.</summary>
    public bool GetType(EAutoComplete family)
    {
        bool changes = family != m_CollectType;
        m_CollectType = family;
        return changes;
    }

    /// <summary>The list is only asked for when the kind has changed.</summary>
    public void SetDropBox(Action<uint, string> onClick, Func<IEnumerable<ItemProps>> onGetList, EAutoComplete family)
    {
        if (GetType(family))
        {
            AvailableOptions.Clear();
            AvailableOptions.AddRange(onGetList());
            AvailableOptions.Sort(static (a, b) => string.Compare(a.m_strItemName, b.m_strItemName, CultureInfo.CurrentCulture, CompareOptions.None));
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

/// <summary>One of the names.</summary>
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
