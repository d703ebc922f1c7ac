namespace Tiv;

/// <summary>Premium buffs: strong buffs that the player draws in sets, to choose one set.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>Drawn sets to choose from, the best first.</summary>
    public List<CNetData.PremiumBuffStorage> PremiumBuffList { get; } = [];
    public PremiumBuffProp PremiumBuffProp { get; } = new();

    /// <summary>Raised with true after a draw, with false when earlier sets are listed.</summary>
    public Signal<bool> PremiumBuffsDrawn { get; } = new();
    public Signal<CNetData.PremiumBuffStorage> PremiumBuffChosen { get; } = new();

    public void cs_premiumbuff_storage_req(bool isBuyState)
    {
        Ask(CS_PREMIUMBUFF_STORAGE_REQ());
        PremiumBuffList.Clear();
        PremiumBuffProp.BuyState = isBuyState;
    }

    public void cs_premiumbuff_gacha_req(int nPremiumBuffIndex, int nCnt)
    {
        Send(CS_PREMIUMBUFF_GACHA_REQ(nPremiumBuffIndex, nCnt));
        PremiumBuffList.Clear();
    }

    public void cs_select_premiumbuff_req(int nSlot, bool isNoSelect) => Send(CS_SELECT_PREMIUMBUFF_REQ(nSlot, isNoSelect));

    [Answer(Protocol.SC_PREMIUMBUFF_STORAGE_ACK)]
    private void sc_premiumbuff_storage_ack(List<CNetData.PremiumBuffStorage> storages)
    {
        ReadPremiumBuffs(storages);
        PremiumBuffsDrawn.Raise(false);
        PremiumBuffProp.BuyState = false;
    }

    [Answer(Protocol.SC_PREMIUMBUFF_GACHA_ACK)]
    private void sc_premiumbuff_gacha_ack(Protocol.ErrorCode result, List<CNetData.PremiumBuffStorage> storages)
    {
        if (!TellFailure(result))
        {
            ReadPremiumBuffs(storages);
            PremiumBuffsDrawn.Raise(true);
        }
    }

    [Answer(Protocol.SC_SELECT_PREMIUMBUFF_ACK)]
    private void sc_select_premiumbuff_ack(Protocol.ErrorCode result, CNetData.PremiumBuffStorage premiumBuffStorage)
    {
        if (!TellFailure(result))
        {
            PremiumBuffChosen.Raise(premiumBuffStorage);
        }
    }

    private void ReadPremiumBuffs(List<CNetData.PremiumBuffStorage> storages)
    {
        PremiumBuffList.Clear(); // two answers may arrive one after the other
        PremiumBuffList.AddRange(storages);
        PremiumBuffList.Sort(PremiumBuffCompare);
    }

    /// <summary>Sorts sets with more buffs first, then those with higher ones.</summary>
    private static int PremiumBuffCompare(CNetData.PremiumBuffStorage a, CNetData.PremiumBuffStorage b) =>
        a.Count != b.Count ? b.Count.CompareTo(a.Count) : b.m_nBuff.AsSpan().SequenceCompareTo(a.m_nBuff);
}
