/*
 * Lists the guild's raids and lets the guild master or a deputy open one. Open asks the server for
 * the raid states; the answers are kept in _states by raid key, and OnDraw joins them with the
 * rows of the dungeon table to fill the slots. A tap on a slot goes up to SelectSlotChangeInfo,
 * which changes the chosen key that OnDraw, Refusal and the request to open a raid all use. Each
 * slot counts down its own raid and asks for a new list when the time is up.
 */
using static Tiv.CLocalization;
using static Tiv.CNetData;

namespace Tiv;

/// <summary>The guild's raids. The guild master or a deputy opens a raid with an item.</summary>
[Window(UI_UID.GuildRaidPopup, "UI/GuildRaidPopup", Layer.Popup,
    Content = [ContentDefine.CONTENT_NPC_GUILDRAIDSHOP, ContentDefine.CONTENT_ITEMNOTICEBOARD])]
internal sealed class CUIGuildRaidPopup : CUIPopup
{
    /// <summary>
    /// The pause after a cleared raid before another can be opened, in the unit of GetServerTime.
    /// With an end time of 1000, opening is refused up to 1119 and possible from 1120.
    /// </summary>
    private const int RestsAfterwards = 120;

    /// <summary>
    /// The last known state of each raid, by its key in the dungeon table. A raid the server hasn't
    /// listed has no entry and is read as a default state.
    /// </summary>
    private readonly Dictionary<uint, SGuildRaidStateInfo> _states = [];

    [Widget] private CUIDictionaryView m_dicViewGuildRaid = null!;
    [Widget] private List<GuildRaidKey> m_Keys = [];
    [Widget] private UIButton m_btnCreatePortal = null!;
    [Widget] private Node m_goExpense = null!;
    [Widget] private UIButton m_btnExpense = null!;
    /// <summary>
    /// Key of the chosen raid; 0 means that none is chosen.
    /// </summary>
    private uint m_nGuildRaidDungeonKey;

    private static CNetHandler Net => CNetHandler.s_Instance;
    private static CNetData Data => CNetData.s_Instance;
    private static bool IsPaid => Data.m_GuildMyData.m_bIsPaidUpkeepGold;
    private CGameTable.SGuildRaidDungeon Chosen => CGameTable.GuildRaidDungeon.GetValue(m_nGuildRaidDungeonKey);

    public override void Open()
    {
        // Comes before base.Open(), so that this popup isn't yet open when the others are closed.
        CUIManager.s_Instance.CloseAllActivePopup();
        base.Open();
        // Each opening starts with the first raid again. An empty table gives 0, and OnDraw then
        // leaves the key items alone.
        m_nGuildRaidDungeonKey = CGameTable.GuildRaidDungeon.GetKeyList().FirstOrDefault();
        Net.cs_guild_raid_list_req();
    }

    public void SelectSlotChangeInfo(uint key) => m_nGuildRaidDungeonKey = key;

    protected override void OnDraw()
    {
        m_goExpense.ActiveSelf = Data.IsGuild() && !IsPaid;
        // Only guild membership and unpaid upkeep count for the look of the button. The other
        // reasons are worked out by Refusal at the click, where the player is told which one
        // applies.
        CGameUtility.SetButtonActive(m_btnCreatePortal, Needs.Guild() ?? Needs.That(IsPaid, "ERR_GUILD_UNPAID_UPKEEPGOLD"));
        foreach (uint key in CGameTable.GuildRaidDungeon.GetKeyList())
        {
            m_dicViewGuildRaid.AddObject(key).Get<CUIGuildRaidSlot>()!.SetSlotData(
                CGameTable.GuildRaidDungeon.GetValue(key), _states.GetValueOrDefault(key), key == m_nGuildRaidDungeonKey);
        }
        if (m_nGuildRaidDungeonKey != 0)
        {
            // The widget list needs two entries, one for each of the two key items in a row of the
            // table.
            m_Keys[0].Show(Chosen.Open_KeyId1, Chosen.Open_KeyId1_Count);
            m_Keys[1].Show(Chosen.Open_KeyId2, Chosen.Open_KeyId2_Count);
        }
    }

    /// <summary>Why the raid can't be opened; null if it can.</summary>
    public string? Refusal()
    {
        long now = GameTimer.GetServerTime();
        // The first reason that applies is the one told, so the order decides what the player
        // reads. A raid under way blocks the others only until its end time, even if its state
        // still says RST_Proceeding. The chosen raid, once cleared, is refused whatever the time,
        // so the pause matters for the raids beside it.
        return !Data.IsGuildMasterSubmaster() ? GetValue("Text_CantNotOpenGuildPosition")
            : State(m_nGuildRaidDungeonKey) == EGuildRaidStateType.RST_Clear ? GetValue("Text_CantNotOpenAlreadyComplete")
            : _states.Values.Any(raid => raid.m_eGuildRaidStateType == EGuildRaidStateType.RST_Proceeding && raid.m_lEndTime > now)
                ? GetValue("Text_CantNotOpenProceedingRaid")
            : _states.Values.Any(raid =>
                raid.m_eGuildRaidStateType == EGuildRaidStateType.RST_Clear && now < raid.m_lEndTime + RestsAfterwards)
                ? GetValue("Text_CantGuildRaidOpenClearRaidWatingTime")
            : Data.GetGuildLevel() < Chosen.GuildLvLimit ? Format("Text_CantNotOpenGuildRaidLevel", Chosen.GuildLvLimit)
            : !Has(Chosen.Open_KeyId1, Chosen.Open_KeyId1_Count) || !Has(Chosen.Open_KeyId2, Chosen.Open_KeyId2_Count)
                ? GetValue("Text_CantNotEnoughMaterial")
            : null;

        // A count below 1 means that the raid doesn't need this item, so the bag isn't looked at.
        static bool Has(int item, int count) => count < 1 || Data.GetItemTotleCount((uint)item) >= count;
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        this.CloseWithGuild();
        m_btnExpense.Clicked.Add(static () => CNotice.Refuse(GetValue("Guild_Tax_UnPaid_Alarm")));
        m_btnCreatePortal.Clicked.Add(() =>
        {
            // Worked out at the click, since time, items and raid states may have changed since
            // the last draw.
            if (Refusal() is { } refusal)
            {
                CNotice.Refuse(refusal);
            }
            else
            {
                GuildRelations.Confirm("Text_AskGuildRaidOpen", Chosen.Name,
                    () => Net.cs_guild_raid_tier_open_req((int)m_nGuildRaidDungeonKey));
            }
        });
        this.Hear(Net.GuildRaidsListed, raids =>
        {
            foreach (SGuildRaidStateInfo raid in raids)
            {
                // Replaces the entries that the server names and leaves the rest as they are, so a
                // list with only some of the raids doesn't wipe the others.
                _states[(uint)raid.m_nMapIndex] = raid;
            }
        });
    }

