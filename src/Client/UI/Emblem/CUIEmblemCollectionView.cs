/*
 * Shows one category of emblem sets, lets the player give spare copies to them, and sums up the
 * effects of the complete ones. RefreshList builds a CUIEmblemCollectViewItemData for each set,
 * which works out the state of each emblem from the player's data at that moment, and hands it to
 * a slot in the list. Each slot creates one material slot per known emblem, and a touch on that
 * opens the register popup shared by the whole page. The popup sends the request, but changes no
 * data itself, so the new state shows once the list is built again from changed data.
 */
using System.Globalization;

namespace Tiv;

/// <summary>Sets of emblems. The player gives one copy of each emblem to a set, and a complete set has a permanent effect.</summary>
internal sealed class CUIEmblemCollectionView : EmblemPage
{
    [Widget] private CUIListView m_scrollViewGrid = null!;
    [Widget] private Label m_Text_Buff = null!;
    [Widget] private Node m_Object_NoEffect = null!;
    [Widget] private CUIItemCollectAlarmPopup m_AlarmPopup = null!;
    [Widget] private Label m_Text_Complete = null!;
    [Widget] private UIBarLong m_Slider_Complete = null!;
    [Widget] private CUIEmblemCollectionRegisterPopup m_RegisterPopup = null!;

    /// <summary>
    /// Turns the page number into the Category of the table, counting from 0: Collection_1 is 4 in
    /// the enum, so page 4 shows category 0 and page 6 shows category 2.
    /// </summary>
    private int Category => GroupViewID - (int)CUIEmblem.EEmblemWindowTab.Collection_1;

    public override void Open()
    {
        // Has to come before base.Open, which calls RefreshList: sets completed before the page
        // was opened would otherwise raise the alarm popup now.
        Data.NewInEmblemCollections.Clear();
        m_RegisterPopup.ACTIVE = false;
        base.Open();
        CNetHandler.s_Instance.cs_emblem_collection_list_req();
    }

    public override void RefreshList()
    {
        // False sorts before true, so incomplete sets come first. Among them, sets that can take a
        // copy now lead, and of these the ones whose missing emblems can all be given come before
        // the rest. The index settles ties.
        CUIEmblemCollectViewItemData[] rows =
        [
            .. CGameTable.EmblemCollection.GetKeyList()
                .Select(CGameTable.EmblemCollection.GetValue)
                .Where(row => row.Category == Category)
                .Select(static row => new CUIEmblemCollectViewItemData(row))
                .OrderBy(static row => row.IsComplete).ThenByDescending(static row => row.IsRegistration)
                .ThenByDescending(static row => row.IsRegistrationComplete).ThenBy(static row => row.CollectionData.Index),
        ];
        m_scrollViewGrid.ReleaseAllObject();
        foreach (CUIEmblemCollectViewItemData row in rows)
        {
            m_scrollViewGrid.AddObject<CUIEmblemCollectionSlot>().SetData(row, m_RegisterPopup);
        }
        CUIEmblemCollectViewItemData[] complete = Array.FindAll(rows, static row => row.IsComplete);
        m_Slider_Complete.Init(rows.Length, complete.Length);
        // Max avoids a division by zero when the category has no sets. With 1 of 3 complete, 33.33
        // is rounded to 33%.
        float percent = MathF.Round(complete.Length * 100f / Math.Max(1, rows.Length));
        m_Text_Complete.Text = string.Create(CultureInfo.CurrentCulture, $"{percent}%");
        List<uint> effects = [.. complete.SelectMany(static row => row.CollectionData.ListCollectionEffect)];
        m_Text_Buff.Text = CGameUtility.AddEffectOptionListtoString(effects, "\n", floatConvert: false);
        m_Object_NoEffect.ActiveSelf = effects.Count == 0;
        // Remove returns true only if the index was still waiting, so the search both finds a
        // newly completed set and marks it as announced. It stops at the first hit; further new
        // sets keep their entries for the next refresh.
        if (Array.Find(complete, static row => Data.NewInEmblemCollections.Remove(row.CollectionData.Index)) is { } done)
        {
            m_AlarmPopup.SetAlarmText(CLocalization.GetValue("Text_ItemCollect_Notice"),
                CGameUtility.EffectListtoString(done.CollectionData.ListCollectionEffect, "\n"));
        }
    }

    public override bool Escape()
    {
        // Remembers whether the popup was open before hiding it, so that the key press is used up
        // by the popup and doesn't reach the window as well.
        bool shown = m_RegisterPopup.ACTIVE;
        m_RegisterPopup.ACTIVE = false;
        return shown || base.Escape();
    }
}

/// <summary>An emblem that belongs to a set.</summary>
/// <param name="IsRegistration">True if the player has a copy to spare for it.</param>
internal readonly record struct CUIEmblemCollectViewSlotItemData(uint EmblemItem, bool IsCompleteItem, bool IsRegistration);

/// <summary>A set, and which of its emblems the player has given.</summary>
internal sealed class CUIEmblemCollectViewItemData
{
    public CUIEmblemCollectViewItemData(CGameTable.SEmblemCollection row)
    {
        CollectionData = row;
        // A set to which nothing was given may have no entry, and then counts as having no
        // registered emblems.
        List<uint> registered = CNetData.s_Instance.m_DicEmblemCollection.GetValueOrDefault(row.Index, []);
        RegisterSlotItemDatas = row.ListCollectionEmblem.ConvertAll(emblem =>
        {
            bool isRegistered = registered.Contains(emblem);
            // One copy stays with the player, so owning 1 offers nothing and owning 2 offers one.
            // Each set is judged alone: a single spare copy makes the emblem available in all sets
            // that still need it, although it can be given just once.
            return new CUIEmblemCollectViewSlotItemData(emblem, isRegistered, !isRegistered && EmblemPage.Spare(emblem) > 0);
        });
    }

