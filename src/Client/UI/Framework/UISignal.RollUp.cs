/*
 * Carries a change of one red dot up to the dots above it. RollUp picks a case by the changed type
 * and either copies the new state to the parent or works it out from the children with Any, then
 * stores it with SetSignal. Guild and Events do this for Btn_Guild and Btn_Event, which several
 * cases share. SetSignal doesn't come back here, so a case reaches only the dots it names:
 * Tap_Parcel_Take refreshes Sub_Parcel, while Btn_Post is worked out when Sub_Parcel or Tap_Post
 * is passed in.
 */
using static Tiv.UISignal.ESignalType;

namespace Tiv;

/// <summary>Which dots light others.</summary>
internal sealed partial class UISignal
{
    /// <summary>What stands in the display itself isn't behind the menu's button.</summary>
    private static bool CountsForMenu(ESignalType type) => type is not (ST_None or Btn_Menu or Btn_Inven or Btn_Shop or Btn_Quest or Btn_Season
        or (>= HUD_Impartment and <= Btn_PetRepick) or (>= Tap_Store_Storage and <= Tap_EventQuest) or Tap_GuildCOMission
        or (>= Btn_SoulImprint and <= Tap_SoulImprint_Stigmata) or Tap_SeasonQuest or (>= Tap_SoulImprint_Burn and <= Tap_SoulImprint_Patience));

    /// <summary>
    /// The dot of the passed type has to be stored before the call, because Any reads the stored
    /// state and not the argument. Working a parent out from all its children keeps it lit while a
    /// sibling is: with Tap_Friend_Friend off and Tap_Friend_RequestFriend on, Btn_Friend stays on.
    /// A type without a case changes nothing. A dot set here must not have a Waits condition in
    /// s_questions, or SetSignal throws.
    /// </summary>
    private static void RollUp(ESignalType type, bool on)
    {
        switch (type)
        {
            case Btn_Domain or Btn_SiegeWarfare or Btn_OccupyWar or Btn_MonarchWar:
                SetSignal(Btn_Battlefield, Any(Btn_OccupyWar, Btn_Domain, Btn_SiegeWarfare, Btn_MonarchWar));
                break;
            case Tap_Friend_Friend or Tap_Friend_RequestFriend:
                SetSignal(Btn_Friend, Any(Tap_Friend_Friend, Tap_Friend_RequestFriend));
                break;
            case Tap_Post or Sub_Parcel:
                SetSignal(Btn_Post, Any(Tap_Post, Sub_Parcel));
                break;
            case Tap_Parcel_Take or Tap_Parcel_Send:
                SetSignal(Sub_Parcel, Any(Tap_Parcel_Take, Tap_Parcel_Send));
                break;
            case Tap_Store_Storage or Tap_Store_Buy:
                SetSignal(Btn_Shop, Any(Tap_Store_Storage, Tap_Store_Buy));
                break;
            // The range follows the order of the enum, so a value inserted between its ends lands
            // in this case too, but it lights Btn_Quest only if it is also listed in the call of
            // Any.
            case (>= Tap_Quest and <= Tap_EventQuest) or Tap_SeasonQuest:
                SetSignal(Btn_Quest, Any(Tap_Quest, Tap_SubQuest, Tap_Achieve, Tap_Mission, Tap_GuildMission, Tap_EventQuest, Tap_SeasonQuest));
                break;
            case Sub_GuildInfo or Tap_GuildCOMission or Tap_GuildAttendaceReward:
            // The condition belongs to this label alone, not to the three above it. Switching off
            // passes for everyone. Switching on needs a position that may answer; otherwise no
            // case matches and the parents stay as they are, for example at position 3 when
            // User_Join is 2.
            case Tap_GuildJoin when !on || MayAnswer(CGameTable.GuildData.User_Join):
                SetSignal(Sub_GuildInfo, Any(Tap_GuildAttendaceReward, Tap_GuildJoin, Tap_GuildCOMission, Sub_GuildNameChange));
                Guild();
                break;
            case Tap_GuildAlliancejoin when !on || MayAnswer(CGameTable.GuildData.Union_SignUp):
            case Tap_GuildAllianceInfo:
                SetSignal(Sub_GuildAllianceEnemy, on);
                Guild();
                break;
            case Tap_GuildDistribution:
                Guild();
                break;
            case Sub_PvpWanted or Tap_PvpWanted or Sub_PvpWantedDone or Sub_PvpWantedCancel:
                SetSignal(Tap_PvpWanted, Any(Sub_PvpWantedDone, Sub_PvpWantedCancel, Sub_PvpWanted));
                // Reads the Tap_PvpWanted that was stored just before, so these two steps can't
                // change places.
                SetSignal(Btn_PVP, Any(Tap_PvpNew, Tap_PvpWanted));
                break;
            case Tap_PvpNew or Sub_PvpBooty:
                SetSignal(Tap_PvpNew, Any(Tap_PvpNew, Sub_PvpBooty));
                SetSignal(Btn_PVP, Any(Tap_PvpNew, Tap_PvpWanted));
                break;
            case Tap_PetNew or Tap_PetCollect or Tap_PetAdventure:
                SetSignal(Btn_Pet, Any(Tap_PetNew, Tap_PetCollect, Tap_PetAdventure));
                break;
            case Tap_ItemCollectEffect:
                SetSignal(Btn_Collection, on);
                break;
            case Sub_GuildNameChange:
                SetSignal(Sub_GuildInfo, on);
                break;
            case Sub_GuildAuction or Tap_GuildAuctionRecord:
                SetSignal(Sub_GuildAuction, IsSignal(Tap_GuildAuctionRecord));
                Guild();
                break;
            case Sub_GuildAllianceEnemy or Sub_GuildRevenge:
                SetSignal(Sub_GuildAllianceEnemy, Any(Tap_GuildAllianceInfo, Tap_GuildAlliancejoin, Sub_GuildRevenge));
                Guild();
                break;
            case Sub_SiegeWarMercenary:
                SetSignal(Sub_SiegeWarMercenary, IsSignal(Tap_SiegeWarMercenaryManagement));
                break;
            case Tap_SiegeWarMercenaryManagement:
                SetSignal(Sub_SiegeWarMercenary, on);
                SetSignal(Btn_SiegeWarfare, Any(Sub_SiegeWarMercenary, Tap_SiegeWarMercenaryManagement));
                break;
            case Btn_DiaWithDraw:
                SetSignal(Btn_DiaWithDrawCashPopup, on);
                break;
            case Sub_Event_Dice_Mission:
                SetSignal(Tap_Event_Dice, on);
                break;
            case Tap_Event_Dice:
                // An unfinished look at the missions keeps the tab lit: with the argument false
                // and Sub_Event_Dice_Mission on, the result is still true.
                SetSignal(Tap_Event_Dice, on || IsSignal(Sub_Event_Dice_Mission));
                Events();
                break;
            case Tap_Event_Novice or Tap_Event_SeasonPass or Tap_Event_Bingo or Btn_Event_Bingo_Acc_Reward or Tap_Event_Match:
                Events();
                break;
            case >= Tab_SeasonAchievement and <= Tab_SeasonTier:
                SetSignal(Btn_Season, Any(Tab_SeasonAchievement, Tab_SeasonRanking, Tab_SeasonTitle, Tab_SeasonTier));
                break;
        }
    }

