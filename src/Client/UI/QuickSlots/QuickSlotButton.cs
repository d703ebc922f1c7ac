using static Tiv.QuickSlotButton.ESlotType;

namespace Tiv;

/// <summary>One quick slot: shows its skill or item, and whether it can be used now.</summary>
internal sealed partial class QuickSlotButton : CUIBase
{
    [Widget] private Node m_Slot = null!;
    [Widget] private Picture m_Icon = null!;
    [Widget] private Label m_txtSlotNumber = null!;
    [Widget] private Label m_ItemTxtCount = null!;
    [Widget] private Picture m_ItemEquiped = null!;
    [Widget] private Node m_Disabled = null!;
    [Widget] private UICoolTime m_CoolTime = null!;
    [Widget] private Node m_AutoUseCan = null!;
    [Widget] private Node m_AutoUseFX = null!;
    [Widget] private Node m_TouchFX = null!;
    [Widget] private Node m_ConnectionSkillFx = null!;
    [Widget] private Picture m_ProgressBar = null!;
    [Widget] private Node m_NextSkill = null!;
    [Widget] private Node m_UseBlock = null!;
    private CUIQuickSlotManager m_QuickSlotManager = null!;
    private int m_nSlotIndex = -1;

    /// <summary>The skill is granted by a map or a pet. The server doesn't know this slot.</summary>
    private bool _granted;
    private SData m_sData;

    /// <summary>Seconds after a use in which a tap isn't refused.</summary>
    private const float JustUsed = 1;

    public enum ESlotType
    {
        ST_NONE,
        ST_SKILL,
        ST_ITEM,
    }

    /// <param name="m_eSlotType">Whether the slot holds a skill or an item.</param>
    /// <param name="m_nIndex">Number of the skill or item in the tables.</param>
    /// <param name="m_OID">Unique number of the item; for a skill its number in the tables, or 0 until it is learnt.</param>
    /// <param name="m_bAutoCan">Whether it can be used automatically.</param>
    /// <param name="m_bAuto">Whether it is used automatically.</param>
    public readonly record struct SData(ESlotType m_eSlotType, uint m_nIndex, ulong m_OID, bool m_bAutoCan, bool m_bAuto);

    public SData SlotData => m_sData;
    public ESlotType DataSlotType => m_sData.m_eSlotType;
    public uint DataIndex => m_sData.m_nIndex;
    public ulong DataOID => m_sData.m_OID;
    public bool Empty => DataSlotType == ST_NONE;
    public bool AutoUse => !Empty && m_sData.m_bAuto;
    public bool AutoUseCan => !Empty && m_sData.m_bAutoCan;
    public bool CoolTime => m_CoolTime.RunningTimer;
    public bool Disabled => m_Disabled.ActiveSelf;
    public bool UseBlock => m_UseBlock.ActiveSelf;
    public string Number => m_txtSlotNumber.Text;
    public Sprite? Icon => m_Icon.Sprite;
    public string Count => m_ItemTxtCount.Node.ActiveSelf ? m_ItemTxtCount.Text : "";
    public Sprite? WornMark => m_ItemEquiped.Node.ActiveSelf ? m_ItemEquiped.Sprite : null;

    public CGameTable.SSkillData? Skill => DataSlotType == ST_SKILL ? CGameTable.PlayerSkill.GetValue(DataIndex) : null;
    public CGameTable.SItemData? Item => DataSlotType == ST_ITEM ? CGameTable.ItemData.GetValue(DataIndex) : null;

    /// <summary>Number of the group with a common cooldown; 0 for none.</summary>
    public uint DataGroupIndex => Skill?.m_Cool_Time_Group ?? (Item as CGameTable.SItemDataConsumption)?.m_Cool_Time_Group ?? 0;

    public void Init(int slot, CUIQuickSlotManager bar, bool granted = false)
    {
        m_nSlotIndex = slot;
        m_QuickSlotManager = bar;
        _granted = granted;
        m_txtSlotNumber.Text = StringHelper.GroupSeparator(slot + 1);
        ShowEditing(false);
        Clear();
    }

    public void SetQuickSlot(CNetData.CQuickslotData record)
    {
        m_sData = new SData((ESlotType)record.m_nType, record.m_nIndex, record.m_lItemUID, false, record.m_nAuto != 0);
        EndCoolTime(); // the last content may still be cooling down
        Refresh();
    }

    /// <summary>Updates the slot, for example after a skill was learnt or items were used up.</summary>
    public void Refresh()
    {
        if (Skill is { } skill)
        {
            ShowSkill(skill);
        }
        else if (Item is { } item)
        {
            ShowItem(item);
        }
        else
        {
            Clear();
        }
    }

    public void RunCoolTime(float remaining, float total)
    {
        if (UseBlock || remaining <= 0)
        {
            return;
        }
        m_CoolTime.UseText = Skill is { m_Save_Cooltime: 1 };
        m_CoolTime.IsShowLeftTime = true;
        m_CoolTime.Init(total, remaining);
    }

