namespace Tiv;

internal static partial class CGameTable
{
    public static CItemSet ItemSet { get; } = new();
    public static CItemSetGroup ItemSetGroup { get; } = new();

    internal sealed class CItemSet : TableNodeSequence<SItemSet>;

    internal sealed class SItemSet
    {
        [Cell] public uint m_Index;
        [Cell] public uint m_Set_Group_Id;
        [Cell] public int m_Set_Equip_Amount;
        [Cell] public uint m_Efffect_Id_01;
        [Cell] public uint m_Efffect_Id_02;
        [Cell] public uint m_Efffect_Id_03;
        [Cell] public uint m_Efffect_Id_04;
        [Cell] public uint m_Efffect_Id_05;
    }

    internal sealed class CItemSetGroup : TableNodeSequence<SItemSetGroup>;

    internal sealed class SItemSetGroup
    {
        [Cell] public uint m_Set_Group_Id;
        [Cell] public uint m_ItemSet_Base_1;
        [Cell] public uint m_ItemSet_Sub_1;
        [Cell] public uint m_ItemSet_Base_2;
        [Cell] public uint m_ItemSet_Sub_2;
        [Cell] public uint m_ItemSet_Base_3;
        [Cell] public uint m_ItemSet_Sub_3;
        [Cell] public uint m_ItemSet_Base_4;
        [Cell] public uint m_ItemSet_Sub_4;
        [Cell] public uint m_ItemSet_Base_5;
        [Cell] public uint m_ItemSet_Sub_5;
        [Cell] public uint m_ItemSet_Base_6;
        [Cell] public uint m_ItemSet_Sub_6;
        [Cell] public uint m_ItemSet_Base_7;
        [Cell] public uint m_ItemSet_Sub_7;
        [Cell] public uint m_ItemSet_Base_8;
        [Cell] public uint m_ItemSet_Sub_8;
        [Cell] public uint m_ItemSet_Base_9;
        [Cell] public uint m_ItemSet_Sub_9;
        [Cell] public uint m_ItemSet_Base_10;
        [Cell] public uint m_ItemSet_Sub_10;

        /// <summary>Either of the two will do.</summary>
        public (uint Base, uint Sub)[] Pieces =>
        [
            (m_ItemSet_Base_1, m_ItemSet_Sub_1), (m_ItemSet_Base_2, m_ItemSet_Sub_2), (m_ItemSet_Base_3, m_ItemSet_Sub_3), (m_ItemSet_Base_4, m_ItemSet_Sub_4),
            (m_ItemSet_Base_5, m_ItemSet_Sub_5), (m_ItemSet_Base_6, m_ItemSet_Sub_6), (m_ItemSet_Base_7, m_ItemSet_Sub_7), (m_ItemSet_Base_8, m_ItemSet_Sub_8),
            (m_ItemSet_Base_9, m_ItemSet_Sub_9), (m_ItemSet_Base_10, m_ItemSet_Sub_10),
        ];
    }
}
