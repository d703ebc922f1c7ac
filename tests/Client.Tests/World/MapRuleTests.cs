/*
 * Checks which restrictions hold on each kind of map in s_answers. The test makes each kind the
 * current map in turn, and Answers asks the menu, the chat, the fights and the options about it.
 * The words come in the order of the array in Answers, so the texts in s_answers must keep that
 * order.
 */
using System.Reflection;
using static Tiv.EMapType;

namespace Tiv;

/// <summary>Windows, fights and the chat each had their own rules for the kinds of maps, which differed between similar wars.</summary>
public class MapRuleTests
{
    /// <summary>
    /// An empty text means that no question gave a word. MT_FIELD_BATTLE, for example, hides
    /// players and changes the chat channel, and nothing more.
    /// </summary>
    private static readonly Dictionary<EMapType, string> s_answers = new()
    {
        [MT_TOWN] = "",
        [MT_FIELD] = "",
        [MT_GUILD_AGIT] = "",
        [MT_STYLE_DUNGEON] = "",
        [MT_FIELD_BATTLE] = "nameless CT_COMBAT",
        [MT_CASTLE_BATTLE] = "nameless CT_COMBAT fast",
        [MT_OCCUPY_TOWN] = "nameless no-auction Msg_OccupyWar_MoveFail",
        [MT_OCCUPY_FIELD] = "nameless no-auction Msg_OccupyWar_MoveFail",
        [MT_MONARCH_WAR] = "nameless no-auction CT_COMBAT fast ERR_IN_MONARCH_WAR",
        [MT_WORLD_SIEGE_WAR] = "nameless no-auction no-dungeons CT_GUILD fast ERR_IN_WORLD_SIEGE_WAR",
        [MT_WORLDBOSS] = "nameless free fast",
        [MT_CROSSWORLDBOSS] = "no-auction no-dungeons fast ERR_IN_WORLDBOSS",
        [MT_CROSSWORLD_COLOSSEUM] = "nameless free no-auction no-dungeons Text_InCrossworld_Error_1",
        [MT_CROSSWORLD_CHAOS] = "free no-auction no-dungeons no-post Text_InCrossworld_Error_1",
        [MT_CROSSWORLD_TOWN] = "no-auction no-dungeons Text_InCrossworld_Error_1",
    };

    [Fact]
    public void WhatHoldsOnAMapIsTheSameForAllWhoAsk()
    {
        TestWorld.LoadTables();
        WorldFixture.OpenMap();
        CGameTable.GameConfig.MonarchFrameLimit = 1;
        foreach ((EMapType kind, string answers) in s_answers)
        {
            CGameTable.SMapData row = CGameTable.MapData.GetValue(4);
            row.MapType = kind;
            // Sets the private field directly, so that no map has to be loaded for each kind.
            typeof(CMapManager).GetField("m_sMapData", BindingFlags.Instance | BindingFlags.NonPublic)!
                .SetValue(CMapManager.s_Instance, row);
            // The kind stands on both sides only so that a failure names it.
            Assert.Equal((kind, answers), (kind, string.Join(' ', Answers())));
        }
    }

    private static IEnumerable<string> Answers()
    {
        // Each question gives its word or null, and the nulls are dropped at the end.
        string?[] all =
        [
            CMapManager.HidesPlayers ? "nameless" : null,
            CActorMyPlayer.SkillApplayTarget(new Node("Somebody").Add<CActorPlayer>(), kinds: 0) ? "free" : null,
            MenuEntries.IsForbidden("Btn_Exchange") ? "no-auction" : null,
            MenuEntries.IsForbidden("Btn_Dungeon") ? "no-dungeons" : null,
            MenuEntries.IsForbidden("Btn_Post") ? "no-post" : null,
            ChatPlace.Here.Choose(CUIChatting.EChatType.CT_DEFAULT) is var channel and not CUIChatting.EChatType.CT_DEFAULT
                ? channel.ToString()
                : null,
            COption.NeedsFrames == null ? null : "fast",
            CUIGuild_New.Peace ? null : CMapManager.Rules.WhyNot,
        ];
        return all.OfType<string>();
    }
}
