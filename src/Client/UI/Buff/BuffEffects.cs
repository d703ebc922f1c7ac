/*
 * Turns a buff id into lines of text. The ids named in the switch draw on what the player has
 * collected or equipped, while all others are read from the buff table with the player's change
 * value applied. Some results are lazy and read the data only when enumerated.
 */
namespace Tiv;

/// <summary>Describes a buff, one line for each effect. Some buffs sum up all that the player has collected of a kind, such as pets.</summary>
internal static class BuffEffects
{
    /// <summary>
    /// Buff 310001 adds up these grades alone; another grade counts only once it is listed here.
    /// </summary>
    private static readonly EPatGrade[] s_transcending = [EPatGrade.EP_MYTH, EPatGrade.EP_ANCIENT, EPatGrade.EP_PRIMORDIAL];

    public static IEnumerable<string> Lines(uint buff)
    {
        CNetData data = CNetData.s_Instance;
        // For 80000, GivesItsOwn has to filter first, because it checks that the buff exists
        // before its row is read. In the default case, effects missing from EffectData are left
        // out.
        return buff switch
        {
            10101 => Sum(data.PetCollectBuff() ? data.GetPetCollect_EffectList() : []),
            10102 => Sum(data.GetItemCollectEffectList()),
            10136 => Sum(data.GetMonsterCollect_EffectList()),
            10162 => CGameUtility.AddMonBuffEffectOptionListtoString([.. data.MonsterBuff.m_listMonsterBuffId], "\n").Split('\n'),
            10200 => data.TitleData.m_dicTitle.Keys.Select(TitleHelper.GetTitleNameWithColor).Concat(Sum(data.GetTitleBuffList())),
            60001 => Sum(data.GetPetItemBuffList(data.MyPetIndex)),
            70000 => Sum(data.GetEmblemEquipBuff()),
            75000 => Sum(data.GetEmblemCollectionBuff()),
            80000 => Sum([.. data.m_listMyPetInfo.Where(GivesItsOwn)
                .SelectMany(static pet => CGameTable.BuffData.GetValue((uint)pet.m_nUniqueAbilityBuff).Effect_Id)]),
            310001 => Sum([.. s_transcending.SelectMany(data.GetPetTranscendBuffList)]),
            _ => CGameTable.BuffData.GetValue(buff).Effect_Id.Where(CGameTable.EffectData.IsKey)
                .Select(effect => CGameTable.EffectData.GetValue(effect)
                    .GetEffectDisc(data.BuffEffectChange.GetBuffEffectChangeValue(buff))),
        };
    }

    private static IEnumerable<string> Sum(List<uint> effects) =>
        CGameUtility.GetEffectDescriptionsFromEffectIds(effects, floatConvert: false);

    /// <summary>True if the pet's own ability strengthens its owner, not the pet.</summary>
    private static bool GivesItsOwn(CNetData.CPetDataNet pet) =>
        pet.m_nUniqueAbilityBuff > 0
        && CGameTable.BuffData.IsKey((uint)pet.m_nUniqueAbilityBuff)
        && CGameTable.PetUniqueAbility.TryGet(pet.m_nPetIdx, out var row)
        && row.BuffType == 2;
}
