namespace Tiv;

/// <summary>An option in the colour of its grade. Used for present options and for those that can be drawn.</summary>
internal sealed class ForceOptionLine(int effect, int colour) : CBaseScrollItem
{
    public string Text => CGameTable.EffectData.TryGet((uint)effect, out var row) ? row.GetEffectDisc() : "";

    /// <summary>The table numbers the grades from 1.</summary>
    public Color Color => CGameUtility.GetForceEffectGradeTextColor((EForceEffectGradeType)(colour - 1));

    /// <summary>All options that can be drawn at a level; only those of one kind if <paramref name="kind"/> isn't 0.</summary>
    public static List<ForceOptionLine> Possible(EForceType force, int level, int kind = 0) =>
    [
        .. (CGameTable.ForceGroupTable.GetData(CGameTable.ForceLevelTable.GetData(force, level)?.OptionGroupID ?? 0) ?? [])
            .Where(row => kind == 0 || row.ForceValueID == kind)
            .SelectMany(static row => CGameTable.ForceValueTable.GetData(row.ForceValueID) ?? [])
            .Select(static row => new ForceOptionLine(row.OptionValue, row.OptionValueColor)),
    ];

    /// <summary>Null if the tables don't have this option.</summary>
    public static ForceOptionLine? Of(int kind, int effect) =>
        CGameTable.ForceValueTable.GetData((uint)kind, effect) is { } row
            ? new ForceOptionLine(row.OptionValue, row.OptionValueColor)
            : null;

    public void Write(Label label) => (label.Text, label.Color) = (Text, Color);
}

internal sealed class ForceOptionSlot : CUIScrollSlotBase
{
    [Widget] private Label effectText = null!;

    public override void OnUpdateViews(CBaseScrollItem? _item) => (_item as ForceOptionLine)?.Write(effectText);
}

/// <summary>The option of one level.</summary>
internal sealed class ForceEffectScrollItem : CUIBase
{
    [Widget] private Button touchImage = null!;
    [Widget] private Label indexText = null!;
    [Widget] private Label effectText = null!;
    [Widget] private Button _lock = null!;
    [Widget] private Node lockEffectImage = null!;
    [Widget] private Node unLockEffectImage = null!;
    [Widget] private Node selectedImage = null!;

    public CNetData.ForceOptionData? Option { get; private set; }
    public Signal<ForceEffectScrollItem> Touched { get; } = new();

    /// <summary><paramref name="option"/> is null for a level that the force hasn't reached.</summary>
    public void Show(int level, CNetData.ForceOptionData? option, bool selected)
    {
        Option = option;
        indexText.Text = $"{level}";
        effectText.Text = "";
        touchImage.Hint = option == null ? CLocalization.Format("Text_ForceOpens", level) : "";
        _lock.Node.ActiveSelf = option != null;
        selectedImage.ActiveSelf = selected;
        if (option != null)
        {
            ForceOptionLine.Of(option.OptionValueID, option.EffectIndex)?.Write(effectText);
            lockEffectImage.ActiveSelf = !option.IsLock;
            unLockEffectImage.ActiveSelf = option.IsLock;
        }
    }

    protected override void OnCreate()
    {
        touchImage.Clicked.Add(() => Touched.Raise(this));
        _lock.Clicked.Add(() =>
            CNetHandler.s_Instance.cs_force_slot_lock_req(Option!.ForceType, Option.Slot, !Option.IsLock,
                CNetData.s_Instance.m_MyPlayer.m_nSelectPartSet));
    }
}
