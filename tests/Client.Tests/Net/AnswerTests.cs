/*
 * Builds messages as the server would send them, runs them through the client's own table of
 * answers and checks the data that result. Say does the whole way at once: it writes a message,
 * turns it into a packet, reads it back and runs its answer, so the next line of a test can look
 * at CNetData. That data is one shared object, and the messages of a test therefore build on each
 * other. An answer that needs more bytes than it got ends with CutOff. Tests that need names,
 * missions or pets load the tables first.
 */
using System.Buffers.Binary;

namespace Tiv;

/// <summary>Reading the server's messages, without a server.</summary>
public partial class AnswerTests
{
    private readonly AnswerTable _answers = new(next: false);

    private static CNetData Data => CNetData.s_Instance;

    [Fact]
    public void NoMessageHoweverBrokenStopsTheGame()
    {
        // Some answers touch windows, so the templates have to be there before the first message.
        GameWindows.Use();
        Scenes.Assets!.Get<Template>("UI/Resources")!.Create(null);
        // A fixed seed gives the same bytes on every run, so a fault that is reported can be
        // repeated.
        var random = new Random(5);
        List<string> faults = [];
        foreach (int id in _answers.Ids)
        {
            // Tries 21 lengths from 0 to 1200 bytes for each kind of message. The data aren't
            // reset in between, so a fault can also depend on the messages before it.
            for (int length = 0; length <= 1200; length += 60)
            {
                byte[] body = new byte[length];
                random.NextBytes(body);
                // covers both successful and refused answers
                body.AsSpan(0, Math.Min(4, length)).Fill((byte)(length % 120 == 0 ? 0 : 0xFF));
                // Goes on with a chance of two in three, so a few small numbers stand at the start
                // and random bytes follow. The first one replaces the result set above. Lengths
                // are multiples of 60 and thus of 4, so a whole number always fits.
                for (int at = 0; at < length && random.Next(3) > 0; at += 4)
                {
                    // small numbers, which are valid results, counts and flags
                    BinaryPrimitives.WriteInt32LittleEndian(body.AsSpan(at), random.Next(3));
                }
                try
                {
                    Say(id, msg => msg.Add(body));
                }
                catch (CutOff)
                {
                    // waiting code is told that the answer is broken
                }
                catch (Exception error)
                {
                    faults.Add($"{id} with {length} bytes: {error}");
                    // One fault for each kind of message is enough; the other lengths would mostly
                    // repeat it.
                    break;
                }
            }
        }
        FreshStateAttribute.TakeErrors(); // broken messages are logged as errors
        // All faults are collected and shown together instead of stopping at the first kind of
        // message.
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>The server has told the end when the pets left, and needn't send a message when they are back.</summary>
    [Fact]
    public void PetsAreBackWhenTheirTimeIsUp()
    {
        // One pet returns after 2 seconds, the other after 6.
        Say(Protocol.SC_PET_ADVENTURE_LIST_ACK, static msg => AddList(msg, Array.ConvertAll([2, 6], static seconds =>
            new CNetData.stPetAdventureData { m_nAdvectureIndex = seconds, tEndTime = GameTimer.GetServerTime() + seconds })));
        List<int> back = [];
        for (int second = 0; second < 9; second += 4)
        {
            // Counted at 0, 4 and 8 seconds without another message, so the count has to come from
            // the clock: none, then the first pet, then both.
            back.Add(Data.PetAdventureCoumpleteCount);
            WorldFixture.Run(4);
        }
        Assert.Equal([0, 1, 2], back);
    }

    [Fact]
    public void TheListOfCharactersTellsWhatTheAccountCanPay()
    {
        Say(Protocol.SC_USER_PLAYER_LIST_ACK, static msg =>
        {
            msg.Add(5);
            AddList(msg, [new CNetData.CPlayerLoginData { m_nPlayerUID = 7, m_strPlayerName = "Ada" }]);
            msg.Add(0);
            msg.Add(900);
            msg.Add(100);
        });
        // The last two amounts of the message are added: 900 + 100 = 1000.
        Assert.Equal((1, 1000), (Data.GetMyPlayerCount(), Data.m_PropertyData.Dia));
    }

    [Fact]
    public void WhoWearsASoulStoneArrivesWholeOnTheNextMap()
    {
        // The stone has to be in the bag, as the message names it just by its number.
        Data.m_dicInvenItem[70] = new CNetData.CItemData { m_item_uid = 70, m_item_index = 9 };
        Say(Protocol.SC_STONE_EQUIP_ACK, static msg =>
        {
            msg.Add(7u);
            msg.Add(0);
            msg.Add(2);
            msg.Add(70ul);
            msg.Add(0);
        });
        Assert.Equal(70ul, Data.m_MyPlayer.m_EquipSoulStoneA[2].m_item_uid);
        // Writes a whole player record without any stone, which is then read into a player who
        // wears one.
        var record = new CNetMsg(Protocol.SC_MY_PLAYER_INFO_ACK);
        new CNetData.CPlayerGameData { m_nRedGem = 5 }.Add(record);
        var told = new CNetMsg(record.GetBuffer(out ushort size), size);
        Data.m_MyPlayer.Get(told);
        // If what the player wears already changed how much is read, the fields behind it would
        // shift, and the 5 wouldn't arrive in m_nRedGem.
        Assert.Equal((false, 5), (told.IsShort, Data.m_MyPlayer.m_nRedGem));
    }

    /// <summary>After a lost connection, items chosen for salvage were no longer chosen, and potions seemed to have just been locked.</summary>
    [Fact]
    public void NothingLeavesTheBagBeforeAllOfANewListHasCome()
    {
        Part(last: true, 1, 2, 3);
        // Keeps the object itself, to see later whether it survives the new list.
        CNetData.CItemData chosen = Data.GetInvenItemFromUID(3)!;
        Locks(3);
        // The request alone must not empty the bag, because its answer may take a while or arrive
        // in pieces.
        CNetHandler.s_Instance.cs_item_inven_list_req();
        Part(last: false, 3);
        // The first part of the new list has come, but the bag still shows the old one.
        Assert.Equal([1, 2, 3], Data.m_listInvenItem);
        Part(last: true, 1);
        // With the last part the new list takes over, in the order of arrival, and item 2 is gone.
        Assert.Equal([3, 1], Data.m_listInvenItem);
        // An item that is in both lists stays the same object. Whatever refers to it, such as a
        // choice for salvage, stays valid, and the lock is kept though the list doesn't mention
        // it.
        Assert.Same(chosen, Data.GetInvenItemFromUID(3));
        Assert.True(chosen.m_blLock);
        Locks(1); // in a list of several messages, the first replaces the old one and the others add to it
        // This is the first list of locks since the bag was replaced, so the lock of item 3 is
        // dropped until the next message brings it back.
        Assert.Equal((true, false), (Data.GetInvenItemFromUID(1)!.m_blLock, chosen.m_blLock));
        Locks(3);
        Assert.Equal((true, true), (Data.GetInvenItemFromUID(1)!.m_blLock, chosen.m_blLock));

        void Locks(params ulong[] things) => Say(Protocol.SC_ITEM_SAFELOCK_LIST_ACK, msg =>
        {
            msg.Add(Data.MyPlayerID);
            AddList(msg, Array.ConvertAll(things, static uid => new CNetData.CItemSafeLock { m_lItemUID = uid }));
        });

        void Part(bool last, params ulong[] things) => Say(Protocol.SC_ITEM_INVEN_LIST_ACK, msg =>
        {
            msg.Add(0);
            msg.Add(last ? 1 : 0);
            AddList(msg,
                Array.ConvertAll(things, static uid => new CNetData.CItemData { m_item_uid = uid, m_item_index = Known.FerrySword }));
        });
    }

    /// <summary>
    /// When the server's clock had been set back, pets on an adventure were still shown as back. Only the sign-in may set the
    /// clock back, because the times in other messages can differ.
    /// </summary>
    [Fact]
    public void OnlyASignInPutsTheClockBack()
    {
        GameTimer.SetServerTime(100_000);
        // Four times, of which 90,000 lies before the current 100,000 and must not move the clock.
        Say(Protocol.SC_GUILD_SIEGEWARFARE_TIME_ACK, static msg => Array.ForEach([90_000L, 90_000L, 93_600L, 0L], msg.Add));
        Assert.Equal(100_000, GameTimer.GetServerTime());
        Say(Protocol.SC_USER_SESSION_LOGIN_ACK, static msg =>
        {
            msg.Add(0);
            // Text takes up a fixed number of bytes, so the fields behind it stay in place however
            // short the name is.
            msg.Add("ada", CNetData.MAX_ACCOUNT_SIZE);
            msg.Add(0);
            msg.Add(95_000L);
        });
        // The sign-in sets the clock outright, even to an earlier time.
        Assert.Equal(95_000, GameTimer.GetServerTime());
    }

    [Fact]
    public void ARankingArrivesInPartsAndStaysUntilTheNextOneComes()
    {
        const int Warriors = 2;
        Part(complete: false, 20);
        Part(complete: true, 10);
        // Parts are put one after the other as they come, without sorting: ranks 1 to 20, then 1
        // to 10.
        Assert.Equal(Enumerable.Range(1, 20).Concat(Enumerable.Range(1, 10)),
            Data.m_DicRankPowerData[Warriors].Select(static entry => (int)entry.nRank));
        CNetHandler.s_Instance.cs_player_power_rank_list_req(1, Warriors);
        // Asking again leaves the 30 old entries in place until an answer arrives.
        Assert.Equal(30, Data.m_DicRankPowerData[Warriors].Count);
        Part(complete: true, 10);
        // The earlier list was complete, so this part starts a new one instead of making it 40.
        Assert.Equal(10, Data.m_DicRankPowerData[Warriors].Count);

        void Part(bool complete, int count) => Say(Protocol.SC_PLAYER_POWER_RANK_LIST_ACK, msg =>
        {
            msg.Add(0u);
            msg.Add(99L);
            msg.Add(Warriors);
            msg.Add(complete ? 1 : 0);
            AddList(msg, Enumerable.Range(1, count).Select(static rank => new CNetData.CCharRankData { nRank = (uint)rank }));
        });
    }

    /// <summary>
    /// Player 7 is blocked. Ordinary lines and whispers from there are dropped, but a whisper that
    /// is a known key and a line about a fight get through. In the last case the talker is player
    /// 1, who is the player.
    /// </summary>
    [Theory]
    [InlineData(CUIChatting.EChatType.CT_DEFAULT, "hello", 0)]
    [InlineData(CUIChatting.EChatType.CT_WHISPER, "hello", 0)]
    // a fixed message; its key is shown because there are no texts here
    [InlineData(CUIChatting.EChatType.CT_WHISPER, "Text_PlayAGameOfManners", 1)]
    [InlineData(CUIChatting.EChatType.CT_COMBAT, "hello", 1)]
    // the player's own whisper comes back under the receiver's name, followed by a note that answers will be hidden
    [InlineData(CUIChatting.EChatType.CT_WHISPER, "hello", 2, 1)]
    public void BlockedPlayersAreHeardOnlyInFixedLinesAndFights(object type, string text, int heard, int talker = 7)
    {
        Data.m_MyPlayer.m_nPlayerUID = 1;
        // The block is entered by number and by name, and the name also serves to recognise the
        // receiver of an own whisper.
        Data.m_ChatBanList.AddBanUser(new CNetData.CChatBanList.SBanInfo { m_nBanUserUID = 7, m_strBanUserName = "Loud" });
        int lines = 0;
        Data.ChatAdded.Add(_ => lines++);
        // Kind, talker, name and text come first; the zeros behind them just fill the remaining
        // fields, without which the answer would be cut off.
        Say(Protocol.SC_CHAT_NOTI, msg =>
        {
            msg.Add((byte)(CUIChatting.EChatType)type);
            msg.Add((byte)2);
            msg.Add(talker);
            msg.Add("Loud", 12);
            msg.Add(text, 50);
            msg.Add(0L);
            msg.Add((short)0);
            msg.Add(new byte[12]);
        });
        Assert.Equal(heard, lines);
    }

    /// <summary>
    /// The first two are lists of languages, from which the player's own is taken if it is there.
    /// The last one begins with a brace as well but is no such list, so it has to be shown
    /// unchanged and its {0} must not be filled in.
    /// </summary>
    [Theory]
    [InlineData("""{"EN":"Repairs","KR":"점검"}""", "점검")]
    [InlineData("""{"EN":"Repairs","TW":"維護"}""", "Repairs")] // any language is better than showing all of them
    [InlineData("{0} <b>boats</b>", "{0} <b>boats</b>")] // marks in the game's own texts work
    public void WhatTheMakersSayIsReadInOnesOwnLanguage(string sent, string read)
    {
        string told = "";
        Data.ChatAdded.Add(line => told = line.m_strFilterMsg);
        Say(Protocol.SC_GM_NOTICE_ACK, msg =>
        {
            msg.Add(0L);
            msg.Add(sent, 2048);
        });
        Assert.Equal(read, told);
    }

    /// <summary>Messages about other players' finds have to be complete, whatever was found and wherever.</summary>
    [Fact]
    public void NewsOfOthersReadsAsText()
    {
        TestWorld.LoadTables();
        List<string> told = [];
        Data.ChatAdded.Add(line => told.Add(line.m_strFilterMsg));
        // Runs through each origin with sources 1 to 7 and four kinds of finds, including
        // combinations for which the tables may have no entry.
        foreach (CNetHandler.FromNotiType from in Enum.GetValues<CNetHandler.FromNotiType>())
        {
            for (uint source = 1; source <= 7; source++)
            {
                // Each kind of find is paired with an item or pet that fits it.
                foreach ((CNetHandler.WhatNotiType what, uint subject) in ((CNetHandler.WhatNotiType, uint)[])
                [
                    (CNetHandler.WhatNotiType.ITEM, Known.FerrySword), (CNetHandler.WhatNotiType.PET, Known.MittenNewt),
                    (CNetHandler.WhatNotiType.WT_EMBLEM, Known.WetBoot), (CNetHandler.WhatNotiType.WT_RUNE_COMPOSE, Known.RuneOfEmbers),
                ])
                {
                    Say(Protocol.SC_BRIEF_NOTI, msg =>
                    {
                        msg.Add((int)from);
                        msg.Add(source);
                        msg.Add((int)what);
                        msg.Add(subject);
                        msg.Add("Ada", 12);
                        msg.Add(false);
                    });
                }
            }
        }
        // Makes sure that there are lines to check, since the next assertion would also hold for
        // an empty list.
        Assert.True(told.Count > 50);
        Assert.DoesNotContain(told, static text => text.Contains('_')); // contains no key instead of a text
    }

    /// <summary>Players got runes from creatures, but were never told.</summary>
    [Fact]
    public void RunesAreToldWhenTheyCome()
    {
        TestWorld.LoadTables();
        List<string> told = [];
        Data.ChatAdded.Add(line => told.Add(line.m_strFilterMsg));
        // The amount in both messages is the total and not the gain. From 2 to 5 the player is
        // told of 3, and a smaller total is no find and is passed over in silence.
        Have(Protocol.SC_RUNE_ADD_ACK, 2);
        Have(Protocol.SC_RUNE_CHANGE_ACK, 5);
        Have(Protocol.SC_RUNE_CHANGE_ACK, 4); // one of them was inserted into a sword
        // The name is taken from the table, so the expected lines don't depend on its wording.
        string name = CGameTable.ItemData.GetValue(Known.RuneOfSparks)!.m_Name;
        Assert.Equal([CLocalization.Format("msg_item_pickup_Stack", name, 2), CLocalization.Format("msg_item_pickup_Stack", name, 3)],
            told);

        void Have(int id, int amount) => Say(id, msg =>
        {
            msg.Add(1);
            msg.Add(Known.RuneOfSparks);
            msg.Add(amount);
        });
    }

    [Fact]
    public void AParcelThatComesBackSaysWhen()
    {
        // The parcel's time lies far in the future, so a value near the present can only come from
        // the message about its return.
        Data.AddParcel(new CNetData.CParcelBoxData
        {
            m_lParcelID = 5, m_eParcelListType = CNetData.EParcelListType.PLT_SEND, m_lParcelTime = (ulong)GameTimer.GetServerTime() + 9999,
        });
        Say(Protocol.SC_PARCEL_CHANGE_STATE_NOTI, static msg =>
        {
            msg.Add(5ul);
            msg.Add((int)CNetData.EParcelState.PARCEL_STATE_RETURN_REFUSE);
        });
        // Allows five seconds for the clock to go on between the message and this line.
        Assert.InRange((long)Data.m_listParcelSend[0].m_lParcelTime, GameTimer.GetServerTime() - 5, GameTimer.GetServerTime());
    }

    [Fact]
    public void APartyIsShownOnceThePlayerBelongsToIt()
    {
        Data.m_MyPlayer.m_nPlayerUID = 1;
        // The player isn't among the members, so there is no party to show yet.
        Update([Member(2, "Ada"), Member(3, "Ben")]);
        Assert.False(Data.Party.IsParty);
        Update([Member(1, "Me"), Member(2, "Ada"), Member(3, "Ben", invited: true), Member(0, "Nobody")]);
        // Ben is only invited and number 0 is no player, so neither counts as a member.
        Assert.Equal([1u, 2u], Data.Party.Members.Keys);
        // The second number of the update names the master, and that is player 1.
        Assert.True(CNetHandler.s_Instance.IsPartyMaster);

        int told = 0;
        Data.ChatAdded.Add(_ => told++);
        // After a lost connection the members come again in full. They must be taken as known, or
        // each would be announced as if newly joined.
        Data.Party.Lose();
        Update([Member(1, "Me"), Member(2, "Ada")]);
        Assert.Equal((true, 0), (Data.Party.IsPartyMember(2), told)); // the connection was lost, but nobody has joined
        Update([Member(1, "Me"), Member(2, "Ada"), Member(3, "Ben")]);
        // Ben is really new now and gets one line.
        Assert.Equal(1, told);

        Say(Protocol.SC_PARTY_LEAVE_NOTI, static msg => { msg.Add(8u); msg.Add(2u); }); // a message about another party
        Assert.True(Data.Party.IsPartyMember(2));
        Say(Protocol.SC_PARTY_LEAVE_NOTI, static msg => { msg.Add(9u); msg.Add(2u); });
        Assert.False(Data.Party.IsPartyMember(2));
        // A kick names just the party, and it ends for the player as a whole.
        Say(Protocol.SC_PARTY_KICKED, static msg => msg.Add(9u));
        Assert.False(Data.Party.IsParty);

        // Writes the number of the party, its master, one more byte and then the members. The
        // party is 9 throughout, which the messages about leaving are measured against.
        void Update(CNetData.CPartyMember[] members) => Say(Protocol.SC_PARTY_UPDATE_NOTI, msg =>
        {
            msg.Add(9u);
            msg.Add(1u);
            msg.Add((byte)0);
            AddList(msg, members);
        });

        static CNetData.CPartyMember Member(uint uid, string name, bool invited = false) =>
            new() { m_nPlayerUID = uid, m_PlayerName = name, m_isInvite = invited };
    }

    [Fact]
    public void MissionsOfTheGuildAreHuntedUntilTheyAreDone()
    {
        TestWorld.LoadTables();
        // The first mission in the table that asks for kills, since others have no target to hunt.
        CGameTable.SGuildMissionData kill = CGameTable.GuildMissionData.GetKeyList().Select(CGameTable.GuildMissionData.GetValue)
            .First(static row => row.GuildMissionType == EQuestMissionType.QMT_KILL);
        var mission = new CNetData.CMissionData { m_nIdx = kill.Index, m_nType = 2, m_nState = 3 };
        List(mission);
        // State 3 is done, so nothing is left to hunt.
        Assert.Empty(Data.m_listGuildMissionData);
        mission.m_nState = 2;
        List(mission);
        // State 2 is under way. The entry is found under the number of the creature and not of the
        // mission.
        Assert.True(Data.m_listGuildMissionData.ContainsKey(kill.TargetID));
        mission.m_nState = 3;
        Say(Protocol.SC_MISSION_CHANGE_ACK, mission.Add);
        Assert.Empty(Data.m_listGuildMissionData);
        // Exactly one notice: the change from 2 to 3 is announced, but the list that already
        // contained the finished mission wasn't.
        Assert.Equal(new CNetData.SMissionNoticeInfo(EPopupMissionType.PMT_GuildMission, kill.Index),
            Assert.Single(Data.m_qMissionAchieveNoticeInfo));

        void List(CNetData.CMissionData entry) => Say(Protocol.SC_MISSION_LIST_ACK, msg =>
        {
            msg.Add(2);
            AddList(msg, [entry]);
        });
    }

    /// <summary>The message arrived after the reward had been collected, and set a red dot that never disappeared.</summary>
    [Fact]
    public void AnAchievementLightsTheDotOfItsPage()
    {
        TestWorld.LoadTables();
        // Takes the first achievement of the season's battles, because the category decides which
        // page gets the dot.
        uint goal = CGameTable.AchievementData.GetKeyList()
            .First(static row => CGameTable.AchievementData.GetValue(row).CategoryIndex == EAchieveCategory.AT_SEASON_BATTLE);
        Say(Protocol.SC_ACHIEVE_CHANGE_ACK, msg =>
        {
            msg.Add(0u);
            new CNetData.CAcheiveData { m_nIdx = goal, m_nState = 3 }.Add(msg);
        });
        // The dot of the page also lights the button that leads to it, and putting out the first
        // has to put out both.
        Assert.Equal([UISignal.ESignalType.Btn_Season, UISignal.ESignalType.Tab_SeasonAchievement], Lit());
        UISignal.SetSignal(UISignal.ESignalType.Tab_SeasonAchievement, false); // the page does this when it is opened
        Assert.Empty(Lit());
    }

    [Fact]
    public void ChangedTalentsAreToldWithoutTheOthers()
    {
        var known = new CNetData.CTalentData();
        // Tree 0 of part 0 gets two talents; the other trees stay empty.
        known.cListPartData[0].sDicTreeData[0] = [new(5, 1, 1), new(7, 2, 2)];
        // The copy has to own its data. If both shared one list, the edits below would change the
        // known state too, and no difference would be found.
        var edited = new CNetData.CTalentData(known);
        Assert.False(known.GetCheckChange(0, 0, edited.GetData_TreeData(0, 0)!));
        edited.SetData(0, 0, 7, 3, 1);
        edited.SetData(0, 0, 9, 1, 1);
        // Talent 5 is unchanged and left out. The last number of each entry comes from the known
        // state: 2 for talent 7, and 0 for talent 9, which wasn't there before.
        Assert.Equal([new(7, 3, 2), new(9, 1, 0)], known.GetData_Change(0, 0, edited.GetData_TreeData(0, 0)!));
        // Level 2 for a known talent, -1 for a tree without data, and 0 for a talent that its tree
        // doesn't hold.
        Assert.Equal((2, -1, 0), (known.GetData_Level(0, 0, 7), known.GetData_Level(0, 1, 7), known.GetData_Level(0, 0, 8)));
    }

    [Fact]
    public void APetWalksBesideWhoeverCalledIt()
    {
        TestWorld.LoadTables();
        uint pet = CGameTable.PetData.GetKeyList()[0];
        // The player's figure, the map and the player have to be there before the summons, in this
        // order, because the pet joins an actor that already stands in the world.
        WorldFixture.Figures("Body", "Dummy");
        WorldFixture.OpenMap();
        Data.m_MyPlayer.m_nPlayerUID = 0x10000007;
        Data.m_MyPlayer.m_bClass = (byte)EPlayerClass.PC_WARRIOR;
        CResManager.s_Instance.EnterMyPlayer(Data.m_MyPlayer);
        Say(Protocol.SC_PET_SUMMON_ACK, msg =>
        {
            msg.Add(0);
            msg.Add(Data.MyPlayerID);
            msg.Add(pet);
            msg.Add(3);
            new CNetData.CPetEquipInfo { m_nPetIndex = pet }.Add(msg);
        });
        // Gives the world some frames before the pet is looked at.
        WorldFixture.Run(0.5f);
        Assert.Equal((pet, 3), (CActorMyPlayer.s_Instance.GetPet!.PetIndex, CActorMyPlayer.s_Instance.GetPet!.Level));
        Say(Protocol.SC_PET_SUMMON_CANCEL_ACK, msg =>
        {
            msg.Add(0);
            msg.Add(Data.MyPlayerID);
            msg.Add(pet);
        });
        Assert.True(CActorMyPlayer.s_Instance.GetPet == null);
        Assert.False(CNetHandler.s_Instance.cs_pet_summon_req(pet)); // the pet can't be called again yet
    }

    [Fact]
    public void ABetterCardEffectIsKeptOnlyWithProtection()
    {
        const int Card = (int)Known.MudDumplingCard;
        const int Low = 11;
        const int High = 13;
        CGameTable.MonsterCollectRandom.With($"7|{Low}|12|{High}");
        CGameTable.MonsterCollection.With($"{Card}|1|0|Dumpling|0|100|7|1");
        // The better effect is drawn first. A worse one leaves it alone while protection is on and
        // replaces it when protection is off.
        Draw(High, guarded: false);
        Draw(Low, guarded: true);
        Assert.Equal(High, Data.GetMonColData(Card)!.m_nEffectID);
        Draw(Low, guarded: false);
        Assert.Equal(Low, Data.GetMonColData(Card)!.m_nEffectID);

        // The card and the drawn effect are followed by a byte and then the protection, which
        // decides whether a worse effect may count.
        void Draw(int effect, bool guarded) => Say(Protocol.SC_MONSTER_CARD_REGIST_ACK, msg =>
        {
            msg.Add(0);
            msg.Add(0L);
            msg.Add(1);
            msg.Add(Card);
            msg.Add(0);
            msg.Add(effect);
            msg.Add((byte)1);
            msg.Add(guarded);
            msg.Add((byte)0);
        });
    }

    [Fact]
    public void MoneyThatWaitsInOneMarketKeepsTheDotWhateverTheOtherSays()
    {
        Settle(Protocol.SC_AUCTION_CALCULATE_NEW_NOTI, static msg => new CNetData.CMyAuctionData { lAuctionUID = 5 }.Add(msg));
        Settle(Protocol.SC_WORLDAUCTION_CALCULATE_NEW_NOTI, static msg => new CNetData.CMyAuctionData { lAuctionUID = 6 }.Add(msg));
        // Removal names just the sale, while the notice of a new one carries the whole record.
        Settle(Protocol.SC_AUCTION_CALCULATE_DEL_NOTI, static msg => msg.Add(5L));
        // The local market is settled, but sale 6 still waits in the world market, so the button
        // they share stays lit.
        Assert.Equal((true, false, true),
            (On(UISignal.ESignalType.Btn_Auction), On(UISignal.ESignalType.Tap_Auction_Server),
                On(UISignal.ESignalType.Tap_Auction_World)));
        Settle(Protocol.SC_WORLDAUCTION_CALCULATE_DEL_NOTI, static msg => msg.Add(6L));
        Assert.False(On(UISignal.ESignalType.Btn_Auction));

        void Settle(int id, Action<CNetMsg> fill) => Say(id, fill);
        static bool On(UISignal.ESignalType dot) => UISignal.IsSignal(dot);
    }

    /// <summary>
    /// Without any board the dot is lit, because the first stamp can be had. With a board it
    /// depends on whether today's stamp was taken, and the premium page needs a board of its own.
    /// </summary>
    [Theory]
    [InlineData(false, true, false)] // the first stamp starts the daily board
    [InlineData(true, false, false, (int)EAttendanceType.DAILY)]
    [InlineData(false, true, true, (int)EAttendanceType.DAILY, (int)EAttendanceType.PREMIUM)]
    public void StampsThatCanBeHadLightADot(bool stamped, bool any, bool premium, params int[] boards)
    {
        Say(Protocol.SC_PLAYER_ATTENDANCE_DATA_NOTI, msg =>
        {
            msg.Add(boards.Length);
            Array.ForEach(boards,
                board => new CNetData.StAttendanceInfo { m_nAttendanceType = board, m_nCheckAble = stamped ? 0 : 1 }.Add(msg));
        });
        Assert.Equal((any, premium),
            (UISignal.IsSignal(UISignal.ESignalType.Btn_Attendance), UISignal.IsSignal(UISignal.ESignalType.Tab_Attendance_Premium)));
    }

    [Fact]
    public void ListsThatComeAgainAfterALostConnectionAreNoLongerThanTheServersOwn()
    {
        // Both messages are sent twice, as after a new connection. The second list of slots is
        // shorter, and the quest is the same one again.
        foreach (int[] slots in (int[][])[[4, 7], [7]]) // the fourth place was emptied between the two messages
        {
            Say(Protocol.SC_QUICKSLOT_LIST_ACK, msg =>
            {
                msg.Add(1u);
                AddList(msg, slots.Select(static slot => new CNetData.CQuickslotData { m_nSlot = slot }));
            });
            Say(Protocol.SC_QUEST_COMPL_LIST_ACK, static msg =>
            {
                msg.Add(1);
                msg.Add(1);
                msg.Add(1000001u);
            });
        }
        // Slot 4 has to disappear, so a new list replaces the old one instead of being merged into
        // it.
        Assert.Equal([7], Data.QuickSlots.Keys);
        // The quest comes twice and must be listed once.
        Assert.Equal([1000001u], Data.GetCompleteQuestList(1)!);
    }

    /// <summary>
    /// Writes a list as the game reads it: the number of records first, then the records without
    /// anything between them.
    /// </summary>
    private static void AddList<T>(CNetMsg msg, IEnumerable<T> records) where T : IWireRecord
    {
        // The number has to be known before the first record is written, and a lazy sequence
        // should run just once.
        T[] all = [.. records];
        msg.Add(all.Length);
        foreach (T record in all)
        {
            record.Add(msg);
        }
    }

    /// <summary>
    /// Sends one message the whole way, from the writer through a packet to its answer. A CutOff
    /// from the answer passes through to the test, which may expect it.
    /// </summary>
    private void Say(int id, Action<CNetMsg> fill)
    {
        var written = new CNetMsg(id);
        fill(written);
        // A test that writes more than a message can hold should fail here and not with a puzzling
        // error while reading.
        Assert.False(written.IsOverfull);
        byte[] packet = written.GetBuffer(out ushort size);
        // Only the used part of the buffer is handed on, so an answer that reads too far notices
        // the end.
        CNetMsg received = CNetHandler.s_Instance.FreeRecvMsg(packet.AsSpan(0, size));
        // False would mean that the message wasn't handled, and the checks after it would then
        // look at old data.
        Assert.True(_answers.Run(CNetHandler.s_Instance, received, inWorld: true));
    }
}
