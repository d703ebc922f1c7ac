namespace Tiv.LocalWorld.Game;

/// <summary>Moving to another world. The conditions are checked, but the move itself isn't possible, because there are no other worlds.</summary>
internal sealed partial class WorldMoveRequests(World world) : Requests(world)
{
    private const int Places = 10;

    public static CNetData.CWorldMoveCountInfo OnSale { get; } = new() { nWorldMoveLimitCnt = Places, nWorldMoveCnt = 3 };

    private static readonly CNetData.StWorldMoveState[] s_worlds =
    [
        new() { m_nID = 2, m_strWorldName = "Upriver", m_nLimitCnt = Places, m_nMovedCnt = OnSale.nWorldMoveCnt },
        new() { m_nID = 3, m_strWorldName = "Midriver", m_nLimitCnt = Places, m_nMovedCnt = Places },
    ];

    [Request(Protocol.CS_STORE_WORLD_MOVE_SALE_COUNT_CHECK_REQ)]
    private void MayBuy(Hero hero) => hero.Send(Answers.SC_STORE_WORLD_MOVE_SALE_COUNT_CHECK_ACK(Protocol.ErrorCode.ERR_SUCCESS));

    [Request(Protocol.CS_WORLD_MOVE_STATE_LIST_REQ)]
    private void List(Hero hero)
    {
        hero.Send(Answers.SC_WORLD_MOVE_STATE_LIST_ACK([.. s_worlds]));
    }

    [Request(Protocol.CS_WORLD_MOVE_CONDITION_CHECK_REQ)]
    private void Check(Hero hero, int id)
    {
        bool open = Array.Exists(s_worlds, world => world.m_nID == id && world.IsTransferable());
        hero.Send(open
            ? Answers.SC_WORLD_MOVE_CONDITION_CHECK_ACK(0, Conditions(hero))
            : Answers.SC_WORLD_MOVE_CONDITION_CHECK_ACK(Protocol.ErrorCode.ERR_MAX_WORLD_MOVE_SALE_COUNT));
    }

    [Request(Protocol.CS_STORE_WORLD_MOVE_BUY_REQ)]
    private void Buy(Hero hero)
    {
        hero.Send(Answers.SC_STORE_WORLD_MOVE_BUY_ACK(Protocol.ErrorCode.ERR_WORLD_MOVE_OFF, 0));
    }

    /// <summary>
    /// The conditions that the client shows. Open business prevents the move: things in the storage, at the markets and in the
    /// mail. The other conditions are always fulfilled, so that nobody leaves a guild or pays for a move that isn't possible.
    /// </summary>
    private CNetData.StWorldMoveCheckData Conditions(Hero hero)
    {
        var conditions = new CNetData.StWorldMoveCheckData
        {
            m_byMoveRet = [.. Enum.GetValues<EWorldMoveItemCheckType>().Select(static type => type != 0)],
            m_byMoveRetEx = [.. Enum.GetValues<EWorldMoveContentCheckType>().Select(static type => type != 0)],
        };
        conditions.m_byMoveRetEx[(int)EWorldMoveContentCheckType.WORLD_MOVE_CHECK_AUCTION] = !World.Get<AuctionRequests>().HasOpen(hero.Id);
        conditions.m_byMoveRetEx[(int)EWorldMoveContentCheckType.WORLD_MOVE_CHECK_POST] = hero.Character.Letters is not { Count: > 0 };
        conditions.m_byMoveRetEx[(int)EWorldMoveContentCheckType.WORLD_MOVE_CHECK_SAFE_BOX] = hero.Character.Kept.Count == 0;
        conditions.m_byMoveRetEx[(int)EWorldMoveContentCheckType.WORLD_MOVE_CHECK_BANK] = hero.Account.Deposit == 0;
        conditions.m_byMoveRetEx[(int)EWorldMoveContentCheckType.WORLD_MOVE_CHECK_PARCEL] = !World.Get<ParcelRequests>().HasOpen(hero.Id);
        conditions.m_byMoveRetEx[(int)EWorldMoveContentCheckType.WORLD_MOVE_CHECK_PETADVENTURE] = hero.Character.Journeys.Count == 0;
        return conditions;
    }
}
