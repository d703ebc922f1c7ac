/*
 * Keeps what a character has laid on the numbered quick slots, and tells the client about changes.
 * Requests to fill or change a slot go through Change, which checks the slot number, while Place
 * puts a learnt skill straight on a free slot; both end in Put, which stores the content and sends
 * the answer. The slots are a dictionary on the character, so a slot without an entry is empty.
 */
namespace Tiv.LocalWorld.Game;

/// <summary>The skills and items on the quick slots.</summary>
internal sealed partial class QuickSlotRequests(World world) : Requests(world)
{
    /// <summary>
    /// Valid slots are 0 to 47; Change refuses other numbers.
    /// </summary>
    private const int Most = 48;

    public void TellAll(Hero hero)
    {
        List<CNetData.CQuickslotData> slots = [];
        foreach ((int slot, QuickSlot content) in hero.Character.QuickSlots)
        {
            slots.Add(Entry(slot, content));
        }
        hero.Send(Answers.SC_QUICKSLOT_LIST_ACK(hero.Id, slots));
    }

    [Request(Protocol.CS_QUICKSLOT_NEW_REQ)]
    private void New(Hero hero, uint unused, int slot, int type, uint index, ulong thing)
    {
        bool isSkill = type == (int)QuickSlotButton.ESlotType.ST_SKILL;
        // A skill found in the tables takes its content from its row. An item, or a skill index
        // that isn't in the tables, keeps the values that the client sent.
        QuickSlot content = isSkill && hero.Zone.Data.Skills.TryGetValue(index, out CGameTable.SSkillData? skill)
            ? QuickSlot.With(skill)
            : new QuickSlot { Type = type, Index = index, Thing = thing };
        Change(hero, slot, isNew: true, content);
    }

    [Request(Protocol.CS_QUICKSLOT_CHANGE_REQ)]
    private void Change(Hero hero, uint unused, int slot, int type, uint index, ulong thing, int auto) =>
        Change(hero, slot, isNew: false, new QuickSlot { Type = type, Index = index, Thing = thing, Auto = auto });

    /// <summary>Puts a newly learnt skill on a free quick slot, if there is one.</summary>
    public static void Place(Hero hero, uint skill)
    {
        // If slots 0, 1 and 3 are taken, this gives 2. The explicit -1 marks a full bar, because
        // the usual default of 0 would be a real slot.
        int free = Enumerable.Range(0, Most).FirstOrDefault(slot => !hero.Character.QuickSlots.ContainsKey(slot), -1);
        if (free >= 0
            && hero.Zone.Data.Skills.TryGetValue(skill, out CGameTable.SSkillData? row)
            && SkillRules.Lists(row)
            && row.Skill_Type != ESkillType.ST_Passive)
        {
            Put(hero, free, QuickSlot.With(row), isNew: true);
        }
    }

    private static void Change(Hero hero, int slot, bool isNew, QuickSlot content)
    {
        if (slot is >= 0 and < Most)
        {
            Put(hero, slot, content, isNew);
        }
        else
        {
            hero.Send(isNew
                ? Answers.SC_QUICKSLOT_NEW_ACK(hero.Id, Protocol.ErrorCode.ERR_NO_QUICKSLOT)
                : Answers.SC_QUICKSLOT_CHANGE_ACK(hero.Id, Protocol.ErrorCode.ERR_NO_QUICKSLOT));
        }
    }

    private static void Put(Hero hero, int slot, QuickSlot content, bool isNew)
    {
        // Type 0 means empty, so the entry is removed instead of stored, and Place can find the
        // slot free again. The answer still names the slot.
        if (content.Type == 0)
        {
            hero.Character.QuickSlots.Remove(slot);
        }
        else
        {
            hero.Character.QuickSlots[slot] = content;
        }
        hero.Send(isNew
            ? Answers.SC_QUICKSLOT_NEW_ACK(hero.Id, 0, Entry(slot, content))
            : Answers.SC_QUICKSLOT_CHANGE_ACK(hero.Id, 0, Entry(slot, content)));
        QuestRequests.Offer(hero, tell: true); // quests that only teach to place skills may not be needed any more
    }

    /// <summary>
    /// The id is the slot number plus one, so slot 0 is sent with id 1.
    /// </summary>
    private static CNetData.CQuickslotData Entry(int slot, QuickSlot content) => new()
    {
        m_lUID = slot + 1,
        m_nSlot = slot,
        m_nType = content.Type,
        m_nIndex = content.Index,
        m_lItemUID = content.Thing,
        m_nAuto = content.Auto,
    };
}
