/*
 * Checks small rules behind several windows, each through one static method: the price of
 * recovering a loss, the buttons of a player's menu, the stamps of an attendance board and the
 * items that a scroll can restore. Records are built by hand, and only the last test needs the
 * game's tables.
 */
namespace Tiv;

/// <summary>
/// Expected buttons and states are compared as text, so the order of the buttons counts as well.
/// </summary>
public class NoticeTests
{
    /// <summary>
    /// Rates are parts of 100,000: 2000 and 3000 add 5%, so 1000 gold cost 1050. From afar, another
    /// 10,000 add 10%, which makes 1150. Diamonds lose their fraction, so the 3 stay 3.
    /// </summary>
    [Theory]
    [InlineData((int)RecoverCostType.Cash, false, 3)]
    [InlineData((int)RecoverCostType.Cash, true, 3)] // 3.45 diamonds
    [InlineData((int)RecoverCostType.Gold, false, 1050)]
    [InlineData((int)RecoverCostType.Gold, true, 1150)]
    public void EverybodyTakesAShareOfWhatIsBroughtBack(int type, bool fromAfar, long cost)
    {
        var loss = new CNetData.CRecoverElement { lRestoreGold = 1000, nRestoreCash = 3 };
        var offer = new CNetData.CRecoverInfo
        {
            nCommission = 2000, nFiefTax = 3000, nRemoteRestoreCommission = 10_000, blRemote = fromAfar,
        };
        Assert.Equal(cost, CUIRecoverSlot.Cost(loss, offer, (RecoverCostType)type));
    }

    /// <summary>
    /// Joining in a party gives no button against its master, while the master gets the one for
    /// removal. A friend can also be sent a parcel. In the last row, the pending request and the
    /// block leave no button for adding a friend, and the guild's invitation is missing too.
    /// </summary>
    [Theory]
    [InlineData("a stranger", "Btn_Friend_Add Btn_Party_Add Btn_Block_Add Btn_Hostility_Add Btn_Whisper")]
    [InlineData("a friend", "Btn_Friend_Del Btn_Party_Add Btn_Parcel Btn_Block_Add Btn_Hostility_Add Btn_Whisper")]
    [InlineData("my party's master", "Btn_Friend_Add Btn_Block_Add Btn_Hostility_Add Btn_Whisper")]
    [InlineData("a member of my party", "Btn_Friend_Add Btn_Party_Del Btn_Block_Add Btn_Hostility_Add Btn_Whisper")]
    [InlineData("nobody's member, for a guild master",
        "Btn_Friend_Add Btn_Party_Add Btn_Guild_Add Btn_Block_Add Btn_Hostility_Add Btn_Whisper")]
    [InlineData("blocked, and watched", "Btn_Party_Add Btn_Block_Del Btn_Hostility_Del Btn_Whisper Btn_Report")]
    public void APlayersMenuDependsOnWhatOneIsToTheOther(string who, string buttons)
    {
        // Facts that are not named stay false, so the stranger is simply the default value.
        PlayerMenu.Facts facts = who switch
        {
            "a friend" => new() { IsFriend = true },
            "my party's master" => new() { InParty = true, IsPartyMember = true },
            "a member of my party" => new() { InParty = true, IsPartyMaster = true, IsPartyMember = true },
            "nobody's member, for a guild master" => new() { IsGuildMaster = true, HasNoGuild = true },
            "blocked, and watched" =>
                new() { IsAsked = true, IsBlocked = true, IsWatched = true, IsGuildMaster = true, HasNoGuild = true, MayReport = true },
            _ => default,
        };
        Assert.Equal(buttons, string.Join(' ', PlayerMenu.All(facts)));
    }

    /// <summary>
    /// A day before the record's index is stamped, the same day is today's, and a later one is
    /// still open. With tag 2 the count of days in a row is used instead: 2 against 2 is today, 3
    /// is still to come.
    /// </summary>
    [Theory]
    [InlineData(2, 0, false, "ALREADY_ATTENDED")]
    [InlineData(3, 0, false, "ALREADY_ATTENDED_TODAY")]
    [InlineData(3, 0, true, "ATTEND_TODAY")]
    [InlineData(4, 0, false, "DEFAULT")]
    [InlineData(2, 2, false, "ALREADY_ATTENDED_TODAY")] // the last two days in a row are kept
    [InlineData(3, 2, false, "DEFAULT")]
    public void ADayOfABoardShowsItsStamp(int day, int tag, bool attending, string state)
    {
        // The two counts differ on purpose, so that a row shows which of them was used.
        var record = new CNetData.StAttendanceInfo { m_nAttendanceDayIndex = 3, m_nAttendanceSeqDayIndex = 2 };
        var stamped = new CGameTable.SAttendance { Attendance_Count = (uint)day, Special_Tag = (EAttendanceTag)tag };
        Assert.Equal(state, CUIAttendanceRewardSlot.GetState(stamped, record, attending).ToString());
    }

    [Fact]
    public void ASlipBringsBackItsKindsTheBestFirst()
    {
        TestWorld.LoadTables();
        // Two blades differ only in their level, three items share level 9, and the last index
        // belongs to no item of the tables.
        CNetData.CItemData[] broken = [Thing(Known.FerrySword, 9), Thing(Known.TwiceThrownBlade, 1),
            Thing(Known.TwiceThrownBlade, 4), Thing(Known.FerryCoat, 9), Thing(uint.MaxValue, 9)];
        // Both blades come before the item of level 9, so the level decides only between items
        // that are otherwise equal. Just one of the three items of level 9 is left.
        Assert.Equal([4, 1, 9],
            CUIRestoreItemPopup.Shown(broken, EItemSubType.ICT_RESTORE_ITEM_SCROLL, tab: 0).Select(static item => (int)item.m_cPower));

        static CNetData.CItemData Thing(uint index, short level) => new() { m_item_index = index, m_cPower = level, m_cCnt = 1 };
    }
}
