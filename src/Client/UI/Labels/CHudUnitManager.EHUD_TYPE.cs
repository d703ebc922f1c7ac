/*
 * Names the kinds of units and, by the order of its members, sorts them: the manager keeps units
 * in a dictionary sorted by this value, so HT_QUEST_BUTTON stands before HT_TEAM_MARK among the
 * top icons.
 */
namespace Tiv;

internal sealed partial class CHudUnitManager
{
    /// <summary>Kinds of units that can stand beside a name, at most one of each.</summary>
    public enum EHUD_TYPE
    {
        /// <summary>
        /// Units of this kind aren't kept in the dictionary, so several can exist at once.
        /// </summary>
        HT_NONE,
        HT_SPEECHBUBBLE,
        HT_LABEL,
        HT_BAR,
        HT_GUILD,
        HT_TITLE,
        HT_QUEST_BUTTON,
        HT_PICKUP_BUTTON,
        HT_INTERACTION_BUTTON,
        HT_NPC_SHOP_BUTTON,
        HT_NPC_TALK_BUTTON,
        HT_QUEST_MARK,
        HT_TEAM_MARK,
        HT_PARTY_TARGET_MARK,
        HT_CHATEMOTICON,
        HT_ALERTFRIEND,
        HT_WANTED,
        HT_BOSS_MARK,
        HT_DOMAIN_GUILD_TARGET_MARK,
        HT_DOMAIN_TEAM_MARK,
        HT_LORDOFCASTLE_MARK,
        HT_LORDOFDOMINION_MARK,
        HT_FILED_LOADCASTLE_MARK,
        HT_MACRO_ALERTFRIEND,
        HT_MACRO_GUILD,
        HT_OCCUPY_TEAM_MARK,
        HT_WANTED_OCCUPY,
        HT_MONARCH_TEAM_MARK,
        HT_WORLDBOSS_RANK_MARK,
        HT_WORLDSIEGEWAR_TEAM_MARK,
    }
}
