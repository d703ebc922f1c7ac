using static Tiv.CHudUnitManager.EHUD_TYPE;
using static Tiv.EItemType;

namespace Tiv;

/// <summary>An item on the ground. It disappears after a while.</summary>
internal sealed class CDropitemBase : CObjectBase
{
    private const float c_fPickupTime = 180;
    private const float LabelHeight = 1.1f;

    /// <summary>In seconds. How long the item falls before it lies on the ground.</summary>
    private const float FallTime = 0.35f;

    /// <summary>In metres. Small items can be clicked within this size.</summary>
    private const float TouchSize = 0.9f;
    private const int Defenders = 1;

    /// <summary>Items closer to the player than this are picked up even during a fight.</summary>
    public const float Beside = 5;

    /// <summary>In metres. Items of the same kind within this distance share one name and are picked up together.</summary>
    public const float OneHeap = 3;

    private byte m_byRootType;
    private float m_fDropTime = c_fPickupTime;
    private CGameTable.SItemData? m_ItemData;
    private BoxCollider? _body;

    public CEnterDropitem? EnterDropitem { get; set; }

    /// <summary>The player or party that the item belongs to; 0 means everybody.</summary>
    public uint OwnerOID { get; private set; }

    /// <summary>True while the server has been asked for the item.</summary>
    public bool IsPicking { get; set; }

    /// <summary>True if the player has travelled away from the item. Automatic play doesn't return for it, but picks it up when passing by.</summary>
    public bool IsLeft { get; set; }

    /// <summary>True if there was no way to the item; automatic play then ignores it.</summary>
    public bool IsOutOfReach { get; set; }
    public EItemType m_EItemType => m_ItemData?.m_Item_Type ?? IT_NONE;
    public EItemGrade Grade => m_ItemData?.m_Grade ?? EItemGrade.IG_NARMAL;

    /// <summary>Items that the player may not take can't be selected.</summary>
    public override bool IsAlive => CanPicking();

    public override bool InViewport
    {
        get => base.InViewport;
        set
        {
            if (value && m_Resource == null && !m_blInLoading && EnterDropitem != null)
            {
                CResManager.s_Instance.AddObjectLoading(this, EnterDropitem.ResPath, isBatchRes: false);
            }
            else if (!value && m_Resource != null)
            {
                RestoreResource();
            }
            base.InViewport = value;
        }
    }

    public int Count => Math.Max(1, EnterDropitem?.DropItemData?.m_nItemCount ?? 1);

    public void InitDropitem(string id, string name, string resPath, CGameTable.SItemData itemData)
    {
        m_ItemData = itemData;
        SetTableIndex(itemData.m_Index);
        m_strBaseResPath = resPath;
        InitBase(id, name, EObjectKind.OK_INTERACTION, EObjectBaseType.OT_DROP_ITEM, isLocal: false);
        _body ??= Node.Add<BoxCollider>();
        (_body.Size, _body.Center) = (new Vector3(TouchSize), new Vector3(0, TouchSize / 2, 0));
        CreateHud();
        if (EnterDropitem?.DropItemData is { m_bAppearType: not 0 })
        {
            CallAfter(FallTime,
                () => CResManager.s_Instance.AddSoundFX(itemData.m_Drop_Sound_Patch, 1, Node, isAdjustVolumeFromMyPlayer: false));
        }
        IsPicking = false;
    }

    /// <param name="byRootType">0 if <paramref name="ownerOID"/> is a player, 1 if it is a party.</param>
    /// <param name="ownerOID">The owner.</param>
    /// <param name="dropTime">When the item was dropped, in server time.</param>
    public void SetOwnerOID(byte byRootType, uint ownerOID, long dropTime)
    {
        (m_byRootType, OwnerOID) = (byRootType, ownerOID);
        m_fDropTime = GameTimer.GetServerRemainTime(dropTime, c_fPickupTime);
        ShowButton();
    }

    public bool CanPicking() => RoyalSealRule() ?? (!IsPicking && IsForMe);

    /// <summary>True if the item belongs to the player, to their party, or to everybody.</summary>
    public bool IsForMe => OwnerOID == 0 || m_byRootType switch
    {
        0 => OwnerOID == CActorMyPlayer.MyUID,
        1 => CNetData.s_Instance.Party.IsParty && OwnerOID == CNetData.s_Instance.Party.m_nPartyUID,
        _ => false,
    };

    /// <summary>Whether automatic play may take the item. The player can limit this to their own items.</summary>
    public bool CanOwnOIDPicking() =>
        (CMapManager.IsSiegeWarMap ? RoyalSealRule() : null) ?? (!COption.AcquisitionAutoOwnPick || OwnerOID == CActorMyPlayer.MyUID);

