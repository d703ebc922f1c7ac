namespace Tiv;

/// <summary>Calculates the value of talent books.</summary>
internal static partial class CGameUtility
{
    /// <summary>The levels gained, the experience within the last one, all experience added, and the number of items used.</summary>
    public readonly record struct LevelUpData(int Level, int Exp, int AddExp, int UseItemCount, bool MaxLevel);

    public static bool CheckTalentItem(uint index) =>
        CGameTable.ItemData.GetValueConsumptionSpecial(index)?.ItemSubType == EItemSubType.ICT_Talent;

    /// <summary>What using up to <paramref name="count"/> items would do, on top of other experience. Items that would exceed the highest level aren't used.</summary>
    public static LevelUpData CheckUseTalentItemCount(uint item, int count, int extra, int level, int exp, int maxLevel)
    {
        int worth = CGameTable.ItemData.GetValueConsumptionSpecial(item)?.Add_Soul ?? 0;
        int used = 0;
        int gained = 0;
        int left = exp + extra;
        while (level + gained < maxLevel && CGameTable.TalentLevel.IsKey(level + gained + 1))
        {
            int need = CGameTable.TalentLevel.GetValue(level + gained + 1).Exp;
            while (left < need && used < count && worth > 0)
            {
                left += worth;
                used++;
            }
            if (left < need)
            {
                break;
            }
            gained++;
            left = level + gained == maxLevel ? need : left - need;
        }
        return new LevelUpData(gained, left, extra + used * worth, used, level + gained >= maxLevel);
    }

    /// <summary>The same, with the player's present level and experience.</summary>
    public static LevelUpData CheckUseTalentItemCount(uint item, int count, int extra) =>
        CheckUseTalentItemCount(item, count, extra, CNetData.s_Instance.TalentData.nLevel,
            CNetData.s_Instance.TalentData.nExp, CNetData.CTalentData.GetTalentMaxLevel());
}
