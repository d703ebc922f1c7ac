/*
 * Keeps the player's own record in NetData.m_MyPlayer and the money in NetData.m_PropertyData in
 * step with the server. The request methods only send; the values change when the answer arrives,
 * and its handler writes them before it raises a signal, so that listeners read the new state.
 * Both answers about attribute points go through TakePoints, which stores the attributes with
 * ReadAttributes as a new level does. Answers with a player id, such as level, health and
 * equipment set, can also concern others, so they treat the own record and the actor found through
 * CResManager separately.
 */
namespace Tiv;

/// <summary>The character's own values: record, experience, money, level, health and attributes.</summary>
internal sealed partial class CNetHandler
{
    /// <summary>The level from which the store offers pets.</summary>
    private const int StoreOpensPets = 20;

    /// <summary>Raised when the character's level, attributes or abilities have changed.</summary>
    public Signal CharacterChanged { get; } = new();

    /// <summary>Raised when the character has changed to the other set of equipment.</summary>
    public Signal<int> EquipmentSetChanged { get; } = new();

    /// <summary>Raised when the server has refused to change the set.</summary>
    public Signal EquipmentSetRefused { get; } = new();

    /// <summary>Raised with a new level.</summary>
    public Signal<int> LevelUp { get; } = new();

    public void cs_my_player_info_req(uint player) => Ask(CS_MY_PLAYER_INFO_REQ(player));
    /// <summary>
    /// Takes the id from NetData, so MyPlayerID has to be set before the call.
    /// </summary>
    public void cs_player_load_first_call_req() => Send(CS_PLAYER_LOAD_FIRST_CALL_REQ(NetData.MyPlayerID));
    public void cs_player_ap_reset_req() => Send(CS_PLAYER_AP_RESET_REQ());

    /// <summary>
    /// The five values travel as one list, in the same order in which the answer brings the
    /// attributes back. Two exchanged entries would still compile, as they have the same type.
    /// </summary>
    public void cs_player_ap_use_req(short str, short con, short dex, short @int, short wiz)
    {
        Send(CS_PLAYER_AP_USE_REQ([str, con, dex, @int, wiz]));
    }

    public void cs_player_select_partset_req(int set) => Send(CS_PLAYER_SELECT_PARTSET_REQ(set));

    /// <summary>Updates the existing record instead of replacing it, as other code refers to it.</summary>
    [Answer(Protocol.SC_MY_PLAYER_INFO_ACK)]
    private void sc_my_player_info_ack(CNetMsg msg)
    {
        // The result stands before the record and has to be read first; what is left of the
        // message is then the record.
        Protocol.ErrorCode result = ReadResult(msg);
        if (result != 0)
        {
            // With a character already in the game a failure is passed over: the old record stays
            // and play goes on.
            if (!CActorMyPlayer.HasInstance)
            {
                Troubled.Raise(new NetTrouble(ENetTrouble.DataNotLoaded, result)); // the game can't continue without the character
            }
            return;
        }
        CNetData.CPlayerGameData player = NetData.m_MyPlayer;
        // Measures the length of the record by reading it once. If Left falls from 500 to 80,
        // Rollback(420) returns to the start of the record, and player.Get reads the same part
        // again.
        int whole = msg.Left;
        msg.Get<CNetData.CPlayerGameData>();
        msg.Rollback(whole - msg.Left); // tries to read the whole record first, so that an incomplete one changes nothing
        player.Get(msg);
        NetData.m_PropertyData.Take(player);
        // Enters the character only if there is none yet or it is a different one. A repeated
        // record of the same character updates the values in place and leaves the actor alone; the
        // pet is then checked only if there is a map manager.
        if (!CActorMyPlayer.HasInstance || CActorMyPlayer.MyUID != player.m_nPlayerUID)
        {
            CResManager.s_Instance.EnterMyPlayer(player);
        }
        else if (CMapManager.HasInstance)
        {
            CheckMyPet();
        }
        CharacterChanged.Raise();
        LookChanged.Raise(); // after a lost connection, other gear may be worn than before
    }

    /// <summary>The character's new totals, not the gains.</summary>
    [Answer(Protocol.SC_PLAYER_MY_EXP_INFO_ACK)]
    private void sc_player_my_exp_info_ack(Totals news) => SetReward(news.Reason,
    [
        (EPropertType.EXP, news.Exp), (EPropertType.GOLD, news.Gold), (EPropertType.DIA, (long)news.Diamonds + news.FreeDiamonds),
        .. Totals.Coins.Zip(news.OfCoins, static (type, total) => (type, (long)total)),
    ]);

