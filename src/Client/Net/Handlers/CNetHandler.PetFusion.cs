/*
 * Sends requests to fuse and draw pets, and passes the results on as signals. Fusions, restored
 * records and repeated draws all end in PetsDrawn with a PetDraw that describes the cards. What a
 * fusion or draw was made from isn't in the server's answer, so it is read from two index fields
 * in NetData, which must be set before the answer arrives and are reset to 0 after it.
 */
namespace Tiv;

/// <summary>Fusing pets, drawing them, and drawing again.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>Raised with drawn pets, to be shown as cards.</summary>
    public Signal<PetDraw> PetsDrawn { get; } = new();
    /// <summary>
    /// Raised once NetData.m_listRestorePet has been refilled.
    /// </summary>
    public Signal PetRecordTold { get; } = new();
    /// <summary>
    /// Also raised after a failure, with no offers.
    /// </summary>
    public Signal<(int Owned, List<CNetData.CPetRepickInfo> Offers)> PetRepicksListed { get; } = new();

    /// <summary>Raised when an offer has changed; without any tries left it has ended.</summary>
    public Signal<CNetData.CPetRepickInfo> PetRepicked { get; } = new();
    /// <summary>
    /// Carries the number of the offer whose pet was kept.
    /// </summary>
    public Signal<int> PetRepickTaken { get; } = new();

    /// <param name="Source">What the pets were drawn from: goods, a pet or a grade.</param>
    /// <param name="Waits">True if the pet isn't owned yet and can be drawn again.</param>
    public sealed record PetDraw(PetPickType Type, List<uint> Pets, uint Source, uint Except = 0, bool Waits = false);

    public void cs_pet_compose_record_last_req() => Ask(CS_PET_COMPOSE_RECORD_LAST_REQ());
    public void cs_pet_compose_confirm_req(int nPetGrade) => SendAndWait(CS_PET_COMPOSE_CONFIRM_REQ(nPetGrade));
    public void cs_pet_repick_list_req() => Ask(CS_PET_REPICK_LIST_REQ());

    public void cs_pet_compose_from_record_req() => SendAndWait(CS_PET_COMPOSE_FROM_RECORD_REQ());

    public void cs_pet_compose_req(PetPickType nPickType, List<CNetData.CPetCnt> listPetCnt)
    {
        SendAndWait(CS_PET_COMPOSE_REQ((int)nPickType, listPetCnt));
    }

    /// <summary>
    /// The pet's index isn't sent; it is kept with the request, and sc_pet_repick_ack reads it back
    /// as the pet to except.
    /// </summary>
    public void cs_pet_repick_req(int _nPetRepickUID, uint _nPetIndex) =>
        Send(CS_PET_REPICK_REQ(_nPetRepickUID), about: _nPetIndex);

    /// <summary>Keeps the pet that was drawn.</summary>
    public void cs_pet_repick_pix_req(int _nPetRepickUID) =>
        Send(CS_PET_REPICK_PIX_REQ(_nPetRepickUID), about: _nPetRepickUID);

    [Answer(Protocol.SC_PET_COMPOSE_ACK)]
    private void sc_pet_compose_ack(Protocol.ErrorCode result, PetPickType type, List<uint> won)
    {
        // Kept in a variable rather than returning early, because the two source fields have to be
        // reset after a failure too.
        bool failed = TellFailure(result);
        if (!failed && won is { Count: > 0 } pets)
        {
            // Zeros are empty places: 12, 0, 30 becomes 12, 30.
            pets.RemoveAll(static pet => pet == 0);
            // Relies on the order of PetPickType: Fusion uses the fusion index, types below it the
            // store index, and types above it have no source.
            uint source = type == PetPickType.Fusion ? NetData.m_nPickIndexForFusion
                : type < PetPickType.Fusion ? NetData.m_nStoreIndexForPetPick
                : 0;
            PetsDrawn.Raise(new PetDraw(type, pets, source));
        }
        // Comes after the PetDraw is built, and keeps the next draw from showing an old source.
        NetData.m_nStoreIndexForPetPick = NetData.m_nPickIndexForFusion = 0;
    }

    [Answer(Protocol.SC_PET_COMPOSE_CONFIRM_ACK)]
    private void sc_pet_compose_confirm_ack(Protocol.ErrorCode result, uint petId)
    {
        // A pet number of 0 means there is nothing to show, so no signal is raised.
        if (!TellFailure(result) && petId is not 0 and var pet)
        {
            PetsDrawn.Raise(new PetDraw(PetPickType.Fusion_Confirm, [pet], NetData.m_nPickIndexForFusion));
        }
        NetData.m_nStoreIndexForPetPick = NetData.m_nPickIndexForFusion = 0;
    }

    [Answer(Protocol.SC_PET_COMPOSE_RECORD_LAST_ACK)]
    private void sc_pet_compose_record_last_ack([Sent(3)] uint[] pets)
    {
        NetData.m_listRestorePet.Clear();
        // All three entries are stored as sent, zeros included.
        NetData.m_listRestorePet.AddRange(pets);
        PetRecordTold.Raise();
    }

    [Answer(Protocol.SC_PET_COMPOSE_FROM_RECORD_ACK)]
    private void sc_pet_compose_from_record_ack(Protocol.ErrorCode result, PetPickType type, List<uint> pets)
    {
        if (!TellFailure(result))
        {
            // The source is 0 here, and the two fields in NetData are left alone.
            PetsDrawn.Raise(new PetDraw(type, pets, 0));
        }
    }

    [Answer(Protocol.SC_PET_REPICK_LIST_ACK)]
    private void sc_pet_repick_list_ack(Protocol.ErrorCode result, int owned, List<CNetData.CPetRepickInfo> petRepicks)
    {
        bool failed = TellFailure(result);
        // Raised on failure too, so that a waiting list is emptied instead of left as it was.
        PetRepicksListed.Raise((owned, failed ? [] : petRepicks));
    }

    [Answer(Protocol.SC_PET_REPICK_ACK)]
    private void sc_pet_repick_ack(Protocol.ErrorCode result, CNetData.CPetRepickInfo offer)
    {
        if (!TellFailure(result))
        {
            PetRepicked.Raise(offer);
            // The source is the offer's grade here. Waits follows the tries left: with 2 the pet
            // can still be drawn again, with 0 it can't.
            PetsDrawn.Raise(new PetDraw(PetPickType.Repick, [offer.m_nPetIndex],
                (uint)offer.m_nPetGrade, Asked<uint>(), Waits: offer.m_nRepickCount > 0));
        }
    }

    [Answer(Protocol.SC_PET_REPICK_PIX_ACK)]
    private void sc_pet_repick_pix_ack(Protocol.ErrorCode result)
    {
        // The answer doesn't name the offer, so its number comes from the request, and without a
        // request there is nothing to raise.
        if (!TellFailure(result) && WasAsked)
        {
            PetRepickTaken.Raise(Asked<int>());
        }
    }
}
