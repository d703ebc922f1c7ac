namespace Tiv;

/// <summary>A filter by effects, saved for each character as a set of bits. The first bit means all effects, and is cleared when the player chooses one.</summary>
internal sealed class CollectFilter(string key, CGameTable.CEffectFilterData rows)
{
    private string Key => $"{key}{CNetData.s_Instance.m_MyPlayer.m_nPlayerUID}";

    public int Count => rows.Count;

    public static BigInteger Toggle(BigInteger chosen, int filter)
    {
        chosen ^= BigInteger.One << filter;
        return filter != 0 ? chosen & ~BigInteger.One : chosen.IsEven ? chosen : BigInteger.One;
    }

    public bool IsChosen(int filter) => (Chosen() >> filter & 1) == 1;
    public void Toggle(int filter) => CGameUtility.SetBigInteger(Key, Toggle(Chosen(), filter));

    public string Name(int filter) => CLocalization.GetValue(((EEffectOptionType)rows.GetValue(filter).OptionID).ToString());

    public bool Passes(IEnumerable<uint> options) =>
        IsChosen(0)
        || Enumerable.Range(1, Math.Max(0, Count - 1))
            .Any(filter => IsChosen(filter) && options.Contains((uint)rows.GetValue(filter).OptionID));

    /// <summary>If nothing was saved, all effects are shown.</summary>
    private BigInteger Chosen() => CGameUtility.GetBigInteger(Key) is { Sign: > 0 } chosen ? chosen : BigInteger.One;
}
