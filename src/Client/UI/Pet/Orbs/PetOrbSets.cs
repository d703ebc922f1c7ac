/*
 * Shows both orb sets of a pet, and lets the player buy the second one, switch it on or off, and
 * change between them. PetOrbSets.Show tells each slot whether its set is bought and in use, and
 * the slot works out from the pet's level and awakening whether its place is open. Clicks don't
 * redraw anything here: they go to the server or to the battle control, and Show has to run again
 * to display the new state. It must also run before the first click, because the handlers read the
 * pet that it stores.
 */
namespace Tiv;

/// <summary>The two sets of orbs. Once the second set is bought and switched on, they change together with the character's equipment sets.</summary>
internal sealed class PetOrbSets : CUIBase
{
    private const float EquipSetCooltime = 10;

    [Widget] private CUIPetAubeSlotData[] m_SlotsA = [];
    [Widget] private CUIPetAubeSlotData[] m_SlotsB = [];
    [Widget] private UIButton m_btnSetA = null!;
    [Widget] private UIButton m_btnSetB = null!;
    [Widget] private Node m_MarkA = null!;
    [Widget] private Node m_MarkB = null!;
    [Widget] private Node m_LockB = null!;
    [Widget] private UICoolTime m_CoolTimeA = null!;
    [Widget] private UICoolTime m_CoolTimeB = null!;
    private CUIPetListView.PetData _pet = null!;

    private static CNetData Data => CNetData.s_Instance;
    private static CNetHandler Net => CNetHandler.s_Instance;
    private static CUIBattleControl? Battle => CUIManager.s_Instance.m_UIMainHUD?.UIBattleControl;
    private int InUse => Data.GetPossiblePetPartset(_pet.m_nIndex);

    public void Show(CUIPetListView.PetData pet)
    {
        _pet = pet;
        m_MarkA.ActiveSelf = InUse == 0;
        m_MarkB.ActiveSelf = InUse == 1;
        // The pattern also fails for an unowned pet, which has no data, so the lock disappears
        // only when the set is both bought and switched on.
        m_LockB.ActiveSelf = pet.m_NetPetData is not { m_bSlotOpen: true, m_bSlotUse: true };
        // Both buttons show the same remaining time, since one pause covers changes in either
        // direction. Without a battle control it is 0.
        float rest = Battle?.m_fEquipSetChangeCooltime ?? 0;
        m_CoolTimeA.Init(EquipSetCooltime, rest);
        m_CoolTimeB.Init(EquipSetCooltime, rest);
        // The index is also the slot type, so both arrays must follow the order of
        // EPetEquipSlotType, and m_SlotsB needs at least as many entries as m_SlotsA.
        for (int place = 0; place < m_SlotsA.Length; place++)
        {
            m_SlotsA[place].Show(pet, 0, (EPetEquipSlotType)place, bought: true, InUse == 0);
            m_SlotsB[place].Show(pet, 1, (EPetEquipSlotType)place, pet.m_NetPetData?.m_bSlotOpen == true, InUse == 1);
        }
    }

    /// <summary>Buys the second set of orbs.</summary>
    public static void Buy(uint pet) =>
        CMessageBox.CostShow(CLocalization.GetValue("Pet_Orb_PreSet_Open_Pop_Desc"), CMessageBox.EButtonType.OkCancel,
            (uint)CGameTable.PetConfig.Pet_Orb_PreSet_Open_CostType, CGameTable.PetConfig.Pet_Orb_PreSet_Open_Cost, result =>
        {
            if (result == CMessageBox.EButtonResult.Ok)
            {
                Net.cs_pet_equip_parset_slot_open_req((int)pet);
            }
        }, checkCost: true);

    protected override void OnCreate()
    {
        m_btnSetA.Clicked.Add(() =>
        {
            CUIPet.CloseItemInfo();
            if (InUse == 1)
            {
                Battle?.SetEquipSetting_Check(0);
            }
        });
        m_btnSetB.Clicked.Add(ClickSetB);
    }

