/*
 * Plays the game in a loop and logs its progress. Evenings lets half a second pass through Spend,
 * updates its statistics, and calls Act, which takes one branch for whatever is on the screen.
 * Only when no window asks for attention does Act look after the character with Care and move on
 * with StepAside and GoOn. Time is measured in _played, the seconds handed to Spend, and not by a
 * clock; Again, News, Write and the silence check depend on it, so waiting has to go through
 * Spend.
 */
using System.Globalization;
using System.Numerics;
using Tiv.Engine;

namespace Tiv.Desktop;

/// <summary>
/// Plays several evenings like a player who follows the screen: the quest list, lessons, offers, the shop. Reports when
/// each level was reached, with how much gold and how many deaths, and what was new on the way.
/// </summary>
internal sealed partial class Script
{
    private const float Glance = 0.5f, LongStep = 1f / 15, ReadingTime = 8, ShoppingTime = 60;
    /// <summary>
    /// In seconds of _played: 20 minutes without a logged line are a silence, 8 hours are the
    /// limit, and an evening has 30 minutes.
    /// </summary>
    private const float Silence = 1200, NeverLongerThan = 8 * 3600, Evening = 1800;
    private const float LongHunt = 120;
    private const int MostSilences = 3;
    private const int RoomKept = 12;
    /// <summary>
    /// Empty never sells these, even if the item table allows it.
    /// </summary>
    private static readonly uint[] s_kept =
    [
        Known.RedDraught, Known.StrongRedDraught, Known.RiverClay, Known.LanternResin, Known.FreshSilvergrass, Known.TemperingScroll,
        Known.FerrymansBox, Known.FerrymansChest,
    ];
    /// <summary>
    /// Restocks below 8 potions and fills up to 40, at 50 gold each.
    /// </summary>
    private const int FewDraughts = 8, PackedDraughts = 40, DraughtPrice = 50;

    private readonly HashSet<string> _known = [];
    /// <summary>
    /// For each subject, the value of _played when Again last returned true.
    /// </summary>
    private readonly Dictionary<string, float> _lately = [];
    private float _lastWord, _played, _lastNews, _longestLull, _lullAt;
    private int _falls, _spent, _silences;
    /// <summary>
    /// The great creature that was targeted last, with the time and the number of potions at the
    /// start of the fight.
    /// </summary>
    private (CActorMonster Creature, float Since, int Draughts)? _greatFight;
    private bool _hears, _hasFallen;

    /// <summary>Whether the character hunts and has no quest meanwhile, or only one that asks for more gold.</summary>
    private bool _hasNoQuest;

    /// <summary>Seconds without a quest: at present, the longest ever, and on this level.</summary>
    private float _noQuest, _longestNoQuest, _noQuestOnLevel;

    /// <summary>The number of potions. Both kinds share one limit.</summary>
    private static int Draughts => Own.GetItemTotleCount(Known.RedDraught) + Own.GetItemTotleCount(Known.StrongRedDraught);

    private static CNetData Own => CNetData.s_Instance;
    private static CNetData.CPlayerGameData Me => Own.m_MyPlayer;
    private static CNetHandler Net => CNetHandler.s_Instance;

