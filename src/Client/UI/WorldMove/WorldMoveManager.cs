namespace Tiv;

/// <summary>A move to another world, from the first look at the ticket to its purchase.</summary>
internal sealed class WorldMoveManager : Singleton<WorldMoveManager>
{
    /// <summary>From that share of the places on, they are said to be running out.</summary>
    public const float DEADLINE_PERCENT = 0.8f;

    public CGameTable.SStoreBase? CurrentSlotData { get; private set; }

    /// <summary>0 while none is chosen.</summary>
    public int m_nCurTargetWorldID { get; set; }

    private static CNetData Data => CNetData.s_Instance;

    public static bool HasPlaces => Data.m_cWorldMoveInfo is var info && info.nWorldMoveCnt < info.nWorldMoveLimitCnt;
    public static bool IsRunningOut => HasPlaces && Data.m_cWorldMoveInfo is var info && (float)info.nWorldMoveCnt / info.nWorldMoveLimitCnt >= DEADLINE_PERCENT;

    /// <summary>Key of the text that says why nobody can leave now; empty while places are sold.</summary>
    public static string WhyClosed => Data.m_cWorldMoveInfo switch
    {
        { nWorldMoveLimitCnt: < 1 } => "Text_Store_WorldMove_Select_Result_Impossible",
        { nMoveRet: not 0 } => "Text_Store_WorldMove_Slot_Off",
        _ => HasPlaces ? "" : "Text_Store_WorldMove_Soldout",
    };

    /// <summary>Item kinds that the table names, and all features.</summary>
    public static int GetTotalConditionCount() => CGameTable.ServerTransCheckItem.GetKeyList().Count + Enum.GetValues<EWorldMoveContentCheckType>().Length - 1;

    /// <summary>Paid for, in a safe place, and with a good name; else the player learns what is missing.</summary>
    public bool CanMoveWorldFirstCheck(CGameTable.SStoreBase goods) => Check(goods, standing: true);

    /// <summary>The same, whatever people think of the character.</summary>
    public bool CanClassChangeCheck(CGameTable.SStoreBase goods) => Check(goods, standing: false);

    /// <summary>Null when there is nothing to buy.</summary>
    public CUIStorePopupBuyInfo? OpenPopupBuyInfo()
    {
        if (CurrentSlotData == null || CUIManager.s_Instance.GetCreateWindow<CUIStorePopupBuyInfo>() is not { } popup)
        {
            return null;
        }
        popup.OpenPopup(CurrentSlotData);
        return popup;
    }

    public void Clear() => (CurrentSlotData, m_nCurTargetWorldID) = (null, 0);

    private bool Check(CGameTable.SStoreBase goods, bool standing)
    {
        CurrentSlotData = goods;
        long money = goods.Use_Money_Type switch { EPropertType.GOLD => Data.m_PropertyData.Gold, EPropertType.DIA => Data.m_PropertyData.Dia, _ => 0 };
        string? refusal = money < goods.Use_Money_Amount ? "Text_Buy_NotEnoughMaterial"
            : !CActorMyPlayer.IsInTown ? "ERR_WORLD_MOVE_MAP_TYPE"
            : standing && Data.m_MyPlayer.m_byAlignment > (byte)EPlayerAlignment.PA_NORMAL ? "ERR_WORLD_MOVE_ALIGNMENT_TYPE" : null;
        if (refusal != null)
        {
            CMessageBox.Show(CLocalization.GetValue(refusal));
        }
        return refusal == null;
    }
}
