using static Tiv.EQuestMissionType;
using static Tiv.EQuestState;

namespace Tiv;

/// <summary>
/// Teaches what the first quest asks for, and how to use the first new skills and stat points. The next step is explained, and
/// the part to press glows; everything else can be pressed, too.
/// </summary>
internal sealed class CUILesson : CUIBase
{
    /// <summary>Growth of the glow, in units. A share of its size would let wide glows cover the parts beside them.</summary>
    private const float Swell = 4;

    private const float PointsTold = 20;
    private const string NewPoints = "Lesson_NewPoints";

    [Widget] private UIBox m_Glow = null!;
    [Widget] private UIBox m_Line = null!;
    [Widget] private Label m_txtStep = null!;
    private UIBox? _target;

    /// <summary>Number of free stat points, and the seconds for which the text about them is still shown. The glow stays after that, and new points bring the text back.</summary>
    private (int Points, float Left) _newPoints;
    private bool _tells;

    /// <summary>The lesson counts as put off after the player has left it this many times.</summary>
    private const int MostCalls = 2;
    private const float ReadingTime = 3;

    /// <summary>How often the player has left each lesson.</summary>
    private readonly Dictionary<Lesson, int> _left = [];

    /// <summary>The last lesson, the seconds it was shown, its present step, the step it began with, and the windows it has led through.</summary>
    private Lesson _lesson;
    private float _seen;
    private string? _step, _call;
    private readonly HashSet<UI_UID> _way = [];

    private static readonly Vector2 s_gap = new(8);
    private readonly Claim _claim = new() { Weight = ScreenRoom.Said, Always = true, Places = [.. Claim.Beside, .. Claim.Around(1)] };

    /// <summary>The text may be at the top, where news is shown. That is so for steps inside a window.</summary>
    public bool TakesTop => m_Line.Node.ActiveSelf && (Windows.IsFullWindowOpen || Windows.IsVisible(UI_UID.MainMenu));

    /// <summary>A text of the lesson is shown.</summary>
    public bool IsTold => m_Line.Node.ActiveSelf;

    /// <summary>Places the text beside the part to press.</summary>
    public void Place()
    {
        if (!m_Line.Node.Active || _target.Alive() is not { } target)
        {
            ForgetPlace();
            return;
        }
        (Vector2 from, Vector2 to) = ScreenRoom.PlaceOf(target);
        (_claim.Means, _claim.Size) = ((from - s_gap, to + s_gap), m_Line.Size);
        _claim.Stand(m_Line);
    }

    /// <summary>Hides the text until it has its next place. Otherwise it would appear in the old one for a moment.</summary>
    private void ForgetPlace()
    {
        _claim.Forget();
        _claim.Show(m_Line.Node);
    }

    public bool IsAbout(UIBox part) => _target.Alive() is { Node.Active: true } target && target.Covers(part.ScreenMiddle);

    private static CUIManager Windows => CUIManager.s_Instance;
    private static CNetData Data => CNetData.s_Instance;

    /// <summary>One thing to learn. It counts as a new lesson when the number changes: progress of the quest, known skills or free stat points.</summary>
    private readonly record struct Lesson(EQuestMissionType Kind, uint Quest = 0, uint Done = 0);

    /// <summary>Shows the lesson of a quest again, because the player has pressed the quest.</summary>
    public void BeginAnew(uint quest)
    {
        foreach (Lesson lesson in _left.Keys.Where(lesson => lesson.Quest == quest).ToArray())
        {
            _left.Remove(lesson);
        }
        (_seen, _call) = (0, null);
        _way.Clear();
    }

    /// <summary>Puts off the lesson of a quest that the player has stopped.</summary>
    public void PutOff(uint quest)
    {
        if (_lesson.Quest == quest)
        {
            _left[_lesson] = MostCalls;
        }
    }

