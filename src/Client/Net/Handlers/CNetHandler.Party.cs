/*
 * Sends the player's party requests to the server and applies what comes back to NetData.Party,
 * the shared record of the party's number, leader, members, targets and division. The cs_ methods
 * only build and send messages, so a request changes nothing in that record by itself. The methods
 * marked Answer take the server's messages and make the change. Notices that name a party are
 * compared with IsMyParty first, except sc_party_update_noti, which can also bring the player into
 * a party. PartyChanged is raised once the members, leader or division have been written, so
 * listeners can read the new state from NetData.Party.
 */
namespace Tiv;

/// <summary>The party: up to four characters who fight together.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>
    /// The value of m_byRootType that means free division, both for the party and for items on the
    /// ground. MarkPartyItems skips items with any other value.
    /// </summary>
    private const byte FreeDivision = 1;

    /// <summary>Raised when another player asks about a party; the answer is <see cref="cs_party_invite_ack"/>.</summary>
    public Signal<CNetData.PartyCandidate> PartyAsked { get; } = new();

    /// <summary>Raised when the player's own invitation has been sent.</summary>
    public Signal<CNetData.PartyCandidate> PartyInvited { get; } = new();

    /// <summary>Raised when this player's question has been answered or withdrawn.</summary>
    public Signal<uint> PartyAnswered { get; } = new();
    /// <summary>
    /// Raised after NetData.Party has been updated. Changes to targets, member status, buffs and
    /// auto hunt don't raise it.
    /// </summary>
    public Signal PartyChanged { get; } = new();

    /// <summary>
    /// False outside a party, whatever leader number is stored.
    /// </summary>
    public bool IsPartyMaster => NetData.Party.IsParty && NetData.Party.m_nMasterUID == NetData.MyPlayerID;

    /// <summary>True if the player can't be in a party: on maps that hide who players are, and as a mercenary in a war.</summary>
    private bool IsAlone =>
        CMapManager.HasInstance
        && (CMapManager.s_Instance.IsNotPlayerInfo || (CMapManager.IsBattleMap && NetData.SiegeWarMercenarySoldierManager.IsMercenary));

    /// <summary>Invites a player, by name if the number is 0. False if nobody was invited.</summary>
    public bool cs_party_invite_req(uint nPlayerUID, string strPlayerName)
    {
        if (IsAlone)
        {
            CNotice.Refuse(CLocalization.GetValue("msg_not_join_party"));
            return false;
        }
        // An invitation by name comes with the number 0, so the name has to be compared as well to
        // catch players who invite themselves.
        if (nPlayerUID == NetData.MyPlayerID || strPlayerName == NetData.GetMyPlayerName())
        {
            CNotice.Refuse(CLocalization.GetValue("msg_party_invite_invalid"));
            return false;
        }
        if (CMapManager.On(EMapType.MT_OCCUPY_FIELD) && !NetData.OccupyWar.IsSameWorldAsMe(nPlayerUID))
        {
            CNotice.Refuse(CLocalization.GetValue("Msg_Party_Fail_CrossWorld"));
            return false;
        }
        // The first argument says that the player is to be found by name: number 0 gives true,
        // number 25 gives false.
        Send(CS_PARTY_INVITE_REQ(nPlayerUID == 0, nPlayerUID, strPlayerName));
        // True only means that the request was sent. The server can still refuse it, which
        // sc_party_invite_req_ack tells the player.
        return true;
    }

    /// <summary>
    /// Answers a question from another player. It is called for the player's own choice, and by
    /// sc_party_invite_req to refuse without asking.
    /// </summary>
    public void cs_party_invite_ack(uint nRequestorPlayerUID, string strRequestorPlayerName, bool isAccept)
    {
        CNetMsg msg =
            CS_PARTY_INVITE_ACK(nRequestorPlayerUID, strRequestorPlayerName, isAccept);
        if (isAccept)
        {
            Send(msg);
        }
        else
        {
            Report(msg); // a refusal has no answer
        }
    }

    /// <summary>
    /// The party stays in NetData.Party until sc_party_leave_ack clears it.
    /// </summary>
    public void cs_party_leave_req() => Send(CS_PARTY_LEAVE_REQ());
    /// <summary>
    /// The leader changes when sc_party_authority_noti arrives; the direct answer only reports
    /// failures.
    /// </summary>
    public void cs_party_authority_req(uint nNewMasterUID) => Send(CS_PARTY_AUTHORITY_REQ(nNewMasterUID));
    /// <summary>
    /// The member is taken out by sc_party_kick_noti, not here and not by the direct answer.
    /// </summary>
    public void cs_party_kick_req(uint nPlayerUID) => Send(CS_PARTY_KICK_REQ(nPlayerUID));
    public void cs_party_target_clear_req() => Send(CS_PARTY_TARGET_CLEAR_REQ());

    /// <param name="ObjectUID">The target; 0 removes the mark.</param>
    public void cs_party_target_set_req(byte nSlotIndex, EObjectBaseType ObjectType, uint ObjectUID, Vector3 vPos) =>
        cs_party_target_set_req(new CNetData.CPartyTarget
        {
            m_SlotIndex = nSlotIndex,
            m_byTargetType = (byte)ObjectType,
            m_nTargetUID = ObjectUID,
            m_vPos = vPos,
            m_ZoneUID = m_CurEnterZoneInfo.m_lZoneUID,
            m_MapIndex = m_CurEnterZoneInfo.m_nMapID,
        });

    /// <summary>
    /// Sends the target as given, so the caller has to fill in zone and map. The overload above
    /// takes both from the zone the player has entered. The mark itself appears with
    /// sc_party_target_set_noti.
    /// </summary>
    public void cs_party_target_set_req(CNetData.CPartyTarget _cPartyTarget)
    {
        Send(CS_PARTY_TARGET_SET_REQ(_cPartyTarget));
    }

    /// <summary>
    /// Does nothing outside a party, since the message needs the party's number.
    /// </summary>
    public void cs_party_auto_hunt_set_req(byte byAutoHunt)
    {
        if (NetData.Party.IsParty)
        {
            Send(CS_PARTY_AUTO_HUNT_SET_REQ(NetData.Party.m_nPartyUID, byAutoHunt));
        }
    }

    /// <summary>
    /// Does nothing unless the player leads the party. The stored division changes only when the
    /// server confirms it.
    /// </summary>
    public void cs_party_root_set_req(byte _rootType)
    {
        if (IsPartyMaster)
        {
            Send(CS_PARTY_ROOT_SET_REQ(NetData.Party.m_nPartyUID, _rootType));
        }
    }

    /// <summary>
    /// Follows cs_party_invite_req. The candidate passed on has no job or guild set, because this
    /// message doesn't carry them.
    /// </summary>
    [Answer(Protocol.SC_PARTY_INVITE_REQ_ACK)]
    private void sc_party_invite_req_ack(Protocol.ErrorCode result, uint uid,
        [Sent(CNetData.MAX_PLAYER_NAME_SIZE)] string name, bool joins, int team, bool mercenary, int nonameNumber)
    {
        if (TellFailure(result))
        {
            return;
        }
        ChattingHelper.SystemChat(CLocalization.Format(joins ? "msg_party_invite_join_req" : "msg_party_invite_req", name));
        PartyInvited.Raise(new CNetData.PartyCandidate(uid, name, team, mercenary, nonameNumber));
    }

    /// <summary>
    /// Ends in one of two ways: a refusal sent without telling the player, or a chat line and
    /// PartyAsked, after which the answer is given with cs_party_invite_ack.
    /// </summary>
    [Answer(Protocol.SC_PARTY_INVITE_REQ)]
    private void sc_party_invite_req(uint uid, [Sent(CNetData.MAX_PLAYER_NAME_SIZE)] string name, byte job, uint guild,
        [Sent(CNetData.MAX_GUILD_NAME_SIZE)] string guildName, short mark, byte unused, int team, bool mercenary, int nonameNumber)
    {
        var candidate = new CNetData.PartyCandidate(uid, name, team, mercenary, nonameNumber)
        {
            JobClass = job,
            GuildUID = guild,
            GuildName = guildName,
            GuildMark = mark,
        };
        // A player who is in a party is asked to let someone join, and one who isn't is asked to
        // enter a party. Each case has its own option and its own text.
        bool joins = NetData.Party.IsParty;
        COption.EInviteParty wish = joins ? COption.JoinParty : COption.InviteParty;
        // The && binds tighter than the ||, so the friend lookup only matters for the FRIEND
        // option. With FRIEND, an asker without a name in the friend list is refused; with an
        // option other than FRIEND and DECLINEPARTY, the friend list isn't looked at.
        if (IsAlone || NetData.CheckBanUser(name) || wish == COption.EInviteParty.DECLINEPARTY
            || wish == COption.EInviteParty.FRIEND && NetData.m_FriendData.FriendName((int)uid).Length == 0)
        {
            cs_party_invite_ack(uid, name, isAccept: false);
            return;
        }
        ChattingHelper.SystemChat(CLocalization.Format(joins ? "msg_party_invite_join" : "msg_party_invite_invite", name));
        PartyAsked.Raise(candidate);
    }

    [Answer(Protocol.SC_PARTY_INVITE_ACK)]
    private void sc_party_invite_ack(Protocol.ErrorCode result, uint player,
        [Sent(CNetData.MAX_PLAYER_NAME_SIZE)] string name, bool accepted)
    {
        // Only a plain refusal gets a chat line here. A failure has been told by ReadReply, and an
        // acceptance shows itself through the party update.
        if (ReadReply(result, player, name, accepted) is { Accepted: false, Failed: false } reply)
        {
            ChattingHelper.SystemChat(CLocalization.Format("msg_party_no_accept", reply.Name));
        }
    }

    [Answer(Protocol.SC_PARTY_INVITE_ACK_ACK)]
    private void sc_party_invite_ack_ack(Protocol.ErrorCode result, uint player,
        [Sent(CNetData.MAX_PLAYER_NAME_SIZE)] string name, bool accepted)
    {
        // A refusal clears the party data only if the player isn't in a party, so refusing someone
        // who wanted to join leaves the current party untouched.
        if (ReadReply(result, player, name, accepted) is { Accepted: false, Failed: false } && !NetData.Party.IsParty)
        {
            LeaveParty();
        }
    }

    /// <summary>
    /// Shared by both invitation replies. It raises PartyAnswered even on failure, so that whatever
    /// waits for the answer can stop waiting, and hands back the values as a tuple for the callers
    /// to match on.
    /// </summary>
    private (bool Failed, string Name, bool Accepted) ReadReply(Protocol.ErrorCode result, uint player, string name, bool accepted)
    {
        bool failed = TellFailure(result);
        PartyAnswered.Raise(player);
        return (failed, name, accepted);
    }

    [Answer(Protocol.SC_PARTY_LEAVE_ACK)]
    private void sc_party_leave_ack(Protocol.ErrorCode result)
    {
        // A failed request leaves the party as it is and shows nothing.
        if (result != 0)
        {
            return;
        }
        // Has to be read before LeaveParty clears the data. Outside a party no chat line is shown,
        // but the data is still cleared and PartyChanged raised.
        if (NetData.Party.IsParty)
        {
            ChattingHelper.SystemChat(CLocalization.GetValue(WasAsked ? "msg_party_leave" : "msg_party_parted"));
        }
        LeaveParty();
    }

    [Answer(Protocol.SC_PARTY_LEAVE_NOTI)]
    private void sc_party_leave_noti(uint party, uint member) => RemoveMember(party, member, "msg_party_player_leave");

    [Answer(Protocol.SC_PARTY_KICK_NOTI)]
    private void sc_party_kick_noti(uint party, uint member) => RemoveMember(party, member, "msg_party_kick");

    /// <summary>
    /// Handles members who left and members who were kicked, which differ only in the text. A
    /// member who isn't stored is ignored, so if a party update has already removed someone, a
    /// later notice doesn't announce it twice.
    /// </summary>
    private void RemoveMember(uint party, uint field2, string news)
    {
        if (IsMyParty(party) && NetData.Party.Members.TryGet(field2, out CNetData.CPartyMember? gone))
        {
            RemoveMember(gone, news);
            PartyChanged.Raise();
        }
    }

    /// <summary>
    /// Doesn't raise PartyChanged; the caller does that once it is done, so a party update can
    /// remove several members and raise it once.
    /// </summary>
    private void RemoveMember(CNetData.CPartyMember gone, string news)
    {
        TellMember(gone, news);
        NetData.Party.Members.Remove(gone.m_nPlayerUID);
        // Targets are stored by slot index, and the one under the member's own slot goes with the
        // member.
        NetData.Party.Targets.Remove(gone.m_SlotIndex);
    }

    /// <summary>
    /// The player's own entry is skipped, so nobody reads about themselves in the third person.
    /// </summary>
    private void TellMember(CNetData.CPartyMember member, string news)
    {
        if (member.m_nPlayerUID != NetData.MyPlayerID)
        {
            ChattingHelper.SystemChat(CLocalization.Format(news, member.m_PlayerName));
        }
    }

    /// <summary>Sets the party's leader, and says who leads now. The targets of the former leader are removed.</summary>
    private void SetMaster(uint master)
    {
        CNetData.CPartyData mine = NetData.Party;
        // An update that repeats the same leader must stop here, or the targets would be cleared
        // each time.
        if (mine.m_nMasterUID == master)
        {
            return;
        }
        // While Members is still empty, as when the player has just joined, neither branch finds
        // anyone and no line is shown. The leader is still set below.
        if (master == NetData.MyPlayerID && mine.Members.Count > 0)
        {
            ChattingHelper.SystemChat(CLocalization.GetValue("msg_party_lead"));
        }
        else if (mine.Members.TryGet(master, out CNetData.CPartyMember? leader))
        {
            ChattingHelper.SystemChat(CLocalization.Format("msg_party_leads", leader.m_PlayerName));
        }
        mine.m_nMasterUID = master;
        mine.Targets.Clear();
    }

    [Answer(Protocol.SC_PARTY_KICKED)]
    private void sc_party_kicked(uint party)
    {
        if (IsMyParty(party))
        {
            if (NetData.Party.Members.Count > 1) // otherwise the others have left the party
            {
                ChattingHelper.SystemChat(CLocalization.GetValue("ERR_BAN_PARTY"));
            }
            LeaveParty();
        }
    }

    /// <summary>
    /// Brings the stored party in line with the full member list. With A, B and C stored and A, B
    /// and D sent, C is announced as gone and removed, D is announced as new, and then A, B and D
    /// are stored.
    /// </summary>
    [Answer(Protocol.SC_PARTY_UPDATE_NOTI)]
    private void sc_party_update_noti(uint party, uint master, byte division, List<CNetData.CPartyMember> members)
    {
        // Entries without a number or name, and players who are only invited, are dropped first,
        // so they count neither as present nor as new.
        members.RemoveAll(static member => member.m_nPlayerUID == 0 || member.m_PlayerName.Length == 0 || member.m_isInvite);
        // A list without this player changes nothing.
        if (!members.Exists(member => member.m_nPlayerUID == NetData.MyPlayerID)
            || _missed) // after a lost line, friends who are back later than others would be said to have left; the party is sent again
        {
            return;
        }
        CNetData.CPartyData mine = NetData.Party;
        // Has to be read before the party's number and members are written, because the steps
        // below depend on whether this is a new party for the player.
        bool joins = !mine.IsParty;
        (mine.m_nPartyUID, mine.m_byRootType) = (party, division);
        // Collected into an array first, because RemoveMember changes Members during the loop.
        CNetData.CPartyMember[] left =
            [.. mine.Members.Values.Where(known => !members.Exists(member => member.m_nPlayerUID == known.m_nPlayerUID))];
        foreach (CNetData.CPartyMember gone in left)
        {
            RemoveMember(gone, "msg_party_player_leave");
        }
        SetMaster(master);
        // New members are announced unless the player is returning to the party in LostUID.
        // Joining party 7 with LostUID 7 is silent; joining it with LostUID 5, or getting an
        // update while already in it, announces those not yet stored.
        if (!joins || party != mine.LostUID)
        {
            // Has to come before the members are stored, or nobody would count as new.
            members.FindAll(member => !mine.IsPartyMember(member.m_nPlayerUID))
                .ForEach(member => TellMember(member, "msg_party_player_add"));
        }
        // Known members are written again too, so their entries take the values just sent.
        members.ForEach(member => mine.Members.Set(member.m_nPlayerUID, member));
        // Needed only on joining, and done after the party is stored.
        if (joins)
        {
            MarkPartyItems(party);
        }
        PartyChanged.Raise();
    }

    /// <summary>
    /// Only failures matter here. An invalid target who is a stored member gets a text with that
    /// name; other failures get the general error text.
    /// </summary>
    [Answer(Protocol.SC_PARTY_AUTHORITY_ACK)]
    private void sc_party_authority_ack(Protocol.ErrorCode result, uint newMaster)
    {
        if (result == Protocol.ErrorCode.ERR_INVALID_TARGET && NetData.Party.Members.TryGet(newMaster, out CNetData.CPartyMember? member))
        {
            CNotice.Refuse(CLocalization.Format("msg_party_wont_lead", member.m_PlayerName));
        }
        else if (result != 0)
        {
            ServerErrorCode(result);
        }
    }

    [Answer(Protocol.SC_PARTY_KICK_ACK)]
    private void sc_party_kick_ack(Protocol.ErrorCode result, uint kicked) => TellFailure(result);

    [Answer(Protocol.SC_PARTY_DISTRI_ACK)]
    private void sc_party_distri_ack(Protocol.ErrorCode result, int unused) => TellFailure(result);

    [Answer(Protocol.SC_PARTY_TARGET_SET_ACK)]
    private void sc_party_target_set_ack(Protocol.ErrorCode result, byte slot, byte kind, uint target) => TellFailure(result);

    [Answer(Protocol.SC_PARTY_TARGET_CLEAR_ACK)]
    private void sc_party_target_clear_ack(Protocol.ErrorCode result) => TellFailure(result);

    [Answer(Protocol.SC_PARTY_AUTO_HUNT_SET_ACK)]
    private void sc_party_auto_hunt_set_ack(Protocol.ErrorCode result, uint party, byte flag) => TellFailure(result);

    /// <summary>
    /// PartyChanged is raised even if SetMaster found the same leader and did nothing.
    /// </summary>
    [Answer(Protocol.SC_PARTY_AUTHORITY_NOTI)]
    private void sc_party_authority_noti(uint party, uint master)
    {
        if (IsMyParty(party))
        {
            SetMaster(master);
            PartyChanged.Raise();
        }
    }

    [Answer(Protocol.SC_PARTY_TARGET_SET_NOTI)]
    private void sc_party_target_set_noti(uint party, CNetData.CPartyTarget target)
    {
        if (!IsMyParty(party))
        {
            return;
        }
        if (target.m_nTargetUID != 0)
        {
            // Has to come before the new mark is set. If target 50 moves from slot 1 to slot 3,
            // slot 1 is emptied first; if it keeps its slot, removing afterwards would delete the
            // new mark.
            NetData.Party.Targets.Remove(NetData.Party.GetPartyTargetNum(target.m_nTargetUID)); // a target can only have one number
            NetData.Party.Targets.Set(target.m_SlotIndex, target);
        }
        else
        {
            NetData.Party.Targets.Remove(target.m_SlotIndex);
        }
    }

    [Answer(Protocol.SC_PARTY_TARGET_CLEAR_NOTI)]
    private void sc_party_target_clear_noti(uint party)
    {
        if (IsMyParty(party))
        {
            NetData.Party.Targets.Clear();
        }
    }

    [Answer(Protocol.SC_PARTY_MEMBER_STATUS_NOTI)]
    private void sc_party_member_status_noti(uint party, List<CNetData.CPartyMemberStatus> partyMemberStatus)
    {
        if (!IsMyParty(party))
        {
            return;
        }
        // Each status serves two places: the stored member, and the character in the world if
        // there is one. Either can be absent without stopping the other.
        foreach (CNetData.CPartyMemberStatus status in partyMemberStatus)
        {
            if (NetData.Party.Members.TryGet(status.m_nPlayerUID, out CNetData.CPartyMember? member))
            {
                status.CopyTo(member);
                NetData.Party.Members.Set(status.m_nPlayerUID, member);
            }
            if (CResManager.s_Instance.FindPlayer(status.m_nPlayerUID) is { EnterPlayer: { } entry } player)
            {
                // the player may have gained a level
                entry.MaxHP = status.m_nMaxHP;
                entry.CurHP = status.m_nCurHP;
                player.UpdateHudBar();
            }
        }
    }

    [Answer(Protocol.SC_PARTY_MEMBER_BUFF_NOTI)]
    private void sc_party_member_buff_noti(uint party, uint player, List<CNetData.CPartyBuff> listBuff)
    {
        if (IsMyParty(party) && NetData.Party.Members.TryGet(player, out CNetData.CPartyMember? member))
        {
            // The list replaces the old one whole, so an empty list removes the member's buffs.
            member.m_listBuff = listBuff;
            NetData.Party.Members.Set(member.m_nPlayerUID, member);
        }
    }

    [Answer(Protocol.SC_PARTY_AUTO_HUNT_SET_NOTI)]
    private void sc_party_auto_hunt_set_noti(uint party, uint memberId, byte autoHunt)
    {
        if (IsMyParty(party) && NetData.Party.Members.TryGet(memberId, out CNetData.CPartyMember? member))
        {
            member.m_byAutoHunt = autoHunt;
            NetData.Party.Members.Set(member.m_nPlayerUID, member);
        }
    }

    [Answer(Protocol.SC_PARTY_ROOT_SET_ACK)]
    private void sc_party_root_set_ack(Protocol.ErrorCode result, uint party, byte rootType)
    {
        // TellFailure comes first so that a failure is told whichever party it names. Unlike the
        // notice below, success shows no message.
        if (!TellFailure(result) && IsMyParty(party))
        {
            NetData.Party.m_byRootType = rootType;
            PartyChanged.Raise();
        }
    }

    [Answer(Protocol.SC_PARTY_ROOT_SET_NOTI)]
    private void sc_party_root_set_noti(uint party, byte rootType)
    {
        if (IsMyParty(party))
        {
            NetData.Party.m_byRootType = rootType;
            // Any value other than FreeDivision is shown with the default division text.
            CNotice.Show(CLocalization.GetValue(NetData.Party.m_byRootType == FreeDivision
                ? "Text_Party_Btn_Free_Division_change"
                : "Text_Party_Btn_Def_Division_change"));
            PartyChanged.Raise();
        }
    }

    /// <summary>
    /// Outside a party this is false even if the numbers match, so late notices can't change an
    /// empty party.
    /// </summary>
    private bool IsMyParty(uint party) => party == NetData.Party.m_nPartyUID && NetData.Party.IsParty;

    /// <summary>
    /// Clears first and raises afterwards, so listeners see the empty party. Callers that need the
    /// old members must read them before calling.
    /// </summary>
    private void LeaveParty()
    {
        NetData.Party.Clear();
        PartyChanged.Raise();
    }

    /// <summary>Updates the items on the ground that belong to the party, so that a new member can take them.</summary>
    private static void MarkPartyItems(uint party)
    {
        foreach (CEnterDropitem entry in CResManager.s_Instance.EnterDropitems.Values)
        {
            // Only free items owned by this party are touched.
            if (entry.DropItemData is { m_byRootType: FreeDivision } data && data.m_nOwnerOID == party)
            {
                // The item's data isn't changed: the same owner values are set again now that the
                // player belongs to the party. Items without a living map object are skipped.
                entry.MapObj.Alive()?.SetOwnerOID(data.m_byRootType, data.m_nOwnerOID, data.m_nDropTime);
            }
        }
    }
}
