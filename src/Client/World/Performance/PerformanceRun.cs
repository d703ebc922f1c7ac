namespace Tiv;

/// <summary>The results of one run.</summary>
internal sealed class PerformanceRun
{
    /// <summary>By map and then by area, in the order of the visits.</summary>
    public Dictionary<uint, Dictionary<string, CSaveData>> Maps { get; } = [];

    /// <summary>Fights that ended with the monster's defeat.</summary>
    public List<CBattleData> Fights { get; } = [];
    public Dictionary<uint, int> Items { get; } = [];
    public long Exp { get; set; }
    public long Gold { get; set; }
    public int BeginLevel { get; private set; }
    public int EndLevel { get; private set; }

    public void SeeLevel(int level) => (BeginLevel, EndLevel) = (BeginLevel == 0 ? level : BeginLevel, level);
}

/// <summary>The average of a value that is measured repeatedly. A measured 0 is ignored.</summary>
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

/// <summary>The results of one area of a map.</summary>
internal sealed class CSaveData(string zone)
{
    public string m_strZoneName { get; } = zone;
    public float m_fPlayTime;
    public SReportData Fps;
    public SReportData Actors;
    public SReportData Players;
    public SReportData Monsters;

    /// <summary>Counts the characters in view, without the player's own.</summary>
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

/// <summary>A fight between the player's character and a monster.</summary>
internal sealed class CBattleData
{
    public uint MonsterIndex;
    public string MonsterName = "";
    public Attacks Monster;
    public Attacks Player;

    /// <summary>Seconds spent in the area until the monster died.</summary>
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

        public void Add(Attacks other)
        {
            AttackCount += other.AttackCount;
            HitCount += other.HitCount;
            MissCount += other.MissCount;
            Damage += other.Damage;
        }

        public override readonly string ToString() =>
            $"AttackCount = {AttackCount} HitCount = {HitCount} MissCount = {MissCount} Damage = {Damage}";
    }
}