    protected override void OnDraw()
    {
        UIBox? before = _target;
        (Lesson lesson, _target, string? step) = (default(Lesson), null, null);
        if (CQuestManager.Present?.FindQuestData(CQuestManager.FIRST_QUEST_INDEX) is { m_eQuestState: QS_ING } quest)
        {
            Try(new Lesson(quest.m_QuestTable.Mission_Type, quest.m_nQuestIndex, quest.m_NetQuestData.m_nCnt),
                () => Next(quest.m_QuestTable, quest.m_NetQuestData.m_nCnt));
        }
        Try(new Lesson(QMT_ITEM_USE, Done: (uint)Data.m_dicSkillList.Count), ReadNewBook);
        Try(new Lesson(QMT_SKILL, Done: (uint)Data.m_dicSkillList.Count), PlaceNewSkill);
        Try(new Lesson(QMT_LEVEL_UP, Done: (uint)Data.m_MyPlayer.m_cAP), SpendFirstPoints);
        if (_target == null && step != null && Windows.GetCurrentWindow is { } covers && lesson == _lesson && _way.Contains(covers.UID))
        {
            // only windows that the lesson has opened are closed by it
            _target = Part(covers.UID, "CloseWindow");
            step = "Lesson_Close";
        }
        if (_target != null && lesson != _lesson)
        {
            _lesson = lesson;
            _seen = 0;
            _call = null;
            _way.Clear();
        }
        if (_target != null && Windows.GetCurrentWindow is { } window)
        {
            _way.Add(window.UID);
        }
        _step = step;
        if (_newPoints.Points != Data.m_MyPlayer.m_cAP)
        {
            _newPoints = (Data.m_MyPlayer.m_cAP, PointsTold);
        }
        _tells = _target != null && (step != NewPoints || _newPoints.Left > 0);
        m_txtStep.Text = _target != null ? CLocalization.GetValue(step!) : "";
        if (!ReferenceEquals(_target, before))
        {
            ForgetPlace(); // the text belongs to another part now
        }
        Follow();

        void Try(Lesson next, Func<(UIBox?, string?)> find)
        {
            if (step == null
                && _left.GetValueOrDefault(next) < MostCalls
                && !IsBusy(next.Kind)
                && Turns.MaySay(next == _lesson ? NewsKind.Step : NewsKind.Lesson))
            {
                (lesson, (_target, step)) = (next, find());
                if (IsFighting && step != "Lesson_Use") // only this step is also shown during a fight, where a skill is tried out
                {
                    (_target, step) = (null, null);
                }
            }
        }
    }

    /// <summary>Follows the part in each frame, because lists scroll and windows move.</summary>
    protected override void OnLateFrame()
    {
        Follow();
        _newPoints.Left -= IsTold && _step == NewPoints ? Clock.Delta : 0;
        NoteLeaving();
    }

    /// <summary>Notes when the player leaves the lesson: for another window, for a fight, or by closing the windows before the last step.</summary>
    private void NoteLeaving()
    {
        CUIWindow? window = Windows.GetCurrentWindow;
        if (_target != null)
        {
            _seen += Clock.Delta;
            if (_way.Count == 0)
            {
                _call = _step;
            }
            else if (window == null && _step == _call)
            {
                Leave();
            }
        }
        else if (IsFighting
            || CMapManager.Rules.IsForFights
            || (window is { IsVisible: true } && Turns.MaySay(NewsKind.Step) && !_way.Contains(window.UID)))
        {
            Leave();
        }
    }

    private void Leave()
    {
        if (_seen > ReadingTime)
        {
            _left[_lesson] = _left.GetValueOrDefault(_lesson) + 1;
            Redraw.Ask();
        }
        _seen = 0;
        _way.Clear();
    }

    private static bool IsFighting => CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.IsFighting;

    /// <summary>The player is using a window that doesn't belong to the lesson.</summary>
    private static bool IsBusy(EQuestMissionType lesson) =>
        Windows.IsAnyWindowOpen
        && Windows.GetCurrentWindow is not { UID: UI_UID.Equip or UI_UID.Skill or UI_UID.MainMenu or UI_UID.ItemInfo }
        && (lesson, Windows.GetCurrentWindow) is not (
            (QMT_ENCHANT_ITEM, CUIEnchant)
            or (QMT_ITEM_BUY, CUINpcShop)
            or (QMT_PET_SUMMON_CNT, CUIPet)
            or (QMT_MAKE_ITEM, CUIItemMakeWindow or CUIItemMakePopup)
            or (QMT_LEVEL_UP, CUIStatInfoPanel or CUIStatsSetting));

