using static Tiv.CNetHandler;

namespace Tiv;

/// <summary>The ends of all fights that many take part in. A new war needs its line here, and everybody who asks hears of it.</summary>
internal static class FightEnds
{
    /// <summary>Called when the fight around the player has ended: all players are taken home soon, so nobody needs to get up again.</summary>
    public static void HearFightEnd(this Component owner, Action ended)
    {
        CNetHandler net = CNetHandler.s_Instance;
        owner.Hear(net.TeamBattleEnded, _ => ended());
        owner.Hear(net.SidesChanged, _ => ended());
        On(net.MonarchWarTold, EMonarchWarNews.RoundEnd);
        On(net.WorldSiegeWarTold, EWorldSiegeWarNews.RoundEnd);
        On(net.OccupyWarTold, EOccupyWarNews.Result);
        On(net.WorldBossTold, EWorldBossNews.Failed);

        void On<T>(Signal<T> told, T end) where T : struct, Enum => owner.Hear(told, news =>
        {
            if (news.Equals(end))
            {
                ended();
            }
        });
    }
}
