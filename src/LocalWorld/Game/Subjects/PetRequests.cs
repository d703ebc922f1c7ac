namespace Tiv.LocalWorld.Game;

/// <summary>Pets: whoever opens a basket has one, and it comes when it is called.</summary>
internal sealed class PetRequests(World world) : Requests(world)
{
    /// <summary>It comes out at once.</summary>
    public Protocol.ErrorCode Adopt(Hero hero, uint card)
    {
        if (hero.Zone.Data.Boxes.GetValueOrDefault(card) is not [var pet, ..])
        {
            return Protocol.ErrorCode.ERR_NO_USE_ITEM;
        }
        hero.Character.Pets.Add(pet.Index);
        var msg = new CNetMsg(Protocol.SC_PET_ADD_ACK);
        msg.Add(1);
        msg.Add(pet.Index);
        hero.Send(msg);
        Come(hero, pet.Index);
        return Protocol.ErrorCode.ERR_SUCCESS;
    }

    [Request(Protocol.CS_PET_SUMMON_REQ)]
    private void Call(Hero hero, CNetMsg msg) => Come(hero, msg.GetUint());

    private void Come(Hero hero, uint pet)
    {
        bool mine = hero.Character.Pets.Contains(pet);
        var answer = new CNetMsg(Protocol.SC_PET_SUMMON_ACK);
        answer.Add((int)(mine ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_INVALID_TARGET));
        answer.Add(hero.Id);
        answer.Add(pet);
        answer.Add(1);
        hero.Send(answer);
        if (mine)
        {
            hero.Character.LastPet = pet;
            World.Get<Field>().Tell(hero, EQuestMissionType.QMT_PET_SUMMON_CNT, pet);
        }
    }

    [Request(Protocol.CS_PET_SUMMON_CANCEL_REQ)]
    private void SendAway(Hero hero, CNetMsg msg)
    {
        var answer = new CNetMsg(Protocol.SC_PET_SUMMON_CANCEL_ACK);
        answer.Add(0);
        answer.Add(hero.Id);
        answer.Add(hero.Character.LastPet);
        hero.Send(answer);
        hero.Character.LastPet = 0;
    }
}