    /// <summary>
    /// Comes for any player who gains a level. For the own id the record, money and attributes are
    /// stored; for another player only the health is kept. Experience and gold are new totals and
    /// replace the old ones.
    /// </summary>
    [Answer(Protocol.SC_PLAYER_LEVELUP_INFO_ACK)]
    private void sc_player_levelup_info_ack(uint id, byte level, long exp, long gold, int hp, int mp,
        short points, short strength, short constitution, short dexterity, short intelligence, short wisdom)
    {
        if (id == NetData.MyPlayerID)
        {
            CNetData.CPlayerGameData player = NetData.m_MyPlayer;
            // Has to be read before the new level is stored, as it records whether imprints were
            // open until now. MarkImprints runs after the level is set and so works with the new
            // one.
            bool knewImprints = IsImprintOpen;
            player.m_bLevel = level;
            if (!knewImprints)
            {
                MarkImprints();
            }
            (NetData.m_PropertyData.Exp, NetData.m_PropertyData.Gold) = (exp, gold);
            player.m_nHP = hp;
            player.m_nMP = mp;
            player.m_cAP = points;
            ReadAttributes(strength, constitution, dexterity, intelligence, wisdom);
            CharacterChanged.Raise();
            LevelUp.Raise(level);
            // Only the level that equals StoreOpensPets sets the mark, and only while the stored
            // preference is below 1. A preference that was never stored counts as 0.
            if (level == StoreOpensPets && Preferences.Current.Get(nameof(UISignal.ESignalType.Tap_Store_Buy), 0) < 1)
            {
                UISignal.SetSignal(UISignal.ESignalType.Tap_Store_Buy, true);
            }
        }
        else if (CResManager.s_Instance.FindPlayer(id) is { EnterPlayer: { } entry })
        {
            entry.CurHP = hp;
        }
        // The own character shows the effect even when hidden, other players only when they are
        // visible.
        if (CResManager.s_Instance.FindPlayer(id) is { } actor && (actor.IsMyPlayer || !actor.IsHide))
        {
            actor.ShineForLevel(level);
        }
    }

    /// <summary>
    /// Replaces the whole set of abilities, so a reference to the former one no longer shows
    /// current values.
    /// </summary>
    [Answer(Protocol.SC_PLAYER_MY_ABILITY_ACK)]
    private void sc_player_my_ability_ack(CNetData.CAbilityValueData ability)
    {
        NetData.m_MyPlayer.m_Ability = ability;
        CharacterChanged.Raise();
    }

    [Answer(Protocol.SC_PLAYER_AP_USE_ACK)]
    private void sc_player_ap_use_ack(Protocol.ErrorCode result, short strength,
        short constitution, short dexterity, short intelligence, short wisdom, short aP) =>
        TakePoints(result, strength, constitution, dexterity, intelligence, wisdom, aP);

    /// <summary>
    /// Has the same content as the answer to spending points, but a success is also told to the
    /// player in a notice.
    /// </summary>
    [Answer(Protocol.SC_PLAYER_AP_RESET_ACK)]
    private void sc_player_ap_reset_ack(Protocol.ErrorCode result, short strength,
        short constitution, short dexterity, short intelligence, short wisdom, short aP)
    {
        if (TakePoints(result, strength, constitution, dexterity, intelligence, wisdom, aP))
        {
            CNotice.Log(CLocalization.GetValue("msg_ap_reset"));
        }
    }

    /// <summary>
    /// Returns false if the server refused; the failure is then shown and nothing changes.
    /// Otherwise aP is the number of points left and replaces the old number; it isn't subtracted.
    /// The signal comes last, so that attributes and points are seen together.
    /// </summary>
    private bool TakePoints(Protocol.ErrorCode result, short strength,
        short constitution, short dexterity, short intelligence, short wisdom, short aP)
    {
        if (TellFailure(result))
        {
            return false;
        }
        ReadAttributes(strength, constitution, dexterity, intelligence, wisdom);
        NetData.m_MyPlayer.m_cAP = aP;
        CharacterChanged.Raise();
        return true;
    }

