/*
 * Runs the screen shown while the game plays on in sleep mode. UIInitial resets the marks, fills
 * the display, starts a Tick each second and listens for gained items. Each Tick refreshes the
 * display from the shared game data and moves a counter that switches between the steady picture
 * and the fade. The wake button, the space key and the drag handle all end in SetSleepOff, which
 * stops the fade, shows the opening effect and calls Wake after a short delay.
 */
using System.Globalization;

namespace Tiv;

/// <summary>
/// The dark screen of a game that plays on by itself. It shows only the most important, refreshed once a second, and fades now
/// and then to protect the display from burn-in.
/// </summary>
[Window(UI_UID.SleepMode, "UI/SleepMode", Layer.Sleep)]
internal sealed class CUISleepMode : CUIPopup
{
    /// <summary>
    /// Seconds between the start of the opening effect and the actual waking.
    /// </summary>
    private const float WakeTime = 0.6f;
    /// <summary>
    /// The share of the bag's places from which the bag icon is lit.
    /// </summary>
    private const float FullBag = 0.8f;
    /// <summary>
    /// The fade is ended only at this opacity or above, so the jump to full opacity stays small.
    /// </summary>
    private const float Seen = 0.9f;

    [Widget] private Button m_btnWake = null!;
    [Widget] private UIGroup m_CanvasGroup = null!;
    [Widget] private Tween m_FadeAnimation = null!;
    [Widget] private Label m_txtTime = null!;
    [Widget] private Node[] m_FX_GetItem = [];
    [Widget] private Node m_FX_Open = null!;
    [Widget] private Node m_Obj_Auto_On = null!;
    [Widget] private Node m_Obj_HuntSchedule_On = null!;
    [Widget] private Label m_Text_Auto = null!;
    [Widget] private Picture m_PosionImg = null!;
    [Widget] private Label m_PosionCountText = null!;
    [Widget] private Node m_PosionOn = null!;
    [Widget] private Node m_PosionOff = null!;
    [Widget] private UIAnimationBar m_HPBar = null!;
    [Widget] private UIAnimationBar m_MPBar = null!;
    [Widget] private Node m_DismantleOn = null!;
    [Widget] private Node m_DismantleOff = null!;
    [Widget] private Label m_textDismantleRemainTime = null!;
    [Widget] private Node m_Icon_Recover_Normal = null!;
    [Widget] private Node m_Icon_Recover_Alart = null!;
    [Widget] private Node m_Icon_Exchange = null!;
    [Widget] private Node m_Icon_Post = null!;
    [Widget] private Node m_Icon_Inven = null!;
    [Widget] private Node m_Icon_PetAdventure = null!;
    [Widget] private Label m_Text_PetAdventure_Count = null!;

    /// <summary>
    /// Ticks of steady picture before a fade starts, at one tick a second.
    /// </summary>
    [Authored] private int m_nBurninSafeMode_CheckTime = 120;
    /// <summary>
    /// The fewest ticks that a fade lasts. It goes on after that until the picture is bright
    /// enough.
    /// </summary>
    [Authored] private int m_nBurninSafeMode_PlayTime = 20;
    /// <summary>
    /// Ticks since the last switch between steady picture and fade. Both phases share it, so each
    /// switch has to set it to 0.
    /// </summary>
    private int m_nBurninSafeMode_CountTime;
    private bool m_bBurninSafeMode;
    private EItemGrade m_EItemGrade;

    public CUISleepMode() => m_blUseEscape = false;

    public override Busy Holds => Busy.Cover | Busy.Sleep;

    private static CNetData Data => CNetData.s_Instance;

    /// <summary>Called when the player unlocks the screen, or when the game is left.</summary>
    public void SetSleepOff()
    {
        // Ends a running fade first, as the opening effect would otherwise appear on a darkened
        // screen.
        OnComplete_BurninSafeMode();
        m_FX_Open.ActiveSelf = true;
        CallAfter(WakeTime, Wake);
    }

