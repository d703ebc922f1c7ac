/*
 * Keeps the player's pets in NetData in step with the server: the owned pets, the favourites, and
 * the called pet, which is held in m_MyPetData and also shown as an actor through CResManager. A
 * pet is called in sc_pet_summon_ack and removed in TakeMyPetAway; CheckMyPet uses the latter
 * after a lost connection before it has a pet called again. _introduced links a pet from a basket
 * to its later summon answer, so that it isn't announced twice. Answers that change a single field
 * of an owned pet, such as lock and skill, share ChangePet.
 */
namespace Tiv;

/// <summary>The player's pets: which are owned, which one is called, and what they have learnt.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>A called pet that has been introduced by a text of its own, so that no other message is needed.</summary>
    private uint _introduced;

    /// <summary>
    /// The key is the slot number, the value whether that slot is open. Slots whose entries come
    /// without such a field have no key.
    /// </summary>
    public Signal<IReadOnlyDictionary<int, bool>> FavoritePetsListed { get; } = new();

    /// <summary>Raised with a pet that came out of a basket. It is announced at once, without a card to turn.</summary>
    public Signal<uint> PetCameOutOfBasket { get; } = new();

    /// <summary>Raised when a skill book has been read, even if the pet keeps its former skill.</summary>
    public Signal BookRead { get; } = new();

    /// <param name="bList">True to get the pets, false to get only the counts of failed fusions.</param>
    public void cs_pet_list_req(bool bList) => Ask(CS_PET_LIST_REQ(bList));
    public void cs_pet_favorite_list_req() => Ask(CS_PET_FAVORITE_LIST_REQ());
    public void cs_pet_summon_cancel_req() => Send(CS_PET_SUMMON_CANCEL_REQ());
    public void cs_pet_lock_req(uint nIdx) => Send(CS_PET_LOCK_REQ(nIdx));
    public void cs_pet_favorite_req(uint nPetIndx, int nSlot) => Send(CS_PET_FAVORITE_REQ(nPetIndx, nSlot));

    public void cs_pet_level_increase_req(uint id, int amount) => SendAndWait(CS_PET_LEVEL_INCREASE_REQ(id, amount));

    public void cs_pet_learn_skill_req(uint nPetIndx, ulong lItemUID) => Send(CS_PET_LEARN_SKILL_REQ(nPetIndx, lItemUID));

    /// <summary>Reads the pets. The first message only tells to clear the list.</summary>
    [Answer(Protocol.SC_PET_LIST_ACK)]
    private void sc_pet_list_ack(CNetMsg msg)
    {
        // The first number decides what follows: 0 clears the list and ends the message, any other
        // value brings records. Those are appended, so records may be spread over several messages
        // after one clearing, but without a clearing they would be listed twice.
        if (msg.GetInt() == 0)
        {
            NetData.m_listMyPetInfo.Clear();
            return;
        }
        int count = msg.GetInt();
        // Not used, but it has to be read, or the numbers after it would be read from the wrong
        // place.
        msg.GetBool();
        NetData.m_nArrPetComposeFailPoint = [msg.GetInt(), msg.GetInt(), msg.GetInt()];
        List<CNetData.CPetDataNet> pets = [];
        // The records are read into a list of their own first, so that an error while reading
        // leaves m_listMyPetInfo without half of a message.
        msg.GetRecords(count, pets);
        NetData.m_listMyPetInfo.AddRange(pets);
    }

    /// <summary>Reads the favourite pets. Only the first two slots have a field for whether they are open.</summary>
    [Answer(Protocol.SC_PET_FAVORITE_LIST_ACK)]
    private void sc_pet_favorite_list_ack(CNetMsg msg)
    {
        const int PlacesWithState = 2;
        NetData.m_PetFavoriteData.Clear();
        Dictionary<int, bool> open = [];
        int count = msg.GetCount(entrySize: 20);
        for (int i = 0; i < count; i++)
        {
            CNetData.CPetFavorite favorite = msg.Get<CNetData.CPetFavorite>();
            NetData.m_PetFavoriteData.Add(favorite);
            // The flag follows the record directly. With three entries it is read after the first
            // and the second; reading it after the third as well would take bytes that belong to
            // something else. The result is keyed by the favourite's slot, not by i.
            if (i < PlacesWithState)
            {
                open[favorite.m_nSlot] = msg.GetBool();
            }
        }
        FavoritePetsListed.Raise(open);
    }

    /// <summary>
    /// Handles the pets of all players. Everything up to EnterPet is done for any owner, the rest
    /// only for the player's own pet.
    /// </summary>
    [Answer(Protocol.SC_PET_SUMMON_ACK)]
    private void sc_pet_summon_ack(Protocol.ErrorCode result, uint owner, uint pet, int level, CNetData.CPetEquipInfo? orbs = null)
    {
        if (TellFailure(result))
        {
            return; // the present pet stays
        }
        if (CResManager.s_Instance.FindPlayer(owner) is not { } player || !CGameTable.PetData.TryGet(pet, out var row))
        {
            return;
        }
        if (player.EnterPlayer?.PlayerData is { } data)
        {
            (data.m_nPetIdx, data.m_nPetLevel) = (pet, level);
            // An event pet becomes the present pet but not the last called one: if 7 was called
            // before, the value stays 7.
            data.m_nLastSummonPetIdx = row.EventType ? data.m_nLastSummonPetIdx : pet;
        }
        // The player's own pet reuses the one shared object, while others get a new one, so that
        // their pets don't overwrite the player's.
        CNetData.CPetData companion = player.IsMyPlayer ? NetData.m_MyPetData : new CNetData.CPetData();
        companion.m_nOID = CResManager.PetOf(owner);
        companion.m_nIndex = pet;
        companion.m_nOwnerOID = owner;
        companion.m_nLevel = level;
        companion.m_bAppearType = 1;
        // The fields above have to be filled by now, as the pet enters the world with them.
        CResManager.s_Instance.EnterPet(companion.m_nOID, companion);
        if (!player.IsMyPlayer)
        {
            return;
        }
        // If pet 12 came alone out of a basket, its summon answer gives no further notice. The
        // mark is then reset, so that 12 is told as usual the next time.
        if (pet != _introduced)
        {
            TellPet("Text_Pet_Summons", pet);
        }
        _introduced = 0;
        if (!row.EventType)
        {
            NetData.m_MyPlayer.m_nLastSummonPetIdx = (int)pet;
        }
        // If no orbs were sent, an empty record is stored. This comes before ShowOrbs, which reads
        // the orb buff from NetData.
        NetData.AddEquipInfo(orbs ?? new());
        ShowOrbs();
    }

    [Answer(Protocol.SC_PET_SUMMON_CANCEL_ACK)]
    private void sc_pet_summon_cancel_ack(Protocol.ErrorCode result, uint owner, uint pet)
    {
        if (TellFailure(result))
        {
            return;
        }
        if (owner != NetData.MyPlayerID)
        {
            CResManager.s_Instance.DeletePet(CResManager.PetOf(owner), restore: true);
            return;
        }
        // If the player didn't ask, the number stays, and CheckMyPet still takes that pet as
        // called.
        if (WasAsked)
        {
            NetData.m_MyPlayer.m_nLastSummonPetIdx = 0; // a pet that was sent home by the player isn't called on the next map
        }
        // The cool time counts from the server's clock at the moment this answer is handled.
        NetData.m_RePetSummonTime = GameTimer.GetServerTime() + CGameTable.GameConfig.PetSummon_CoolTime;
        TellPet("Text_Pet_Summons_Cancel", pet);
        TakeMyPetAway();
    }

    /// <summary>Compares the called pet with the server's after a lost connection, as it may have been called or sent home meanwhile.</summary>
    private void CheckMyPet()
    {
        var called = (uint)NetData.m_MyPlayer.m_nLastSummonPetIdx;
        bool special = CGameTable.PetData.TryGet(NetData.MyPetIndex, out var row) && row.EventType; // the server doesn't remember these
        // Both the data and the actor must match. With 12 called and 12 in the data but no actor,
        // 0 differs from 12, so the pet is taken away and called again. If all three are 0,
        // nothing happens.
        if (!special && (NetData.MyPetIndex != called || (CActorMyPlayer.s_Instance.GetPet?.PetIndex ?? 0) != called))
        {
            TakeMyPetAway();
            CMapManager.s_Instance.AutoPetSummon();
        }
    }

    /// <summary>
    /// Removes the actor, the data and the orb buff together, so that none of them outlives the
    /// others. It leaves m_nLastSummonPetIdx alone; whether the pet is to be called again is up to
    /// the caller.
    /// </summary>
    private void TakeMyPetAway()
    {
        CResManager.s_Instance.DeletePet(CResManager.PetOf(NetData.MyPlayerID), restore: true);
        NetData.m_MyPetData.Reset();
        ShowBuff(PetOrbBuff, false);
    }

    /// <summary>
    /// The notice is part of the change, so it only appears for a pet that is found. Any value
    /// other than Locked gets the text for an unlocked pet.
    /// </summary>
    [Answer(Protocol.SC_PET_LOCK_ACK)]
    private void sc_pet_lock_ack(Protocol.ErrorCode result, uint index, int lockIs) =>
        ChangePet(result, index, lockIs, static (pet, value) =>
        {
            pet.m_nLock = value;
            CNotice.Log(CLocalization.GetValue(value == CNetData.CPetDataNet.Locked ? "Text_Pet_Fusion_Not" : "Text_Pet_Fusion_Use"));
        });

    [Answer(Protocol.SC_PET_LEARN_SKILL_ACK)]
    private void sc_pet_learn_skill_ack(Protocol.ErrorCode result, uint index, int skill) => ChangePet(result, index, skill, (pet, value) =>
    {
        pet.m_nSkillID = value;
        // Raised inside the change, so only after a good result for a pet that is found. It needs
        // this instance, which is why the lambda isn't static.
        BookRead.Raise();
    });

    /// <summary>
    /// Failures are told and a pet that isn't found is skipped, so the change can rely on a record
    /// that exists.
    /// </summary>
    private void ChangePet(Protocol.ErrorCode result, uint index, int value, Action<CNetData.CPetDataNet, int> change)
    {
        if (!TellFailure(result))
        {
            if (NetData.FindMyPet(index) is { } pet)
            {
                change(pet, value);
            }
        }
    }

    [Answer(Protocol.SC_PET_FAVORITE_ACK)]
    private void sc_pet_favorite_ack(Protocol.ErrorCode result, uint index, int slot)
    {
        if (TellFailure(result))
        {
            return;
        }
        NetData.SetFavoritePet(index, slot);
    }

    [Answer(Protocol.SC_PET_ADD_ACK)]
    private void sc_pet_add_list_ack(List<uint> pets)
    {
        // The kind of notice. The same queue takes finished collections as 1 in
        // sc_pet_collection_ack, and the number beside it is then a collection instead of a pet.
        const int NewPet = 2;
        foreach (uint pet in pets)
        {
            NetData.m_quePetNoticeInfo.Enqueue(new CNetData.SPetNoticeInfo(NewPet, pet));
            NetData.m_listPetIndexForRedBullet.Add(pet);
            NetData.SetPetCount(pet, 1);
        }
    }

    [Answer(Protocol.SC_PET_CHANGE_CNT_ACK)]
    private void sc_pet_change_cnt_ack(List<CNetData.CPetCnt> petCnts)
    {
        foreach (CNetData.CPetCnt change in petCnts)
        {
            NetData.SetPetCount(change.m_nPetIdx, change.m_nCnt);
        }
    }

    [Answer(Protocol.SC_PET_CHANGE_ADD_CNT_ACK)]
    private void sc_pet_change_add_ack(List<CNetData.CPetCnt> won)
    {
        // Matches exactly one entry with a count of 1. Two entries, or one pet won twice, only get
        // the chat lines below. The mark is set before the signal is raised, so that a listener
        // that calls the pet at once finds it in place. Counts in NetData aren't changed here.
        if (won is [{ m_nCnt: 1 } single])
        {
            _introduced = single.m_nPetIdx;
            PetCameOutOfBasket.Raise(_introduced);
        }
        won.ForEach(static pet =>
            ChattingHelper.SystemChat(CUIChatting.EChatType.CT_SYSTEM_ITEM,
                CLocalization.Format("Text_PetGet_MultiCount", PetName(pet.m_nPetIdx), pet.m_nCnt)));
    }

    /// <summary>
    /// The level is kept in up to three places: the owned record, m_MyPetData and the actor. For a
    /// pet that isn't the called one only the record is updated, and nothing is announced.
    /// </summary>
    [Answer(Protocol.SC_PET_LEVELUP_ACK)]
    private void sc_pet_levelup_ack(uint player, uint pet, int level, bool learnt)
    {
        if (player != NetData.MyPlayerID)
        {
            return;
        }
        if (NetData.FindMyPet(pet) is { } known)
        {
            known.m_nLevel = level;
        }
        if (pet != NetData.MyPetIndex)
        {
            return;
        }
        NetData.m_MyPetData.m_nLevel = level;
        // HasInstance is asked first, so that s_Instance is only used when there is a player
        // object; the data above is updated either way.
        if (CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.GetPet is { } actor)
        {
            actor.Level = level;
        }
        // The configured learning level comes first, then 15 and 25, where learnt chooses the
        // text. Unless configured otherwise, 16 gives the basic text and 15 without a new skill
        // gives Pet_LvUp_Not_LearnSkill.
        string text = CLocalization.GetValue(level == CGameTable.GameConfig.Pet_Skill_Learn_Level ? "Pet_LvUp_5"
            : level is not (15 or 25) ? "Pet_LvUp_Basic" : learnt ? "Pet_LvUp_LearnSkill" : "Pet_LvUp_Not_LearnSkill");
        ChattingHelper.Announce(text);
    }

    /// <summary>
    /// Only tells a failure; the new level is written by sc_pet_levelup_ack.
    /// </summary>
    [Answer(Protocol.SC_PET_LEVEL_INCREASE_ACK)]
    private void sc_pet_level_increase_ack(Protocol.ErrorCode result) => TellFailure(result);

    [Answer(Protocol.SC_PET_COLLECTION_LIST_ACK)]
    private void sc_pet_collection_list_ack(List<uint> complete)
    {
        // Zeros stand for no collection. They go before the count is checked, so a list of nothing
        // but zeros doesn't show the buff.
        complete.RemoveAll(static collection => collection == 0);
        if (complete.Count > 0)
        {
            NetData.AddPetCollectList(complete);
            ShowBuff(PetCollectionBuff, true);
        }
    }

    [Answer(Protocol.SC_PET_COLLECTION_ACK)]
    private void sc_pet_collection_ack(uint index)
    {
        const int Complete = 1;
        NetData.m_quePetNoticeInfo.Enqueue(new CNetData.SPetNoticeInfo(Complete, index));
    }

    /// <summary>A pet uses its skill on its owner.</summary>
    [Answer(Protocol.SC_PET_USESKILL_ACK, InWorld = true)]
    private void sc_pet_use_skill_ack(uint owner, uint pet, uint skill)
    {
        // The pet must still be the one in the message, or else a pet called in the meantime would
        // play a skill that isn't its own.
        if (CResManager.s_Instance.FindPlayer(owner)?.GetPet is { } actor && actor.PetIndex == pet)
        {
            actor.OnAttackBegin(skill, 1, EObjectBaseType.OT_ACTOR_PLAYER, owner);
        }
    }

    private static void TellPet(string key, uint pet)
    {
        // The pattern fails for null and for an empty name, so no notice with a gap in it is
        // shown.
        if (PetName(pet) is { Length: > 0 } name)
        {
            CNotice.Log(CLocalization.Format(key, name));
        }
    }
}
