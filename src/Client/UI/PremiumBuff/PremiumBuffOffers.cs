using static Tiv.CLocalization;

namespace Tiv;

/// <summary>The ways to draw cards: with tickets or with diamonds, one card or ten.</summary>
internal static class PremiumBuffOffers
{
    private const int ByDiamonds = 10001, ByTicket = 20001;
    public static readonly (int Row, int Cards)[] All = [(ByTicket, 1), (ByTicket, 10), (ByDiamonds, 1), (ByDiamonds, 10)];

    private static CNetHandler Net => CNetHandler.s_Instance;
    private static PremiumBuffProp Last => Net.PremiumBuffProp;

    public static uint Ticket => CGameTable.PremiumBuff.GetValue(ByTicket).PremiumBuff_ItemIndex;
    public static int Price((int Row, int Cards) offer) => Cost(offer.Row) * offer.Cards;
    public static long Held(int row) => row == ByTicket
        ? CNetData.s_Instance.GetItemTotleCount(Ticket)
        : CNetData.s_Instance.m_PropertyData.Dia;
    public static Sprite? Icon(int row) => row == ByTicket
        ? CSpriteAtlas.GetItemSprite(CGameTable.ItemData.GetValue(Ticket)?.m_Icon_Img ?? "")
        : Propert.Icon(EPropertType.DIA);

    /// <summary>The last offer that the player has chosen.</summary>
    public static (int Row, int Cards) Again => (Last.LastBuyIndex, Last.LastAmount);

    /// <summary>Remembers the offer and asks the server for cards that still wait, because the player has to look at those first.</summary>
    public static void Begin((int Row, int Cards) offer)
    {
        Remember(offer);
        Net.cs_premiumbuff_storage_req(true);
    }

    public static void Confirm((int Row, int Cards) offer, string question) =>
        CMessageBox.CostShow(Format($"Text_PremiumBuff_{question}_{offer.Cards:D2}_Confirm"), CMessageBox.EButtonType.OkCancel,
            offer.Row == ByTicket ? Ticket : (uint)EPropertType.DIA, Price(offer), answer =>
            {
                if (answer == CMessageBox.EButtonResult.Ok)
                {
                    Remember(offer);
                    Net.cs_premiumbuff_gacha_req(offer.Row, offer.Cards);
                }
            });

    private static int Cost(int row) => row == ByTicket
        ? CGameTable.PremiumBuff.GetValue(row).PremiumBuff_ItemValue
        : CGameTable.PremiumBuff.GetValue(row).PremiumBuff_DiaValue;

    private static void Remember((int Row, int Cards) offer)
    {
        Last.LastBuyIndex = offer.Row;
        Last.LastAmount = offer.Cards;
        Last.LastPrice = Price(offer);
    }
}
