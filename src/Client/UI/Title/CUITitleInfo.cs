/*
 * Shows a chosen title, the effects of the owned titles, and the progress towards the next
 * collection reward. The group passes a chosen title on to CUITitleInfo, which keeps only its
 * index and looks up the rest on each draw. Its toggle decides whether the title or the effects
 * are visible. The collection view is independent of both and is refreshed through UpdateUI with a
 * category.
 */
using static Tiv.CLocalization;
using static Tiv.TitleHelper.ETitleState;

namespace Tiv;

/// <summary>The details of a title, with buttons to wear it, to take it off, or to see how it is earned.</summary>
internal sealed class CUITitleInfo : CUIBase
{
    [Widget] private Label txtName = null!;
    [Widget] private Label txtState = null!;
    [Widget] private Label txtGetPath = null!;
    [Widget] private Label txtEndDay = null!;
    [Widget] private Label txtOption = null!;
    [Widget] private UIButton btnEquip = null!;
    [Widget] private UIButton btnUnequip = null!;
    [Widget] private UIButton btnGetPath = null!;
    /// <summary>
    /// Read by both the drawing and the click handlers, so the buttons act on the title chosen
    /// last, even before it is drawn.
    /// </summary>
    private uint _title;

    private static CNetHandler Net => CNetHandler.s_Instance;

    public void SetSelectedTitleIndex(uint title) => _title = title;

    protected override void OnDraw()
    {
        uint title = _title;
        CGameTable.STitle row = CGameTable.TitleData.GetValue(title);
        TitleHelper.ETitleState state = TitleHelper.GetTitleState(title);
        txtName.Text = TitleHelper.GetTitleNameWithColor(title);
        txtState.Text = TitleHelper.TitleStateToString(state);
        txtGetPath.Text = TitleHelper.GetTitlePathString(row);
        DateTime end = row.Effective_End_Day;
        // MinValue stands for a title without an end, and its label is hidden.
        txtEndDay.Node.ActiveSelf = end > DateTime.MinValue;
        txtEndDay.Text = StringHelper.Until("Text_Title_Effect_Time_Limit_Format", end);
        string options = TitleHelper.Options(title);
        txtOption.Text = options.Length > 0 ? options : GetValue("Text_TitleNoEffect");
        // Each button belongs to one state, so no more than one is visible. In any other state
        // there is none.
        btnEquip.Node.ActiveSelf = state == TITLE_STATE_EQUIP_ABLE;
        btnUnequip.Node.ActiveSelf = state == TITLE_STATE_EQUIPED;
        btnGetPath.Node.ActiveSelf = state == TITLE_STATE_NOT_HAVE;
    }

    protected override void OnCreate()
    {
        // The lambda reads _title on the click. Passing its value here would fix the title at
        // creation.
        btnEquip.Clicked.Add(() => Wear(() => Net.cs_title_equip_req(_title)));
        btnUnequip.Clicked.Add(() => Wear(Net.cs_title_unequip_req));
        btnGetPath.Clicked.Add(ShowPath);
    }

    private static void Wear(Action request)
    {
        // Both wearing and taking off are refused on maps with this flag. HasInstance is tested
        // first, so that the map manager isn't touched before it exists.
        if (CMapManager.HasInstance && CMapManager.s_Instance.IsNotPlayerInfo)
        {
            CNotice.Refuse(GetValue("msg_not_use_map"));
        }
        else
        {
            request();
        }
    }

    /// <summary>Opens the achievement that earns the title.</summary>
    private void ShowPath()
    {
        CGameTable.STitle row = CGameTable.TitleData.GetValue(_title);
        // Only titles earned by a known achievement have a page to open. For others, a message is
        // shown instead.
        if (row.Get_Type != ETitleGetType.TGT_ACHIEVEMENT || !CGameTable.AchievementData.IsKey(row.Get_Link_ID))
        {
            CMessageBox.ShowOneButton(GetValue("Text_NoTitleGet"), GetSysValue(SYS_KEY_TYPE.OkButton));
            return;
        }
        const int Page = (int)CUIChallenge.ETap.AchieveMain;
        // The page number both opens the tab and finds its view. If either is missing, the chain
        // ends without an error.
        CUIManager.s_Instance.OpenGroupWindow(UI_UID.Challenge, Page)?.GetView<CUIAchieveMainView>(Page)?.Lead(row.Get_Link_ID);
    }
}