    public void EndCoolTime() => m_CoolTime.End();

    /// <summary>Shows whether the target has a buff that this skill makes use of.</summary>
    public void SetConnectionSkill(bool added, int group)
    {
        if (Skill?.m_Condition_Group == group)
        {
            m_ConnectionSkillFx.ActiveSelf = added;
        }
    }

    public void ClearConnectionSkill() => m_ConnectionSkillFx.ActiveSelf = false;

    /// <summary>Marks the skill that will be used next.</summary>
    public void ShowNext(uint skill) => m_NextSkill.ActiveSelf = skill != 0 && DataSlotType == ST_SKILL && DataIndex == skill;

    public void Clear()
    {
        m_sData = default;
        ReadOnlySpan<Node> marks =
        [
            m_Slot, m_ItemEquiped.Node, m_Disabled, m_TouchFX, m_AutoUseCan,
            m_AutoUseFX, m_ConnectionSkillFx, m_NextSkill, m_UseBlock, m_ItemTxtCount.Node,
        ];
        foreach (Node mark in marks)
        {
            mark.ActiveSelf = false;
        }
        m_txtSlotNumber.Node.ActiveSelf = true;
        StopProgress();
        EndCoolTime();
    }

    /// <summary>Asks the server to switch automatic use. Its answer is the changed slot.</summary>
    public void AskAutoUse(bool on) =>
        CNetHandler.s_Instance.cs_quickslot_change_req(m_nSlotIndex, (int)DataSlotType, DataIndex, DataOID, on ? 1 : 0);

    private void ShowSkill(CGameTable.SSkillData row)
    {
        bool learnt = CNetData.s_Instance.m_dicSkillList.ContainsKey(DataIndex);
        bool changed = row.m_Skill_Type == ESkillType.ST_Change && row.m_IconChange.Length > 0
            && CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.NormalSkillChangeOn;
        m_Icon.Sprite = CSpriteAtlas.GetSkillSprite(changed ? row.m_IconChange : row.m_Icon);
        m_ItemTxtCount.Node.ActiveSelf = m_ItemEquiped.Node.ActiveSelf = false;
        m_UseBlock.ActiveSelf = CActorMyPlayer.HasInstance
            && CActorMyPlayer.s_Instance is { GetPlayerClass: EPlayerClass.PC_LANCER } lancer
            && !lancer.CheckSkillCondition(DataIndex);
        Show(learnt ? DataIndex : 0, row.m_Auto_Type, usable: learnt, CTimeContentManager.s_Instance.GetSkillCoolTime(DataIndex));
    }

    /// <summary>Whether an item can be used automatically from its slot. Health potions can't: the options decide about them.</summary>
    private static bool MayUseItself(CGameTable.SItemData row) =>
        row is CGameTable.SItemDataConsumption { m_Auto_Use: true } && !CGameTable.GameConfig.HP_POTION_AUTO_INDEX.Contains(row.Index);

    private void ShowItem(CGameTable.SItemData row)
    {
        CNetData data = CNetData.s_Instance;
        int count = data.GetItemTotleCountOutLowCountUID(DataIndex, out ulong smallest);
        bool stacks = row.m_Stack_Count > 1;
        m_Icon.Sprite = CSpriteAtlas.GetItemSprite(row.m_Icon_Img);
        CNetData.CItemData? single = stacks ? null : data.GetInvenItemFromUID(DataOID); // for equipment, only this very item counts
        m_ItemEquiped.Sprite = single == null ? null : CUIItemSlot.WornSprite(CUISlotBase.WornAs(single));
        m_ItemEquiped.Node.ActiveSelf = m_ItemEquiped.Sprite != null;
        m_ItemTxtCount.Text = StringHelper.GroupSeparator(count);
        m_ItemTxtCount.Node.ActiveSelf = stacks && count > 0;
        m_UseBlock.ActiveSelf = m_ConnectionSkillFx.ActiveSelf = false;
        ulong used = stacks && smallest != 0 ? smallest : DataOID;
        bool usable = stacks ? count > 0 : single != null;
        Show(used, MayUseItself(row), usable, CTimeContentManager.s_Instance.GetItemCoolTime(DataIndex));
    }

    private void Show(ulong used, bool automatic, bool usable, CTimeContentManager.Content? rest)
    {
        m_sData = m_sData with { m_OID = used, m_bAutoCan = automatic };
        m_Slot.ActiveSelf = true;
        m_txtSlotNumber.Node.ActiveSelf = false;
        m_Icon.Color = Color.White.WithAlpha(usable ? 1 : 0.38f);
        m_Disabled.ActiveSelf = !usable;
        m_AutoUseFX.ActiveSelf = AutoUse;
        m_AutoUseCan.ActiveSelf = automatic && !AutoUse;
        if (rest != null)
        {
            RunCoolTime(rest.RemainTime, rest.TotleTime);
        }
    }
}
