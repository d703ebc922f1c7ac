using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>A character learns another trade. It then chooses itself anew, as that is where clients learn of it.</summary>
internal sealed class ClassChangeRequests(World world) : Requests(world)
{
    /// <summary>Seconds for the answer to be read.</summary>
    private const double Farewell = 1;

    private readonly Dictionary<Hero, double> _leaving = [];

    /// <summary>Whoever loses the line in this moment is led away as soon as they are back: they would go on as what they were.</summary>
    public override void Tick(double seconds)
    {
        foreach (Hero hero in _leaving.Keys.ToArray())
        {
            if (!World.Get<Field>().Heroes.Contains(hero))
            {
                _leaving.Remove(hero);
            }
            else if (hero.IsInField && (_leaving[hero] -= seconds) <= 0)
            {
                _leaving.Remove(hero);
                World.Get<LoginRequests>().LeaveWorld(hero.Session, Answers.SC_USER_GOTO_LOGINSVR_ACK(0));
            }
        }
    }

    [Request(Protocol.CS_CLASS_CHANGE_EXECUTE_REQ)]
    private void Change(Hero hero, uint index, int hair, byte next)
    {
        CGameTable.SStoreBase? goods = hero.Zone.Data.Store.GetValueOrDefault(index);
        Protocol.ErrorCode result = goods is not { Buy_Type: EStoreBuyType.SBT_CLASSCHANGE } || hair is < 0 or > byte.MaxValue ? ERR_WRONG_PARAMETER
            : _leaving.ContainsKey(hero) ? ERR_CLASS_CHANGE_ING
            : next == hero.Character.Class || !hero.Zone.Data.Players.ContainsKey(next) ? ERR_CLASS_CHANGE
            : !hero.Zone.Map.IsSafe(hero.Position) || hero.Zone.Data.Maps[hero.Zone.Map.Id].MapType != EMapType.MT_TOWN ? ERR_CLASS_CHANGE_INVALID_STATE
            : hero.Purse.Pay(goods.Use_Money_Type, goods.Use_Money_Amount);
        if (result == ERR_SUCCESS)
        {
            Array.ForEach(hero.Character.Worn, Array.Clear); // it lies in the bag anyway
            hero.Character.Hair = (byte)hair;
            new CharacterMaker(hero.Zone.Data, World.Accounts).ChangeTrade(hero.Character, next);
            Arm(hero);
            _leaving[hero] = Farewell;
        }
        hero.Send(Answers.SC_CLASS_CHANGE_EXECUTE_ACK(result));
    }

    /// <summary>Whoever has no weapon of the new trade gets the first one of it.</summary>
    private static void Arm(Hero hero)
    {
        CGameTable.SItemData[] weapons = [.. hero.Zone.Data.Items.Values
            .Where(item => item.Equip_Slot == EItemEquipSlot.IES_WEAPON && CGameUtility.IsUseClassPrivate((EPlayerClass)hero.Character.Class, item.m_UseClass))];
        if (!hero.Character.Bag.Exists(thing => weapons.Any(weapon => weapon.Index == thing.Index)) && weapons.MinBy(static weapon => weapon.Index) is { } first)
        {
            hero.Bag.Deliver(new Goods(first.Index, 1));
        }
    }
}
