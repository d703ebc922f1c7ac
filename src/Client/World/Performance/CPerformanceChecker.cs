/*
 * Collects play time, samples and fights during one run and writes them as a text report when the
 * run ends. Other code finds the checker through Present and reports attacks, hits, deaths, items
 * and gains to it. OnLateFrame finds the record of the zone where the player stands and adds time
 * to it. Fights stay in m_dicBattleData until the monster dies, then move to _run, which is what
 * the report is made from.
 */
namespace Tiv;

/// <summary>
/// Measures the performance while somebody plays: frame rate and number of characters in each area, and the fights. The report is
/// saved beside the game's data.
/// </summary>
internal sealed class CPerformanceChecker : Component
{
    private const float SampleTime = 1;

    private readonly Dictionary<uint, CBattleData> m_dicBattleData = [];
    private readonly PerformanceRun _run = new();
    /// <summary>
    /// The record of the present zone; null while nobody is in the game.
    /// </summary>
    private CSaveData? m_CurrSaveData;
    private double _started;
    private double _sampled;

    /// <summary>The present run; null if none is under way. During a run the picture isn't switched off in sleep mode.</summary>
    public static CPerformanceChecker? Present { get; private set; }

    public string GetTotalTime() => Hours(Clock.RealNow - _started);

    public void UpdateMonsterAttack(CActorMonster monster) => Fight(monster).Monster.AttackCount++;
    public void UpdateMyPlayerAttack(CActorMonster monster) => Fight(monster).Player.AttackCount++;
    /// <summary>
    /// The one who reacts was struck, so the damage is booked to the other side: a monster's
    /// reaction is a hit landed by the player.
    /// </summary>
    public void UpdateMonsterReact(CActorMonster monster, int damage) => Fight(monster).Player.Land(damage);
    public void UpdateMyPlayerReact(CActorMonster monster, int damage) => Fight(monster).Monster.Land(damage);

    public void UpdateMonsterDead(CActorMonster monster)
    {
        // Removing the fight lets a later monster with the same ID start afresh, and a repeated
        // death adds nothing. Monsters that were never fought are ignored.
        if (m_dicBattleData.Remove(monster.m_nID, out CBattleData? fight))
        {
            // The time is that spent in the present zone, not in the whole run.
            fight.m_fDeadTime = m_CurrSaveData?.m_fPlayTime ?? 0;
            _run.Fights.Add(fight);
        }
    }

    public void UpdateMyPlayerUseItem(uint item) => _run.Items[item] = _run.Items.GetValueOrDefault(item) + 1;

    public void UpdateMyPlayerExpGold(long exp, long gold) => (_run.Exp, _run.Gold) = (_run.Exp + exp, _run.Gold + gold);

    protected override void OnCreate()
    {
        Present = this;
        _started = Clock.RealNow;
        this.Hear(App.Quitting, End);
    }

    protected override void OnLateFrame()
    {
        if (!CGameManager.s_blInGameStart || !CMapManager.HasInstance || !CActorMyPlayer.HasInstance)
        {
            m_CurrSaveData = null;
            return;
        }
        _run.SeeLevel(CNetData.s_Instance.GetMyPlayerLevel());
        string zone = CMapManager.s_Instance.GetZoneName(CActorMyPlayer.s_Instance.Node.Position);
        Dictionary<string, CSaveData> zones = _run.Maps.GetOrCreateValue(CMapManager.s_Instance.MapID);
        // On a miss this sets the field to null, so a new record must follow at once. Coming back
        // to a zone continues its old record.
        if (!zones.TryGetValue(zone, out m_CurrSaveData))
        {
            zones.Add(zone, m_CurrSaveData = new CSaveData(zone));
        }
        m_CurrSaveData.m_fPlayTime += Clock.Delta;
        // Play time grows each frame, but samples are at least one real second apart.
        if (Clock.RealNow - _sampled >= SampleTime)
        {
            _sampled = Clock.RealNow;
            m_CurrSaveData.Take(CResManager.s_Instance);
        }
    }

    protected override void OnDestroyed() => End();

    private void End()
    {
        // Both quitting and destruction lead here; the first call clears Present, so the second
        // writes no other report.
        if (!ReferenceEquals(Present, this))
        {
            return; // the run has ended with the program
        }
        Present = null;
        // Without a map nobody has played, and no file is written.
        if (_run.Maps.Count > 0)
        {
            string file = $"PFC_{GameTimer.GetServerTimeToDateTime():yyyy_MM_dd_HH_mm_ss_fff}.txt";
            string report = PerformanceReport.Write(_run, GameTimer.GetServerTimeToDateTime(), GetTotalTime());
            SafeFile.Write(PathHelper.CachPath(file), System.Text.Encoding.UTF8.GetBytes(report));
        }
    }

    private CBattleData Fight(CActorMonster monster)
    {
        // Whichever side acts first opens the fight; the monster's index and name are renewed on
        // each call.
        if (!m_dicBattleData.TryGetValue(monster.m_nID, out CBattleData? fight))
        {
            m_dicBattleData.Add(monster.m_nID, fight = new CBattleData());
        }
        (fight.MonsterIndex, fight.MonsterName) = (monster.m_nTableIndex, monster.GetName());
        return fight;
    }

    private static string Hours(double seconds)
    {
        // Rounded to whole seconds first, so 59.7 gives 00:01:00 and not 60 seconds. 3725 gives
        // 01:02:05; hours run on past 24.
        long whole = (long)Math.Round(seconds, MidpointRounding.ToEven);
        return $"{whole / 3600:00}:{whole / 60 % 60:00}:{whole % 60:00}";
    }
}