    /// <summary>Places the glow around the part. Both are hidden while the part can't be pressed: it is covered, scrolled away, not filled yet, or a skill that is cooling down.</summary>
    private void Follow()
    {
        m_Glow.Node.ActiveSelf = _target.Alive() is { Node.Active: true } target && AlphaOf(target.Node) > 0 && !IsScrolledAway(target)
            && UIPointers.IsOnTop(target.Node, target.ScreenMiddle) && target.Node.Get<QuickSlotButton>() is not { CoolTime: true }
            && target.Node.ActiveBelow<Label>().TrueForAll(static label => label.IsWritten) && !SlidesPast(target);
        m_Line.Node.ActiveSelf = _tells && m_Glow.Node.ActiveSelf && (Windows.Held & Busy.Person) == 0;
        if (m_Glow.Node.ActiveSelf)
        {
            StandAbove(WindowOf(_target!.Node) ?? m_Line.Node);
            m_Glow.Node.Parent!.Get<UIBox>()!.ToLocal(_target.ScreenMiddle, out Vector2 middle);
            float more = 2 * Swell * MathF.Abs(MathF.Sin((float)Clock.Now * MathF.PI));
            m_Glow.Wide = Length.Of(_target.Size.X + more);
            m_Glow.High = Length.Of(_target.Size.Y + more);
            m_Glow.Slide(middle);
        }
    }

    /// <summary>The part belongs to a character in the world, and moves over the screen while the player walks. A press would miss it.</summary>
    private static bool SlidesPast(UIBox target) =>
        target.Node.GetAbove<CUILabel>() != null
        && CActorMyPlayer.s_Instance is { IsMoving: true } or { IsTargetMoving: true };

    private static bool IsScrolledAway(UIBox target) =>
        target.Node.GetAbove<Mask>() is { } list && !list.Node.Get<UIBox>()!.Covers(target.ScreenMiddle);

    /// <summary>Puts the glow directly above the part's window, but below windows that open later.</summary>
    private void StandAbove(Node window)
    {
        Node glow = m_Glow.Node;
        glow.SetParent(window.Parent, keepWorld: false);
        (int at, int below) = (glow.Index, window.Index);
        if (at != below + 1)
        {
            glow.Index = at < below ? below : below + 1;
        }
    }

    /// <summary>Returns the window that contains a part, or the game's display. Null for a part in the world.</summary>
    private static Node? WindowOf(Node part)
    {
        Node? window = part;
        while (window != null && !ReferenceEquals(window.Parent?.Parent, Windows.Node))
        {
            window = window.Parent;
        }
        return window;
    }

    private static (UIBox? Target, string? Step) Next(CGameTable.SQuestData row, uint done) => row.Mission_Type switch
    {
        QMT_ITEM_EQUIP => Given(IsWeapon),
        QMT_PET_SUMMON_CNT when Data.m_listMyPetInfo is [var pet, ..] => Call(pet.m_nPetIdx),
        QMT_PET_SUMMON_CNT => Given(static thing => thing.ItemSubType == EItemSubType.ICT_PET_CARD),
        QMT_ITEM_USE when SlotsUse && Slot(slot => slot.Item?.m_Index == row.Mission_Clear_Id) is { } slot => (slot, "Lesson_Use"),
        QMT_ITEM_USE => Given(thing => thing.m_Index == row.Mission_Clear_Id),
        QMT_SKILL => Skill(row.Mission_Clear_Id),
        QMT_ENCHANT_ITEM => Enchant(),
        QMT_ITEM_BUY => Buy(row, row.Mission_Clear_Count - done),
        QMT_MAKE_ITEM => Make(row.Mission_Clear_Id),
        _ => default,
    };

    /// <summary>The next step to an item in the bag: the bag's button, then the item.</summary>
    private static (UIBox?, string) InBag(Predicate<CGameTable.SItemData> wanted)
    {
        if (Own(wanted, worn: false) is not { } thing)
        {
            return default;
        }
        if (!Windows.IsVisible(UI_UID.Equip))
        {
            return (OnDisplay("Btn_Inven"), "Lesson_Bag");
        }
        bool chosen = Windows.GetWindow<CUIEquip>()!.SelectedItem?.m_item_index == thing.m_item_index;
        return Thing(UI_UID.Equip, thing, chosen ? "Lesson_Again" : "Lesson_Thing");
    }