    /// <summary>Plays until a level is reached. False if that takes too long because something is stuck.</summary>
    private bool Evenings(int goal)
    {
        COption.SleepMode = false; // otherwise it would start, because nobody moves the mouse
        _stepLength = LongStep;
        int level = Me.m_bLevel;
        if (!_hears)
        {
            _hears = true; // listeners are added only once, because a script may play several evenings in a row
            // A learnt skill is news and so ends a lull. A finished quest is only written, which
            // breaks a silence but not a lull.
            Net.SkillLearnt.Add(skill => News($"skill {CGameTable.PlayerSkill.GetValue(skill)?.m_Name}"));
            Net.QuestRewarded.Add(news => Write($"done: {CGameTable.QuestData.GetValue(news.Quest).Sub_Category_Name}"));
        }
        float counted = _played;
        // The level alone may not end the loop: it goes on while IsAskedFor(goal) holds. Evenings
        // doesn't reset _played, so the limit counts earlier calls too.
        while ((Me.m_bLevel < goal || IsAskedFor(goal)) && _played < NeverLongerThan && !App.QuitAsked)
        {
            Spend(Glance);
            // Includes time that Act spent in the previous round: after a visit to the shop, 60.5
            // seconds are counted here instead of 0.5.
            CountNoQuest(_played - counted);
            counted = _played;
            // Also true in the first round, which therefore announces evening 1. After 1800.5
            // seconds, 1800.5 / 1800 is cut to 1 and gives evening 2.
            if (Again("evening", Evening))
            {
                Write($"EVENING {(int)(_played / Evening) + 1}");
                _services!.Answers.Run("night"); // opens places again that have closed for the day
            }
            if (Me.m_bLevel > level)
            {
                level = Me.m_bLevel;
                Write($"LEVEL {level} gold {Own.m_PropertyData.Gold} spent {_spent} falls {_falls} draughts {Draughts}"
                    + $" power {Me.m_Ability.m_nRealPower} without a quest {_noQuestOnLevel / 60:0.0} minutes");
                _noQuestOnLevel = 0;
            }
            // Write sets _lastWord, so the next silence needs another 20 minutes without a line.
            // The third one ends the loop.
            if (_played - _lastWord > Silence)
            {
                UI_UID? window = CUIManager.HasInstance ? CUIManager.s_Instance.GetCurrentWindow?.UID : null;
                Write($"SILENCE on {Net.MapID}, window {window}, quest {CQuestManager.QuestTargetQuestIndex},"
                    + $" loading {CLoading.Background}");
                File.WriteAllBytes($"silence-{_silences++}.png", screen.Picture());
                if (_silences == MostSilences)
                {
                    break;
                }
            }
            // Act uses these singletons without checking them. While a map loads, only time
            // passes, and the silence check above still notices a loading screen that never ends.
            if (!CLoading.Background
                && CUIManager.HasInstance
                && CActorMyPlayer.HasInstance
                && CMapManager.HasInstance
                && CMapManager.IsMapStart)
            {
                Act(CUIManager.s_Instance);
            }
        }
        Write($"END level {Me.m_bLevel}, longest hunt without a quest {_longestNoQuest / 60:0.0} minutes,"
            + $" longest time without anything new {_longestLull / 60:0.0} minutes, at minute {_lullAt / 60:0}");
        // Decided by the level alone, whichever condition ended the loop.
        return Me.m_bLevel >= goal;
    }

    private void CountNoQuest(float seconds)
    {
        if (_hasNoQuest)
        {
            _noQuest += seconds;
            _noQuestOnLevel += seconds;
            _longestNoQuest = Math.Max(_longestNoQuest, _noQuest);
        }
        else
        {
            // Only the end of a long hunt is reported: 130 seconds give "2.2 minutes", 100 seconds
            // give no line. _noQuestOnLevel isn't cleared here, because it adds up all hunts until
            // the next level.
            if (_noQuest > LongHunt)
            {
                Write($"hunted for {_noQuest / 60:0.0} minutes without a quest");
            }
            _noQuest = 0;
        }
    }

    private void Spend(float seconds)
    {
        Pass(seconds);
        _played += seconds;
    }

    private void Write(string what)
    {
        // Each line counts as a sign of life and postpones the silence in Evenings.
        _lastWord = _played;
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{_played / 60,6:0.0} L{Me.m_bLevel,-2} {what}"));
    }

    private void News(string what)
    {
        if (_known.Add(what))
        {
            // A lull is measured when something new ends it, so _lullAt is the moment of its end.
            // Texts that are already known don't get here and leave the lull running.
            if (_played - _lastNews > _longestLull)
            {
                (_longestLull, _lullAt) = (_played - _lastNews, _played);
            }
            _lastNews = _played;
            Write($"new: {what}");
        }
    }

    /// <summary>True at most once in the given number of seconds for each subject.</summary>
    private bool Again(string what, float seconds)
    {
        // A refused call doesn't move the stored time: with 120 seconds and a success at 100, the
        // answer is false at 219 and true at 220. A success is stored at once, so callers ask this
        // last, after all their other conditions.
        if (_lately.TryGetValue(what, out float then) && _played - then < seconds)
        {
            return false;
        }
        _lately[what] = _played;
        return true;
    }

