namespace Tiv.LocalWorld.Game;

/// <summary>What lies on the quick slots.</summary>
internal sealed class QuickSlotRequests(World world) : Requests(world)
{
    private const int Most = 48;

    public void TellAll(Hero hero)
    {
        var answer = new CNetMsg(Protocol.SC_QUICKSLOT_LIST_ACK);
        answer.Add(hero.Id);
        answer.Add(hero.Character.QuickSlots.Count);
        foreach ((int slot, QuickSlot content) in hero.Character.QuickSlots)
        {
            Entry(slot, content).Add(answer);
        }
        hero.Send(answer);
    }

    [Request(Protocol.CS_QUICKSLOT_NEW_REQ)]
    private void New(Hero hero, CNetMsg msg) => Change(hero, msg, Protocol.SC_QUICKSLOT_NEW_ACK);

    [Request(Protocol.CS_QUICKSLOT_CHANGE_REQ)]
    private void Change(Hero hero, CNetMsg msg) => Change(hero, msg, Protocol.SC_QUICKSLOT_CHANGE_ACK);

    private static void Change(Hero hero, CNetMsg msg, int answerId)
    {
        msg.GetUint();
        int slot = msg.GetInt();
        var content = new QuickSlot { Type = msg.GetInt(), Index = msg.GetUint(), Thing = msg.GetUlong() };
        bool isSkill = content.Type == (int)QuickSlotButton.ESlotType.ST_SKILL;
        content.Auto = answerId == Protocol.SC_QUICKSLOT_CHANGE_ACK ? msg.GetInt() : isSkill ? 1 : 0; // a new skill is used by itself until the player says otherwise
        bool fits = msg.IsWhole() && slot is >= 0 and < Most;
        var answer = new CNetMsg(answerId);
        answer.Add(hero.Id);
        answer.Add((int)(fits ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_NO_QUICKSLOT));
        if (fits)
        {
            if (content.Type == 0)
            {
                hero.Character.QuickSlots.Remove(slot);
            }
            else
            {
                hero.Character.QuickSlots[slot] = content;
            }
            Entry(slot, content).Add(answer);
        }
        hero.Send(answer);
        QuestRequests.Offer(hero, tell: true); // whoever has just done so needs no lesson about it
    }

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
