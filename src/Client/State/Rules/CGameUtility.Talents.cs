namespace Tiv;

/// <summary>What books of talent are worth.</summary>
internal static partial class CGameUtility
{
    /// <summary>Levels gained, experience within the last one, all that was added, and how many items it took.</summary>
    public readonly record struct LevelUpData(int Level, int Exp, int AddExp, int UseItemCount, bool MaxLevel);

    public static bool CheckTalentItem(uint index) => CGameTable.ItemData.GetValueConsumptionSpecial(index)?.ItemSubType == EItemSubType.ICT_Talent;

    /// <summary>What up to so many items would do, on top of other experience. None is used beyond the highest level.</summary>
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

    /// <summary>The same for the player as they are.</summary>
    public static LevelUpData CheckUseTalentItemCount(uint item, int count, int extra) =>
        CheckUseTalentItemCount(item, count, extra, CNetData.s_Instance.TalentData.nLevel, CNetData.s_Instance.TalentData.nExp, CNetData.CTalentData.GetTalentMaxLevel());
}
