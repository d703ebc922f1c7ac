/*
 * Turns a list of menu types and counts into stored numbers and red dots. The switch writes the
 * types that have a field in NetData, and the table then switches the signal for the others. No
 * type is in both, and a type found in neither is ignored.
 */
using static Tiv.UISignal.ESignalType;

namespace Tiv;

/// <summary>The numbers for the red dots on menus, received when the player enters the game.</summary>
internal sealed partial class CNetHandler
{
    private const int MostAdventures = 3;

    /// <summary>
    /// A type listed here only needs to be on or off; its count is not kept.
    /// </summary>
    private static readonly Dictionary<int, UISignal.ESignalType> s_dotsByMenu = new()
    {
        [1] = Tap_Achieve, [2] = Tap_Mission, [3] = Tap_GuildMission, [4] = Tap_GuildCOMission,
        [6] = Tap_GuildAttendaceReward, [10] = Sub_PvpBooty, [11] = Sub_PvpWanted,
        [15] = Tap_Store_Storage, [17] = Sub_GuildNameChange, [19] = Tap_SiegeWarMercenaryManagement,
        [21] = Sub_GuildRevenge, [23] = Tap_GuildDistribution,
        [24] = Tab_SeasonAchievement, [25] = Tab_SeasonTier, [26] = Btn_Talent, [28] = Tap_PvpNew,
    };

    [Answer(Protocol.SC_PLAYER_RED_BULLET_MARK_ACK)]
    private void sc_player_red_bullet_ack(List<CNetData.CRedBullet> redBullets)
    {
        foreach (CNetData.CRedBullet dot in redBullets)
        {
            bool any = dot.nCount > 0;
            switch (dot.nMenuType)
            {
                case 7:
                    NetData.m_nGuildJoin = dot.nCount;
                    break;
                // Both types write the same field, so the later entry in the list wins.
                case 8 or 18:
                    NetData.m_nGuild_Alliancejoin = dot.nCount;
                    break;
                case 9:
                    NetData.AuctionAlartCount = dot.nCount;
                    break;
                case 12:
                    NetData.PostCount = dot.nCount;
                    break;
                case 13:
                    NetData.ParcelAlartCount = dot.nCount;
                    break;
                // Without this content the case doesn't match, and the type has no signal either,
                // so the entry has no effect.
                case 16 when ProjectSetting.IsOnContentDefine(ContentDefine.CONTENT_PET_REPICK):
                    NetData.PetRepickWaits = any;
                    break;
                case 22:
                    // The count sent only matters as zero or not: each positive entry adds one, up
                    // to three (0, 1, 2, 3, 3), and zero starts again.
                    NetData.PetAdventureCoumpleteCount = any ? Math.Min(MostAdventures, NetData.PetAdventureCoumpleteCount + 1) : 0;
                    break;
            }
            if (s_dotsByMenu.TryGetValue(dot.nMenuType, out UISignal.ESignalType signal))
            {
                // A count of 0 also gets here and turns the dot off.
                UISignal.SetSignal(signal, any);
            }
        }
    }
}