    /// <summary>
    /// Health is kept in up to three places: the own record, the party list and the actor's entry.
    /// One id can be in several of them, so these steps follow each other and aren't alternatives.
    /// </summary>
    [Answer(Protocol.SC_PLAYER_HP_INFO_ACK)]
    private void sc_player_hp_info_ack(uint id, int hp, int mp)
    {
        if (id == NetData.MyPlayerID)
        {
            (NetData.m_MyPlayer.m_nHP, NetData.m_MyPlayer.m_nMP) = (hp, mp);
        }
        if (NetData.Party.Members.TryGet(id, out CNetData.CPartyMember? member))
        {
            (member.m_nCurHP, member.m_nCurMP) = (hp, mp);
            NetData.Party.Members.Set(id, member);
        }
        // A player without an actor here can still be a party member, so this exit has to come
        // after the party has been updated.
        if (CResManager.s_Instance.FindPlayer(id) is not { EnterPlayer: { } entry } actor)
        {
            return;
        }
        entry.CurHP = hp;
        if (actor is CActorMyPlayer mine)
        {
            mine.HealthChanged.Raise();
        }
    }

    /// <summary>A player has changed to their other set of equipment.</summary>
    [Answer(Protocol.SC_PLAYER_SELECT_PARTSET_ACK)]
    private void sc_player_select_partset_ack(uint id, int set, Protocol.ErrorCode result, [Sent(CNetData.MAX_PLAYER_PART)] uint[] parts)
    {
        // A refusal leaves the set and the worn parts as they were.
        if (result != 0)
        {
            EquipmentSetRefused.Raise();
            ServerErrorCode(result);
            return;
        }
        if (id == NetData.MyPlayerID)
        {
            // The set is stored before MarkWorn and the signals, so that whatever reads it there
            // finds the new one.
            NetData.m_MyPlayer.m_nSelectPartSet = set;
            MarkWorn();
            CharacterChanged.Raise();
            EquipmentSetChanged.Raise(set);
            if (NetData.m_MyPlayer.EquipItem.Count == 0)
            {
                CNotice.Log(CLocalization.GetValue("Text_Equip_EmptySet"));
            }
            ShowOrbs();
            // Passes false when no emblem of the new set gives a buff, so that the buff of the
            // former set doesn't stay.
            ShowBuff(EmblemBuff, NetData.GetEmblemEquipBuff().Count > 0);
        }
        // Applies to the own character as well as to others. The parts go into the data before
        // Dress changes the actor's look.
        if (CResManager.s_Instance.FindPlayer(id) is { EnterPlayer.PlayerData: { } data } actor)
        {
            data.Wear(parts);
            Dress(actor);
        }
    }

    [Answer(Protocol.SC_PLAYER_SOUL_INFO_NOTI)]
    private void sc_player_soul_info_noti(int natureSoul, int normalSoul, int normalSoulLimit, long lastNormalSoul)
    {
        CNetData.CPropertyData money = NetData.m_PropertyData;
        money.NatureSoul = natureSoul;
        money.NormalSoul = normalSoul;
        money.NormalSoulLimit = normalSoulLimit;
        money.LastNormalSoulResetTime = lastNormalSoul;
    }

    /// <summary>
    /// The new total is stored, but the chat line names the gain: 30 before and 45 now gives 15.
    /// </summary>
    [Answer(Protocol.SC_PLAYER_NORMAL_SOUL_INFO_NOTI)]
    private void sc_player_normal_soul_info_noti(int unused, int before, int now)
    {
        NetData.m_PropertyData.NormalSoul = now;
        ChattingHelper.SystemChat(CLocalization.Format("Msg_Get_Normal_Soul_Format", now - before));
    }

    /// <summary>
    /// Only the own character's look is announced by signal; other actors just change their parts.
    /// </summary>
    private void Dress(CActorPlayer actor)
    {
        actor.ChangePlayerCurrentParts();
        if (actor.IsMyPlayer)
        {
            LookChanged.Raise();
        }
    }

    /// <summary>
    /// Raises no signal itself. The callers do so once their other values, such as the points, are
    /// stored too.
    /// </summary>
    private void ReadAttributes(short strength, short constitution, short dexterity, short intelligence, short wisdom)
    {
        CNetData.CPlayerGameData player = NetData.m_MyPlayer;
        player.m_cStr = strength;
        player.m_cCon = constitution;
        player.m_cDex = dexterity;
        player.m_cInt = intelligence;
        player.m_cWiz = wisdom;
    }
}
