namespace Tiv;

/// <summary>Everything that begins anew each day: attendance, and goods with a daily limit.</summary>
internal sealed partial class CNetData
{
    public CAttendanceData AttendanceData { get; } = new();
    public CShopBuyLog m_cShopBuyLog { get; } = new();
    public CSeasonPassData SeasonPass { get; set; } = new();

    public sealed class CAttendanceData
    {
        /// <summary>By kind: 1 is daily, 5 premium, the others belong to events.</summary>
        public ObservableMap<int, StAttendanceInfo> dicAtt { get; } = new();
    }

    public sealed class CShopBuyLog
    {
        private readonly Dictionary<int, SShopBuylog> m_dicShopBuyLog = [];

        public IReadOnlyDictionary<int, SShopBuylog> DicShopBuyLog => m_dicShopBuyLog;

        public void Clear() => m_dicShopBuyLog.Clear();

        /// <summary>Notes how often limited goods were bought. Purchases before the last reset don't count.</summary>
        public void AddShoplogBuyDay(int _nNpcStoreItemId, int _nNowDay, int _nNextResetDay, int _nBuyCnt, ENpcShopResetType _eResetType)
        {
            bool counts = _eResetType is ENpcShopResetType.NSRT_UNLIMIT or ENpcShopResetType.NSRT_LIMIT || _nNowDay < _nNextResetDay;
            m_dicShopBuyLog[_nNpcStoreItemId] = new SShopBuylog(_nNowDay, _nNpcStoreItemId, _nNextResetDay, counts ? _nBuyCnt : 0);
        }

        /// <summary>Counts a purchase, if the goods are limited.</summary>
        public void UpdateCount(uint _npcStoreId, int _nNpcStoreItemId, int _nBuyCnt)
        {
            if ((CGameTable.NpcStoreItem.GetValue(_npcStoreId) ?? [])
                .Exists(row => row.Store_Item_ID == _nNpcStoreItemId && row.Goods_LimitCount > 0))
            {
                SShopBuylog known = m_dicShopBuyLog.GetValueOrDefault(_nNpcStoreItemId, new SShopBuylog(0, _nNpcStoreItemId, 0, 0));
                m_dicShopBuyLog[_nNpcStoreItemId] = known with { m_nBuyCnt = known.m_nBuyCnt + _nBuyCnt };
            }
        }

        public record struct SShopBuylog(int m_nNowDay, int m_nNpcStoreItemId, int m_nNextResetDay, int m_nBuyCnt);
    }
}
