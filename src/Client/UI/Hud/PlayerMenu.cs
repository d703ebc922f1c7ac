/*
 * Turns a set of facts into the keys of the buttons, in the order in which they are yielded. All
 * includes the buttons of Party, which can also be asked for alone. With every fact false, the
 * menu offers to add a friend, invite to the party, block, mark as hostile and whisper.
 */
namespace Tiv;

/// <summary>Decides which buttons the menu about another player has. That depends on the map, and on what the two players are to each other.</summary>
internal static class PlayerMenu
{
    /// <summary>All facts that decide about the buttons.</summary>
    public readonly record struct Facts
    {
        public bool InParty { get; init; }
        public bool IsPartyMaster { get; init; }
        public bool IsPartyMember { get; init; }
        public bool IsFriend { get; init; }
        /// <summary>
        /// While this is true and the player is no friend, the menu has no friend button.
        /// </summary>
        public bool IsAsked { get; init; }
        public bool IsGuildMaster { get; init; }
        public bool IsGuildMember { get; init; }
        public bool HasNoGuild { get; init; }
        public bool IsBlocked { get; init; }
        public bool IsWatched { get; init; }
        public bool MayReport { get; init; }
    }

    public static IEnumerable<string> Party(Facts facts)
    {
        // In a party only the master gets this button: it removes a member and invites anybody
        // else. A player without a party can invite too.
        if (!facts.InParty || facts.IsPartyMaster)
        {
            yield return facts.InParty && facts.IsPartyMember ? "Btn_Party_Del" : "Btn_Party_Add";
        }
    }

    public static IEnumerable<string> All(Facts facts)
    {
        if (facts.IsFriend || !facts.IsAsked)
        {
            yield return facts.IsFriend ? "Btn_Friend_Del" : "Btn_Friend_Add";
        }
        foreach (string button in Party(facts))
        {
            yield return button;
        }
        // All four must hold: a guild master can't invite somebody who has a guild already or is
        // blocked.
        if (facts is { IsGuildMaster: true, HasNoGuild: true, IsGuildMember: false, IsBlocked: false })
        {
            yield return "Btn_Guild_Add";
        }
        if (facts.IsGuildMember || facts.IsFriend)
        {
            yield return "Btn_Parcel";
        }
        yield return facts.IsBlocked ? "Btn_Block_Del" : "Btn_Block_Add";
        yield return facts.IsWatched ? "Btn_Hostility_Del" : "Btn_Hostility_Add";
        yield return "Btn_Whisper";
        if (facts.MayReport)
        {
            yield return "Btn_Report";
        }
    }
}