    /// <summary>
    /// Reads the middle level and not the tabs below it, so a case has to store its Sub_ dot before
    /// it calls this.
    /// </summary>
    private static void Guild() => SetSignal(Btn_Guild, Any(Sub_GuildInfo, Sub_GuildAllianceEnemy, Sub_GuildAuction, Tap_GuildDistribution));

    private static void Events() =>
        SetSignal(Btn_Event, Any(Tap_Event_Novice, Tap_Event_Dice, Tap_Event_SeasonPass, Tap_Event_Bingo, Btn_Event_Bingo_Acc_Reward, Tap_Event_Match));

    /// <summary>Requests are for those of the guild who may answer them.</summary>
    private static bool MayAnswer(int lowestPosition)
    {
        byte position = CNetData.s_Instance.m_GuildMyData.m_byGuildUserPosition;
        // A lower number ranks higher, and 0 never qualifies. With a lowest position of 3, the
        // positions 1, 2 and 3 may answer, while 0 and 4 may not.
        return position != 0 && position <= lowestPosition;
    }

    /// <summary>
    /// Stops at the first lit dot and gives false for an empty list. IsSignal also counts dots that
    /// follow from the state or from what lies behind them, not just those set by SetSignal.
    /// </summary>
    private static bool Any(params ReadOnlySpan<ESignalType> types)
    {
        foreach (ESignalType type in types)
        {
            if (IsSignal(type))
            {
                return true;
            }
        }
        return false;
    }
}