    public CGameTable.SEmblemCollection CollectionData { get; }
    public List<CUIEmblemCollectViewSlotItemData> RegisterSlotItemDatas { get; }
    /// <summary>
    /// TrueForAll is true for an empty list, so the count keeps a set without emblems from passing
    /// as complete.
    /// </summary>
    public bool IsComplete => RegisterSlotItemDatas.Count > 0 && RegisterSlotItemDatas.TrueForAll(static place => place.IsCompleteItem);
    public bool IsRegistration => RegisterSlotItemDatas.Exists(static place => place.IsRegistration);
    public bool IsRegistrationComplete => RegisterSlotItemDatas.TrueForAll(static place => place.IsCompleteItem || place.IsRegistration);
}

/// <summary>A set in the list.</summary>
internal sealed class CUIEmblemCollectionSlot : CUIBase
{
    [Widget] private Label m_Text_Title = null!;
    [Widget] private Label m_Text_Effect = null!;
    [Widget] private Node m_Group_Complete = null!;
    [Widget] private CUIListView m_trMaterialParent = null!;

    public void SetData(CUIEmblemCollectViewItemData row, CUIEmblemCollectionRegisterPopup popup)
    {
        m_Text_Title.Text = row.CollectionData.CollectionName;
        m_Text_Effect.Text = CGameUtility.AddEffectOptionListtoString(row.CollectionData.ListCollectionEffect, "\n", floatConvert: false);
        m_Group_Complete.ActiveSelf = row.IsComplete;
        m_trMaterialParent.ReleaseAllObject();
        // Emblems missing from the table get no slot, because the slot looks up their row. They
        // still count when the set is tested for completeness.
        foreach (CUIEmblemCollectViewSlotItemData place in row.RegisterSlotItemDatas
            .Where(static place => CGameTable.EmblemData.IsKey(place.EmblemItem)))
        {
            m_trMaterialParent.AddObject<CUIEmblemCollectionMaterialSlot>().SetData(row.CollectionData.Index, place, popup);
        }
    }
}

/// <summary>One emblem of a set.</summary>
internal sealed class CUIEmblemCollectionMaterialSlot : CUIBase
{
    [Widget] private CUIEmblemSlot m_EmblemSlot = null!;
    [Widget] private UIButton m_Button = null!;
    private uint m_CollectIndex;
    private CUIEmblemCollectViewSlotItemData m_MaterialData;
    private CUIEmblemCollectionRegisterPopup m_RegisterPopup = null!;

    public void SetData(uint collection, CUIEmblemCollectViewSlotItemData place, CUIEmblemCollectionRegisterPopup popup)
    {
        m_CollectIndex = collection;
        m_MaterialData = place;
        m_RegisterPopup = popup;
        NAME = $"Place {place.EmblemItem}";
        m_EmblemSlot.SetData_Slot(CUIEmblemSlot.SlotType.Collection,
            CGameTable.EmblemData.GetValue(place.EmblemItem), place.IsCompleteItem, place.IsRegistration);
    }

    /// <summary>
    /// The fields are read at the click, so the popup gets the values of the latest SetData, not
    /// those from when the handler was added.
    /// </summary>
    protected override void OnCreate() => m_Button.Clicked.Add(() => m_RegisterPopup.SetEmblemData(m_CollectIndex, m_MaterialData));
}

/// <summary>Asks before a copy is given to a set.</summary>
internal sealed class CUIEmblemCollectionRegisterPopup : CUIBase
{
    [Widget] private CUIEmblemSlot m_EmblemSlot = null!;
    [Widget] private Label m_Text_Count = null!;
    [Widget] private UIButton m_Button_Register = null!;
    private uint m_nCollectIndex;
    private uint _emblem;

    public void SetEmblemData(uint collection, CUIEmblemCollectViewSlotItemData place)
    {
        ACTIVE = true;
        (m_nCollectIndex, _emblem) = (collection, place.EmblemItem);
        // Counted afresh when the popup opens, while IsCompleteItem in place dates from when the
        // list was built.
        int spare = EmblemPage.Spare(place.EmblemItem);
        m_EmblemSlot.SetData_Card(CUIEmblemSlot.SlotType.Collection, CGameTable.EmblemData.GetValue(place.EmblemItem), 0, newEmblem: false);
        m_Text_Count.Text = CLocalization.Format("EmblemDuctility_Possessions", spare);
        // The first unmet need decides, so an emblem already given is reported as such even if
        // there is no spare copy either.
        CGameUtility.SetButtonActive(m_Button_Register,
            Needs.That(!place.IsCompleteItem, "ERR_EMBLEM_COLLECTION_ALREADY_REGIST")
            ?? Needs.That(spare > 0, "ERR_NOT_ENOUGH_EMBLEM"));
    }

    public void Close() => ACTIVE = false;

    protected override void OnCreate() => m_Button_Register.Clicked.Add(() =>
    {
        // Uses the set and emblem stored by SetEmblemData, then closes without waiting for the
        // answer.
        CNetHandler.s_Instance.cs_emblem_collectionregist_req(m_nCollectIndex, _emblem);
        Close();
    });
}
