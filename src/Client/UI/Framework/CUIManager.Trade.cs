/*
 * Joins trade news from the server and requests from characters in the world to the windows that
 * answer them. ListenToTrade makes the subscriptions, and the handlers below it either open a
 * window or send a further request whose answer comes back through another handler. A gift takes
 * that longer way: OnService asks about the character, AskForGift puts the question, and
 * ThankForGift shows the outcome. Two values link calls that lie apart in time: the count of looks
 * at the offers, which OfferInStore compares, and the saved number of lamps, which ThankForGift
 * raises before ShowLamps reads it.
 */
using System.Globalization;
using R3;

namespace Tiv;

/// <summary>Trade windows that open by themselves: what was bought, and what characters of the world offer.</summary>
internal sealed partial class CUIManager
{
    /// <summary>Key under which the number of lamps is saved that this player has paid for at one place. They are still there after a restart.</summary>
    private static string LampsOn(uint place) =>
        string.Create(CultureInfo.InvariantCulture, $"Lamps_{CNetData.s_Instance.MyPlayerID}_{place}");

    /// <summary>How often the player has looked at the offers.</summary>
    private int _offersSeen;

    /// <summary>
    /// EndWith(this) ties the world messages to the life of this manager, so that they don't reach
    /// it after its end.
    /// </summary>
    private void ListenToTrade()
    {
        this.Hear(CNetHandler.s_Instance.StoreBought, OnStoreBought);
        this.Hear(CNetHandler.s_Instance.PaidPurchaseChecked, OnPaidPurchase);
        this.Hear(CNetHandler.s_Instance.WorldMoveOffered, OpenWorldMove);
        this.Hear(CNetHandler.s_Instance.RewardNpcTold, AskForGift);
        this.Hear(CNetHandler.s_Instance.RewardNpcActed, ThankForGift);
        this.Hear(CNetHandler.s_Instance.EmblemsWon, ShowEmblems);
        this.Hear(CNetHandler.s_Instance.RouletteOpened, CUIEventRoulettePopup.SetRouletteData);
        // These offers only start a waiting routine, while the offers in StoreOffersWanted below
        // are shown at once.
        this.Hear(CNetHandler.s_Instance.StoreOffersOpened, offers =>
        {
            CUIConditionalShopPopup.ShowWay();
            StartRoutine(OfferInStore(offers));
        });
        this.Hear(CNetHandler.s_Instance.StoreOffersWanted, offers =>
        {
            // Tells every waiting OfferInStore that the player has looked. Without this step the
            // store would show its offers again at the next visit.
            _offersSeen++;
            CUIConditionalShopPopup.SetStorePopupAchievementFromList(offers);
            if (!CUIConditionalShopPopup.IsAnyOnSale)
            {
                CNotice.Refuse(CLocalization.GetValue("ERR_NOT_SALE")); // the offers have ended since the menu was opened
            }
        });
        Broker.Receive<WorldMessages.Service>().Subscribe(OnService).EndWith(this);
        Broker.Receive<WorldMessages.Travel>().Subscribe(OnTravel).EndWith(this);
        // An object that is taken away arrives as null, which ShowLamps ignores. One that is
        // placed gets its lamps from the first place on, since the number already hung defaults to
        // 0.
        Broker.Receive<WorldMessages.Placed>().Subscribe(placed => ShowLamps(placed.On ? placed.Object : null)).EndWith(this);
    }

    /// <summary>Shows new offers at the next visit to the store, so that they don't interrupt the game. If the player has seen them in the menu before, they aren't shown again.</summary>
    private System.Collections.IEnumerator OfferInStore(List<CNetData.CAchieveCompleteData> offers)
    {
        // Remembers the count as it was when the wait began. If it was 2 and the player then opens
        // the offers from the menu, it becomes 3, the comparison below fails, and nothing is
        // shown.
        int seen = _offersSeen;
        // Looks once per frame and has no time limit. If the store is open already, the offers
        // follow without a wait.
        while (!IsVisible(UI_UID.Store))
        {
            yield return null;
        }
        if (seen == _offersSeen)
        {
            CUIConditionalShopPopup.SetStorePopupAchievementFromList(offers);
        }
    }