    public bool CanAutoPicking()
    {
        if (!COption.AcquisitionAutoPick || IsOutOfReach || IsFarBehind
            || m_ItemData is not { m_Index: not 0 } row || !CanPicking() || !CanOwnOIDPicking() || !HasSpace)
        {
            return false;
        }
        return row.m_Item_Type switch
        {
            IT_WEAPON or IT_ARMOR or IT_ACCESSORY or IT_SOUL_STONE or IT_PETORB or IT_RELIC or IT_JEWEL =>
                RatingCheck(COption.RatingPickEquip, row.m_Grade),
            IT_CONSUMPTION_BUFF or IT_CONSUMPTION_SPECIAL or IT_CONSUMPTION_UICALL =>
                CanCarry && RatingCheck(COption.RatingPickConsumption, row.m_Grade),
            IT_MATERIAL => RatingCheck(COption.RatingPickMaterial, row.m_Grade),
            _ => COption.AcquisitionAutoEtcItem,
        };
    }

    public static bool RatingCheck(COption.ERatingPick least, EItemGrade grade) =>
        least < COption.ERatingPick.OFF && (int)grade >= (int)least;

    /// <summary>Picks up the whole heap with one click.</summary>
    public override void OnPicking()
    {
        if (PickUp())
        {
            CActorMyPlayer.s_Instance.PickUpHeap(this);
        }
        else if (!IsForMe && RoyalSealRule() == null)
        {
            CNotice.Refuse(CLocalization.GetValue(nameof(Protocol.ErrorCode.ERR_NOT_OWNER)));
        }
    }

    public bool IsInHeapOf(CDropitemBase other) =>
        other.m_nTableIndex == m_nTableIndex && other.IsForMe == IsForMe && Vector3.Distance(other.Node.Position, Node.Position) < OneHeap;

    /// <summary>Picks up only this item. False if that isn't possible.</summary>
    public bool PickUp()
    {
        if (!CanPicking() || !CActorMyPlayer.HasInstance)
        {
            return false;
        }
        if (!HasSpace)
        {
            CNotice.Refuse(CLocalization.GetValue("msg_inven_max"));
        }
        else if (!CanCarry)
        {
            CNotice.Refuse(CGameUtility.TooManyPotions("msg_err_limitcount_over_dropitem_pick"));
        }
        else
        {
            CActorMyPlayer.s_Instance.OnPickUpBegin(this);
            return true;
        }
        return false;
    }

    /// <summary>Called when the character has bent down: asks the server for the item.</summary>
    public void OnInteraction()
    {
        if (CanPicking() && HasSpace && CanCarry)
        {
            IsPicking = true;
            Broker.Publish(new WorldMessages.PickUp(this));
        }
    }

    public override void CreateHud()
    {
        base.CreateHud();
        m_UILabelTop?.Init(this, LabelHeight, GetName(), "", checkViewport: true, EObjectBaseType.OT_DROP_ITEM);
        SetLabelColor();
        ShowButton();
    }

    public override void RestoreResource()
    {
        if (m_Resource != null)
        {
            base.RestoreResource();
            if (CActorMyPlayer.HasInstance)
            {
                CActorMyPlayer.s_Instance.OnPickUpEnd(this);
            }
        }
    }

    public override void ClearObject()
    {
        base.ClearObject();
        EnterDropitem = null;
        OwnerOID = 0;
        m_ItemData = null;
        m_fDropTime = c_fPickupTime;
        IsPicking = false;
        IsLeft = false;
        IsOutOfReach = false;
    }

    protected override void OnFrame()
    {
        if (Inited && m_fDropTime > 0 && m_ItemData is { m_Item_Type: not IT_ROYAL_SEAL } && (m_fDropTime -= Clock.Delta) <= 0)
        {
            CResManager.s_Instance.DeleteDropitem(m_nID);
            return;
        }
        base.OnFrame();
    }

    private bool IsFarBehind => IsLeft && CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.CalcTargetDist(this) > Beside;

    /// <summary>Whether the bag has room. Runes are kept elsewhere and always fit.</summary>
    private bool HasSpace => m_ItemData != null && (m_EItemType == IT_RUNE || CGameUtility.InvenCheckSpace(m_ItemData.m_Index, Count));

    private bool CanCarry =>
        m_ItemData != null && CGameUtility.GetLeftCountLimitType(m_ItemData.m_Index) is var left && (left == -1 || left >= Count);

    /// <summary>The rule for the royal seal, which decides a castle war: only masters of the attacking guilds may take it. Null for all other items.</summary>
    private bool? RoyalSealRule()
    {
        if (m_EItemType != IT_ROYAL_SEAL)
        {
            return null;
        }
        if (CMapManager.IsSiegeWarMap)
        {
            return !IsPicking && CNetData.s_Instance.IsGuildMaster() && CActorMyPlayer.HasInstance
                && CActorMyPlayer.s_Instance is { m_nTeam: not Defenders, EnterPlayer.PlayerData: not { m_blMercenary: true } };
        }
        return CMapManager.IsWorldSiegeWarMap ? !IsPicking : null;
    }

    private void ShowButton()
    {
        bool mine = CanPicking();
        _body?.Enabled = mine;
        if (mine)
        {
            m_UILabelTop?.AddButton(HT_PICKUP_BUTTON, "UI_Main_Icon_Pickup", OnPicking);
        }
        else
        {
            m_UILabelTop?.RemoveButton(HT_PICKUP_BUTTON);
        }
    }
}
