/*
 * Keeps three separate filter tables of one type, for runes, monsters and items, whose rows pair
 * an index with an option id. Each property returns the same instance as its field, so both show
 * the same rows.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static readonly CEffectFilterData _runeEffectFilterData = new();
    public static readonly CEffectFilterData _monsterEffectFilterData = new();
    public static readonly CEffectFilterData _itemEffectFilterData = new();

    public static CEffectFilterData RuneEffectFilterData => _runeEffectFilterData;
    public static CEffectFilterData MonsterEffectFilterData => _monsterEffectFilterData;
    public static CEffectFilterData ItemEffectFilterData => _itemEffectFilterData;

    internal sealed class CEffectFilterData : TableNodeList<SEffectFilter>;

    internal struct SEffectFilter
    {
        [Cell] public int Index;
        [Cell] public int OptionID;
    }
}
