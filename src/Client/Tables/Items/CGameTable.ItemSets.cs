/*
 * Works out which effects come from wearing several pieces of an item set. ItemSetGroup lists the
 * pieces of a set, and ItemSet lists the effects for a number of worn pieces; both carry
 * m_Set_Group_Id, by which SetEffects joins them. SetEffects gets its rows as arguments and
 * doesn't read either table itself.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CItemSet ItemSet { get; } = new();
    public static CItemSetGroup ItemSetGroup { get; } = new();

    /// <summary>The set effects of the equipped items.</summary>
    /// <param name="worn">The kinds of the equipped items.</param>
    public static IEnumerable<uint> SetEffects(IEnumerable<SItemSetGroup> sets, IEnumerable<SItemSet> steps, HashSet<uint> worn)
    {
        // As an iterator, this does nothing until the result is enumerated, and it goes through
        // the steps again for each set. Changes to the worn items before that still affect the
        // outcome.
        foreach (SItemSetGroup set in sets)
        {
            // A pair adds one piece even if both of its items are worn.
            int pieces = set.Pieces.Count(piece => worn.Contains(piece.Base) || worn.Contains(piece.Sub));
            // Steps add up: with 4 pieces worn and steps at 2, 4 and 5, the effects of the steps
            // at 2 and 4 are returned.
            foreach (uint effect in steps.Where(step => step.m_Set_Group_Id == set.m_Set_Group_Id && pieces >= step.m_Set_Equip_Amount)
                .SelectMany(static step => step.Effects))
            {
                yield return effect;
            }
        }
    }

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

        /// <summary>
        /// The columns are returned unfiltered, so if one holds 0, SetEffects yields that 0 as
        /// well.
        /// </summary>
        public uint[] Effects => [m_Efffect_Id_01, m_Efffect_Id_02, m_Efffect_Id_03, m_Efffect_Id_04, m_Efffect_Id_05];
    }

    internal sealed class CItemSetGroup : TableNodeSequence<SItemSetGroup>;

    internal sealed class SItemSetGroup
    {
        [Cell] public uint m_Set_Group_Id;
        /// <summary>
        /// Pieces pairs these columns by number. A pair added here counts towards a set only once
        /// it is listed there too.
        /// </summary>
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

        /// <summary>The pieces of the set. Either of the two items counts.</summary>
        public (uint Base, uint Sub)[] Pieces =>
        [
            (m_ItemSet_Base_1, m_ItemSet_Sub_1), (m_ItemSet_Base_2, m_ItemSet_Sub_2), (m_ItemSet_Base_3, m_ItemSet_Sub_3),
            (m_ItemSet_Base_4, m_ItemSet_Sub_4), (m_ItemSet_Base_5, m_ItemSet_Sub_5), (m_ItemSet_Base_6, m_ItemSet_Sub_6),
            (m_ItemSet_Base_7, m_ItemSet_Sub_7), (m_ItemSet_Base_8, m_ItemSet_Sub_8), (m_ItemSet_Base_9, m_ItemSet_Sub_9),
            (m_ItemSet_Base_10, m_ItemSet_Sub_10),
        ];
    }
}