    private EGuildRaidStateType State(uint raid) => _states.GetValueOrDefault(raid).m_eGuildRaidStateType;
}

/// <summary>A raid: its boss, its rewards, and the time left if it is under way.</summary>
internal sealed class CUIGuildRaidSlot : CUIBase
{
    [Widget] private UIButton m_tgSlot = null!;
    [Widget] private Node m_Selected = null!;
    [Widget] private Picture m_imgRaidBoss = null!;
    [Widget] private Label m_txtBossName = null!;
    [Widget] private Label m_txtExp = null!;
    [Widget] private Label m_txtCoins = null!;
    [Widget] private Node m_goLock = null!;
    [Widget] private Label m_txtLockGuildLevel = null!;
    [Widget] private Node m_goComplete = null!;
    [Widget] private Node m_RemainTime = null!;
    [Widget] private Label m_txtRemainTime = null!;
    private uint m_nGuildRaidKey;
    /// <summary>
    /// End of the raid if it is under way, otherwise 0, which keeps the countdown hidden.
    /// </summary>
    private long m_lEndTime;

    public void SetSlotData(CGameTable.SGuildRaidDungeon row, SGuildRaidStateInfo raid, bool selected)
    {
        m_nGuildRaidKey = row.Index;
        m_Selected.ActiveSelf = selected;
        m_imgRaidBoss.Sprite = CSpriteAtlas.GetIconSprite(row.BannerImage);
        m_txtBossName.Text = row.Name;
        m_txtBossName.Color = CGameUtility.GetGuildRaidTierColor(row.RaidTier);
        m_txtExp.Text = $"× {StringHelper.GroupSeparator(row.RewardGuildExp)}";
        m_txtCoins.Text = $"× {StringHelper.GroupSeparator(row.Reward_GuildCoin)}";
        // The lock shows when the guild's level is below the limit of the row. Its text depends on
        // membership: the level needed for a guild, a hint to join one for a player without.
        m_goLock.ActiveSelf = CNetData.s_Instance.GetGuildLevel() < row.GuildLvLimit;
        m_txtLockGuildLevel.Text = CNetData.s_Instance.IsGuild()
            ? Format("Text_GuildRaidLimitLevel", row.GuildLvLimit)
            : GetValue("msg_Guild_Contents_join");
        m_lEndTime = raid.m_eGuildRaidStateType == EGuildRaidStateType.RST_Proceeding ? raid.m_lEndTime : 0;
        m_goComplete.ActiveSelf = raid.m_eGuildRaidStateType == EGuildRaidStateType.RST_Clear;
        // A raid that is past its end time gets no countdown, even if its state still says that it
        // is under way.
        m_RemainTime.ActiveSelf = m_lEndTime > GameTimer.GetServerTime();
    }

    protected override void OnCreate() =>
        m_tgSlot.Clicked.Add(() => Node.GetAbove<CUIGuildRaidPopup>()!.SelectSlotChangeInfo(m_nGuildRaidKey));

    protected override void OnFrame()
    {
        // The visible node doubles as the sign that a countdown runs; SetSlotData switches it on.
        if (!m_RemainTime.ActiveSelf)
        {
            return;
        }
        long left = m_lEndTime - GameTimer.GetServerTime();
        // Cut off at 0, because a frame may come well after the end and the difference is negative
        // by then.
        m_txtRemainTime.Text = StringHelper.BuffTimeFormat(Math.Max(0, left));
        if (left < 1)
        {
            // Hiding the node makes the next frame return early, so the list is asked for once and
            // not on every frame after the end. With an end time of 500 that happens at 500, when
            // 0 is left.
            m_RemainTime.ActiveSelf = false;
            CNetHandler.s_Instance.cs_guild_raid_list_req();
        }
    }
}

/// <summary>An item that opens a raid.</summary>
internal sealed class GuildRaidKey : CUIBase
{
    [Widget] private CUISlotBase m_Slot = null!;
    [Widget] private Label m_Count = null!;

    public void Show(int item, int count)
    {
        // An item that isn't needed hides its whole slot, by the same rule as Has in Refusal.
        ACTIVE = count > 0;
        if (count > 0)
        {
            m_Slot.SetIcon((uint)item, EEquipType.ET_None, 0, 0, false, false);
            int held = CNetData.s_Instance.GetItemTotleCount((uint)item);
            m_Count.Text = $"{StringHelper.GroupSeparator(held)} / {count}";
            // Having exactly enough counts as enough: 5 of 5 is shown as normal, 4 of 5 as bad.
            m_Count.Color = Theme.Current.Color(held < count ? "bad" : "text.strong");
        }
    }
}