    /// <summary>The next step to an item that a quest has given. If the bag was full, it was sent by mail.</summary>
    private static (UIBox?, string) Given(Predicate<CGameTable.SItemData> wanted) =>
        Own(wanted, worn: false) == null && Data.PostCount > 0 ? InMenu("Btn_Post", "Lesson_Mail") : InBag(wanted);

    /// <summary>The next step to call a pet that the player already has.</summary>
    private static (UIBox?, string) Call(uint pet)
    {
        if (!Windows.IsVisible(UI_UID.Pet))
        {
            return InMenu("Btn_Pet", "Lesson_Pets");
        }
        return Part(UI_UID.Pet, "m_SummonsButton") is { } call
            ? (call, "Lesson_Call")
            : (Part(UI_UID.Pet, $"Pet {pet}"), "Lesson_Thing");
    }

    /// <summary>The next step to enchant a weapon: first the scroll, or the box that contains one, then the weapon.</summary>
    private static (UIBox?, string) Enchant()
    {
        if (Windows.GetWindow<CUIEnchant>() is not { IsVisible: true } table)
        {
            return InBag(Own(IsScroll, worn: false) != null ? IsScroll : static thing => thing.ItemSubType == EItemSubType.ICT_BOX_TYPE);
        }
        (CNetData.CItemData? weapon, CNetData.CItemData? scroll) = table.Chosen;
        CNetData.CItemData? next = scroll == null ? Own(IsScroll, worn: false)
            : weapon == null ? Own(IsWeapon, worn: true) ?? Own(IsWeapon, worn: false)
            : null;
        return next != null ? Thing(UI_UID.Enchant, next, "Lesson_Thing")
            : table.KeepsSecret || scroll == null || weapon == null ? default : (Part(UI_UID.Enchant, "m_btnEnchant"), "Lesson_Thing");

        static bool IsScroll(CGameTable.SItemData thing) => thing.ItemSubType == EItemSubType.ICT_ENCHANTSCROLL_WEA_NOR;
    }

    /// <summary>The next step to craft something for which the player has the materials. With 0, any item will do.</summary>
    private static (UIBox?, string?) Make(uint thing)
    {
        if (Windows.IsVisible(UI_UID.ItemMakePopup))
        {
            // no button while the item is being crafted
            return Part(UI_UID.ItemMakePopup, "m_btnMake") is { } make ? (make, "Lesson_Thing") : default;
        }
        if (!Windows.IsVisible(UI_UID.ItemMake))
        {
            return InMenu("Btn_Making", "Lesson_Making");
        }
        Node making = Windows.GetWindow(UI_UID.ItemMake)!.Node;
        if (thing == 0 && making.ActiveBelow<Toggle>().Find(static tab => tab.Node.Name == "topToggleGroup") is { On: false } ordinary)
        {
            return (ordinary.Node.Get<UIBox>(), "Lesson_Thing"); // the first tab, because limited items cost diamonds
        }
        // the cheapest one, so that the lesson costs little
        UIBox? way = making.ActiveBelow<CUIItemMakeSlot>()
            .Where(slot => slot.IsReady && (thing == 0 || slot.Recipe!.Item_Id == thing))
            .MinBy(static slot => (slot.Recipe!.Money_Type != EPropertType.GOLD, slot.Recipe.Failed_Rate, slot.Recipe.Money_Value))
            ?.MakeButton;
        return way == null ? default : (way, "Lesson_Thing");
    }

    /// <summary>The next step to buy something: first the trader's sign, then the goods, then the button.</summary>
    private static (UIBox?, string) Buy(CGameTable.SQuestData row, long wanted)
    {
        if (Windows.GetWindow<CUINpcShop>() is not { IsVisible: true } counter)
        {
            return Sign(row);
        }
        UIBox? next = counter.InBasket(row.Mission_Clear_Id) >= wanted ? Part(UI_UID.Shop_Npc, "m_btnBuyOrSell")
            : counter.Node.ActiveBelow<CUIShopSlot>().Find(slot => slot.Goods.Item_Id == row.Mission_Clear_Id)?.Node.Get<UIBox>();
        return next == null ? default : (next, "Lesson_Thing");
    }

