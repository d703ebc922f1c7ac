namespace Tiv;

/// <summary>A move to another world, from the first look at the ticket to its purchase.</summary>
internal sealed class WorldMoveManager : Singleton<WorldMoveManager>
{
    /// <summary>Once this share of the places is sold, the store says that they are running out.</summary>
    public const float DEADLINE_PERCENT = 0.8f;

    public CGameTable.SStoreBase? CurrentSlotData { get; private set; }

    /// <summary>The selected world; 0 if there is none.</summary>
    public int m_nCurTargetWorldID { get; set; }

    private static CNetData Data => CNetData.s_Instance;

    public static bool HasPlaces => Data.m_cWorldMoveInfo is var info && info.nWorldMoveCnt < info.nWorldMoveLimitCnt;
    public static bool IsRunningOut =>
        HasPlaces && Data.m_cWorldMoveInfo is var info && (float)info.nWorldMoveCnt / info.nWorldMoveLimitCnt >= DEADLINE_PERCENT;

    /// <summary>Key of the text that says why nobody can move now; empty if places are on sale.</summary>
    public static string WhyClosed => Data.m_cWorldMoveInfo switch
    {
        { nWorldMoveLimitCnt: < 1 } => "Text_Store_WorldMove_Select_Result_Impossible",
        { nMoveRet: not 0 } => "Text_Store_WorldMove_Slot_Off",
        _ => HasPlaces ? "" : "Text_Store_WorldMove_Soldout",
    };

    /// <summary>The number of conditions: one for each item type in the table, and one for each feature.</summary>
    public static int GetTotalConditionCount() =>
        CGameTable.ServerTransCheckItem.GetKeyList().Count + Enum.GetValues<EWorldMoveContentCheckType>().Length - 1;

    /// <summary>True if the player can pay, is in a town and has no bad reputation. Otherwise a message says what is missing.</summary>
    public bool CanMoveWorldFirstCheck(CGameTable.SStoreBase goods) => Check(goods, standing: true);

    /// <summary>The same check, but without the reputation.</summary>
    public bool CanClassChangeCheck(CGameTable.SStoreBase goods) => Check(goods, standing: false);

    /// <summary>Opens the last window before the purchase. Returns null if no ticket is selected.</summary>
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
        long money = goods.Use_Money_Type switch
        {
            EPropertType.GOLD => Data.m_PropertyData.Gold,
            EPropertType.DIA => Data.m_PropertyData.Dia,
            _ => 0,
        };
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
