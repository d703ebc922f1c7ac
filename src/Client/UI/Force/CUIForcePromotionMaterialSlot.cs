namespace Tiv;

/// <summary>An item that a force needs. Marks show whether it was given, can be given, or has to be enchanted first.</summary>
internal sealed class CUIForcePromotionMaterialSlot : CUIBase
{
    [Widget] private Node slotParent = null!;
    [Widget] private Button _button = null!;
    [Widget] private Node dimImage = null!;
    [Widget] private Node ableToAddImage = null!;
    [Widget] private Node hasImage = null!;
    [Widget] private Node _given = null!;

    public int SlotIndex { get; private set; }
    public List<uint> Items { get; private set; } = [];
    public int RequiredItemEnchantLevel { get; private set; }

    /// <summary>The item shown here: one that the player has, if possible.</summary>
    public uint Shown { get; private set; }
    public Signal Touched { get; } = new();

    private static CNetData Data => CNetData.s_Instance;

    /// <param name="given">The item that was given; 0 if none was.</param>
    public void Show(int index, List<uint> items, int enchant, uint given)
    {
        SlotIndex = index;
        Items = items;
        RequiredItemEnchantLevel = enchant;
        NAME = $"Material {index}";
        ACTIVE = items.Count > 0;
        if (items.Count == 0)
        {
            return;
        }
        uint held = items.Find(item => Count(item, exactly: false) > 0);
        bool ready = items.Exists(item => Count(item, exactly: true) > 0);
        Shown = given != 0 ? given : held != 0 ? held : items[0];
        CUISlotBase.CreateBase(slotParent, Shown, 1, enchant, false);
        _given.ActiveSelf = given != 0;
        dimImage.ActiveSelf = given == 0 && held == 0;
        ableToAddImage.ActiveSelf = given == 0 && held != 0 && !ready;
        hasImage.ActiveSelf = given == 0 && ready;
        _button.WhyOff = Needs.That(given == 0, "ERR_ALREADY_REGISTERED");
    }

    protected override void OnCreate() => _button.Clicked.Add(Touched.Raise);

    private int Count(uint item, bool exactly) => exactly
        ? Data.GetItemTotalCountWithEnchantLevel(item, exceptSoulEnchant: false, RequiredItemEnchantLevel)
        : Data.GetItemTotalCountWithMinimumEnchant(item, exceptSoulEnchant: false, RequiredItemEnchantLevel);
}