    /// <summary>The nearest visible sign of a trader. If the panels at the left cover all signs, the first step is to close the panels.</summary>
    private static (UIBox?, string) Sign(CGameTable.SQuestData row)
    {
        UIBox[] signs = [.. CQuestManager.Counters(row)
            .Select(static seller => Find(Windows.LabelRoot, $"Person {seller.m_npcProperties.m_nBatchIndex}"))
            .OfType<UIBox>()];
        if (Array.Find(signs, static sign => IsSeen(sign)) is { } free)
        {
            return (free, "Lesson_Shop");
        }
        bool isAtLeft = Array.Exists(signs, static sign => sign.ScreenMiddle.X < App.Resolution.X / 2);
        return isAtLeft && OnDisplay("m_tglQuestShow") is { } fold && fold.Node.GetBelow<Toggle>() is { On: true }
            ? (fold, "Lesson_Fold")
            : default;
    }

    /// <summary>Whether a sign can be seen and pressed. Signs fade behind the game's display.</summary>
    private static bool IsSeen(UIBox sign) => AlphaOf(sign.Node) > 0.5f && UIPointers.IsOnTop(sign.Node, sign.ScreenMiddle);

    private static float AlphaOf(Node shown)
    {
        float alpha = 1;
        for (Node? part = shown; part != null; part = part.Parent)
        {
            alpha *= part.Get<UIGroup>()?.Alpha ?? 1;
        }
        return alpha;
    }

    private static bool IsWeapon(CGameTable.SItemData thing) => thing is { Equip_Slot: EItemEquipSlot.IES_WEAPON } && thing.IsUseClass();

    private static CNetData.CItemData? Own(Predicate<CGameTable.SItemData> wanted, bool worn) =>
        Data.m_dicInvenItem.Values.FirstOrDefault(item =>
            Data.m_MyPlayer.EquipItemList.Contains(item.m_item_uid) == worn
            && CGameTable.ItemData.GetValue(item.m_item_index) is { } row
            && wanted(row));

    /// <summary>The slot of an item, or the tab with all items if another tab is open.</summary>
    private static (UIBox?, string) Thing(UI_UID window, CNetData.CItemData thing, string step) =>
        Part(window, $"Slot {thing.m_item_index}") is { } slot ? (slot, step) : (Part(window, "Tab All"), "Lesson_All");

    /// <summary>The next step to read a new skill book. Quests that give one don't explain it.</summary>
    private static (UIBox?, string?) ReadNewBook()
    {
        CNetData.CItemData? book = Data.m_dicInvenItem.Values.FirstOrDefault(static item =>
            CGameTable.ItemData.GetValue(item.m_item_index)
                is CGameTable.SItemDataConsumptionSpecial { ItemSubType: EItemSubType.ICT_SKILLBOOK } row
            && row.IsUseClass() && !Data.m_dicSkillList.ContainsKey(row.Get_Skill_ID) && CUIManager.Refusal(item, row).Length == 0);
        return book != null && InBag(thing => thing.m_Index == book.m_item_index) is ({ } next, var step)
            ? (next, step == "Lesson_Bag" ? "Lesson_NewBook" : step)
            : default;
    }

    /// <summary>
    /// The next step to put a new skill into a quick slot, until the player has opened the skill window. If the first four slots
    /// are full, this is only shown inside the skill window.
    /// </summary>
    private static (UIBox?, string?) PlaceNewSkill()
    {
        if (!Windows.IsVisible(UI_UID.Skill) && Windows.m_UIMainHUD?.UIQuickSlotManager.HasRoomForSkill != true)
        {
            return default;
        }
        uint skill = Data.m_dicSkillList.FirstOrDefault(static skill => skill.Value.IsNew
            && CGameTable.PlayerSkill.GetValue(skill.Key) is { m_Skill_Type: not ESkillType.ST_Passive } row
            && SkillRules.Lists(row)
            && !Data.QuickSlots.Values.Any(slot => slot.m_nIndex == skill.Key)).Key;
        return skill != 0 && Skill(skill) is ({ } next, var step) ? (next, step == "Lesson_Menu" ? "Lesson_NewSkill" : step) : default;
    }

