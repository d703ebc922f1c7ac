namespace Tiv.LocalWorld.Game;

/// <summary>Feelings that were bought.</summary>
internal sealed class EmoteRequests(World world) : Requests(world)
{
    private const int SaleEnded = 2;

    public static void TellAll(Hero hero)
    {
        var msg = new CNetMsg(Protocol.SC_EMOTICON_LIST_ACK);
        msg.Add(hero.Character.Emotes.Count);
        foreach (int emote in hero.Character.Emotes)
        {
            msg.Add(emote);
        }
        hero.Send(msg);
    }

    public static bool Owns(Hero hero, int emote) => hero.Zone.Data.Emotes.TryGetValue(emote, out CGameTable.SEmoticon row)
        && (row.m_eClass == EPlayerClass.PC_COMMON || (int)row.m_eClass == hero.Character.Class) && (row.m_nOpenType == 0 || hero.Character.Emotes.Contains(emote));

    [Request(Protocol.CS_BUY_EMOTICON_REQ)]
    private void Buy(Hero hero, CNetMsg msg)
    {
        int emote = msg.GetInt();
        CGameTable.SEmoticon row = hero.Zone.Data.Emotes.GetValueOrDefault(emote);
        var money = (EPropertType)row.m_nMoneyType;
        Protocol.ErrorCode result = !msg.IsWhole() || row.Index == 0 || row.m_nOneSaleType == SaleEnded || Owns(hero, emote) ? Protocol.ErrorCode.ERR_NOT_SALE
            : hero.Purse.Pay(money, row.m_nMoneyValue);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            hero.Character.Emotes.Add(emote);
        }
        var answer = new CNetMsg(Protocol.SC_BUY_EMOTICON_ACK);
        answer.Add((int)result);
        answer.Add(emote);
        hero.Send(answer);
    }
}