    /// <summary>
    /// Tries the cases in order: a pet with a count of 0 does nothing, an unbought set is offered
    /// for sale, and a set that is switched on but not in use is changed to. What remains turns the
    /// switch over. So a click on set B while it is in use asks to switch it off, and a click on a
    /// bought set that is off asks to switch it on.
    /// </summary>
    private void ClickSetB()
    {
        CUIPet.CloseItemInfo();
        if (_pet.m_NetPetData is not { m_nCnt: > 0 } mine)
        {
            return;
        }
        if (!mine.m_bSlotOpen)
        {
            Buy(_pet.m_nIndex);
        }
        else if (mine.m_bSlotUse && InUse == 0)
        {
            Battle?.SetEquipSetting_Check(1);
        }
        else
        {
            byte use = (byte)(mine.m_bSlotUse ? 0 : 1);
            string question = CLocalization.GetValue(use == 0 ? "Pet_Orb_PreSet_Lock_Pop_Desc" : "Pet_Orb_PreSet_UnLock_Pop_Desc");
            CMessageBox.Show(question, CMessageBox.EButtonType.OkCancel, result =>
            {
                if (result == CMessageBox.EButtonResult.Ok)
                {
                    Net.cs_pet_equip_parset_slot_use_req((int)_pet.m_nIndex, use);
                }
            });
        }
    }
}

/// <summary>A slot for an orb. If it is locked, it says why.</summary>
internal sealed class CUIPetAubeSlotData : CUIBase
{
    [Widget] private Picture m_ItemBg = null!;
    [Widget] private Picture m_ItemSlot = null!;
    [Widget] private Node m_LockImage = null!;
    [Widget] private Node m_DimmedImage = null!;
    [Widget] private Label m_LevelText = null!;
    [Widget] private UIButton m_Toggle = null!;
    private CUIPetListView.PetData _pet = null!;
    private CNetData.CPetEquipOrbInfo? m_EquipData;
    private int partsSet;
    private bool m_bIsLock;

    public void Show(CUIPetListView.PetData pet, int set, EPetEquipSlotType place, bool bought, bool inUse)
    {
        // A place opens by the pet's level or its awakening, which counts here from step 2 on. An
        // unowned pet has no open place.
        bool open = pet.m_NetPetData is { } mine && PetRules.HasOrbPlace(place, mine.m_nLevel, mine.m_nAwakenStep > 1);
        _pet = pet;
        partsSet = set;
        m_bIsLock = !bought;
        // Stays null for an unbought set or a closed place, which hides the orb pictures below and
        // leaves the click without an item to open.
        m_EquipData = bought && open ? CNetData.s_Instance.GetPetEquipInfo(pet.m_nIndex).Slot(set, (byte)place) : null;
        CGameTable.SItemPetOrb? orb = m_EquipData == null ? null : CGameTable.ItemData.GetValueItemPetOrb(m_EquipData.m_ItemIdx);
        m_ItemBg.Node.ActiveSelf = m_ItemSlot.Node.ActiveSelf = orb != null;
        if (orb != null)
        {
            m_ItemBg.Color = CGameUtility.GetItemGradeColor(orb.Grade);
            m_ItemSlot.Sprite = CSpriteAtlas.GetItemSprite(orb.m_Icon_Img);
        }
        m_LockImage.ActiveSelf = !bought;
        // An orb in a bought set and an open place is still dimmed while the other set is in use.
        m_DimmedImage.ActiveSelf = !bought || !open || !inUse;
        // The reason is given only for a closed place in a bought set. In an unbought set the lock
        // picture stands alone.
        m_LevelText.Text = !bought || open ? ""
            : place == EPetEquipSlotType.IES_PET_AWAKEORB ? CLocalization.GetValue("PetAwakeningUI_Text_003")
            : CLocalization.Format("Text_RankingGuildLevel", LevelOf(place));
    }

    protected override void OnCreate() => m_Toggle.Clicked.Add(() =>
    {
        CUIPet.CloseItemInfo();
        // The purchase comes first, so a slot of an unbought set never opens item details. An item
        // index of 0 means an empty place, where a click only closes the item window.
        if (m_bIsLock && _pet.m_NetPetData is { m_nCnt: > 0 })
        {
            PetOrbSets.Buy(_pet.m_nIndex);
        }
        else if (m_EquipData is { m_ItemIdx: not 0 })
        {
            CUIItemInfoWindow.GetWindow()?.OpenPetEquipItemInfo(m_EquipData, _pet.m_nIndex, partsSet);
        }
    });

    /// <summary>
    /// Asks the rule for each level from 1 to 255 and takes the first that opens the place: if that
    /// happens from level 30 on, the result is 30. First throws when no level does, which is why
    /// the awakening place gets its own text before this is called.
    /// </summary>
    private static int LevelOf(EPetEquipSlotType place) =>
        Enumerable.Range(1, byte.MaxValue).First(level => PetRules.HasOrbPlace(place, level, awakened: false));
}