    /// <summary>The next step to use the first stat points. Players who have done it once know the red dot.</summary>
    private static (UIBox?, string?) SpendFirstPoints()
    {
        if (Data.m_MyPlayer.m_cAP <= 0 || CUIStatsSetting.HasInvested)
        {
            return default;
        }
        if (Windows.GetWindow<CUIStatsSetting>() is { IsVisible: true } table)
        {
            return table.TotalTempPoint > 0
                ? (Part(UI_UID.StatWindowPopup, "m_btnConfirm"), "Lesson_Thing")
                : (Part(UI_UID.StatWindowPopup, "m_btnRecommend"), "Lesson_Points");
        }
        if (Windows.IsVisible(UI_UID.StatInfoPanel))
        {
            return (Part(UI_UID.StatInfoPanel, "m_btnDistributeStat"), "Lesson_Thing");
        }
        return InMenu("Btn_CharInfo", "Lesson_Character") is ({ } next, var step)
            ? (next, step == "Lesson_Menu" ? NewPoints : step)
            : default;
    }

    /// <summary>The next step to use a skill: read its book, put it into a quick slot, then use it.</summary>
    private static (UIBox?, string) Skill(uint skill)
    {
        if (!Data.m_dicSkillList.ContainsKey(skill))
        {
            return Given(thing => thing is CGameTable.SItemDataConsumptionSpecial book && book.Get_Skill_ID == skill);
        }
        bool shown = Windows.IsVisible(UI_UID.Skill);
        if (Data.QuickSlots.Values.Any(slot => slot.m_nIndex == skill))
        {
            return (SlotsUse ? Slot(slot => slot.Skill?.m_Index == skill) : null, "Lesson_Use");
        }
        if (!shown)
        {
            return InMenu("Btn_Skill", "Lesson_Skills");
        }
        return Windows.GetWindow<CUISkill>()!.SelSkillSlot?.SkillIndex == skill ? (Slot(static slot => slot.Empty), "Lesson_Slot")
            : Part(UI_UID.Skill, $"Skill{skill}") is { } listed ? (listed, "Lesson_Skill")
            : (Part(UI_UID.Skill, $"View {(int?)CGameTable.PlayerSkill.GetValue(skill)?.RootCategory}"), "Lesson_Thing");
    }

    /// <summary>The next step to a button in the main menu. The step to the menu itself waits while news is shown in the same place.</summary>
    private static (UIBox?, string) InMenu(string button, string step)
    {
        if (Windows.IsVisible(UI_UID.MainMenu))
        {
            return OnDisplay(button) is { } row ? (row, step) : (OnDisplay(CUIMainMenu.All), "Lesson_Thing");
        }
        bool waits = Windows.GetCurrentWindow == null && !Turns.MaySay(NewsKind.Way);
        return waits ? default : (OnDisplay("m_MenuButton"), "Lesson_Menu");
    }

    /// <summary>Whether a press on a quick slot uses it. In the windows of the bag and the skills, a press fills the slot instead.</summary>
    private static bool SlotsUse => Windows.m_UIMainHUD?.UIQuickSlotManager.Owner == UI_UID.MainHUD;

    private static UIBox? Slot(Predicate<QuickSlotButton> wanted)
    {
        for (int i = 0; i < CUIQuickSlotManager.MAX_QUICK_SLOT_COUNT; i++)
        {
            if (Windows.m_UIMainHUD?.UIQuickSlotManager.GetQuickSlot(i) is { ACTIVE: true } slot && slot.Node.Active && wanted(slot))
            {
                return slot.Node.Get<UIBox>();
            }
        }
        return null;
    }

    private static UIBox? OnDisplay(string name) => Windows.m_UIMainHUD is { Node.Active: true } display ? Find(display.Node, name) : null;
    private static UIBox? Part(UI_UID window, string name) =>
        Windows.GetWindow(window) is { IsVisible: true } shown ? Find(shown.Node, name) : null;

    // the last one is a shortcut, which the main menu doesn't cover
    private static UIBox? Find(Node below, string name) => below.ActiveBelow<UIBox>().FindLast(box => box.Node.Name == name);
}
