namespace Tiv.LocalWorld.Game;

/// <summary>Souls. Each beaten creature uses up one, and then gives more experience and gold, and also equipment. Every few creatures leave a new one.</summary>
internal static class Souls
{
    private const long Whole = 100_000; // the table has thousandths of a per cent
    private const int CreaturesForOne = 10;

    /// <summary>Uses up a soul. False if the player has none.</summary>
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

    /// <summary>Experience and gold of a creature if a soul was used.</summary>
    public static (long Exp, long Gold) Raised(GameData data, long exp, long gold)
    {
        return (exp + More(exp, data.Config.SoulEffectID01), gold + More(gold, data.Config.SoulEffectID02));

        long More(long amount, uint effect) => amount * data.Effects.GetValueOrDefault(effect).Option_Value / Whole;
    }

    /// <summary>Counts a beaten creature. Every tenth leaves a soul, up to a number per day.</summary>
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
        int souls = (int)hero.Purse[EPropertType.NORMAL_SOUL];
        hero.Send(Answers.SC_PLAYER_SOUL_INFO_NOTI(0, souls, GameDefine.PropertyMax.MAX_NORMAL_SOUL, 0));
    }
}
