namespace Tiv.LocalWorld.Game;

/// <summary>A party of up to four players. Neighbours in it walk behind the first player.</summary>
internal sealed class Party(uint uid, Fighter master)
{
    public const int Most = CNetData.MAX_PARTY_COUNT;

    public uint Uid { get; } = uid;
    public Fighter Master { get; set; } = master;

    /// <summary>Every member may pick up what creatures drop.</summary>
    public bool SharesDrops { get; set; }
    public List<PartyMember> Members { get; } = [];

    /// <summary>The leader's marked targets, each for all members (0) or for the member in that place.</summary>
    public List<CNetData.CPartyTarget> Targets { get; } = [];

    /// <summary>Players of the party who are signed in. Others keep their places for a while.</summary>
    public IEnumerable<Hero> Heroes =>
        Members.Select(static member => member.Who).OfType<Hero>().Where(static hero => hero.Session.Hero == hero);

    public IEnumerable<Neighbour> Neighbours => Members.Select(static member => member.Who).OfType<Neighbour>();

    /// <param name="wanted">The place that this member had before; if somebody else has it now, the first free one is given.</param>
    public void Add(Fighter who, int wanted = 0)
    {
        int[] free = [.. Enumerable.Range(1, Most).Where(place => !Members.Exists(member => member.Place == place))];
        Members.Add(new PartyMember(who, (byte)(free.Contains(wanted) ? wanted : free[0])));
    }

    public PartyMember? Find(uint uid) => Members.Find(member => member.Who.Id == uid);

    /// <summary>Gives a player who has signed in again their old place. The others are told their state.</summary>
    public void Return(Hero hero)
    {
        PartyMember place = Find(hero.Id)!;
        (Master, place.Who) = (Master == place.Who ? hero : Master, hero);
        (place.Told, place.ToldEffects) = (default, -1);
    }

    public void Tell(CNetMsg msg)
    {
        foreach (Hero hero in Heroes)
        {
            hero.Send(msg);
        }
    }

    /// <summary>The complete party, which is sent after every change.</summary>
    public CNetMsg Record()
    {
        return Answers.SC_PARTY_UPDATE_NOTI(Uid, Master.Id, SharesDrops ? (byte)1 : (byte)0, Members.ConvertAll(member => member.Record()));
    }
}

internal sealed class PartyMember(Fighter who, byte place)
{
    public Fighter Who { get; set; } = who;

    /// <summary>Seconds since the member signed out or lost the connection.</summary>
    public double Away { get; set; }
    public bool IsHere => Who is not Hero { IsSignedIn: false };

    /// <summary>Place in the party, beginning with 1.</summary>
    public byte Place => place;
    public byte FightsByItself { get; set; }

    /// <summary>The state that was last sent to the others.</summary>
    public CNetData.CPartyMemberStatus Told { get; set; }
    public int ToldEffects { get; set; }

    public CNetData.CPartyMemberStatus Status() => new()
    {
        m_nPlayerUID = Who.Id,
        m_ServerID = World.ServerUID,
        m_ZoneUID = ZoneRequests.CopyOf(Who.Zone.Map.Id),
        m_MapIndex = IsHere ? Who.Zone.Map.Id : 0,
        m_Pos = Who.Position with { Y = 1 },
        m_nCurHP = Who.Health,
        m_nMaxHP = Who.MaxHealth,
        m_nCurMP = Who is Hero hero ? hero.Mana : 1,
        m_nMaxMP = Who is Hero other ? other.Ability.m_nMax_MP : 1,
    };

    public List<CNetData.CPartyBuff> Effects() =>
        [.. Who.Effects.Running.Select(static effect => new CNetData.CPartyBuff
        {
            m_nBuffIndex = effect.Buff,
            m_lBuffTime = effect.Milliseconds,
        })];

    public CNetData.CPartyMember Record()
    {
        (string name, byte job, uint guild) = Who is Neighbour neighbour
            ? (neighbour.Row.Name, neighbour.Row.Class, neighbour.Guild?.Uid ?? 0)
            : (((Hero)Who).Character.Name, ((Hero)Who).Character.Class, ((Hero)Who).Guild?.Uid ?? 0);
        var record = new CNetData.CPartyMember
        {
            m_SlotIndex = place, m_bOnline = true, m_nPlayerUID = Who.Id, m_PlayerName = name,
            m_JobClass = job, m_nGuildUID = guild, m_byAutoHunt = FightsByItself,
        };
        Status().CopyTo(record);
        record.m_listBuff.AddRange(Effects());
        return record;
    }
}
