/*
 * Keeps two kinds of memory about fights with other players: who struck first, by player id, and
 * when this character last struck, was struck or fought a great creature. SetPkPlayer files an id
 * in one of two dictionaries, and the target searches read the attackers from there through
 * GetPkPlayer. UpdateQuarrels has to run regularly, since it drops old entries and switches the
 * music. The dictionaries hold times of Clock.Now and the music fields hold times of
 * Clock.RealNow, so the two must not be mixed.
 */
namespace Tiv;

/// <summary>Fights between players: remembers for some time who attacked whom first.</summary>
internal sealed partial class CActorMyPlayer
{
    private const double RememberTime = 15;
    private const double MusicTime = 10;

    private readonly Dictionary<uint, double> m_dicPkAttackPlayer = [];
    private readonly Dictionary<uint, double> m_dicPkReactPlayer = [];
    private readonly List<uint> _forgiven = [];
    /// <summary>
    /// Negative infinity stands for never: the time passed since then is infinite and so not below
    /// MusicTime.
    /// </summary>
    private double _attackedAt = double.NegativeInfinity;
    private double _hitAt = double.NegativeInfinity;
    private double _greatAt = double.NegativeInfinity;
    private (bool Players, bool Great) _quarrels;

    public enum EPK_STATE
    {
        PS_NONE, PS_ATTACK, PS_REACT, PS_DEAD, PS_TIMEOUT, PS_DELETE,
    }

    /// <summary>True for some seconds after another player has hit this one. The attacker's panel shows it.</summary>
    public bool IsAttackedByPlayer => Clock.RealNow - _hitAt < MusicTime;

    /// <summary>Updates the memory of who attacked first. True if the other player is now known as the attacker.</summary>
    public bool SetPkPlayer(EPK_STATE state, uint player)
    {
        switch (state)
        {
            // An id enters one dictionary only if the other lacks it, so the first blow settles
            // the roles. If player 7 is filed as the attacker, PS_ATTACK for 7 falls to the
            // default and changes nothing. A further blow in the same role restarts the time.
            case EPK_STATE.PS_ATTACK when !m_dicPkReactPlayer.ContainsKey(player):
                m_dicPkAttackPlayer[player] = Clock.Now;
                return false;
            case EPK_STATE.PS_REACT when !m_dicPkAttackPlayer.ContainsKey(player):
                m_dicPkReactPlayer[player] = Clock.Now;
                return true;
            case EPK_STATE.PS_DEAD when player == m_nID:
                // The keys are copied because Clear would empty them, and the labels are
                // recoloured only after the attackers are forgotten.
                uint[] known = [.. m_dicPkReactPlayer.Keys];
                m_dicPkAttackPlayer.Clear();
                m_dicPkReactPlayer.Clear();
                Array.ForEach(known, Recolour);
                return false;
            case EPK_STATE.PS_DEAD or EPK_STATE.PS_DELETE or EPK_STATE.PS_TIMEOUT:
                m_dicPkAttackPlayer.Remove(player);
                m_dicPkReactPlayer.Remove(player);
                if (state == EPK_STATE.PS_TIMEOUT)
                {
                    Recolour(player);
                }
                return false;
            default:
                return false;
        }
    }

    /// <summary>True if that player attacked this one a short while ago.</summary>
    public bool GetPkPlayer(uint player) => m_dicPkReactPlayer.ContainsKey(player);

    /// <summary>Adds all such attackers who are in view.</summary>
    public void GetPkPlayer(List<CObjectBase> list, params CObjectBase?[] except)
    {
        // Only ids are stored, so a player who can't be found gives null here and fails the
        // pattern. Matches are appended unsorted.
        foreach (uint id in m_dicPkReactPlayer.Keys)
        {
            if (CResManager.s_Instance.FindPlayer(id) is { IsAlive: true, InSafeZone: false, InViewport: true, IsHide: false } player
                && !except.Contains(player))
            {
                list.Add(player);
            }
        }
    }

    private static void Recolour(uint player) => CResManager.s_Instance.FindPlayer(player)?.SetLabelColor();

    private void Quarrel(bool attacked)
    {
        if (attacked)
        {
            _attackedAt = Clock.RealNow;
        }
        else
        {
            _hitAt = Clock.RealNow;
            if (CGameTable.GameConfig.Sleepmode_Playerattack_Option == 1 && CUIManager.HasInstance)
            {
                CUIManager.s_Instance.GetWindow<CUISleepMode>()?.SetSleepOff();
            }
        }
    }

    /// <summary>
    /// Leaves _quarrels as it is, so that the next UpdateQuarrels notices the change and switches
    /// the music back.
    /// </summary>
    private void EndQuarrel() => _attackedAt = _hitAt = _greatAt = double.NegativeInfinity;

    /// <summary>Changes the music for fights against players and great creatures, and forgets old attacks. On battle maps the music stays the same.</summary>
    private void UpdateQuarrels()
    {
        if (IsFighting && GetAttackTarget() is CActorMonster { IsGreat: true, IsAlive: true })
        {
            _greatAt = Clock.RealNow;
        }
        (bool Players, bool Great) quarrels =
            (Clock.RealNow - Math.Max(_attackedAt, _hitAt) < MusicTime, Clock.RealNow - _greatAt < MusicTime);
        if (quarrels != _quarrels)
        {
            _quarrels = quarrels;
            if (CMapManager.HasInstance && !CMapManager.IsBattleMap)
            {
                CSoundManager.s_Instance.SetPkChangeBGM(quarrels.Players, quarrels.Great);
            }
        }
        if (m_dicPkAttackPlayer.Count + m_dicPkReactPlayer.Count > 0)
        {
            // SetPkPlayer removes entries, so expired ids are collected first and dropped when
            // both loops are over.
            _forgiven.Clear();
            Forgive(m_dicPkAttackPlayer);
            Forgive(m_dicPkReactPlayer);
            _forgiven.ForEach(player => SetPkPlayer(EPK_STATE.PS_TIMEOUT, player));
        }
    }

    private void Forgive(Dictionary<uint, double> known)
    {
        foreach ((uint player, double since) in known)
        {
            // With 15 seconds, a blow at 100 still counts at 114.9 and is forgotten at 115.
            if (since + RememberTime <= Clock.Now)
            {
                _forgiven.Add(player);
            }
        }
    }
}