/// <summary>Shows either the selected title or the effects of all titles that the player owns.</summary>
internal sealed class CUITitleInfoGroup : CUIBase
{
    [Widget] private UIToggle m_TitleInfoToggle = null!;
    [Widget] private CUITitleInfo m_TitleInfo = null!;
    [Widget] private Node m_TitleEffect = null!;
    [Widget] private Label m_EffectText = null!;

    /// <summary>
    /// Only stores the choice. The details change when m_TitleInfo is next drawn.
    /// </summary>
    public void Choose(uint title) => m_TitleInfo.SetSelectedTitleIndex(title);

    protected override void OnCreate() => m_TitleInfoToggle.On = true;

    protected override void OnDraw()
    {
        m_TitleInfo.ACTIVE = m_TitleInfoToggle.On;
        m_TitleEffect.ActiveSelf = !m_TitleInfoToggle.On;
        string effects = CGameUtility.AddEffectOptionListtoString(TitleHelper.GetTitleCollect_EffectList(), "\n", floatConvert: false);
        m_EffectText.Text = effects.Length > 0 ? effects : GetValue("Text_TitleNoEffect");
    }
}

/// <summary>How far the player is from the next reward for collecting titles.</summary>
internal sealed class CUITitleCollectView : CUIBase
{
    [Widget] private Label m_TitleText = null!;
    [Widget] private UIBarLong m_EffectSlider = null!;
    [Widget] private Label m_RateText = null!;
    [Widget] private Node imgBlack = null!;
    [Widget] private CUIItemSlot m_ItemSlot = null!;

    /// <summary>Shows the progress. It is hidden for titles of seasons, as they don't count.</summary>
    public void UpdateUI(ETitleCategory category)
    {
        // This relies on the order of the enum: categories after TC_EVENT are the ones that don't
        // count. The rest of the method still runs for them.
        ACTIVE = category <= ETitleCategory.TC_EVENT;
        bool events = category == ETitleCategory.TC_EVENT;
        // Event titles and the others are counted apart, so owning one kind doesn't advance the
        // other.
        int owned = CNetData.s_Instance.TitleData.m_dicTitle.Keys.Count(title => Counts(title, events));
        CGameTable.STitleRegister step = CGameTable.TitleRegisterData.GetValue(TitleHelper.GetCurrentTitleRegisterKey(owned));
        // For events the goal is the number of event titles in the table. Otherwise it is the
        // count required by the current step.
        int target = events ? TitleHelper.GetAllTitleData.Count(title => Counts(title.Index, events)) : step.TitleRegister_Count;
        m_TitleText.Text = GetValue(events ? "Text_TitleCollect_EventReward" : "Text_TitleCollect_Reward");
        m_EffectSlider.Init(target, owned);
        // Integer division rounds down, so 7 of 30 gives 23%. More than the goal is capped, as
        // with 25 of 20, and a goal of 0 gives 0% instead of a division by zero.
        m_RateText.Text = $"{(target < 1 ? 0 : Math.Min(100, 100 * owned / target))}%";
        if (step.Complete_Reward_Type == ERewardType.ITEM)
        {
            m_ItemSlot.SetIcon(step.Complete_Reward_Title, EEquipType.ET_None, step.Complete_Reward_Count, 0, false, false);
        }
        else
        {
            m_ItemSlot.SetIcon((EPropertType)step.Complete_Reward_Type, step.Complete_Reward_Count);
        }
        // Events have no item to show, and neither has a step with index 0, so the slot is hidden
        // again.
        m_ItemSlot.ACTIVE = !events && step.TitleRegister_Index != 0; // setting the icon has shown the slot
        // Darkens the visible slot when the step matches the stored register index or enough
        // titles are owned. It depends on the line above, which decides whether the slot is shown.
        imgBlack.ActiveSelf = m_ItemSlot.ACTIVE
            && (step.TitleRegister_Index == CNetData.s_Instance.TitleData.m_nRegisterIndex || owned >= target);
    }

    private static bool Counts(uint title, bool events)
    {
        ETitleCategory category = CGameTable.TitleData.TryGet(title, out var row) ? row.Category : default;
        // TC_EVENT is the border: it counts for events alone, and the categories before it count
        // for the general reward.
        return events ? category == ETitleCategory.TC_EVENT : category < ETitleCategory.TC_EVENT;
    }
}
