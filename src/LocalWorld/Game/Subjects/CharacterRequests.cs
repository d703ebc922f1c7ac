/*
 * Answers the requests of the character screen, before a player enters the world. They work on the
 * characters of session.Account, which must be set, and changes are written by World.Accounts.Save
 * before the answer goes out. Select stores the chosen character in the session. Deletion has two
 * steps: Delete sets a time, and List removes the character once that time has passed, unless
 * KeepAfterAll clears it; a direct deletion removes it at once for diamonds. World.Data may be
 * null, and then equipment, power, guilds and the names of neighbours are left out.
 */
namespace Tiv.LocalWorld.Game;

/// <summary>Requests about the characters of an account: creation, choice, renaming and deletion.</summary>
internal sealed partial class CharacterRequests(World world) : Requests(world)
{
    private const int Slots = 5;
    private const int LongestName = 8;
    /// <summary>
    /// Added to ServerClock.Now, so it is a day in seconds.
    /// </summary>
    private const int DeletionDelay = 24 * 3600;
    private const int DirectDeletionsADay = 3;

    [Request(Protocol.CS_USER_PLAYER_LIST_REQ)]
    private void List(Session session)
    {
        Account account = session.Account!;
        if (World.Get<Field>().FigureOf(session) is { } hero)
        {
            // a player who chooses a character has left the world, even if they came here by a lost connection
            World.Get<Field>().Forget(hero);
        }
        // Delayed deletions are carried out here. Until the list is requested, a character whose
        // time has passed still takes up a slot and its name.
        account.Characters.RemoveAll(static character => character.Deletion != 0 && character.Deletion <= ServerClock.Now);
        if (World.Faults.NamesRefused)
        {
            // NeedsName is what allows ChangeName to accept a new name, and Entry passes it on to
            // the client.
            account.Characters.ForEach(static character => character.NeedsName = true);
        }
        session.Send(Answers.SC_USER_PLAYER_LIST_ACK(Slots,
            [.. account.Characters.Select(character => Entry(character))], 0, account.Diamonds, 0));
    }

    [Request(Protocol.CS_USER_PLAYER_NAME_CHECK_REQ)]
    private void CheckName(Session session, [Sent(CNetData.MAX_PLAYER_NAME_SIZE)] string name) =>
        session.Send(Answers.SC_USER_PLAYER_NAME_CHECK_ACK(Check(name), name));

    [Request(Protocol.CS_USER_PLAYER_NAME_CHANGE_CHECK_REQ)]
    private void CheckNewName(Session session, [Sent(CNetData.MAX_PLAYER_NAME_SIZE)] string name) =>
        session.Send(Answers.SC_USER_PLAYER_NAME_CHANGE_CHECK_ACK(Check(name), name));

