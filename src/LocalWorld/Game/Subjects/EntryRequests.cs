/*
 * Answers the client's first requests in two stages. MyPlayer sends the character's record,
 * followed by skills, bag, runes, quick slots and talents. FirstCall later sends the lists of the
 * other subjects and then lets each subject greet the player. The remaining handlers answer single
 * list requests, partly with the same methods that the two stages use.
 */
namespace Tiv.LocalWorld.Game;

/// <summary>Requests when a character enters the world, and the data that is sent then.</summary>
internal sealed partial class EntryRequests(World world) : Requests(world)
{
    [Request(Protocol.CS_MY_PLAYER_INFO_REQ)]
    private void MyPlayer(Hero hero, uint uid)
    {
        var answer = new CNetMsg(Protocol.SC_MY_PLAYER_INFO_ACK);
        // The result comes first in the message, and the record follows only on success. A uid
        // other than the player's own gets just the error, and none of the lists below.
        answer.Add((int)(uid == hero.Id ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_NO_CHAR));
        if (uid == hero.Id)
        {
            hero.FullRecord().Add(answer);
        }
        hero.Send(answer);
        if (uid != hero.Id)
        {
            return;
        }
        // clients don't ask for these, and a quick slot stays empty if its skill or item isn't known yet
        TellSkills(hero);
        hero.Bag.TellAll();
        BagRequests.TellRunes(hero);
        World.Get<QuickSlotRequests>().TellAll(hero);
        TalentRequests.Tell(hero);
    }

    /// <summary>Sends the lists that the client is ready for.</summary>
    [Request(Protocol.CS_PLAYER_LOAD_FIRST_CALL_REQ)]
    private void FirstCall(Hero hero)
    {
        World.Get<QuestRequests>().TellAll(hero);
        PetRequests.TellAll(hero);
        TellEffects(hero);
        World.Get<CollectionRequests>().TellAll(hero);
        World.Get<CardRequests>().TellAll(hero);
        World.Get<EmblemRequests>().TellAll(hero);
        EngravingRequests.Tell(hero);
        ImprintRequests.Tell(hero);
        ForceRequests.TellAll(hero);
        StoreRequests.TellWaiting(hero);
        EmoteRequests.TellAll(hero);
        World.Get<PartyRequests>().TellAll(hero);
        World.Get<TitleRequests>().Begin(hero);
        World.Get<FriendRequests>().Begin(hero);
        World.Get<PostRequests>().Begin(hero);
        World.Get<ParcelRequests>().Begin(hero);
        LinkRequests.Begin(hero);
        RecoveryRequests.TellReports(hero);
        RecoveryRequests.TellLosses(hero);
        AttendanceRequests.TellAll(hero);
        PersonCheckRequests.Tell(hero);
        // Greeting comes last, so that what a subject sends here follows the lists. An open
        // engraving offer, for example, arrives after the list of engraved lines.
        World.Subjects.ForEach(subject => subject.Greet(hero));
    }

    [Request(Protocol.CS_ITEM_INVEN_LIST_REQ)]
    private void Bag(Hero hero) => hero.Bag.TellAll();

    [Request(Protocol.CS_MONSTER_BUFF_LIST_REQ)]
    private void CreatureEffects(Hero hero) => hero.Send(Answers.SC_MONSTER_BUFF_LIST_ACK([]));

    /// <summary>
    /// Used is the server time that FightRequests.Use stores for a skill. Ordinary attacks don't
    /// update it.
    /// </summary>
    private static void TellSkills(Hero hero)
    {
        List<(uint Skill, long Used)> skills = [];
        foreach ((uint skill, long used) in hero.Character.Skills)
        {
            skills.Add((skill, used));
        }
        hero.Send(Answers.SC_SKILL_LIST_ACK(hero.Id, skills));
    }

    /// <summary>
    /// Answers the client's own request and is also called by FirstCall, so both send the same
    /// list.
    /// </summary>
    [Request(Protocol.CS_BUFF_LIST_REQ)]
    private static void TellEffects(Hero hero)
    {
        CNetData.CBuffData[] running = [.. hero.Effects.Told];
        hero.Send(Answers.SC_BUFF_LIST_ACK(hero.Id, [.. running]));
    }
}
