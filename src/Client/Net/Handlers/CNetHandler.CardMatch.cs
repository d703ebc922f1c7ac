namespace Tiv;

/// <summary>The memory game with pet cards: twelve cards, two of which are turned at a time.</summary>
internal sealed partial class CNetHandler
{
    public Signal<(ECardMatch What, CNetData.CPetCardMatchData Cards)> CardMatchChanged { get; } = new();

    /// <summary>Raised with whether two cards matched. Also false if the draw was refused, so that the cards turn back.</summary>
    public Signal<bool> CardsMatched { get; } = new();

    /// <summary>Raised when more draws have been bought.</summary>
    public Signal<bool> CardDrawsBought { get; } = new();

    public enum ECardMatch { Told, Opened, Drawn, Finished }

    public void cs_petcardmatch_data_req() => Ask(CS_PETCARDMATCH_DATA_REQ());
    public void cs_petcardmatch_open_req() => Send(CS_PETCARDMATCH_OPEN_REQ());
    public void cs_petcardmatch_buy_cashcnt_req() => Send(CS_PETCARDMATCH_BUY_CASHCNT_REQ());
    public void cs_petcardmatch_finish_req() => Send(CS_PETCARDMATCH_FINISH_REQ());

    public void cs_petcardmatch_gacha_req(int first, int second) => Send(CS_PETCARDMATCH_GACHA_REQ(first, second));

    [Answer(Protocol.SC_PETCARDMATCH_DATA_ACK)]
    private void sc_petcardmatch_data_ack(CNetData.CPetCardMatchData cards) => TellCards(cards, ECardMatch.Told);

    [Answer(Protocol.SC_PETCARDMATCH_OPEN_ACK)]
    private void sc_petcardmatch_open_ack(Protocol.ErrorCode result, CNetData.CPetCardMatchData cards) =>
        TellCardsOrAsk(result, cards, ECardMatch.Opened);

    [Answer(Protocol.SC_PETCARDMATCH_GACHA_ACK)]
    private void sc_petcardmatch_gacha_ack(Protocol.ErrorCode result, bool isMatched, CNetData.CPetCardMatchData cards)
    {
        TellCardsOrAsk(result, cards, ECardMatch.Drawn);
        CardsMatched.Raise(result == Protocol.ErrorCode.ERR_SUCCESS && isMatched);
    }

    [Answer(Protocol.SC_PETCARDMATCH_BUY_CASHCNT_ACK)]
    private void sc_petcardmatch_buy_cashcnt_ack(Protocol.ErrorCode result, bool bought)
    {
        if (!TellFailure(result))
        {
            CardDrawsBought.Raise(bought);
        }
    }

    [Answer(Protocol.SC_PETCARDMATCH_FINISH_ACK)]
    private void sc_petcardmatch_finish_ack(Protocol.ErrorCode result, CNetData.CPetCardMatchData cards) =>
        TellCardsOrAsk(result, cards, ECardMatch.Finished);

    /// <summary>Shows the cards. After a refusal they are asked for again.</summary>
    private void TellCardsOrAsk(Protocol.ErrorCode result, CNetData.CPetCardMatchData cards, ECardMatch what)
    {
        if (TellFailure(result))
        {
            cs_petcardmatch_data_req();
        }
        else
        {
            TellCards(cards, what);
        }
    }

    private void TellCards(CNetData.CPetCardMatchData cards, ECardMatch what) => CardMatchChanged.Raise((what, cards));
}