    [Request(Protocol.CS_USER_PLAYER_NAME_CHANGE_REQ)]
    private void ChangeName(Session session, uint playerId, [Sent(CNetData.MAX_PLAYER_NAME_SIZE)] string name)
    {
        Character? character = Find(session, playerId);
        // A character that wasn't asked for a new name is answered like one that doesn't exist,
        // and the name isn't checked.
        Protocol.ErrorCode result = character is { NeedsName: true } ? Check(name) : Protocol.ErrorCode.ERR_NO_CHAR;
        CNetMsg answer = Answers.SC_USER_PLAYER_NAME_CHANGE_ACK(result);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            (character!.Name, character.NeedsName) = (name, false);
            World.Accounts.Save();
            // Built after the change, so that the entry already contains the new name.
            answer = Answers.SC_USER_PLAYER_NAME_CHANGE_ACK(result, Entry(character));
        }
        session.Send(answer);
    }

    [Request(Protocol.CS_USER_PLAYER_CREATE_REQ)]
    private void Create(Session session, [Sent(CNetData.MAX_PLAYER_NAME_SIZE)] string name, int playerClass, int hair, int unused)
    {
        Account account = session.Account!;
        // The ranges of class and hair keep the casts to byte below from losing anything.
        // Characters that wait for deletion count towards the slots.
        Protocol.ErrorCode result = playerClass is < 2 or > 8 || hair is < 0 or > byte.MaxValue ? Protocol.ErrorCode.ERR_UNKNOWN
            : account.Characters.Count >= Slots ? Protocol.ErrorCode.ERR_MAX_PLAYER_SLOT
            : Check(name);
        CNetMsg answer = Answers.SC_USER_PLAYER_CREATE_ACK(result);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            var character = new Character
            {
                Uid = World.Accounts.NextUid(),
                Name = name,
                Class = (byte)playerClass,
                Hair = (byte)hair,
                Slot = (byte)Enumerable.Range(0, Slots).First(slot => account.Characters.TrueForAll(other => other.Slot != slot)),
                Created = ServerClock.Now,
            };
            if (World.Data is { } data)
            {
                new CharacterMaker(data, World.Accounts).Equip(character);
            }
            account.Characters.Add(character);
            World.Accounts.Save();
            answer = Answers.SC_USER_PLAYER_CREATE_ACK(result, Entry(character));
        }
        session.Send(answer);
    }

    [Request(Protocol.CS_USER_PLAYER_SELECT_REQ)]
    private void Select(Session session, uint uid)
    {
        Character? character = Find(session, uid);
        // A character that waits for deletion can't be chosen until KeepAfterAll has cleared the
        // time.
        Protocol.ErrorCode result = character is { Deletion: 0 } ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_NO_CHAR;
        CNetMsg answer = Answers.SC_USER_PLAYER_SELECT_ACK(result, uid);
        if (character is { Deletion: 0 })
        {
            session.Character = character;
            session.Account!.LastPlayer = uid;
            World.Accounts.Save();
        }
        session.Send(answer);
    }

    [Request(Protocol.CS_USER_PLAYER_DELETE_ABLE_REQ)]
    private void MayDelete(Session session, uint uid, bool direct)
    {
        session.Send(Answers.SC_USER_PLAYER_DELETE_ABLE_ACK(MayGo(Find(session, uid)), uid, direct));
    }

    [Request(Protocol.CS_USER_PLAYER_DELETE_REQ)]
    private void Delete(Session session, uint uid, bool direct)
    {
        Account account = session.Account!;
        // A delayed deletion is free. The price is also 0 if there is no game data.
        int price = direct ? World.Data?.Config.ChaDirectDeletePrice ?? 0 : 0;
        Character? character = Find(session, uid);
        if (MayGo(character) != Protocol.ErrorCode.ERR_SUCCESS
            || (direct && (account.Diamonds < price || account.DirectDeletions.Now >= DirectDeletionsADay)))
        {
            // From here on null means refused. The client gets ERR_NO_CHAR for each reason, be it
            // guild, diamonds or the daily limit; MayDelete is the request that names a guild as
            // the reason.
            character = null;
        }
        if (character != null)
        {
            // Set for a direct deletion as well, although the character is removed below, because
            // the answer reports this time. A repeated delayed request starts the day again.
            character.Deletion = ServerClock.Now + DeletionDelay;
            if (direct)
            {
                account.Diamonds -= price;
                account.DirectDeletions.Add(1, Purchases.Daily);
                account.Characters.Remove(character);
            }
            World.Accounts.Save();
        }
        Protocol.ErrorCode result = character != null ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_NO_CHAR;
        byte kind = (byte)(direct ? 1 : 2);
        session.Send(Answers.SC_USER_PLAYER_DELETE_ACK(result, uid, kind, character?.Deletion ?? 0, direct, []));
    }

    [Request(Protocol.CS_USER_PLAYER_DELETE_CANCEL_REQ)]
    private void KeepAfterAll(Session session, uint uid)
    {
        Character? character = Find(session, uid);
        // Also succeeds for a character that wasn't marked, since setting 0 again changes nothing.
        if (character != null)
        {
            character.Deletion = 0;
            World.Accounts.Save();
        }
        Protocol.ErrorCode result = character != null ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_NO_CHAR;
        session.Send(Answers.SC_USER_PLAYER_DELETE_CANCEL_ACK(result, uid));
    }

    [Request(Protocol.CS_USER_PLAYER_DIRECT_DELETE_INFO_REQ)]
    private void DirectDeletions(Session session)
    {
        // Sends how many direct deletions are left today: after one of three it is 2.
        session.Send(Answers.SC_USER_PLAYER_DIRECT_DELETE_INFO_ACK(DirectDeletionsADay - session.Account!.DirectDeletions.Now));
    }

    /// <summary>Whether a character may be deleted. Members of a guild have to leave it first.</summary>
    public Protocol.ErrorCode MayGo(Character? character)
    {
        if (character == null)
        {
            return Protocol.ErrorCode.ERR_NO_CHAR;
        }
        // Null covers both a character without a guild and one that the guild doesn't list as a
        // member. The master gets a code of their own.
        return GuildOf(character)?.Find(character.Uid)?.Position switch
        {
            null => Protocol.ErrorCode.ERR_SUCCESS,
            EGuildUserPosition.GUP_MASTER => Protocol.ErrorCode.ERR_INVALID_PLAYER_DELETE_GUILDMASTER,
            _ => Protocol.ErrorCode.ERR_PLAYER_DELETE_GUILD,
        };
    }

    private Guild? GuildOf(Character character) => World.Data == null ? null : World.Guilds.Of(character);

    private static Character? Find(Session session, uint uid) => session.Account!.Characters.Find(character => character.Uid == uid);

    /// <summary>
    /// The cheap checks come first and the search through existing names last. IsLetterOrDigit
    /// accepts letters of other scripts too, but no spaces or punctuation.
    /// </summary>
    private Protocol.ErrorCode Check(string name) =>
        name.Length is < 2 or > LongestName ? Protocol.ErrorCode.ERR_INVALID_PLAYERNAME_LENGTH
        : !name.All(char.IsLetterOrDigit) ? Protocol.ErrorCode.ERR_INVALID_CHAR_CREATE_NAME
        : World.Accounts.HasName(name) || IsNeighbours(name) ? Protocol.ErrorCode.ERR_EXIST_PLAYERNAME
        : Protocol.ErrorCode.ERR_SUCCESS;

    /// <summary>
    /// Names of neighbours and war crews are taken regardless of case, so "lina" is refused if a
    /// neighbour is called "Lina".
    /// </summary>
    private bool IsNeighbours(string name) => World.Data is { } data
        && data.Neighbours.Select(static row => row.Name).Concat(data.Wars.Crews).Contains(name, StringComparer.OrdinalIgnoreCase);

    /// <summary>
    /// Both worn sets are sent, and m_nSelectPartSet tells which one is in use. Without game data
    /// the power is 0.
    /// </summary>
    private CNetData.CPlayerLoginData Entry(Character character)
    {
        int power = World.Data is { } data ? Abilities.Of(character, data).m_nToTalPower : 0;
        var entry = new CNetData.CPlayerLoginData
        {
            m_nPlayerUID = character.Uid,
            m_strPlayerName = character.Name,
            m_bClass = character.Class,
            m_bHair = character.Hair,
            m_lGold = character.Gold,
            m_bLevel = character.Level,
            m_lExp = character.Exp,
            m_bSlot = character.Slot,
            m_nMapID = character.Map,
            m_nToTalPower = (uint)power,
            m_nRealPower = power,
            m_nSelectPartSet = character.WornSet,
            m_tCreate = character.Created,
            m_tLogOff = character.LoggedOff,
            m_bDel = (byte)(character.Deletion == 0 ? 0 : 2),
            m_lDel = character.Deletion,
            m_byNickNameAlterFlag = (byte)(character.NeedsName ? 1 : 0),
        };
        if (GuildOf(character) is { } guild)
        {
            (entry.m_nGuildUID, entry.m_chGuildName) = (guild.Uid, guild.Name);
        }
        Wear(character.Worn[0], entry.m_EquipItemA);
        Wear(character.Worn[1], entry.m_EquipItemB);
        return entry;

        // Turns the numbers of worn things into entries for the client. A part whose number isn't
        // found among the character's things keeps its initial values. The worn array must be at
        // least as long as parts, or the index runs out of range.
        void Wear(ulong[] worn, CNetData.EquipItem[] parts)
        {
            for (int part = 0; part < parts.Length; part++)
            {
                if (character.Find(worn[part]) is { } thing)
                {
                    (parts[part].m_item_index, parts[part].m_item_uid) = (thing.Index, thing.Uid);
                }
            }
        }
    }
}
