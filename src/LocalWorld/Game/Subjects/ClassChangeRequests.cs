using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>Changes of a character's class. The player is then led back to the choice of characters, where the client reads the new class.</summary>
internal sealed partial class ClassChangeRequests(World world) : Requests(world)
{
    /// <summary>Seconds before the player leaves the world, so that they can read the answer.</summary>
    private const double Farewell = 1;

    private readonly Dictionary<Hero, double> _leaving = [];

    /// <summary>Leads players out of the world after a change of class. If the connection is lost just then, that happens when they are back.</summary>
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
        Protocol.ErrorCode result =
            goods is not { Buy_Type: EStoreBuyType.SBT_CLASSCHANGE } || hair is < 0 or > byte.MaxValue ? ERR_WRONG_PARAMETER
            : _leaving.ContainsKey(hero) ? ERR_CLASS_CHANGE_ING
            : next == hero.Character.Class || !hero.Zone.Data.Players.ContainsKey(next) ? ERR_CLASS_CHANGE
            : !hero.Zone.Map.IsSafe(hero.Position)
                || hero.Zone.Data.Maps[hero.Zone.Map.Id].MapType != EMapType.MT_TOWN ? ERR_CLASS_CHANGE_INVALID_STATE
            : hero.Pay(goods.Use_Money_Type, goods.Use_Money_Amount);
        if (result == ERR_SUCCESS)
        {
            Array.ForEach(hero.Character.Worn, Array.Clear); // the equipment stays in the bag
            hero.Character.Hair = (byte)hair;
            new CharacterMaker(hero.Zone.Data, World.Accounts).ChangeTrade(hero.Character, next);
            Arm(hero);
            _leaving[hero] = Farewell;
        }
        hero.Send(Answers.SC_CLASS_CHANGE_EXECUTE_ACK(result));
    }

    /// <summary>Gives the character the first weapon of the new class if it has none.</summary>
    private static void Arm(Hero hero)
    {
        CGameTable.SItemData[] weapons = [.. hero.Zone.Data.Items.Values
            .Where(item => item.Equip_Slot == EItemEquipSlot.IES_WEAPON
                && CGameUtility.IsUseClassPrivate((EPlayerClass)hero.Character.Class, item.m_UseClass))];
        if (!hero.Character.Bag.Exists(thing => weapons.Any(weapon => weapon.Index == thing.Index))
            && weapons.MinBy(static weapon => weapon.Index) is { } first)
        {
            hero.Bag.Deliver(new Goods(first.Index, 1));
        }
    }
}