    public void OnComplete_BurninSafeMode()
    {
        (m_bBurninSafeMode, m_nBurninSafeMode_CountTime) = (false, 0);
        // Pausing leaves the opacity wherever the fade had got to, so it is set back to full
        // afterwards.
        m_FadeAnimation.Pause();
        m_CanvasGroup.Alpha = 1;
    }

    /// <summary>Shows the best grade of the items that were found since the screen went dark.</summary>
    public void GetItmeGradeCheck(EItemGrade grade)
    {
        // Only a better grade changes the marks, so a common find doesn't replace a rare one.
        if (grade <= m_EItemGrade)
        {
            return;
        }
        m_EItemGrade = grade;
        for (int i = 0; i < m_FX_GetItem.Length; i++)
        {
            // The mark at index 0 belongs to grade 1, and so on; the others are turned off. A
            // grade beyond the last mark lights none.
            m_FX_GetItem[i].ActiveSelf = (int)grade == i + 1;
        }
    }

    private void SetBattleIcon()
    {
        // A step of 0 or more means that a hunting schedule is running; a negative one means none.
        bool plan = CNetData.m_nHuntScheduleStep >= 0;
        CActorMyPlayer? hero = CActorMyPlayer.HasInstance ? CActorMyPlayer.s_Instance : null;
        m_Obj_HuntSchedule_On.ActiveSelf = plan;
        // A running schedule hides the mark for automatic battle, so the two are never lit
        // together.
        m_Obj_Auto_On.ActiveSelf = !plan && hero?.ProcessAuto == CActorMyPlayer.EAutoType.AT_BATTLE;
        // Death comes before the schedule, and the schedule before the automatic mode. Without an
        // actor, the text is that of the schedule or of standing still.
        m_Text_Auto.Text = CLocalization.GetValue(
            hero is { IsAlive: false } ? "Text_Death_Title"
            : plan ? "Text_HuntSchedule_Ongoing"
            : hero?.ProcessAuto switch
            {
                CActorMyPlayer.EAutoType.AT_BATTLE => "Text_PowerSaving_Fight",
                CActorMyPlayer.EAutoType.AT_QUEST => "AutoQuestIng",
                _ => "Text_PowerSaving_Stand",
            });
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_btnWake.Clicked.Add(SetSleepOff);
    }

