namespace Tiv.LocalWorld.Game;

/// <summary>A room in which players and neighbours gather before they go to a boss.</summary>
internal sealed class WaitingRoom(int id, uint map, int wanted, bool open)
{
    public int Id => id;
    public uint Map => map;

    /// <summary>Number of members with which the fight starts automatically.</summary>
    public int Wanted { get; set; } = wanted;
    public bool IsOpen { get; set; } = open;

    /// <summary>In the order in which they came. The first is the host.</summary>
    public List<Fighter> Members { get; } = [];

    /// <summary>Players who may enter even if the room is closed.</summary>
    public HashSet<uint> Invited { get; } = [];

    /// <summary>Seconds until a neighbour joins, or until the host starts.</summary>
    public double Waits { get; set; }

    /// <summary>Seconds for which invited players may still answer. Until then, no neighbour joins and the fight doesn't start.</summary>
    public double Awaits { get; set; }

    public IEnumerable<Hero> Heroes => Members.OfType<Hero>();
    public bool IsFull => Members.Count >= Wanted;

    public CNetData.STWaitRoomData Record() => new()
    {
        m_nMapIndex = map,
        m_nRoomID = id,
        m_bOpen = IsOpen,
        m_nCurPlayerCount = Members.Count,
        m_nAutoPlayerCount = Wanted,
        m_nMasterOID = Members[0].Id,
        m_chMasterName = Member(Members[0]).m_chCharName,
    };

    public static CNetData.STWaitRoomMemberData Member(Fighter who) => who switch
    {
        Hero { Character: var character, Guild: var guild } => new CNetData.STWaitRoomMemberData
        {
            m_nCharUID = who.Id, m_byClass = character.Class, m_chCharName = character.Name,
            m_nGuildUID = (int)(guild?.Uid ?? 0), m_chGuildName = guild?.Name ?? "", m_shGuildMark = guild?.Mark ?? 0,
        },
        Rival other => new CNetData.STWaitRoomMemberData
        {
            m_nCharUID = who.Id,
            m_byClass = other.Class,
            m_chCharName = other.Name,
            m_nGuildUID = (int)other.Guild,
            m_shGuildMark = other.Mark,
        },
        _ => default,
    };
}
