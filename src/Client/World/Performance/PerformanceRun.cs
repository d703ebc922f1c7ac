namespace Tiv;

/// <summary>All that one run has measured.</summary>
internal sealed class PerformanceRun
{
    /// <summary>By map, then by the zone's name, in the order of the visits.</summary>
    public Dictionary<uint, Dictionary<string, CSaveData>> Maps { get; } = [];

    /// <summary>Whose monster has died.</summary>
    public List<CBattleData> Fights { get; } = [];
    public Dictionary<uint, int> Items { get; } = [];
    public long Exp { get; set; }
    public long Gold { get; set; }
    public int BeginLevel { get; private set; }
    public int EndLevel { get; private set; }

    public void SeeLevel(int level) => (BeginLevel, EndLevel) = (BeginLevel == 0 ? level : BeginLevel, level);
}

/// <summary>A figure measured again and again. 0 is no measurement.</summary>
internal struct SReportData
{
    private long _sum;
    private int _count;

    public int Min { get; private set; }
    public int Max { get; private set; }
    public readonly int Average => _count == 0 ? 0 : (int)(_sum / _count);

    public void Add(int value)
    {
        Min = Min < 1 || value < Min ? value : Min;
        Max = Math.Max(Max, value);
        (_sum, _count) = (_sum + value, _count + 1);
    }

    public void Add(SReportData other)
    {
        Min = Min < 1 || (other.Min > 0 && other.Min < Min) ? other.Min : Min;
        Max = Math.Max(Max, other.Max);
        (_sum, _count) = (_sum + other._sum, _count + other._count);
    }

    public override readonly string ToString() => $"{Average} ({Min}~{Max})";
}

/// <summary>A zone of a map.</summary>
internal sealed class CSaveData(string zone)
{
    public string m_strZoneName { get; } = zone;
    public float m_fPlayTime;
    public SReportData Fps;
    public SReportData Actors;
    public SReportData Players;
    public SReportData Monsters;

    /// <summary>My character doesn't count.</summary>
    public void Take(CResManager registry)
    {
        Fps.Add(registry.AverageFPS);
        int players = registry.GetActorCount(EObjectBaseType.OT_ACTOR_PLAYER) - 1;
        int monsters = registry.GetActorCount(EObjectBaseType.OT_ACTOR_MONSTER);
        Players.Add(players);
        Monsters.Add(monsters);
        Actors.Add(players + monsters + registry.GetActorCount(EObjectBaseType.OT_ACTOR_NPC_NORMAL)
            + registry.GetActorCount(EObjectBaseType.OT_ACTOR_NPC_ACTION) + registry.GetActorCount(EObjectBaseType.OT_ACTOR_PET));
    }
}

/// <summary>A fight of my character with a monster.</summary>
internal sealed class CBattleData
{
    public uint MonsterIndex;
    public string MonsterName = "";
    public Attacks Monster;
    public Attacks Player;

    /// <summary>Seconds spent in the zone when it died.</summary>
    public float m_fDeadTime;

    public struct Attacks
    {
        public int AttackCount;
        public int HitCount;
        public int MissCount;
        public int Damage;

        public void Land(int damage)
        {
            Damage += damage;
            (HitCount, MissCount) = damage != 0 ? (HitCount + 1, MissCount) : (HitCount, MissCount + 1);
        }

        public void Add(Attacks other) =>
            (AttackCount, HitCount, MissCount, Damage) = (AttackCount + other.AttackCount, HitCount + other.HitCount, MissCount + other.MissCount, Damage + other.Damage);

        public override readonly string ToString() => $"AttackCount = {AttackCount} HitCount = {HitCount} MissCount = {MissCount} Damage = {Damage}";
    }
}
