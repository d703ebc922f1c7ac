using static Tiv.EEffectOptionType;

namespace Tiv;

/// <summary>
/// What the present buffs prevent (walking, skills, items) and the ailments they cause. Worked out from all buffs together, so that
/// the end of one doesn't lift the effect of another.
/// </summary>
internal sealed class AbnormalStates
{
    private readonly HashSet<EItemSubType> _blockedItems = [];
    private readonly HashSet<EBuffKind> _sufferings = [];

    public bool Walk { get; private set; }
    public bool Skills { get; private set; }
    public bool Magic { get; private set; }
    public bool Items { get; private set; }

    public bool On => Walk || Skills || Magic || Items || _blockedItems.Count + _sufferings.Count > 0;

    public bool Blocks(EItemSubType type) => Items || _blockedItems.Contains(type);

    /// <summary>True for an ailment that a present buff causes: poison, bleeding, burning, petrification, pollution or frostbite.</summary>
    public bool Suffers(EBuffKind kind) => _sufferings.Contains(kind);

    public void Take(IEnumerable<uint> buffs)
    {
        Walk = false;
        Skills = false;
        Magic = false;
        Items = false;
        _blockedItems.Clear();
        _sufferings.Clear();
        foreach (uint buff in buffs)
        {
            CGameTable.SBuffData row = CGameTable.BuffData.GetValue(buff);
            Walk |= row.IsInEffectType(EOT_Walk_Block);
            Skills |= row.IsInEffectType(EOT_ALL_Skill_Use_Block);
            Magic |= row.IsInEffectType(EOT_Skill_Use_Block);
            Items |= row.IsInEffectType(EOT_ALL_Item_Use_Block);
            foreach (uint effect in row.Effect_Id ?? [])
            {
                if (CGameTable.EffectData.TryGet(effect, out var block) && block is { Option_Type: EOT_Item_Use_Block })
                {
                    _blockedItems.Add((EItemSubType)block.Option_Param);
                }
            }
            if (row.Buff_Kind is EBuffKind.BK_POISON or EBuffKind.BK_BLEED or EBuffKind.BK_BURN
                or EBuffKind.BK_STONE or EBuffKind.BK_POLLUTION or EBuffKind.BK_FROSTBITE)
            {
                _sufferings.Add(row.Buff_Kind);
            }
        }
    }
}
