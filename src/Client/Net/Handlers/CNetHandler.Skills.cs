/*
 * Sends the character's requests about buffs, quick slots and pets, and applies the server's
 * messages about these and about skills. The cs_ methods send a request, and the sc_ methods take
 * the message named in their Answer attribute. Lasting state goes into NetData, running times into
 * CTimeContentManager, and buffs also onto CActorMyPlayer, which may not exist when a message
 * comes. A list message brings the whole state and the smaller ones then change single entries, so
 * the two requests for buff lists first clear what their answers only add to.
 */
namespace Tiv;

/// <summary>The character's skills, buffs and quick slots.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>Raised when the character has learnt a skill.</summary>
    public Signal<uint> SkillLearnt { get; } = new();

    /// <summary>Raised when the character has lost a skill.</summary>
    public Signal<uint> SkillLost { get; } = new();

    public void cs_buff_list_req()
    {
        // The answer adds timers through Begin but ends none here, so a timer that is missing from
        // the new list has to be dropped before asking.
        CTimeContentManager.s_Instance.BuffClear();
        Ask(CS_BUFF_LIST_REQ());
    }

    public void cs_monster_buff_list_req()
    {
        // sc_monster_buff_list_ack adds ids without removing old ones, so ids that have ended
        // would stay in the list without this clear.
        NetData.MonsterBuff.m_listMonsterBuffId.Clear();
        Ask(CS_MONSTER_BUFF_LIST_REQ());
    }

    /// <summary>
    /// Nothing changes locally yet; TakeSlot updates NetData.QuickSlots when the server has
    /// answered.
    /// </summary>
    public void cs_quickslot_new_req(int slot, int type, uint index, ulong item) =>
        Send(CS_QUICKSLOT_NEW_REQ(NetData.MyPlayerID, slot, type, index, item));

    public void cs_quickslot_change_req(int slot, int type, uint index, ulong item, int automatic) =>
        Send(CS_QUICKSLOT_CHANGE_REQ(NetData.MyPlayerID, slot, type, index, item, automatic));

    /// <summary>
    /// Returns true when the request was sent, which doesn't mean that the pet has come. Too early
    /// a call is refused with a notice, while a pet without a row in the table gives false
    /// silently. A call at exactly m_RePetSummonTime goes through.
    /// </summary>
    public bool cs_pet_summon_req(uint pet)
    {
        if (GameTimer.GetServerTime() < NetData.m_RePetSummonTime)
        {
            CNotice.Refuse(CLocalization.GetValue("Text_PetColltime_Quick"));
            return false;
        }
        if (!CGameTable.PetData.IsKey(pet))
        {
            return false;
        }
        Send(CS_PET_SUMMON_REQ(pet));
        return true;
    }

    [Answer(Protocol.SC_SKILL_LIST_ACK)]
    private void sc_skill_list_ack(uint player, List<(uint Skill, long Used)> skills)
    {
        if (player != NetData.MyPlayerID)
        {
            return;
        }
        // The message holds the full list, so skills that it leaves out are forgotten. If a skill
        // is sent twice, the later entry wins.
        NetData.m_dicSkillList.Clear();
        foreach ((uint skill, long used) in skills)
        {
            NetData.m_dicSkillList[skill] = new CNetData.stSKillCooltime(used);
            // A cooldown resumes only for a skill that has been used, whose row saves its cooldown
            // and which has time left. With a cooldown of 60, used at 1000 and a server time of
            // 1020, the rest is 60 - 20 = 40; at 1060 it is 0 and no timer starts.
            if (used > 0 && CGameTable.PlayerSkill.GetValue(skill) is { m_Save_Cooltime: > 0 } row
                && row.m_Cool_Time - (GameTimer.GetServerTime() - used) is > 0 and var rest)
            {
                CTimeContentManager.s_Instance.AddSkillCoolTime(skill, rest);
            }
        }
    }

    [Answer(Protocol.SC_SKILL_NEW_ACK)]
    private void sc_skill_new_ack(uint player, uint skill)
    {
        if (player == NetData.MyPlayerID)
        {
            NetData.m_dicSkillList[skill] = new CNetData.stSKillCooltime(0, IsNew: true);
            // Map skills don't light up the skill button, but they are stored and raised like the
            // others.
            if (!CGameTable.SkillMapData.IsMapSkillID(skill))
            {
                UISignal.SetSignal(UISignal.ESignalType.Btn_Skill, true);
            }
            SkillLearnt.Raise(skill);
        }
    }

    [Answer(Protocol.SC_SKILL_DELETE_NOTI)]
    private void sc_skill_delete_noti(uint player, uint skill)
    {
        if (player == NetData.MyPlayerID)
        {
            NetData.m_dicSkillList.Remove(skill);
            SkillLost.Raise(skill);
        }
    }

    [Answer(Protocol.SC_SKILL_NORMAL_SKILL_CHANGE_LIST)]
    private void sc_skill_normal_skill_change_list(uint player, List<(uint Skill, byte Value)> skills)
    {
        skills.ForEach(entry => ChangeStrikes(player, entry.Skill, entry.Value));
    }

    [Answer(Protocol.SC_SKILL_NORMAL_SKILL_CHANGED_NOTI)]
    private void sc_skill_normal_skill_changed_noti(uint player, uint skill, byte changeValue) => ChangeStrikes(player, skill, changeValue);

    /// <summary>
    /// Both messages about changed normal skills end here. A value for another player, or one that
    /// comes while there is no actor, is dropped and not kept for later.
    /// </summary>
    private void ChangeStrikes(uint player, uint skill, byte value)
    {
        if (player == NetData.MyPlayerID && CActorMyPlayer.HasInstance)
        {
            CActorMyPlayer.s_Instance.SetNormalSkillChangeValue(skill, value);
        }
    }

    [Answer(Protocol.SC_BUFF_LIST_ACK)]
    private void sc_buff_list_ack(uint owner, List<CNetData.CBuffData> running)
    {
        running.ForEach(Begin);
        if (CActorMyPlayer.HasInstance)
        {
            CActorMyPlayer player = CActorMyPlayer.s_Instance;
            // Ends what the actor still shows but the server no longer lists: with 1 and 2
            // applied, 3 exclusive and 2 running, it ends 1 and 3. ToArray finishes the comparison
            // first, so EndBuff can change those collections during the loop.
            foreach (uint over in player.AppliedBuffs.Concat(player.PlayerExclusiveEffects)
                .Except(running.Select(static buff => buff.m_nBuffIdx)).ToArray())
            {
                player.EndBuff(over); // its end wasn't received, so it would never stop
            }
            // Has to follow the loop above, which would end these buffs again because the server's
            // list doesn't contain them.
            ShowOwnBuffs();
        }
    }

    /// <summary>Shows the buffs of collections, titles, pets and emblems. The server doesn't announce these; the client calculates them.</summary>
    private void ShowOwnBuffs()
    {
        // Each condition is evaluated while the table is built, before the first buff is shown. A
        // false one leaves its buff untouched, so this method can start a buff but not end it. One
        // of the three grades is enough for the transcend buff.
        foreach ((uint buff, bool runs) in (ReadOnlySpan<(uint, bool)>)
        [
            (PetCollectionBuff, NetData.PetCollectBuff()),
            (PetOrbBuff, NetData.GetPetItemBuff(NetData.MyPetIndex)),
            (ItemCollectionBuff, NetData.ItemCollectBuff()),
            (MonsterCardBuff, NetData.MonsterCollectBuff()),
            (TitleBuff, NetData.HaveTitleBuff()),
            (PetAbilityBuff, CGameUtility.HasPetUniqueAbilityBuffs()),
            (PetTranscendBuff,
                NetData.CheckPetTranscendBuff(EPatGrade.EP_MYTH) || NetData.CheckPetTranscendBuff(EPatGrade.EP_ANCIENT)
                    || NetData.CheckPetTranscendBuff(EPatGrade.EP_PRIMORDIAL)),
            (EmblemBuff, NetData.GetEmblemEquipBuff().Count > 0),
            (EmblemCollectionBuff, NetData.GetEmblemCollectionBuff().Count > 0),
        ])
        {
            if (runs)
            {
                ShowBuff(buff, on: true);
            }
        }
    }

    [Answer(Protocol.SC_BUFF_NEW_ACK)]
    private void sc_buff_new_ack(uint player, CNetData.CBuffData buff)
    {
        Begin(buff);
    }

    [Answer(Protocol.SC_BUFF_DEL_ACK)]
    private void sc_buff_del_ack(uint player, uint buff)
    {
        const uint PetLeaves = 10002;
        CTimeContentManager.s_Instance.EndBuff(buff);
        if (CActorMyPlayer.HasInstance)
        {
            CActorMyPlayer.s_Instance.EndBuff(buff);
        }
        NetData.BuffEffectChange.m_dicBuffEffChange.Remove(buff);
        // The end of a buff in group 10002 summons the last pet again, if there was one. It goes
        // through cs_pet_summon_req, so the waiting time and the table check apply here too.
        if (CGameTable.BuffData.GetValue(buff).Buff_Group_ID == PetLeaves && NetData.m_MyPlayer.m_nLastSummonPetIdx > 0)
        {
            cs_pet_summon_req((uint)NetData.m_MyPlayer.m_nLastSummonPetIdx);
        }
    }

    /// <summary>
    /// Begins a buff. Its remaining time is sent in milliseconds; buffs of a guild and those that continue after a logout have the
    /// time of their end instead.
    /// </summary>
    private static void Begin(CNetData.CBuffData buff)
    {
        // Without an actor or a table row the buff is skipped entirely, so it gets no timer
        // either.
        if (!CActorMyPlayer.HasInstance || !CGameTable.BuffData.IsKey(buff.m_nBuffIdx))
        {
            return;
        }
        bool namesEnd = CNetData.CBuffData.NamesEnd(CGameTable.BuffData.GetValue(buff.m_nBuffIdx), CGameTable.GuildData);
        // Both forms become the time left. An end at 5000 with a server time of 4910 leaves 90,
        // and a sent 90000 milliseconds also gives 90.
        float remaining = namesEnd ? buff.m_RemainTime - GameTimer.GetServerTime() : buff.m_RemainTime * 0.001f;
        CTimeContentManager.s_Instance.AddBuff(buff.m_nBuffIdx, remaining);
        CActorMyPlayer.s_Instance.AddBuff(buff.m_nBuffIdx);
    }

    /// <summary>
    /// Overwrites the entry of each buff sent and keeps the others; sc_buff_del_ack removes an
    /// entry when its buff ends.
    /// </summary>
    [Answer(Protocol.SC_BUFF_EFFECT_CHANGE_ACK)]
    private void sc_buff_effect_change_ack(List<CNetData.StBuffEffectChange> changes) =>
        changes.ForEach(change => NetData.BuffEffectChange.m_dicBuffEffChange[(uint)change.m_nBuffIndex] = change);

    [Answer(Protocol.SC_QUICKSLOT_LIST_ACK)]
    private void sc_quickslot_list_ack(uint player, List<CNetData.CQuickslotData> slots)
    {
        // With slots 1, 2 and 3 held and 2 and 4 sent, 1 and 3 are removed, then 2 and 4 are set.
        // ToArray is needed because Remove changes the keys that the query reads.
        foreach (int emptied in NetData.QuickSlots.Keys.Except(slots.Select(static slot => slot.m_nSlot)).ToArray())
        {
            NetData.QuickSlots.Remove(emptied);
        }
        slots.ForEach(slot => NetData.QuickSlots.Set(slot.m_nSlot, slot));
    }

    [Answer(Protocol.SC_QUICKSLOT_NEW_ACK)]
    private void sc_quickslot_new_ack(uint player, Protocol.ErrorCode result, CNetData.CQuickslotData slot) => TakeSlot(result, slot);

    [Answer(Protocol.SC_QUICKSLOT_CHANGE_ACK)]
    private void sc_quickslot_change_ack(uint player, Protocol.ErrorCode result, CNetData.CQuickslotData slot) => TakeSlot(result, slot);

    /// <summary>
    /// Applies the answer to a new or a changed slot alike. An error is reported and leaves the
    /// slot as it was; type ST_NONE means that the slot is now empty, so its entry is removed
    /// instead of stored.
    /// </summary>
    private void TakeSlot(Protocol.ErrorCode result, CNetData.CQuickslotData slot)
    {
        if (result != 0)
        {
            ServerErrorCode(result);
            return;
        }
        if (slot.m_nType == (int)QuickSlotButton.ESlotType.ST_NONE)
        {
            NetData.QuickSlots.Remove(slot.m_nSlot);
        }
        else
        {
            NetData.QuickSlots.Set(slot.m_nSlot, slot);
        }
    }

    [Answer(Protocol.SC_MONSTER_BUFF_LIST_ACK)]
    private void sc_monster_buff_list_ack(List<uint> buffs)
    {
        buffs.ForEach(buff => NetData.MonsterBuff.m_listMonsterBuffId.Add(buff));
    }

    [Answer(Protocol.SC_MONSTER_BUFF_ADD_NOTI)]
    private void sc_monster_buff_add_noti(uint buff)
    {
        // The id is stored even if the table has no row for it; then just the notice is left out.
        NetData.MonsterBuff.m_listMonsterBuffId.Add(buff);
        if (CGameTable.MonsBuff.TryGet(buff, out var row))
        {
            string color = CGameUtility.GetMonsterBuffNameColorByGrade(row.MonBuff_Grade);
            CNotice.Show(CLocalization.Format("Msg_Get_MonsterBuff_Format", $"<color=#{color}>{row.MonBuff_Name}</color>"));
        }
    }

    [Answer(Protocol.SC_MONSTER_BUFF_DEL_NOTI)]
    private void sc_monster_buff_del_noti(List<uint> buffs)
    {
        buffs.ForEach(buff => NetData.MonsterBuff.m_listMonsterBuffId.Remove(buff));
    }
}