    private void ShowEmblems((bool Fused, List<CNetData.CEmblemAddData> Cards) won) =>
        OpenWindow<CUIEmblemResult>()?.SetPetFusionResultData(won.Cards, won.Fused);

    private void OpenWorldMove() => OpenWindow(UI_UID.WorldMoveCautionPopup);

    /// <summary>
    /// The first destination decides: the guild's own warp goes through the guild gate, and for
    /// others the player chooses from a list.
    /// </summary>
    private void OnTravel(WorldMessages.Travel asked)
    {
        CNpcProperties offer = asked.Placement.m_npcProperties;
        if (offer.m_listTeleport_ID[0] == CGameTable.GuildData.Guild_Agit_WarpID)
        {
            GuildGate.Ask(asked.Npc.BatchIndex);
        }
        else
        {
            OpenWindow<CUINpcTeleport>()?.SetWarpList(offer, asked.Npc.BatchIndex);
        }
    }

    private void OnService(WorldMessages.Service asked)
    {
        uint place = asked.Npc.BatchIndex;
        // The message names only the character, so its store and destinations come from its
        // placement on the current map. A character that isn't found there gets no answer.
        if (CMapManager.s_Instance.FindNpc(place) is not { m_npcProperties: { m_nStoreID: var store } placement })
        {
            return;
        }
        // There is no default case: when a condition after "when" fails, nothing happens. That is
        // how a second request for a window that is already visible leaves the window as it is.
        switch (asked.Type)
        {
            case ENpcShopType.NST_GENERAL or ENpcShopType.NST_SELL or ENpcShopType.NST_GUILDSHOP or ENpcShopType.NST_EVENT
                or ENpcShopType.NST_HONOR or ENpcShopType.NST_COLOSSEUM or ENpcShopType.NST_CROSSWORLD
                or ENpcShopType.NST_SEASONDUNGEON or ENpcShopType.NST_SEASONCOIN or ENpcShopType.NST_REDGEM:
                (CreateWindow(UI_UID.Shop_Npc, visible: false) as CUINpcShop)?.SetNpcShop(place, store, asked.Npc.NpcData);
                if (store == CUINpcShop.PotionStore) // programs that play by themselves buy their potions there
                {
                    CUICaptchaPopup.Ask();
                }
                break;
            case ENpcShopType.NST_AUCTION when CUIAuctionWindow.OpenPossibleCheck():
                OpenGroupWindow(UI_UID.Auction, (int)CUIAuctionWindow.ETab.List);
                break;
            case ENpcShopType.NST_STORAGE when !IsVisible(UI_UID.Storage):
                (CreateWindow(UI_UID.Storage, visible: false) as CUIStorage)?.SetStorage(place, asked.Npc.NpcData);
                CUICaptchaPopup.Ask();
                break;
            // Must stand before the next case, which doesn't test for a castle itself and would
            // open the map to players without one.
            case ENpcShopType.NST_SIEGE_NON_BATTLE_KEEPER when CNetData.s_Instance.m_GuildMyData.m_byHaveCastle == 0:
                CNotice.Refuse(CLocalization.GetValue("Msg_SiegeWar_Gate_Permission"));
                break;
            case ENpcShopType.NST_SIEGE_NON_BATTLE_KEEPER when !IsVisible(UI_UID.SiegeWarNonBattleMapPopup):
                OpenWindow(UI_UID.SiegeWarNonBattleMapPopup);
                break;
            case ENpcShopType.NST_GUILDAGITSHOP:
                CUIGuildAgitShopPopup.Ask();
                break;
            case ENpcShopType.NST_GUILDRAIDSHOP:
                OpenWindow(UI_UID.GuildRaidPopup);
                break;
            case ENpcShopType.NST_BANK when !IsVisible(UI_UID.Bank):
                OpenWindow<CUIBank>()?.InitBankData(asked.Npc.NpcData);
                break;
            case ENpcShopType.NST_PREMIUM_BUFF when !IsVisible(UI_UID.PremiumBuffWindow):
                OpenWindow<CUIPremiumBuff>()?.SetBackground(asked.Npc.NpcData);
                break;
            case ENpcShopType.NST_ITEMCHANGE when !IsVisible(UI_UID.ItemChange):
                OpenWindow<CUIItemChange>()?.SetBatchIndex(place);
                break;
            case ENpcShopType.NST_CHAOS_TELEPORT:
                OfferRandomJourney(placement.m_listTeleport_ID);
                break;
            // The window is made hidden as part of the test, and is opened only after it knows
            // which character it belongs to.
            case ENpcShopType.NST_RESTORE when CreateWindow(UI_UID.RecoverPopup, visible: false) is CUIRecoverPopup recover:
                recover.SetBatchIndex(place);
                recover.Open();
                break;
            case ENpcShopType.NST_OCCUPY_MAP_MOVE when !IsVisible(UI_UID.OccupyMapMovePopup):
                CNetHandler.s_Instance.cs_occupy_war_npc_warp_info_req();
                break;
            // Opens nothing yet. Characters without a row in the reward table are passed over,
            // because the subtype to ask for is read from that row.
            case ENpcShopType.NST_NPCREWARD when CGameTable.NpcReward.IsKey(place):
                CNetHandler.s_Instance.cs_npc_event_info_req(place, CGameTable.NpcReward.GetValue(place).NPC_Reward_Subtype);
                break;
        }
    }