    private void Act(CUIManager windows)
    {
        // Comes before the windows are handled, so that places and fights are noticed even while
        // one is open.
        SeeNews();
        if (windows.IsVisible(UI_UID.ConditionalShopPopup))
        {
            if (CActorMyPlayer.s_Instance.m_blBattleMode)
            {
                Write("AN OFFER in a fight");
            }
            windows.CloseWindow(UI_UID.ConditionalShopPopup);
        }
        else if (CMessageBox.isVisible)
        {
            PressShown("m_YesButton", "m_OkButton");
        }
        else if (windows.IsVisible(UI_UID.DeathPopup))
        {
            // The window may stay for several rounds. The button is tried in each of them, but the
            // death is counted once in 8 seconds.
            if (Again("fall", 8))
            {
                _falls++;
                _hasFallen = true;
                (int plain, int strong) = (Own.GetItemTotleCount(Known.RedDraught), Own.GetItemTotleCount(Known.StrongRedDraught));
                Write($"fell, {plain} + {strong} draughts in the bag");
            }
            PressShown("m_btnConfirm");
        }
        else if (windows.IsVisible(UI_UID.DungeonResult) && !CMapManager.On(EMapType.MT_TOWER_OF_CHALLENGE))
        {
            PressShown("m_btnOutTowerOfChallenger", "m_btnTouch"); // the window appeared after the character had already left
        }
        else if (windows.IsVisible(UI_UID.QuestDialogue)
            || windows.IsVisible(UI_UID.QuestAgreePopup)
            || windows.IsVisible(UI_UID.QuestCompletePopup))
        {
            // Reads for 8 seconds, then presses on without waiting until 16 seconds have passed
            // since the reading began. So the further pages of one talk go by quickly.
            if (Again("talk", ReadingTime * 2))
            {
                Spend(ReadingTime);
            }
            PressShown("m_SkipButton", "m_YesButton", "m_RewardButton");
        }
        else if (windows.IsVisible(UI_UID.GuideWindow))
        {
            if (Shown("m_Guide_Center")?.Get<UIBox>() is { } shown)
            {
                // between slots and rows there is nothing that could be pressed by mistake
                Vector2 inside = shown.ScreenMiddle - shown.Size / 8;
                Touch(InputKind.TouchDown, inside);
                Touch(InputKind.TouchUp, inside);
            }
        }
        else if (windows.GetCurrentWindow is { UseEscape: true } window)
        {
            Write($"closes {window.UID}");
            PressKey(nameof(Key.Escape));
        }
        else if (CActorMyPlayer.s_Instance.IsAlive)
        {
            // Also reached when the current window doesn't close with the back key; such a window
            // doesn't stop the character.
            Care();
            if (!StepAside())
            {
                GoOn(windows);
            }
        }
    }

    private bool PressShown(params string[] names)
    {
        // The order of the names is the order of preference. A button whose middle is covered is
        // passed over, and at most one is pressed.
        foreach (string name in names)
        {
            if (Shown(name) is { } node && node.Get<UIBox>() is { } box && IsOnTop(node, box.ScreenMiddle))
            {
                Touch(InputKind.TouchDown, box.ScreenMiddle);
                Touch(InputKind.TouchUp, box.ScreenMiddle);
                return true;
            }
        }
        return false;
    }

    private void SeeNews()
    {
        News($"place {CGameTable.MapData.GetValue(CMapManager.s_Instance.MapID).Name}");
        if (CActorMyPlayer.s_Instance.GetAttackTarget() is CActorMonster creature)
        {
            News($"creature {creature.GetName()}");
            // The same creature doesn't start the record again, so time and potions count from the
            // first sight of it as a target. Another great creature replaces the record.
            if (creature.IsGreat && creature != _greatFight?.Creature)
            {
                _greatFight = (creature, _played, Draughts);
            }
        }
        if (_greatFight is { Creature.IsAlive: false } fight)
        {
            // With 30 potions at the start and 22 now, the fight took 8.
            Write($"beat {fight.Creature.GetName()} in {_played - fight.Since:0} seconds, for {fight.Draughts - Draughts} draughts");
            _greatFight = null;
        }
    }

    /// <summary>Takes care of the character: equipment, points to spend, skill books, potions.</summary>
    private void Care()
    {
        PutOn();
        Keep();
        if (Me.m_cAP > 0 && UISignal.IsSignal(UISignal.ESignalType.Btn_CharInfo) && Again("points", 30))
        {
            // spends the points as the window recommends
            CGameTable.SPlayerLevel level = CGameTable.PlayerLevel.GetValue(Me.m_bClass, Me.m_bLevel);
            Net.cs_player_ap_use_req((short)(level.STR + level.Encourage_STR),
                (short)(level.CON + level.Encourage_CON),
                (short)(level.DEX + level.Encourage_DEX),
                (short)(level.INT + level.Encourage_INT),
                (short)(level.WIZ + level.Encourage_WIZ));
        }
        bool Teaches(CNetData.CItemData item) =>
            CGameTable.ItemData.GetValue(item.m_item_index) is
                CGameTable.SItemDataConsumptionSpecial { m_Get_Skill_ID: not 0 and var skill }
                && !Own.m_dicSkillList.ContainsKey(skill);
        // Copied to an array, because using a book may change the bag during the loop.
        foreach (CNetData.CItemData book in Own.m_dicInvenItem.Values.Where(Teaches).ToArray())
        {
            // All books share one subject: after one has been used, the others wait for a round at
            // least 3 seconds later.
            if (Again("book", 3))
            {
                CUIManager.s_Instance.UseWithCheck(book, false, false);
            }
        }
        ArrangeSkills();
        if (Own.InventoryRemainingCount < RoomKept && Again("sell", 120))
        {
            Empty();
        }
        // With 3 potions and 1000 gold this is min(37, 20) = 20. With more than 40 potions it is
        // negative, and the check below refuses it.
        int wanted = (int)Math.Min(PackedDraughts - Draughts, Own.m_PropertyData.Gold / DraughtPrice);
        // After a death the bag is filled up even if 8 or more potions are left. _hasFallen stays
        // set until a purchase, so a character without enough gold buys later. A living great
        // creature as target postpones the purchase.
        if ((_hasFallen || Draughts < FewDraughts)
            && wanted > 5
            && CActorMyPlayer.s_Instance.GetAttackTarget() is not CActorMonster { IsGreat: true, IsAlive: true }
            && Again("shop", 120))
        {
            Write($"buys {wanted} draughts");
            _spent += wanted * DraughtPrice;
            _hasFallen = false;
            CActorMyPlayer.s_Instance.Rest();
            // No shop window is used: for 20 potions, commands to the local world take 1000 gold,
            // hand over the potions and move the character.
            _services!.Answers.Run($"gold {-wanted * DraughtPrice}");
            _services!.Answers.Run($"give {Known.RedDraught} {wanted}");
            _services!.Answers.Run("teleport 35,13");
            Spend(ShoppingTime); // the time for the way to the shop and back
        }
    }