    protected override void OnFrame()
    {
        if (Input.Pressed(Key.Space))
        {
            // Goes through the button, so the key takes the same way as a tap on it.
            m_btnWake.Tap();
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_FX_Open.ActiveSelf = false;
        Array.ForEach(m_FX_GetItem, static mark => mark.ActiveSelf = false);
        OnComplete_BurninSafeMode();
        // The first Tick comes only after a second, so the display is filled here once.
        Refresh();
        CallAfter(1, Tick, every: 1);
        // not the bag's contents: these are sent again after a lost connection, without anything new
        this.Hear(CNetHandler.s_Instance.ThingsGained, OnGained);
        CSleepMode.SleepOn();
    }

    /// <summary>
    /// An item missing from the table counts as the default grade, which is never better than the
    /// one held and so changes nothing.
    /// </summary>
    private void OnGained(CGameTable.SDungeonReward_DataItem thing) =>
        GetItmeGradeCheck(CGameTable.ItemData.GetValue(thing.itemId)?.m_Grade ?? default);

    private static void Wake() => CUIResources.s_Instance.SleepMode.SetSleepOff();

    private void Tick()
    {
        Refresh();
        m_nBurninSafeMode_CountTime++;
        // With 120 and 20, the fade starts at the 120th tick and the counter returns to 0. From
        // the 20th tick of the fade on, the first one that finds an opacity of at least 0.9 ends
        // it.
        if (!m_bBurninSafeMode && m_nBurninSafeMode_CountTime >= m_nBurninSafeMode_CheckTime)
        {
            (m_bBurninSafeMode, m_nBurninSafeMode_CountTime) = (true, 0);
            m_FadeAnimation.Restart();
        }
        else if (m_bBurninSafeMode && m_nBurninSafeMode_CountTime >= m_nBurninSafeMode_PlayTime && m_CanvasGroup.Alpha >= Seen)
        {
            OnComplete_BurninSafeMode();
        }
    }

    private void Refresh()
    {
        // The format of the clock is a text itself, so it can differ between languages.
        string clock = CLocalization.GetValue("Text_PowerSaving_Clock");
        m_txtTime.Text = GameTimer.GetServerTimeToDateTime().ToString(clock, CultureInfo.CurrentCulture);
        CNetData.CPlayerGameData me = Data.m_MyPlayer;
        m_HPBar.Init(me.m_Ability.m_nMaxHP, me.m_nHP);
        m_MPBar.Init(me.m_Ability.m_nMax_MP, me.m_nMP);
        // Without an actor there are no states to read, and the bar keeps its last look.
        if (CActorMyPlayer.HasInstance)
        {
            m_HPBar.SetLook(CUIPlayerInfo.LookOf(CActorMyPlayer.s_Instance.States));
        }
        int potions = Data.GetItemTotleCount(COption.HpPotionAutoUseIndex);
        m_PosionImg.Sprite = CGameTable.ItemData.GetValue(COption.HpPotionAutoUseIndex) is { } potion
            ? CSpriteAtlas.GetItemSprite(potion.m_Icon_Img)
            : null;
        m_PosionCountText.Text = StringHelper.GroupSeparator(potions);
        m_PosionOff.ActiveSelf = potions == 0;
        // Potions with an automatic use at 0 percent light neither mark, as the other one stands
        // for having no potions.
        m_PosionOn.ActiveSelf = potions > 0 && COption.HpPotionAutoUsePercent > 0;
        CUIMainHUD? display = CUIManager.s_Instance.m_UIMainHUD;
        // Without this display, the marks and the time for dismantling stay as they were.
        if (display?.UIAutoDissolveInfo is { } dissolving)
        {
            m_DismantleOn.ActiveSelf = dissolving.IsOn;
            m_DismantleOff.ActiveSelf = !dissolving.IsOn;
            m_textDismantleRemainTime.Text = dissolving.GetAutoDissolveRemainTimeString;
        }
        CUIRecoverAlarm? losses = display?.UIQuickMenu.UIRecoverAlarm;
        // The comparison with true also turns the icon off when the main display is missing.
        m_Icon_Recover_Normal.ActiveSelf = losses?.GetRestoreNormalIconState() == true;
        m_Icon_Recover_Alart.ActiveSelf = losses?.GetRestoreAlartIconState() == true;
        m_Icon_Exchange.ActiveSelf = UISignal.IsSignal(UISignal.ESignalType.Btn_Exchange);
        m_Icon_Post.ActiveSelf = UISignal.IsSignal(UISignal.ESignalType.Btn_Post);
        // With 100 places the icon is lit from 80 items on. A maximum of 0 has to be ruled out, as
        // 0 items would already reach its share.
        m_Icon_Inven.ActiveSelf = Data.InventoryMaxCount > 0 && Data.InventoryCurCount >= FullBag * Data.InventoryMaxCount;
        m_Icon_PetAdventure.ActiveSelf = Data.PetAdventureCoumpleteCount > 0;
        m_Text_PetAdventure_Count.Text = StringHelper.GroupSeparator(Data.PetAdventureCoumpleteCount);
        SetBattleIcon();
    }
}

/// <summary>The handle that unlocks the screen once it is clicked or pulled far enough.</summary>
internal sealed class CUISleepModeDrag : DragHandle
{
    private const float Far = 100;

    /// <summary>
    /// A click unlocks without any distance. The handle must stand below the sleep screen.
    /// </summary>
    protected override void Click() => Node.GetAbove<CUISleepMode>()!.SetSleepOff();

    protected override bool Drop()
    {
        // The handle has to be more than 100 from its start; exactly 100 isn't enough. A screen
        // that is missing or hidden isn't unlocked either.
        if (Vector2.Distance(Handle.Offset, startPosition) <= Far || Node.GetAbove<CUISleepMode>() is not { IsVisible: true } screen)
        {
            return false;
        }
        screen.SetSleepOff();
        return true;
    }
}