    /// <summary>Offers a journey to a random place. The player only learns what it costs.</summary>
    private static void OfferRandomJourney(List<uint> ways)
    {
        // The count is tested first, since an empty list has no entry to pick. With 3 ways,
        // Next(3) gives 0, 1 or 2. The way is drawn before the question is asked and kept for the
        // answer, so the price shown belongs to the journey that is requested.
        if (ways.Count == 0 || CGameTable.WarpData.GetValue(ways[Luck.Any.Next(ways.Count)]) is not { } way)
        {
            return;
        }
        string question = Leaving.Tell(CLocalization.GetValue("Text_Random_Warp"), way.MapID);
        CMessageBox.CostShow(question, CMessageBox.EButtonType.OkCancel, (uint)way.CostType, way.CostValue, answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                CNetHandler.s_Instance.cs_zone_teleport_cost_req(way.Index);
            }
        });
    }

    /// <summary>
    /// Only the donation pot asks with a plain message box, and only OK gives anything. The other
    /// two kinds hand the information to their own windows.
    /// </summary>
    private void AskForGift(CNetHandler.RewardNpcInfo info)
    {
        switch (info.Kind)
        {
            case ERewardNpcSubType.RNST_DONATION_POT:
                string cost = StringHelper.GroupSeparator(CGameTable.NpcReward.GetValue((uint)info.BatchIndex).Req_Cost);
                string question = CLocalization.Format("msg_event_donation_ask", info.Count, cost);
                CMessageBox.ShowTwoButton(question, CLocalization.GetValue("Text_RewardNpc_Give"),
                    CLocalization.GetValue("Text_Cancel"), answer =>
                {
                    if (answer == CMessageBox.EButtonResult.Ok)
                    {
                        RewardNpcHelper.Give(info.BatchIndex, info.Kind);
                    }
                }, CLocalization.GetValue("Text_Event_Title_Charitypot"));
                break;
            case ERewardNpcSubType.RNST_GIVING_TREE: OpenWindow<CUIRewardNpcPopup>()?.SetRewardUI(info); break;
            case ERewardNpcSubType.RNST_LV100_ANNIVERSARY_STATUE: OpenWindow<CUIRewardNpcStatuePopup>()?.SetRewardUI(info); break;
        }
    }

    private void ThankForGift(CNetHandler.RewardNpcResult result)
    {
        // A buff number of 0 means that the gift brought no buff. This decides between the texts
        // below, for the pot and the tree alike.
        bool thanked = result.Buff != 0;
        string name = RewardNpcHelper.GetRewardName((uint)result.Reward);
        string gold = StringHelper.GroupSeparator(result.Gold);
        if (result.Kind == ERewardNpcSubType.RNST_DONATION_POT)
        {
            // With a buff and 500 gold, the gold is shown and the buff isn't mentioned. With a
            // buff and no gold, the buff is named, or nothing is shown if it has no name. Without
            // a buff, the closing message appears, even if there is gold.
            if (thanked && result.Gold > 0)
            {
                CMessageBox.RewardShow(CLocalization.Format("msg_event_donation_reward_Saved", gold),
                    "", CLocalization.GetValue("Text_Confirm"), (uint)EPropertType.GOLD, result.Gold);
            }
            else if (!thanked || name.Length > 0)
            {
                CMessageBox.Show(thanked
                    ? CLocalization.Format("msg_event_donation_reward_buff", name)
                    : CLocalization.GetValue("msg_event_donation_finish"));
            }
        }
        else if (name.Length > 0)
        {
            // The old number is kept because ShowLamps needs it as its starting point, and the new
            // one must be saved first because ShowLamps reads it back. With 2 lamps saved, 3 is
            // stored and only the lamp at index 2 is added. In the other order, no lamp would
            // appear until the character is placed again.
            int hung = Preferences.Current.Get(LampsOn(result.Place), 0);
            Preferences.Current.Set(LampsOn(result.Place), hung + 1);
            ShowLamps(CResManager.s_Instance.FindNpcNormalBatchIndex(result.Place), hung);
            string effect = thanked && CGameTable.BuffData.TryGet((uint)result.Buff, out var buff) ? buff.Buff_Disc : "";
            // Gold is mentioned only together with a buff. In the other two cases the text names
            // the reward.
            string text = thanked && result.Gold > 0 ? CLocalization.Format("Text_Event_RewardNpc_Tree_Jackpot_Success", gold)
                : CLocalization.Format(thanked ? "Text_Event_RewardNpc_Tree_Buff_Success" : "Text_Event_RewardNpc_Tree_Buff_Failed", name);
            CUIUtile.AddChildGetComponent<RewardNpcThanks>(m_PopupFXWindowRoot, "UI/UI_FX_RewardNpcPopup")?.Show(thanked, text, effect);
        }
    }

    /// <param name="taker">The tree or character on which the lamps hang.</param>
    /// <param name="hung">How many lamps hang there already.</param>
    private void ShowLamps(CObjectBase? taker, int hung = 0)
    {
        // Anything but an ordinary character counts as having no lamps, so the method ends before
        // it looks for a row in the reward table.
        int paid = taker is CActorNpcNormal ? Preferences.Current.Get(LampsOn(taker.BatchIndex), 0) : 0;
        if (taker == null || paid == 0)
        {
            return;
        }
        bool tree = CGameTable.NpcReward.GetValue(taker.BatchIndex).NPC_Reward_Subtype == ERewardNpcSubType.RNST_GIVING_TREE;
        ReadOnlySpan<Vector3> places = tree ? HungLamps.OnWillow : [HungLamps.OnBow];
        // The saved number may grow past the places there are, and further lamps are then not
        // drawn. Where there is one place, 3 paid lamps still give one, and a later gift with 1
        // already hung adds none.
        for (int i = hung; i < Math.Min(paid, places.Length); i++)
        {
            if (CResManager.s_Instance.AddFX("Effects/Etc/HungLamp", 0, taker.Node,
                scale: tree ? 1 : 0.7f, isImmediately: true) is { } lamp)
            {
                // The place is relative to the character's node, so it must be set on the lamp
                // after it has been attached.
                lamp.Node.LocalPosition = places[i];
            }
        }
    }

    /// <summary>Shows what a purchase has brought, for goods whose row in the table asks for it.</summary>
    private void OnStoreBought(CNetHandler.StorePurchase purchase)
    {
        // A result other than 0 shows nothing. Emblem goods are left out here, as emblems that
        // were won have their own window in ShowEmblems.
        if (purchase.Result == 0 && purchase.Goods is { Buy_Result_Show: true } goods && !CUIStoreWindow.IsEmblemGoods(goods))
        {
            GetCreateWindow<CUIStoreBuyResultPopup>()?.SetItem(goods, purchase.Amount, purchase.Waits);
        }
    }

    private void OnPaidPurchase(CNetHandler.PaidPurchase purchase)
    {
        // Unlike OnStoreBought, this doesn't ask the table whether to show the result: a completed
        // purchase with known goods is shown, with an amount of 1.
        if (purchase is { Outcome: CNetHandler.EPaidResult.Done, Goods: { } goods })
        {
            GetCreateWindow<CUIStoreBuyResultPopup>()?.SetItem(goods, 1);
        }
    }
}
