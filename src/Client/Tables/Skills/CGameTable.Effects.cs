/*
 * Stores the effects by id and answers whether a list of ids contains an option type, which buffs
 * and skills both rely on.
 */
namespace Tiv;

internal static partial class CGameTable
{
    public static CEffectData EffectData { get; } = new();

    internal sealed class CEffectData : TableNodeDictionary<uint, SEffectData>
    {
        /// <summary>Whether one of the effects is of the option type.</summary>
        public bool HasOption(uint[]? effects, EEffectOptionType type)
        {
            foreach (uint effect in effects ?? [])
            {
                // Zero marks an empty slot. IsKey comes before GetValue so that an id without a
                // row counts as no match and is never looked up.
                if (effect != 0 && IsKey(effect) && GetValue(effect).Option_Type == type) { return true; }
            }
            return false;
        }
    }
}
