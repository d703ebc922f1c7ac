/*
 * Sends the player's requests to equip, transform, awaken and transcend pets, and writes the
 * server's answers into NetData. The request methods only send; pet data changes when the matching
 * answer method runs, and a failed result leaves it as it was. Orb answers end in ShowOrbs, which
 * takes the buff from NetData, so the data has to be updated before it. Awakening and the unique
 * ability both go through RaisePet. A transcendence keeps its slot and kind with the request, and
 * the answer reads them back through Asked.
 */
namespace Tiv;

/// <summary>Orbs, forms, awakening and transcendence of pets.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>Raised with the skill of the player's new form; 0 means none.</summary>
    public Signal<uint> PetFormChanged { get; } = new();
    public Signal<PetTranscendence> PetTranscended { get; } = new();

    /// <summary>
    /// Pet and Source are the records that came with the answer. Success is the server's outcome,
    /// while Super and Slot repeat what the player asked for.
    /// </summary>
    public sealed record PetTranscendence(CNetData.CPetDataNet Pet, CNetData.CPetDataNet Source, bool Success, bool Super, int Slot);

    public void cs_pet_equip_parset_slot_open_req(int nPetIndex) => Send(CS_PET_EQUIP_PARSET_SLOT_OPEN_REQ(nPetIndex));
    public void cs_pet_transform_active_req(int nIndex, bool blActive) => Send(CS_PET_TRANSFORM_ACTIVE_REQ(nIndex, blActive));

    public void cs_pet_equip_req(uint _PetIdx, ulong _ItemId) => Send(CS_PET_EQUIP_REQ(_PetIdx, _ItemId));

    public void cs_petorb_unequip_ask(int partSet, int slot, uint petIndex) =>
        SendAndWait(CS_PETORB_UNEQUIP_REQ(partSet, slot, petIndex));

    /// <param name="byUse">1 uses the second set, 0 locks it.</param>
    public void cs_pet_equip_parset_slot_use_req(int nPetIndex, byte byUse) =>
        Send(CS_PET_EQUIP_PARSET_SLOT_USE_REQ(nPetIndex, byUse));

    public void cs_pet_awaken_req(int petIndex) => SendAndWait(CS_PET_AWAKEN_REQ(petIndex));

    public void cs_pet_unique_ability_open_req(int petIndex) => SendAndWait(CS_PET_UNIQUEABILLITY_OPEN_REQ(petIndex));

    /// <param name="_nSourcePetIdx">The pet that is used up for this.</param>
    public void cs_pet_transcend_req(uint _nTargetPetIdx, uint _nSourcePetIdx, bool _isSuperTranscend, int _nSlot) =>
        SendAndWait(CS_PET_TRANSCEND_REQ(_nTargetPetIdx, _nSourcePetIdx, _isSuperTranscend, _nSlot),
            about: (_nSlot, _isSuperTranscend));

    /// <summary>
    /// Nothing is cleared here first; each entry is just handed to AddEquipInfo.
    /// </summary>
    [Answer(Protocol.SC_PET_EQUIP_LIST_ACK)]
    private void sc_pet_equip_list_ack(List<CNetData.CPetEquipInfo> petEquips)
    {
        petEquips.ForEach(NetData.AddEquipInfo);
    }

    /// <summary>
    /// The answer doesn't name the orb's slot. It is taken from the item's row in the orb table, so
    /// an item without a row can't be placed and is only logged.
    /// </summary>
    [Answer(Protocol.SC_PET_EQUIP_ACK)]
    private void sc_pet_equip_ack(Protocol.ErrorCode result, uint pet, long thing,
        uint item, [Sent(CNetData.CPetEquipOrbInfo.Effects)] uint[] effects)
    {
        if (TellFailure(result))
        {
            return;
        }
        if (CGameTable.ItemData.GetValueItemPetOrb(item) is not { } row)
        {
            Logger.Error($"Item {item} is no orb.");
            return;
        }
        CNetData.CPetEquipInfo orbs = NetData.GetPetEquipInfo(pet);
        if (orbs.GetItemSlot((byte)row.PetEquipSlot) is { } place)
        {
            place.m_ItemIdx = item;
            // CopyTo throws if m_EffectId is shorter than effects, so both have to keep to
            // CPetEquipOrbInfo.Effects.
            effects.CopyTo(place.m_EffectId, 0);
            NetData.AddEquipInfo(orbs);
        }
        ShowOrbs();
    }

    /// <summary>
    /// This answer has a protocol name that ends in REQ, unlike the others here. The slot is again
    /// found through the item table; if the item has no row, nothing is removed but the buff is
    /// still refreshed.
    /// </summary>
    [Answer(Protocol.SC_PETORB_UNEQUIP_REQ)]
    private void sc_petorb_unequip_req(Protocol.ErrorCode result, int set, uint pet, uint orbItem)
    {
        if (!TellFailure(result))
        {
            if (CGameTable.ItemData.GetValueItemPetOrb(orbItem) is { } row)
            {
                NetData.RemovePetOrb(set, pet, (byte)row.PetEquipSlot);
            }
            ShowOrbs();
        }
    }

    [Answer(Protocol.SC_PET_EQUIP_PARSET_SLOT_OPEN_ACK)]
    private void sc_pet_equip_parset_slot_open_ack(Protocol.ErrorCode result, uint petId)
    {
        if (TellFailure(result))
        {
            return;
        }
        if (NetData.FindMyPet(petId) is { } pet)
        {
            // An opened set is in use at once, without a separate
            // cs_pet_equip_parset_slot_use_req.
            pet.m_bSlotOpen = pet.m_bSlotUse = true;
        }
        CNotice.Log(CLocalization.GetValue("Pet_Orb_PreSet_Open"));
        ShowOrbs();
    }

    [Answer(Protocol.SC_PET_EQUIP_PARSET_SLOT_USE_ACK)]
    private void sc_pet_equip_parset_slot_use_ack(Protocol.ErrorCode result, uint petId, byte use)
    {
        // TellFailure stands first, so a failure is also told for a pet that isn't found.
        if (TellFailure(result) || NetData.FindMyPet(petId) is not { } pet)
        {
            return;
        }
        // Only 0 and 1 change the flag: 1 puts the set in use, 0 locks it and tells so. A 2 would
        // leave the flag as it is.
        if (use <= 1)
        {
            pet.m_bSlotUse = use == 1;
        }
        if (use == 0)
        {
            CNotice.Log(CLocalization.GetValue("Pet_Orb_PreSet_Lock_Success"));
        }
        ShowOrbs();
    }

    /// <summary>
    /// Looks at the pet in MyPetIndex, not at the pet an answer was about, so a change to another
    /// pet's orbs shows the same pet's buff again.
    /// </summary>
    private void ShowOrbs() => ShowBuff(PetOrbBuff, NetData.GetPetItemBuff(NetData.MyPetIndex));

    [Answer(Protocol.SC_PET_TRANSFORM_NOTI)]
    private void sc_pet_transform_noti(List<CNetData.SPetTransActiveInfo> petTransActives)
    {
        NetData.m_listPetTansActive.Clear();
        NetData.m_listPetTansActive.AddRange(petTransActives);
        // The skills of all listed forms go first, and then only the active form's skill comes
        // back, so that a change of form doesn't leave the former skill beside the new one.
        foreach (CNetData.SPetTransActiveInfo form in NetData.m_listPetTansActive)
        {
            NetData.m_dicSkillList.Remove(NetData.GetPetTransformActiveSkillIndex(form.nIndex));
        }
        // With an active index of 3 this is the skill of form 3; with 0 the pattern fails and the
        // skill is 0, which is raised below as no form.
        uint skill = NetData.GetPetTransformActiveIndex() is > 0 and var active ? NetData.GetPetTransformActiveSkillIndex(active) : 0;
        if (skill != 0)
        {
            NetData.m_dicSkillList[skill] = new CNetData.stSKillCooltime(0, IsNew: true);
        }
        PetFormChanged.Raise(skill);
    }

    /// <summary>
    /// Only tells a failure. The list of forms and the skills are changed by sc_pet_transform_noti.
    /// </summary>
    [Answer(Protocol.SC_PET_TRANSFORM_ACTIVE_ACK)]
    private void sc_pet_transform_active_ack(Protocol.ErrorCode result, int form) => TellFailure(result);

    [Answer(Protocol.SC_PET_AWAKEN_ACK)]
    private void sc_pet_awaken_ack(Protocol.ErrorCode result, uint index, int awakenStep) =>
        RaisePet(result, index, awakenStep, static (pet, step) => pet.m_nAwakenStep = step);

    [Answer(Protocol.SC_PET_UNIQUEABILLITY_OPEN_ACK)]
    private void sc_pet_unique_ability_open_ack(Protocol.ErrorCode result, uint index, int uniqueAbilityBuff)
    {
        // Has to come before the check below, so that the new buff number is already in the pet's
        // record.
        RaisePet(result, index, uniqueAbilityBuff, static (pet, buff) => pet.m_nUniqueAbilityBuff = buff);
        if (CGameUtility.HasPetUniqueAbilityBuffs())
        {
            ShowBuff(PetAbilityBuff, true);
        }
    }

    /// <summary>
    /// Runs the change only after a good result and only for a pet that is found; otherwise the
    /// value is dropped silently. The value is passed as an argument, so that callers can use
    /// static lambdas that capture nothing.
    /// </summary>
    private void RaisePet(Protocol.ErrorCode result, uint index, int value, Action<CNetData.CPetDataNet, int> change)
    {
        if (!TellFailure(result))
        {
            if (NetData.FindMyPet(index) is { } pet)
            {
                change(pet, value);
            }
        }
    }

    /// <summary>
    /// There are two outcomes: result tells whether the request was carried out, success whether
    /// the attempt worked. An unsuccessful attempt with a good result still updates both pets and
    /// is raised.
    /// </summary>
    [Answer(Protocol.SC_PET_TRANSCEND_ACK)]
    private void sc_pet_transcend_ack(Protocol.ErrorCode result, bool success, CNetData.CPetDataNet pet, CNetData.CPetDataNet source)
    {
        if (TellFailure(result))
        {
            return;
        }
        foreach (CNetData.CPetDataNet news in (ReadOnlySpan<CNetData.CPetDataNet>)[pet, source])
        {
            // The whole record is replaced at its place, which keeps the order of the list.
            // FindIndex gives -1 for a pet that isn't listed, and such a pet isn't added.
            int at = NetData.m_listMyPetInfo.FindIndex(entry => entry.m_nPetIdx == news.m_nPetIdx);
            if (at >= 0)
            {
                NetData.m_listMyPetInfo[at] = news;
            }
        }
        (int slot, bool super) = Asked<(int, bool)>();
        // Slot and kind come from the tuple given as about in cs_pet_transcend_req, so the types
        // and their order, (int, bool), must stay the same in both places.
        PetTranscended.Raise(new PetTranscendence(pet, source, success, super, slot));
        if (success && !CTimeContentManager.s_Instance.IsBuffGroup(PetTranscendBuff, 0))
        {
            cs_buff_list_req();
        }
    }
}
