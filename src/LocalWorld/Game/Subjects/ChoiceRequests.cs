/*
 * Exchanges items for others, either a box for an item the player picks or six pieces of gear for
 * a random one. Both requests check the items first and change the bag only after the result is a
 * success. Compose leaves the items that weren't won in hero.SecondPick, together with a price,
 * and ComposeAgain sells one of them from there. Draw holds the odds and MayCompose the rules for
 * materials.
 */
namespace Tiv.LocalWorld.Game;

/// <summary>Boxes from which the player chooses an item, and fusions of six items into one.</summary>
internal sealed partial class ChoiceRequests(World world) : Requests(world)
{
    private const int Materials = 6;
    /// <summary>
    /// The result, the better item and six more.
    /// </summary>
    private const int Shown = 8;

    [Request(Protocol.CS_ITEM_CHOICE_USE_REQ)]
    private void Choose(Hero hero, ulong uid, uint picked, int boxes) => hero.Session.AnswerFirst(() =>
    {
        GameData data = hero.Zone.Data;
        Belonging? box = hero.Character.Find(uid);
        // Stays 0 if the player doesn't have the box or the item isn't a box; the answer carries
        // the number in any case.
        int group = data.Choices.Find(choice => choice.ItemIndex == box?.Index)?.BasicGroupID ?? 0;
        // The picked item must belong to the box's group and suit the player's class, since the
        // client names it freely.
        CGameTable.SItemChoiceGroupList? choice = data.ChoiceGroups.Find(row => row.GroupID == group && row.ItemIndex == picked
            && CGameUtility.IsUseClass((EPlayerClass)hero.Character.Class, row.UseClass));
        // The first rule that fails decides the error, and Give runs only when the others hold. It
        // comes before the boxes are taken, so it is told that a place becomes free when the whole
        // stack is used. Three boxes with an ItemCount of 2 give 6 items.
        Protocol.ErrorCode result = box == null || choice == null ? Protocol.ErrorCode.ERR_INVALID_ITEM
            : box.Locked ? Protocol.ErrorCode.ERR_IS_SAFELOCK_ITEM
            : boxes < 1 || boxes > box.Count ? Protocol.ErrorCode.ERR_NO_ITEM_COUNT
            : hero.Bag.Give([new Goods(picked, boxes * choice.ItemCount, choice.EnchantValue)], freed: boxes == box.Count ? 1 : 0);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            // Taken only after Give succeeded, so a refusal costs no boxes.
            hero.Bag.Take(box!, boxes);
        }
        return Answers.SC_ITEM_CHOICE_USE_ACK(result, uid, picked, boxes, group);
    });

    [Request(Protocol.CS_ITEM_COMPOSE_REQ)]
    private void Compose(Hero hero, [Sent(Materials)] ulong[] uids)
    {
        GameData data = hero.Zone.Data;
        // Distinct keeps one item from counting as several materials, and unknown ids drop out.
        // Either leaves fewer than six, which is refused below.
        Belonging[] materials = [.. uids.Distinct().Select(hero.Character.Find).OfType<Belonging>()];
        // Pay stands last because it takes the gold; the materials must have passed by then.
        Protocol.ErrorCode result =
            materials.Length < Materials
                || !Array.TrueForAll(materials, thing => MayCompose(hero, thing)) ? Protocol.ErrorCode.ERR_ITEM_COMPOSE
            : hero.Pay(EPropertType.GOLD, data.Config.Item_Compose_Price);
        CNetMsg answer = Answers.SC_ITEM_COMPOSE_ACK(result);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            uint[] shown = Draw(hero, materials);
            // Adds up the price for each material's own grade. First finds a row because
            // MayCompose has required one.
            int price = materials.Sum(thing =>
                data.Composing.First(row => row.Mt_Item_Grade == (int)data.Items[thing.Index].Grade).Item_Compose_Onemore_Price);
            // The range makes a new array, so shuffling below doesn't change the offer. A further
            // fusion replaces it.
            hero.SecondPick = (price, shown[1..]);
            Array.ForEach(materials, thing => hero.Bag.Take(thing, 1));
            hero.Bag.Give(new Goods(shown[0], 1, 0));
            uint won = shown[0];
            // Mixes the items so that their order doesn't give away the result, which is why the
            // winner is noted first.
            hero.Zone.Luck.Shuffle(shown);
            answer = Answers.SC_ITEM_COMPOSE_ACK(result, won, shown);
        }
        hero.Send(answer);
    }

    /// <summary>Takes a second one of the items that were shown after a fusion. That is possible once.</summary>
    [Request(Protocol.CS_ITEM_COMPOSE_SECOND_REQ)]
    private void ComposeAgain(Hero hero)
    {
        uint picked = 0;
        // Without an open offer there is nothing to buy. The item is drawn and given inside the
        // payment, whose result then also covers the bag's answer.
        Protocol.ErrorCode result = hero.SecondPick is not var (price, rest) ? Protocol.ErrorCode.ERR_ITEM_COMPOSE
            : hero.Pay(EPropertType.DIA, price, () =>
                hero.Bag.Give(new Goods(picked = rest[hero.Zone.Luck.Next(rest.Length)], 1, 0)));
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            // The offer is used up only by a success; after a failed payment the player can try
            // again.
            hero.SecondPick = null;
        }
        hero.Send(result == Protocol.ErrorCode.ERR_SUCCESS
            ? Answers.SC_ITEM_COMPOSE_SECOND_ACK(result, picked)
            : Answers.SC_ITEM_COMPOSE_SECOND_ACK(result));
    }

    private static bool MayCompose(Hero hero, Belonging thing)
    {
        // Locked, worn or untradable items and those with runes are refused, as are grades without
        // a row in the fusion table.
        CGameTable.SItemData row = hero.Zone.Data.Items[thing.Index];
        return !thing.Locked
            && !hero.Bag.IsWorn(thing)
            && row.Personal_Trade_Check
            && Array.TrueForAll(thing.Runes, static rune => rune == 0)
            && row.Item_Type is EItemType.IT_WEAPON or EItemType.IT_ARMOR or EItemType.IT_ACCESSORY
            && hero.Zone.Data.Composing.Exists(compose => compose.Mt_Item_Grade == (int)row.Grade);
    }

    /// <summary>Draws the result of a fusion, followed by seven other items. One of those is better than any possible result.</summary>
    private static uint[] Draw(Hero hero, Belonging[] materials)
    {
        GameData data = hero.Zone.Data;
        Random luck = hero.Zone.Luck;
        // One material chosen at random sets the odds, so mixed grades count by their share: with
        // four of grade 2 and two of grade 3, grade 2 decides in four of six cases.
        int material = (int)data.Items[materials[luck.Next(materials.Length)].Index].Grade;
        CGameTable.SItemCompose row = data.Composing.First(row => row.Mt_Item_Grade == material);
        // The two values are weights and needn't add up to 100. With 30 and 10, a draw from 0 to
        // 39 gives the first grade below 30.
        int grade = luck.Next(row.Result_Grade_1_Prob + row.Result_Grade_2_Prob) < row.Result_Grade_1_Prob
            ? row.Result_Grade_1
            : row.Result_Grade_2;
        uint[] gear = [.. data.Items.Values
            .Where(item => item.Item_Type is EItemType.IT_WEAPON or EItemType.IT_ARMOR or EItemType.IT_ACCESSORY
                && CGameUtility.IsUseClass((EPlayerClass)hero.Character.Class, item.UseClass))
            .Select(static item => item.Index)];
        // OrderBy keeps the order of equal items, so shuffling first makes the choice within a
        // grade random.
        luck.Shuffle(gear);
        // Takes the nearest grade if the class has no item of exactly the drawn one.
        uint result = gear.OrderBy(item => Math.Abs((int)data.Items[item].Grade - grade)).First();
        // Aims one grade above the drawn one: for grade 3, an item of grade 4 has distance 0.
        uint better = gear.Where(item => item != result).OrderBy(item => Math.Abs((int)data.Items[item].Grade - grade - 1)).First();
        return [result, better,
            .. gear.Where(item => item != result && item != better)
                .OrderBy(item => Math.Abs((int)data.Items[item].Grade - grade))
                .Take(Shown - 2)];
    }
}
