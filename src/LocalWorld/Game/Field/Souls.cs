namespace Tiv.LocalWorld.Game;

/// <summary>Whoever has souls gains more from every creature, and gives one of them for it.</summary>
internal static class Souls
{
    private const long Whole = 100_000; // effects of souls count in thousandths of a per cent

    public static (long Exp, long Gold) Spend(Hero hero, long exp, long gold)
    {
        if (hero.Purse[EPropertType.NORMAL_SOUL] < 1)
        {
            return (exp, gold);
        }
        hero.Purse.Add(EPropertType.NORMAL_SOUL, -1);
        Tell(hero);
        CGameTable.CGameConfig config = hero.Zone.Data.Config;
        return (exp + More(exp, config.SoulEffectID01), gold + More(gold, config.SoulEffectID02));

        long More(long amount, uint effect) => amount * hero.Zone.Data.Effects.GetValueOrDefault(effect).Option_Value / Whole;
    }

    public static void Tell(Hero hero)
    {
        var souls = new CNetMsg(Protocol.SC_PLAYER_SOUL_INFO_NOTI);
        souls.Add(0);
        souls.Add((int)hero.Purse[EPropertType.NORMAL_SOUL]);
        souls.Add(GameDefine.PropertyMax.MAX_NORMAL_SOUL);
        souls.Add(0L);
        hero.Send(souls);
    }
}
