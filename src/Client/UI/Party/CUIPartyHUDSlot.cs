using System.Globalization;

namespace Tiv;

/// <summary>A party member: their number or the leader's crown, class, health and effects.</summary>
internal sealed class CUIPartyHUDSlot : CUIBase
{
    private const float Faint = 0.5f;

    [Widget] private UIButton m_Button = null!;
    [Widget] private Node m_Select = null!;
    [Widget] private Node m_Dead = null!;
    [Widget] private Picture m_Outside = null!;

    /// <summary>The member's name and condition. It is faint while the member is far away.</summary>
    [Widget] private UIGroup m_Condition = null!;
    [Widget] private Node m_PartyMaster = null!;
    [Widget] private Label m_NumText = null!;
    [Widget] private Picture m_ClassImg = null!;
    [Widget] private UIBar m_HPBar = null!;
    [Widget] private UIBar m_MPBar = null!;
    [Widget] private Label m_NameText = null!;
    [Widget] private CUIDictionaryView m_trBuff = null!;
    [Widget] private CUIDictionaryView m_trDebuff = null!;
    private List<CNetData.CPartyBuff>? _told;
    private CNetData.CPartyMember m_cPartyMember = new();
    private Action<uint> _chosen = static _ => { };

    public bool IsMy => m_cPartyMember.m_nPlayerUID == CNetData.s_Instance.MyPlayerID;

    public bool Select
    {
        get => m_Select.ActiveSelf;
        set => m_Select.ActiveSelf = value;
    }

    public void SetPartyPlayer(CNetData.CPartyMember member, Action<uint> chosen)
    {
        (m_cPartyMember, _chosen) = (member, chosen);
        m_NumText.Text = member.m_SlotIndex.ToString(CultureInfo.CurrentCulture);
        m_ClassImg.Sprite = CGameUtility.GetClassSprite((EPlayerClass)member.m_JobClass);
        m_NameText.Text = member.m_PlayerName;
        Refresh();
    }

    /// <summary>Called when the data of the member have changed.</summary>
    public void Refresh()
    {
        m_PartyMaster.ActiveSelf = m_cPartyMember.m_nPlayerUID == CNetData.s_Instance.Party.m_nMasterUID;
        m_NumText.Node.ActiveSelf = !m_PartyMaster.ActiveSelf;
        m_HPBar.Init(m_cPartyMember.m_nMaxHP, m_cPartyMember.m_nCurHP);
        m_MPBar.Init(m_cPartyMember.m_nMaxMP, m_cPartyMember.m_nCurMP);
        m_Dead.ActiveSelf = m_cPartyMember.m_nCurHP < 1;
        OutsideCheck();
        ShowBuffs();
    }

    /// <summary>Shows whether the member is too far away to share experience and loot, or has lost the line.</summary>
    public void OutsideCheck()
    {
        bool isOffline = !m_cPartyMember.m_bOnline || m_cPartyMember.m_MapIndex == 0;
        m_Outside.Sprite = Sprites.Get(isOffline ? "glyph.away" : "glyph.map");
        m_Outside.Node.ActiveSelf = !IsMy && (m_cPartyMember.m_MapIndex != CNetHandler.s_Instance.MapID
            || m_cPartyMember.m_ZoneUID != CNetHandler.s_Instance.ZoneUID
            || !CMainCamera.HasInstance
            || CMainCamera.s_Instance.GetCameraTargetDist(GetPos(m_cPartyMember)) >= CGameTable.GameConfig.DistributeDistance);
        m_Condition.Alpha = m_Outside.Node.ActiveSelf ? Faint : 1;
    }

    /// <summary>Where the member is now or, if they are out of sight, where they were last.</summary>
    public static Vector3 GetPos(CNetData.CPartyMember member) =>
        CResManager.s_Instance.FindPlayer(member.m_nPlayerUID)?.Node.Position ?? member.m_Pos;

    protected override void OnCreate() => m_Button.Clicked.Add(() => _chosen(m_cPartyMember.m_nPlayerUID));

    /// <summary>Health changes all the time, but effects rarely: their icons are only replaced if the list of effects is new.</summary>
    private void ShowBuffs()
    {
        if (_told == m_cPartyMember.m_listBuff)
        {
            return;
        }
        _told = m_cPartyMember.m_listBuff;
        CNetData.CPartyBuff[] shown = [.. m_cPartyMember.m_listBuff.Where(static buff =>
            CGameTable.BuffData.TryGet(buff.m_nBuffIndex, out var known) && known is { Display_Icon: true, Display_Party_Icon: true })];
        m_trBuff.ReleaseAllObject();
        m_trDebuff.ReleaseAllObject();
        foreach (CNetData.CPartyBuff buff in shown)
        {
            CGameTable.SBuffData row = CGameTable.BuffData.GetValue(buff.m_nBuffIndex);
            (row.Buff_Type == EBuffType.BT_BUFF ? m_trBuff : m_trDebuff).AddObject(buff.m_nBuffIndex).Get<CUIBuffIcon>()!
                .SetBuffIcon(new CTimeContentManager.Content(CTimeContentManager.EAContentType.CT_BUFF,
                    buff.m_nBuffIndex, 0, buff.m_lBuffTime / 1000f, row.Buff_Time));
        }
    }
}
