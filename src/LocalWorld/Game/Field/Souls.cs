namespace Tiv.LocalWorld.Game;

/// <summary>Whoever has souls gains more from every creature, gear too, and gives one of them for it. Some creatures leave one.</summary>
internal static class Souls
{
    private const long Whole = 100_000; // effects of souls count in thousandths of a per cent
    private const int CreaturesForOne = 10;

    /// <summary>False for whoever had none.</summary>
    public static bool Spend(Hero hero)
    {
        if (hero.Purse[EPropertType.NORMAL_SOUL] < 1)
        {
            return false;
        }
        hero.Purse.Add(EPropertType.NORMAL_SOUL, -1);
        Tell(hero);
        return true;
    }

    /// <summary>What a creature brings to those who gave a soul.</summary>
    public static (long Exp, long Gold) Raised(GameData data, long exp, long gold)
    {
        return (exp + More(exp, data.Config.SoulEffectID01), gold + More(gold, data.Config.SoulEffectID02));

        long More(long amount, uint effect) => amount * data.Effects.GetValueOrDefault(effect).Option_Value / Whole;
    }

    /// <summary>Another creature was beaten. There are only so many souls a day.</summary>
    public static void Count(Hero hero)
    {
        Purchases beaten = hero.Character.SoulCreatures;
        beaten.Add(1, Purchases.Daily);
        if (beaten.Count % CreaturesForOne == 0 && beaten.Count / CreaturesForOne <= hero.Zone.Data.Config.NormalSoulRechargeValueMax)
        {
            Give(hero, 1);
        }
    }

    public static void Give(Hero hero, int count)
    {
        int before = (int)hero.Purse[EPropertType.NORMAL_SOUL];
        hero.Purse.Add(EPropertType.NORMAL_SOUL, count);
        hero.Send(Answers.SC_PLAYER_NORMAL_SOUL_INFO_NOTI(0, before, (int)hero.Purse[EPropertType.NORMAL_SOUL]));
    }

    private static void Tell(Hero hero)
    {
        hero.Send(Answers.SC_PLAYER_SOUL_INFO_NOTI(0, (int)hero.Purse[EPropertType.NORMAL_SOUL], GameDefine.PropertyMax.MAX_NORMAL_SOUL, 0));
    }
}