    /// <summary>Puts on stronger equipment. It is offered only for a few seconds.</summary>
    private void PutOn()
    {
        // The text is visible only while there is an offer. Care checks this first in each of its
        // rounds, so that the short offer isn't missed.
        if (Shown("m_EquipItemPowerText") != null)
        {
            CUIManager.s_Instance.m_UIMainHUD!.OnEquipItem();
        }
    }

    /// <summary>Sells things that the character doesn't wear. Called when the bag is nearly full.</summary>
    private void Empty()
    {
        // Spare is what is neither worn, locked nor listed in s_kept, may be sold according to the
        // item table, and teaches no skill.
        bool IsSpare(CNetData.CItemData item) =>
            !Me.EquipItemList.Contains(item.m_item_uid)
                && !item.m_blLock
                && !s_kept.Contains(item.m_item_index)
                && CGameTable.ItemData.GetValue(item.m_item_index) is { m_Sell_Check: true } row
                && row is not CGameTable.SItemDataConsumptionSpecial { m_Get_Skill_ID: not 0 };
        // At most 60 things per visit. Care leaves at least 120 seconds between visits, and the
        // rest waits until then.
        CNetData.CItemData[] spare = [.. Own.m_dicInvenItem.Values.Where(IsSpare).Take(60)];
        if (spare.Length > 0)
        {
            (string Name, long Gold)[] worth = [.. spare
                .Select(static item => (Row: CGameTable.ItemData.GetValue(item.m_item_index)!, item.m_cCnt))
                .GroupBy(static item => item.Row.Name.ToString(),
                    static item => (long)item.Row.Sell_Price * item.m_cCnt, static (name, gold) => (name, gold.Sum()))
                .OrderByDescending(static kind => kind.Item2)];
            // Each entry of worth is one item name with the value of all its stacks, the highest
            // first: stacks of 20 and 10 at 15 gold each make 450.
            long gold = worth.Sum(static kind => kind.Gold);
            Write($"sells {spare.Length} things for {gold} gold, most of it for {string.Join(", ", worth.Take(3))}");
            // one by one, because a thing that can't be sold would prevent the sale of all others
            foreach (CNetData.CItemData item in spare)
            {
                uint counter = CGameTable.ItemData.GetValue(item.m_item_index) is { Sell_Moeny_Type: EPropertType.REDGEM }
                    ? Known.TheRedDrawer
                    : Known.TurnipsOldThings;
                Net.cs_shop_sell_list_req(counter, [new CNetData.CItemSimpleDataUID
                {
                    m_lItemUID = item.m_item_uid,
                    m_nItemCnt = item.m_cCnt,
                }]);
            }
            // Spent once for the whole sale, not for each thing.
            Spend(ShoppingTime);
        }
    }

    private void ArrangeSkills()
    {
        bool IsOnNoSlot(uint skill) =>
            skill > 100
                && CGameTable.PlayerSkill.GetValue(skill) is { m_Skill_Type: not ESkillType.ST_Passive }
                && !Own.QuickSlots.Values.Any(slot => slot.m_nIndex == skill);
        foreach (uint skill in Own.m_dicSkillList.Keys.Where(IsOnNoSlot))
        {
            // Looks for the first of the places 0 to 15 that no filled slot occupies; a slot with
            // index 0 counts as free. The default is -1, because 0 is a valid place.
            int free = Enumerable.Range(0, 2 * 8)
                .FirstOrDefault(static place => !Own.QuickSlots.Values.Any(slot => slot.m_nSlot == place && slot.m_nIndex != 0), -1);
            // Each skill has its own subject here, so waiting for one doesn't hold up another.
            if (free >= 0 && Again($"slot {skill}", 5))
            {
                Net.cs_quickslot_new_req(free, (int)QuickSlotButton.ESlotType.ST_SKILL, skill, skill);
            }
        }
    }
}
