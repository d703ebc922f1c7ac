using static Tiv.CHudUnitManager.EHUD_TYPE;
using static Tiv.EItemType;

namespace Tiv;

/// <summary>An item on the ground. It goes by itself after a while.</summary>
internal sealed class CDropitemBase : CObjectBase
{
    private const float c_fPickupTime = 180;
    private const float LabelHeight = 1.1f;

    /// <summary>Seconds until it lies on the ground.</summary>
    private const float FallTime = 0.35f;

    /// <summary>A finger finds it, however small it is.</summary>
    private const float TouchSize = 0.9f;
    private const int Defenders = 1;

    /// <summary>Within that distance of the player.</summary>
    public const float Beside = 5;

    /// <summary>Things of one kind that lie so near to each other share a name, and are picked up together.</summary>
    public const float OneHeap = 3;

    private byte m_byRootType;
    private float m_fDropTime = c_fPickupTime;
    private CGameTable.SItemData? m_ItemData;
    private BoxCollider? _body;

    public CEnterDropitem? EnterDropitem { get; set; }

    /// <summary>A player, a party, or 0 for everybody.</summary>
    public uint OwnerOID { get; private set; }

    /// <summary>The server has been asked for it.</summary>
    public bool IsPicking { get; set; }

    /// <summary>The player has travelled away from it: automatic play doesn't go back for it, but takes it when it comes by again.</summary>
    public bool IsLeft { get; set; }

    /// <summary>No way led to it: automatic play leaves it alone.</summary>
    public bool IsOutOfReach { get; set; }
    public EItemType m_EItemType => m_ItemData?.m_Item_Type ?? IT_NONE;
    public EItemGrade Grade => m_ItemData?.m_Grade ?? EItemGrade.IG_NARMAL;

    /// <summary>What may not be taken is no target.</summary>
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
            CallAfter(FallTime, () => CResManager.s_Instance.AddSoundFX(itemData.m_Drop_Sound_Patch, 1, Node, isAdjustVolumeFromMyPlayer: false));
        }
        IsPicking = false;
    }

    /// <param name="byRootType">0 for a player's own, 1 for a party's.</param>
    /// <param name="ownerOID">Whose it is.</param>
    /// <param name="dropTime">When it fell, in the server's seconds.</param>
    public void SetOwnerOID(byte byRootType, uint ownerOID, long dropTime)
    {
        (m_byRootType, OwnerOID) = (byRootType, ownerOID);
        m_fDropTime = GameTimer.GetServerRemainTime(dropTime, c_fPickupTime);
        ShowButton();
    }

    public bool CanPicking() => RoyalSealRule() ?? (!IsPicking && IsForMe);

    /// <summary>Nobody else has won it.</summary>
    public bool IsForMe => OwnerOID == 0 || m_byRootType switch
    {
        0 => OwnerOID == CActorMyPlayer.MyUID,
        1 => CNetData.s_Instance.Party.IsParty && OwnerOID == CNetData.s_Instance.Party.m_nPartyUID,
        _ => false,
    };

    /// <summary>Players may leave alone what isn't their own.</summary>
    public bool CanOwnOIDPicking() => (CMapManager.IsSiegeWarMap ? RoyalSealRule() : null) ?? (!COption.AcquisitionAutoOwnPick || OwnerOID == CActorMyPlayer.MyUID);

    public bool CanAutoPicking()
    {
        if (!COption.AcquisitionAutoPick || IsOutOfReach || IsFarBehind || m_ItemData is not { m_Index: not 0 } row || !CanPicking() || !CanOwnOIDPicking() || !HasSpace)
        {
            return false;
        }
        return row.m_Item_Type switch
        {
            IT_WEAPON or IT_ARMOR or IT_ACCESSORY or IT_SOUL_STONE or IT_PETORB or IT_RELIC or IT_JEWEL => RatingCheck(COption.RatingPickEquip, row.m_Grade),
            IT_CONSUMPTION_BUFF or IT_CONSUMPTION_SPECIAL or IT_CONSUMPTION_UICALL => CanCarry && RatingCheck(COption.RatingPickConsumption, row.m_Grade),
            IT_MATERIAL => RatingCheck(COption.RatingPickMaterial, row.m_Grade),
            _ => COption.AcquisitionAutoEtcItem,
        };
    }

    public static bool RatingCheck(COption.ERatingPick least, EItemGrade grade) => least < COption.ERatingPick.OFF && (int)grade >= (int)least;

    /// <summary>One touch is enough for a heap.</summary>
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

    public bool IsInHeapOf(CDropitemBase other) => other.m_nTableIndex == m_nTableIndex && other.IsForMe == IsForMe && Vector3.Distance(other.Node.Position, Node.Position) < OneHeap;

    /// <summary>Only this one. False when it has to lie there.</summary>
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

    /// <summary>The player has bent down for it.</summary>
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
        (EnterDropitem, OwnerOID, m_ItemData, m_fDropTime, IsPicking, IsLeft, IsOutOfReach) = (null, 0, null, c_fPickupTime, false, false, false);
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

    /// <summary>Runes have a place of their own.</summary>
    private bool HasSpace => m_ItemData != null && (m_EItemType == IT_RUNE || CGameUtility.InvenCheckSpace(m_ItemData.m_Index, Count));

    private bool CanCarry => m_ItemData != null && CGameUtility.GetLeftCountLimitType(m_ItemData.m_Index) is var left && (left == -1 || left >= Count);

    /// <summary>In a castle war the seal decides who wins: only the masters of attacking guilds take it. Null for everything else.</summary>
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
