/*
 * Ties a checkbox to one option through the number in m_eUseType, while the behaviour of the
 * switch comes from CUIOptionSwitch. UseType hands the entry to the base class, and the Edits
 * attribute on an entry names the member of COption that belongs to it. A new checkbox therefore
 * needs an entry here and no further code in this class.
 */
namespace Tiv;

/// <summary>A checkbox, for example for kinds of targets, alarms or lines of the chat. It can be part of any window.</summary>
internal sealed class CUIOptionRadioBtnSlot : CUIOptionSwitch
{
    /// <summary>
    /// The enum has no entry for 0, so a row needs a value from its window before it stands for an
    /// option.
    /// </summary>
    [Authored] private EUseType m_eUseType = 0;

    /// <summary>
    /// The numbers are written out, so a new entry doesn't shift the others. A number that a window
    /// already uses must keep its meaning, and two entries with the same number would be the same
    /// value.
    /// </summary>
    internal enum EUseType
    {
        /// <summary>
        /// The entry and the member have different names, so Edits makes the link. With nameof the
        /// compiler reports a member that no longer exists.
        /// </summary>
        [Edits(nameof(COption.OptionTargetViewFirstTabLhsTop))] EOptionTargetViewTargetFirstTabLhsTop = 11,
        [Edits(nameof(COption.OptionTargetViewFirstTabLhsRanking1))] EOptionTargetViewTargetFirstTabLhsRanking1 = 12,
        [Edits(nameof(COption.OptionTargetViewFirstTabLhsRanking2))] EOptionTargetViewTargetFirstTabLhsRanking2 = 13,
        [Edits(nameof(COption.OptionTargetViewFirstTabLhsRanking3))] EOptionTargetViewTargetFirstTabLhsRanking3 = 14,
        [Edits(nameof(COption.OptionTargetViewFirstTabLhsRanking4))] EOptionTargetViewTargetFirstTabLhsRanking4 = 15,
        [Edits(nameof(COption.OptionTargetViewFirstTabLhsRanking5))] EOptionTargetViewTargetFirstTabLhsRanking5 = 16,
        [Edits(nameof(COption.OptionTargetViewFirstTabLhsRanking6))] EOptionTargetViewTargetFirstTabLhsRanking6 = 17,
        [Edits(nameof(COption.OptionTargetViewFirstTabLhsRanking7))] EOptionTargetViewTargetFirstTabLhsRanking7 = 18,
        /// <summary>
        /// The right list lies twenty above the left one: Ranking3 is 14 on the left and 34 here.
        /// </summary>
        [Edits(nameof(COption.OptionTargetViewFirstTabRhsTop))] EOptionTargetViewTargetFirstTabRhsTop = 31,
        [Edits(nameof(COption.OptionTargetViewFirstTabRhsRanking1))] EOptionTargetViewTargetFirstTabRhsRanking1 = 32,
        [Edits(nameof(COption.OptionTargetViewFirstTabRhsRanking2))] EOptionTargetViewTargetFirstTabRhsRanking2 = 33,
        [Edits(nameof(COption.OptionTargetViewFirstTabRhsRanking3))] EOptionTargetViewTargetFirstTabRhsRanking3 = 34,
        [Edits(nameof(COption.OptionTargetViewFirstTabRhsRanking4))] EOptionTargetViewTargetFirstTabRhsRanking4 = 35,
        [Edits(nameof(COption.OptionTargetViewFirstTabRhsRanking5))] EOptionTargetViewTargetFirstTabRhsRanking5 = 36,
        [Edits(nameof(COption.OptionTargetViewFirstTabRhsRanking6))] EOptionTargetViewTargetFirstTabRhsRanking6 = 37,
        [Edits(nameof(COption.OptionTargetViewFirstTabRhsRanking7))] EOptionTargetViewTargetFirstTabRhsRanking7 = 38,
        /// <summary>
        /// The second tab has no entry for a top switch, so its numbers begin with the first
        /// ranking: 51 for Ranking1 up to 57 for Ranking7.
        /// </summary>
        [Edits(nameof(COption.OptionTargetViewSecondTabRanking1))] EOptionTargetViewTabRanking1 = 51,
        [Edits(nameof(COption.OptionTargetViewSecondTabRanking2))] EOptionTargetViewTabRanking2 = 52,
        [Edits(nameof(COption.OptionTargetViewSecondTabRanking3))] EOptionTargetViewTabRanking3 = 53,
        [Edits(nameof(COption.OptionTargetViewSecondTabRanking4))] EOptionTargetViewTabRanking4 = 54,
        [Edits(nameof(COption.OptionTargetViewSecondTabRanking5))] EOptionTargetViewTabRanking5 = 55,
        [Edits(nameof(COption.OptionTargetViewSecondTabRanking6))] EOptionTargetViewTabRanking6 = 56,
        [Edits(nameof(COption.OptionTargetViewSecondTabRanking7))] EOptionTargetViewTabRanking7 = 57,
        EOptionAlramHealthRecoverySound = 71,
        EOptionAlramHealthSettingSound = 73,
        EOptionAlramInventorySound = 75,
        EOptionAlramAutoAttackTimeOtherToMeHitSound = 77,
        /// <summary>
        /// The entry says Server but the member says World, so the attribute and not the name shows
        /// which option changes.
        /// </summary>
        [Edits(nameof(COption.ChatFilterWorld))] EOptionChatFilterServer = 201,
        EOptionChatFilterDefault = 202,
        EOptionChatFilterGuild = 203,
        EOptionChatFilterParty = 204,
        EOptionChatFilterWhisper = 205,
        EOptionChatFilterUnion = 206,
        EOptionChatFilterMapType = 207,
        [Edits(nameof(COption.ChatSystemItem))] EOptionChatSystemItemAlram = 221,
        /// <summary>
        /// The entry is spelled God, while the member is ChatSystemGold; the attribute decides.
        /// </summary>
        [Edits(nameof(COption.ChatSystemGold))] EOptionChatSystemGodAlram = 222,
        [Edits(nameof(COption.ChatSystemGameTip))] EOptionChatSystemGameTipAlram = 223,
        [Edits(nameof(COption.ChatSystemAlram))] EOptionChatSystemDefaultAlram = 224,
        EOptionChatOnSpeechBubble = 241,
        /// <summary>
        /// These views count from 300, so the number is 299 plus the view: view 6 has 305.
        /// </summary>
        [Edits(nameof(COption.OptionTeamBattleTargetView1))] EOptionTargetTeamBattleView1 = 300,
        [Edits(nameof(COption.OptionTeamBattleTargetView2))] EOptionTargetTeamBattleView2 = 301,
        [Edits(nameof(COption.OptionTeamBattleTargetView3))] EOptionTargetTeamBattleView3 = 302,
        [Edits(nameof(COption.OptionTeamBattleTargetView4))] EOptionTargetTeamBattleView4 = 303,
        [Edits(nameof(COption.OptionTeamBattleTargetView5))] EOptionTargetTeamBattleView5 = 304,
        [Edits(nameof(COption.OptionTeamBattleTargetView6))] EOptionTargetTeamBattleView6 = 305,
        EOptionChattingFont = 400,
    }

    /// <summary>
    /// The value keeps its enum type when it is returned as Enum. That matters because the kinds of
    /// rows reuse numbers: 51 is EOptionTargetViewTabRanking1 here, but EOptionGraphicQuality in
    /// CUIOptionEnumSlot.
    /// </summary>
    public override Enum UseType => m_eUseType;
}
