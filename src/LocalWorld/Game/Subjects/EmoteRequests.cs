/*
 * Sells emotes for a currency and tells which ones a character may use, keeping only the bought
 * ones on the character.
 */
namespace Tiv.LocalWorld.Game;

/// <summary>Buying and using emotes.</summary>
internal sealed partial class EmoteRequests(World world) : Requests(world)
{
    private const int SaleEnded = 2;

    public static void TellAll(Hero hero)
    {
        hero.Send(Answers.SC_EMOTICON_LIST_ACK([.. hero.Character.Emotes]));
    }

    /// <summary>
    /// An emote must fit the class. With open type 0 it needs no purchase, so it counts as owned
    /// without being in the character's list.
    /// </summary>
    public static bool Owns(Hero hero, int emote) => hero.Zone.Data.Emotes.TryGetValue(emote, out CGameTable.SEmoticon row)
        && (row.m_eClass == EPlayerClass.PC_COMMON || (int)row.m_eClass == hero.Character.Class)
        && (row.m_nOpenType == 0 || hero.Character.Emotes.Contains(emote));

    [Request(Protocol.CS_BUY_EMOTICON_REQ)]
    private void Buy(Hero hero, int emote)
    {
        CGameTable.SEmoticon row = hero.Zone.Data.Emotes.GetValueOrDefault(emote);
        var money = (EPropertType)row.m_nMoneyType;
        // An unknown emote gives an empty row with index 0. Owned emotes, including free ones, are
        // refused before Pay.
        Protocol.ErrorCode result = row.Index == 0 || row.m_nOneSaleType == SaleEnded || Owns(hero, emote) ? Protocol.ErrorCode.ERR_NOT_SALE
            : hero.Pay(money, row.m_nMoneyValue);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            hero.Character.Emotes.Add(emote);
        }
        hero.Send(Answers.SC_BUY_EMOTICON_ACK(result, emote));
    }
}
