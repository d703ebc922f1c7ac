/*
 * Defines the records for consumables, materials and monster cards on top of the common item
 * columns. SItemDataCons adds the sub type, and SItemDataConsumption adds cooldown, level and
 * carrying limit for the three kinds that are used. The sealed classes add their own columns, and
 * some hand values up to properties of a base class through private setters.
 */
namespace Tiv;

internal static partial class CGameTable
{
    /// <summary>Items that are distinguished by their sub type: potions, scrolls, boxes, materials and cards.</summary>
    internal abstract class SItemDataCons : SItemData
    {
        /// <summary>
        /// Skip = 2 has the reader pass over two columns, so the sub type isn't the first column of
        /// the item's own row.
        /// </summary>
        [Cell(Skip = 2)] public EItemSubType _mItemSubType;

        public override EItemSubType ItemSubType => _mItemSubType;
    }

    internal abstract class SItemDataConsumption : SItemDataCons
    {
        [Cell] public uint m_Cool_Time_Group;
        [Cell(Scale = true)] public float m_Cool_Time_Value;
        [Cell] public int m_Use_Level;
        [Cell] public bool m_Auto_Use;
        /// <summary>
        /// Only consumables have this column; materials and monster cards keep the default
        /// ICLT_NONE from SItemData.
        /// </summary>
        [Cell(Names = true)] public EItemMaxHaveType _mItemMaxHaveType;

        public override EItemMaxHaveType ItemMaxHaveType => _mItemMaxHaveType;
        public uint Cool_Time_Group => m_Cool_Time_Group;
        public float Cool_Time_Value => m_Cool_Time_Value;
        public int Use_Level => m_Use_Level;

        /// <summary>The question before the item is used; empty if there is none.</summary>
        public string Use_Popup_Message { get; protected set; } = "";
    }

    internal sealed class SItemDataConsumptionBuff : SItemDataConsumption
    {
        /// <summary>
        /// m_Efffect_Id is declared in SItemData without a column, so this setter passes the
        /// effects on to it. Other kinds of items in this group leave it null.
        /// </summary>
        [Cell(Count = 5, NonZero = true)] private List<uint> m_Efffect_Id_Cells { set => m_Efffect_Id = value; }
        [Cell] public uint m_Buff_Id;
        [Cell] public string m_Effect_Path = "";
        /// <summary>
        /// The message comes at a different place among the columns of each consumable, so each
        /// subclass has its own setter for the shared property and the base class has no column for
        /// it.
        /// </summary>
        [Cell] private string Use_Popup_Message_Cell { set => Use_Popup_Message = value; }

        public uint Buff_Id => m_Buff_Id;
        public string Effect_Path => m_Effect_Path;
    }

    internal sealed class SItemDataConsumptionSpecial : SItemDataConsumption
    {
        [Cell] public uint m_Need_Skill_ID;
        [Cell] public uint m_Get_Skill_ID;
        [Cell] public uint m_Package_ID;
        [Cell] public int m_Add_Soul;
        [Cell] private string Use_Popup_Message_Cell { set => Use_Popup_Message = value; }

        /// <summary>The only place where the item works, as a key of <see cref="CMapUseOnlyData"/>; 0 means everywhere.</summary>
        [Cell] public int m_Map_UseOnly;
        [Cell] public int m_Multi_Use;

        public uint Get_Skill_ID => m_Get_Skill_ID;
        public int Add_Soul => m_Add_Soul;
        public int Map_UseOnly => m_Map_UseOnly;
        /// <summary>
        /// Only 1 counts as multiple use; 0 and any other number give false.
        /// </summary>
        public bool is_Multi_Use => m_Multi_Use == 1;
    }

    internal sealed class SItemDataConsumptionUICall : SItemDataConsumption
    {
        [Cell] public uint m_Pet_Connection;
        [Cell] private string Use_Popup_Message_Cell { set => Use_Popup_Message = value; }
    }

    internal sealed class ItemDataMaterial : SItemDataCons
    {
        [Cell] public uint m_PetSkillGroup_Id;

        public uint PetSkillGroup_Id => m_PetSkillGroup_Id;
    }

    internal sealed class SItemMonsterCard : SItemDataCons
    {
        /// <summary>
        /// CItemData.SetMonsterCardMapData uses this as the key under which the card's index is
        /// listed.
        /// </summary>
        [Cell] public int GroupMap_id { get; private set; }
    }
}
