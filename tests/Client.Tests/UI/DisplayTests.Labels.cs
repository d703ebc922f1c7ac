/*
 * Checks where names, signs and speech bubbles stand on the screen and what they give way to.
 * Tests call Begin, let people, creatures or things enter through CResManager and run some frames,
 * since places are only found while time passes. They then compare the boxes of the labels, or the
 * Alpha of the UIGroup above a label, where 0 means hidden. A few tests ask ScreenRoom directly;
 * its taken places are shared, so they clear it before each measurement. Ada is the usual second
 * player, with the ID 7.
 */
using static Tiv.CActorMyPlayer;

namespace Tiv;

public sealed partial class DisplayTests
{
    /// <summary>
    /// Follows the free ground as the screen changes: with the display, on a wider screen, without
    /// the display, and while a zone is announced.
    /// </summary>
    [Fact]
    public void NamesEndWhereTheDisplayBegins()
    {
        Begin();
        WorldFixture.Run(1);
        Assert.False(IsFree(new Vector2(0.9f, 0.84f), new Vector2(0.96f, 0.88f))); // covered by the minimap
        Assert.True(IsFree(new Vector2(0.48f, 0.55f), new Vector2(0.54f, 0.58f)));
        Assert.False(IsFree(new Vector2(0.97f, 0.55f), new Vector2(1.03f, 0.58f))); // cut off by the edge of the screen
        // The screen gets wider, so the minimap takes a smaller share of it, and the place to the
        // left of it must be free.
        App.Resolution = new Vector2(1720, 720);
        WorldFixture.Run(1);
        Assert.True(IsFree(new Vector2(0.76f, 0.74f), new Vector2(0.8f, 0.78f))); // the minimap's picture is larger than its visible part
        _display.Node.ActiveSelf = false;
        WorldFixture.Run(1);
        Assert.True(IsFree(new Vector2(0.9f, 0.84f), new Vector2(0.96f, 0.88f)));
        Assert.False(IsFree(new Vector2(0.48f, 0.98f), new Vector2(0.54f, 1.02f))); // in conversations, this place is covered
        // The name of the zone is announced near the top, so the strip in the middle is taken
        // while it is shown.
        Broker.Publish(new WorldMessages.ZoneEntered(EZoneType.ZT_SAFTY, "Pier"));
        WorldFixture.Run(1);
        Assert.False(IsFree(new Vector2(0.48f, 0.84f), new Vector2(0.52f, 0.88f)));
    }

    /// <summary>Whether a text between these points could be read. The points are given as shares of the screen.</summary>
    private static bool IsFree(Vector2 from, Vector2 to)
    {
        // Forgets the places that were claimed with Take, such as those of other names. What the
        // windows and the display cover still counts afterwards.
        ScreenRoom.Clear();
        // ScreenRoom measures x from the middle of the canvas and y from its lower edge. On a
        // canvas 1000 wide, the share 0.9 becomes 900 - 500 = 400.
        Vector2 canvas = CUIManager.s_Instance.GetCanvasSize, middle = new(canvas.X / 2, 0);
        // Hidden gives a price for covering the place. From None upwards, no text may stand there.
        return ScreenRoom.Hidden((from * canvas - middle, to * canvas - middle), ScreenRoom.Blow) < ScreenRoom.None;
    }

    /// <summary>Names over heads were partly covered by the portrait of a conversation.</summary>
    [Theory]
    [InlineData("m_NpcImage")]
    [InlineData("m_SkipButton")]
    public void NamesEndWhereATalkBegins(string part)
    {
        Begin();
        CUIQuestDialogue talk = CUIManager.s_Instance.OpenWindow<CUIQuestDialogue>()!;
        talk.SetTalk(CGameTable.QuestTalkData.GetValue(1000015, (uint)EQuestState.QS_NEW));
        Picture portrait = talk.Node.AllBelow<Picture>().Single(static picture => picture.Node.Name == "m_NpcImage");
        portrait.Sprite = Sprites.Get("glyph.down"); // any icon will do
        // The portrait's parent is switched on by hand, so that the picture is visible whatever
        // the talk itself shows.
        portrait.Node.Parent!.ActiveSelf = true;
        WorldFixture.Run(1);
        // Dividing by the resolution turns the place into a share of the screen, which is what
        // IsFree expects.
        Vector2 middle = talk.Node.ActiveBelow<UIBox>().Single(box => box.Node.Name == part).ScreenMiddle / App.Resolution;
        Assert.False(IsFree(middle - new Vector2(0.02f), middle + new Vector2(0.02f)));
    }

    /// <summary>A pet's words were partly covered by the offer of a quest.</summary>
    [Fact]
    public void WordsEndWhereABoxBegins()
    {
        Begin();
        // Any box in the middle of the screen would serve here; the popup is only an example of
        // one.
        CUIManager.s_Instance.OpenWindow(UI_UID.AutoPotionPopup);
        WorldFixture.Run(1);
        Assert.False(IsFree(new Vector2(0.46f, 0.48f), new Vector2(0.54f, 0.52f)));
        Assert.True(IsFree(new Vector2(0.46f, 0.2f), new Vector2(0.54f, 0.24f))); // only covered by a transparent colour
    }

    /// <summary>Short texts were partly covered by a hint, although only a small part of a wide text may be covered.</summary>
    [Theory]
    [InlineData(28, 4, false)] // covers the lower part of a word
    [InlineData(4, 8, true)] // beside a rounded corner
    public void WideWordsCutNoShortOnes(float wide, float high, bool isFree)
    {
        Begin();
        // Without the display, only the area that is taken below can get in the way.
        _display.Node.ActiveSelf = false;
        WorldFixture.Run(1);
        Vector2 corner = new(-160, 320);
        ScreenRoom.Clear();
        // The text is 320 by 36, an area of 11,520. The first case covers 112 of it and the second
        // 32, both less than one percent, so the share of the whole area can't tell them apart.
        // The width of the covered strip must matter too.
        ScreenRoom.Take((corner, corner + new Vector2(wide, high)), ScreenRoom.Words);
        Assert.Equal(isFree, ScreenRoom.Hidden((corner, corner + new Vector2(320, 36)), ScreenRoom.Said) < ScreenRoom.None);
    }

    /// <summary>A face at the left end of a text counted many times as much as one at its right end, so names covered faces beside free ground.</summary>
    [Fact]
    public void AFaceIsAsDearAtEitherEndOfAName()
    {
        Begin();
        _display.Node.ActiveSelf = false;
        WorldFixture.Run(1);
        (Vector2 from, Vector2 to) = (new Vector2(-160, 320), new Vector2(-40, 340));
        // The face is 20 by 20 in a text of 120 by 20. It covers one sixth of the text at either
        // end.
        var face = new Vector2(20, 20);
        ScreenRoom.Clear();
        ScreenRoom.Take((from, from + face), 0.3f);
        float atLeft = ScreenRoom.Hidden((from, to), ScreenRoom.Said);
        // The first face has to be forgotten, or the second measurement would count both.
        ScreenRoom.Clear();
        ScreenRoom.Take((to - face, to), 0.3f);
        Assert.Equal(atLeft, ScreenRoom.Hidden((from, to), ScreenRoom.Said));
        // Guards against an empty success: if faces cost nothing, both prices would be 0 and
        // therefore equal.
        Assert.InRange(atLeft, 0.01f, 1);
    }

    /// <summary>For a whole fight, the name of the target stood over another creature behind it, or on the player's own face.</summary>
    [Theory]
    [InlineData(0.6f, 1.8f)]
    [InlineData(-0.8f, 2.4f)]
    [InlineData(1.5f, 1.5f)]
    public void TheNameOfTheTargetStaysAtTheTarget(float away, float farther)
    {
        Begin();
        Vector3 behind = CGameUtility.FlatDirection(CMainCamera.s_Instance.Node.Position, _me.Node.Position);
        CActorMonster target = Creature(8);
        target.Node.Position = _me.Node.Position + away * behind;
        // The second creature stands a little to the side, so its head is close to that of the
        // target without hiding it completely.
        Creature(9).Node.Position = _me.Node.Position + farther * behind + 0.4f * Vector3.Cross(Vector3.UnitY, behind);
        _me.SetAttackTarget(target, forced: true);
        WorldFixture.Run(2);
        Label name = target.HudUnitManager!.Node.ActiveBelow<Label>().Single(static text => text.Node.Name == "m_Text");
        Assert.Equal(1, name.Node.GetAbove<UIGroup>()!.Alpha);
        (Vector2 feet, Vector2 head, Vector2 face) = (Seen(target, 0), Seen(target, target.m_fBBoxHeight), Seen(_me, _me.m_fBBoxHeight - 0.2f));
        // On the screen, y grows upwards. A positive above.Y means that the name is over the head,
        // and a positive below.Y that it is under the feet.
        Vector2 at = name.Box.ScreenMiddle, above = at - head, below = feet - at;
        Assert.InRange(above.X, -20, 20); // a sign may stand beside the name
        // Either side of the body will do, but the name must be less than 50 from the head or the
        // feet.
        Assert.True(above.Y is > 0 and < 50 || below.Y is > 0 and < 50, $"{above} above its head, {below} below its feet");
        // The name would lie over the player's face if the distance of their middles were less
        // than half its height plus a margin of 10.
        Assert.False(Math.Abs(at.Y - face.Y) < name.Box.Size.Y / 2 + 10, $"{at.Y - face.Y} from the middle of the player's face");

        // Gives the place on the screen of a point that is the given height above somebody's feet.
        static Vector2 Seen(CActorBase who, float high)
        {
            Vector3 place = CMainCamera.s_Instance.GetCamera().ToScreen(who.Node.Position + new Vector3(0, high, 0));
            return new Vector2(place.X, place.Y);
        }
    }

    /// <summary>Names were cut off by the side of the screen.</summary>
    [Fact]
    public void NoNameIsCutByTheSideOfThePicture()
    {
        Begin();
        App.Resolution = new Vector2(800, 720); // a narrow picture, so that names are near its sides
        _display.Node.ActiveSelf = false; // as in conversations
        CActorPlayer other = Ada(_me.Node.Position);
        // A title is added as a second text, so the label is wide enough to reach the sides.
        other.HudUnitManager!.SetTitle(CGameTable.TitleData.GetKeyList()[0]);
        // The cross product of the upward axis and the line of sight is level and points sideways,
        // so moving along it carries the name across the screen.
        Vector3 left = Vector3.Cross(Vector3.UnitY, CGameUtility.FlatDirection(CMainCamera.s_Instance.Node.Position, _me.Node.Position));
        UIBox name = other.HudUnitManager.Node.Get<UIBox>()!;
        int cut = 0;
        // Walks from one side to the other in steps of 0.2, and gives the label 0.6 seconds to
        // settle at each.
        for (float away = -9.8f; away < 9.9f; away += 0.2f)
        {
            other.Node.Position = _me.Node.Position + away * left;
            WorldFixture.Run(0.6f);
            // Distance and half width are both shares of the screen's width. Their sum exceeds 0.5
            // as soon as the name reaches over the edge, and 0.003 is tolerated. For example, 0.46
            // + 0.05 = 0.51 is cut.
            float fromMiddle = Math.Abs(name.ScreenMiddle.X / App.Resolution.X - 0.5f);
            float half = name.Size.X / 2 / CUIManager.s_Instance.GetCanvasSize.X;
            if (other.HudUnitManager.ACTIVE && fromMiddle + half > 0.503f)
            {
                cut++;
                // A name that would be cut must be hidden completely.
                Assert.Equal(0, name.Node.ActiveBelow<Label>()[0].Node.GetAbove<UIGroup>()!.Alpha);
            }
        }
        // Without a single cut name the loop would have checked nothing, so at least one is
        // required.
        Assert.NotEqual(0, cut);
    }

    /// <summary>From far away, only a player's title was visible, and looked like a name, or a crown floated alone.</summary>
    [Theory]
    [InlineData(5, true)]
    [InlineData(12, false)]
    public void TitleAndCrownAreSeenWithTheNameOnly(float away, bool isRead)
    {
        Begin();
        CActorPlayer other = Ada(_me.Node.Position
            + away * CGameUtility.FlatDirection(CMainCamera.s_Instance.Node.Position, _me.Node.Position));
        other.HudUnitManager!.SetTitle(CGameTable.TitleData.GetKeyList()[0]);
        other.HudUnitManager.SetCastleLoadIcon(master: true);
        WorldFixture.Run(0.5f);
        // The label is active at both distances. Being far away only fades its parts.
        Assert.True(other.HudUnitManager.ACTIVE);
        Node crown = other.HudUnitManager.FindUnit<CHudMark>(CHudUnitManager.EHUD_TYPE.HT_FILED_LOADCASTLE_MARK)!.Node;
        Assert.Equal(isRead ? 1 : 0, crown.GetAbove<UIGroup>()!.Alpha);
        // The two texts are the name and the title, which must appear and disappear together.
        Assert.Equal(isRead ? 2 : 0, other.HudUnitManager.Node.ActiveBelow<Label>().Count(static label => label.Text.Length > 0));
    }

    /// <summary>Archers attacked creatures that were hidden behind the attack button, or outside of the screen.</summary>
    [Theory]
    [InlineData(0, -10)]
    [InlineData(-7, -7)]
    [InlineData(7, 7)]
    public void WhoeverStrikesFromAfarSeesWhom(float x, float z)
    {
        // The creature is placed up to 10 units away in different directions. After it is chosen,
        // the picture has 3 seconds to bring it into view.
        Begin();
        CActorMonster target = Creature(8);
        target.Node.Position = _me.Node.Position + new Vector3(x, 0, z);
        _me.SetAttackTarget(target, forced: true);
        WorldFixture.Run(3);
        Vector3 at = CMainCamera.s_Instance.ToViewport(target.Node.Position);
        // The limits are shares of the screen and are narrower than its edges, which keeps the
        // target clear of the controls.
        Assert.True(at is { X: > 0.25f and < 0.86f, Y: > 0.16f and < 0.96f }, $"{at}");
    }

    [Fact]
    public void ItemsWithoutNamesCanStillBePickedUp()
    {
        Begin();
        uint potion = CGameTable.GameConfig.HP_POTION_AUTO_INDEX[0];
        CResManager.s_Instance.EnterObject(new CNetData.CMapItemData
        {
            m_nOID = 3, m_nItemIndex = potion, m_nItemCount = 1, m_nDropTime = GameTimer.GetServerTime(),
            m_zPos = new CNetData.STZonePos(0, _me.Node.Position + Vector3.UnitX),
        });
        Node shown = CResManager.s_Instance.FindDropitem(3)!.HudUnitManager!.Node;
        // The names are switched off and on again, so that both directions of the change are
        // checked on an item that is already lying there.
        foreach (bool named in (ReadOnlySpan<bool>)[true, false, true])
        {
            COption.OutputDropItemName = named;
            // The new setting takes effect with Save, so this must come before the frames are run.
            COption.Save();
            WorldFixture.Run(0.3f);
            Assert.Equal(named, shown.ActiveBelow<Label>().Exists(static label => label.Running && label.Text.Length > 0));
            // The button is what picks the item up, so it must be there in each round, with or
            // without a name.
            Assert.Single(shown.ActiveBelow<UIButton>());
        }
    }

    /// <summary>The name of an object covered the icon of the first character that players meet.</summary>
    [Fact]
    public void NamesOfPeopleAndThingsGiveWayToEachOther()
    {
        const uint Ferryman = Known.Ganwol;
        Begin();
        Vector3 place = _me.Node.Position + new Vector3(2, 0, 0);
        CResManager.s_Instance.EnterObject(new CNetData.CNpcNormalData
        {
            m_nOID = 2, m_nIndex = Ferryman, m_bAlive = 1, m_bLevel = 1, m_zPos = new CNetData.STZonePos(0, place),
        });
        Vector3 behind = CGameUtility.FlatDirection(CMainCamera.s_Instance.Node.Position, place);
        // Nine things are tried one after the other. The number is also the distance: 3 lies 0.9
        // units behind the character and 11 lies 3.3 units behind.
        for (uint thing = 3; thing < 12; thing++)
        {
            CResManager.s_Instance.EnterObject(new CNetData.CMapItemData
            {
                m_nOID = thing, m_nItemIndex = CGameTable.GameConfig.HP_POTION_AUTO_INDEX[0], m_nItemCount = 1,
                m_nDropTime = GameTimer.GetServerTime(),
                m_zPos = new CNetData.STZonePos(0, place + behind * 0.3f * thing),
            });
            WorldFixture.Run(0.5f);
            UIBox person = NameOf(CResManager.s_Instance.FindActor(EObjectBaseType.OT_ACTOR_NPC_NORMAL, 2)!);
            UIBox lying = NameOf(CResManager.s_Instance.FindDropitem(thing)!);
            Vector2 apart = Vector2.Abs(person.ScreenMiddle - lying.ScreenMiddle);
            // The names are apart if they differ by more than a line in height, or if their
            // middles are farther apart than half of both widths together.
            Assert.True(apart.Y > 15 || apart.X > (person.Size.X + lying.Size.X) / 2, $"{apart} at {thing}");
            // Removed before the next one comes, so that only one thing at a time competes with
            // the character.
            CResManager.s_Instance.DeleteObject(EObjectBaseType.OT_DROP_ITEM, thing);
        }

        static UIBox NameOf(CObjectBase named)
        {
            Label name = named.HudUnitManager!.Node.ActiveBelow<Label>().Single(static label => label.Node.Name == "m_Text");
            Assert.NotEmpty(name.Text);
            return name.Box;
        }
    }

    /// <summary>Characters without room for their name kept an icon, which covered the name of another one.</summary>
    [Fact]
    public void SignsCoverNoNames()
    {
        Begin();
        Vector3 behind = CGameUtility.FlatDirection(CMainCamera.s_Instance.Node.Position, _me.Node.Position);
        CActorPlayer named = Ada(_me.Node.Position + behind);
        UIBox name = named.HudUnitManager!.Node.ActiveBelow<Label>().Single(static text => text.Node.Name == "m_Text").Box;
        CResManager.s_Instance.EnterObject(new CNetData.CPlayerData
        {
            m_nOID = 8, m_bClass = (byte)EPlayerClass.PC_ARCHER, m_strPlayerName = "Bram", m_nCurHP = 10,
            m_nMaxHP = 10, m_bAlive = 1, m_zPos = new CNetData.STZonePos(0, _me.Node.Position),
        });
        CActorPlayer between = CResManager.s_Instance.FindPlayer(8)!;
        // The warning is given by hand to the one who walks past, as this sign is what could cover
        // Ada's name.
        between.HudUnitManager!.AddMark(CHudUnitManager.EHUD_TYPE.HT_TEAM_MARK, "UI_HUD_Icon_PlayerWarning");
        UIBox sign = between.HudUnitManager.FindUnit<CHudMark>(CHudUnitManager.EHUD_TYPE.HT_TEAM_MARK)!.Node.Get<UIBox>()!;
        // Walks from 0.5 units in front of the player to 0.9 units behind, where Ada stands at 1.
        for (int step = -5; step < 10; step++)
        {
            between.Node.Position = _me.Node.Position + 0.1f * step * behind;
            WorldFixture.Run(0.3f);
            // Gives the gap between the two boxes on each axis. Middles that are 30 apart with
            // sizes of 40 and 24 give 30 - 32 = -2, so they overlap on that axis.
            Vector2 apart = Vector2.Abs(name.ScreenMiddle - sign.ScreenMiddle) - (name.Size + sign.Size) / 2;
            // Boxes only cover each other if they overlap on both axes. That is allowed if the
            // name is hidden or the other label has faded by more than half.
            Assert.True(
                apart.X > -1
                    || apart.Y > -1
                    || name.Node.GetAbove<UIGroup>()!.Alpha == 0
                    || between.HudUnitManager.Node.Get<UIGroup>()!.Alpha < 0.5f,
                $"{apart} at {step}");
        }
    }

    /// <summary>Names of others covered a character's speech bubble.</summary>
    [Fact]
    public void NamesGiveWayToWhatIsSaid()
    {
        const uint Ferryman = Known.Ganwol;
        Begin();
        // The bubble has to last for the whole loop, in which ten people are shown for half a
        // second each.
        _me.HudUnitManager!.SetSpeechBubbleText("Good evening everybody on the square, who wants soup?", fadeTime: 0);
        UIBox words = _me.HudUnitManager.FindUnit<CSpeechBubble>(CHudUnitManager.EHUD_TYPE.HT_SPEECHBUBBLE)!.Node.Get<UIBox>()!;
        WorldFixture.Run(1); // until the texts have found their places
        // The people stand in turn along a line beside the player, from -1.2 to 2.4 units, so
        // their names come at the bubble from different heights.
        for (uint person = 2; person < 12; person++)
        {
            CResManager.s_Instance.EnterObject(new CNetData.CNpcNormalData
            {
                m_nOID = person, m_nIndex = Ferryman, m_bAlive = 1, m_bLevel = 1,
                m_zPos = new CNetData.STZonePos(0, _me.Node.Position + new Vector3(2, 0, 0.4f * person - 2)),
            });
            WorldFixture.Run(0.5f);
            CHudUnitManager label = CResManager.s_Instance.FindActor(EObjectBaseType.OT_ACTOR_NPC_NORMAL, person)!.HudUnitManager!;
            UIBox name = label.Node.ActiveBelow<Label>().Single(static text => text.Node.Name == "m_Text").Box;
            Vector2 apart = Vector2.Abs(name.ScreenMiddle - words.ScreenMiddle) - (name.Size + words.Size) / 2;
            Assert.True(apart.X > -1 || apart.Y > -1 || name.Node.GetAbove<UIGroup>()!.Alpha == 0, $"{apart} at {person}");
            // Nodes with a lower index are drawn earlier and so lie behind.
            Assert.True(label.Node.Index < words.Node.Index); // the icons are also behind the text
            CResManager.s_Instance.DeleteObject(EObjectBaseType.OT_ACTOR_NPC_NORMAL, person);
        }
    }

    /// <summary>At the stalls, the occupations of characters in the background covered the faces of those in front.</summary>
    [Fact]
    public void ATradeHidesNobody()
    {
        const uint Ferryman = Known.Ganwol;
        Begin();
        CObjectBase first = Enter(2, new Vector3(1.5f, 0, 0));
        // The label must have a second line with the occupation, or the test would not cover what
        // it is about.
        Assert.Contains('\n', first.HudUnitManager!.GetLabelText());
        // The second character passes behind the first one from side to side, with x from -0.5 to
        // 2.5 while the first stands at 1.5.
        for (float beside = -1; beside <= 2; beside += 0.5f)
        {
            CObjectBase other = Enter(3, new Vector3(0.5f + beside, 0, -2));
            // The face is taken to be at four fifths of the body's height.
            Vector3 face = first.Node.Position + new Vector3(0, 0.8f * first.m_fBBoxHeight, 0);
            Vector3 at = CMainCamera.s_Instance.GetCamera().ToScreen(face);
            var head = new Vector2(at.X, at.Y);
            // A text may lie over the face only if it is hidden.
            Assert.DoesNotContain(other.HudUnitManager!.Node.ActiveBelow<Label>(),
                text => text.Box.Covers(head) && text.Node.GetAbove<UIGroup>()!.Alpha > 0);
            CResManager.s_Instance.DeleteObject(EObjectBaseType.OT_ACTOR_NPC_NORMAL, 3);
        }

        // Lets a character enter beside the player and waits a second, so that the label has found
        // its place before it is returned.
        CObjectBase Enter(uint person, Vector3 beside)
        {
            CResManager.s_Instance.EnterObject(new CNetData.CNpcNormalData
            {
                m_nOID = person, m_nIndex = Ferryman, m_bAlive = 1, m_bLevel = 1,
                m_zPos = new CNetData.STZonePos(0, _me.Node.Position + beside),
            });
            WorldFixture.Run(1);
            return CResManager.s_Instance.FindActor(EObjectBaseType.OT_ACTOR_NPC_NORMAL, person)!;
        }
    }

    /// <summary>After a conversation, a character's icon stayed too high, and seemed to belong to something else.</summary>
    [Fact]
    public void NamesComeBackToTheHeadWhenABoxHasGone()
    {
        const uint Ferryman = Known.Ganwol;
        Begin();
        CResManager.s_Instance.EnterObject(new CNetData.CNpcNormalData
        {
            m_nOID = 2, m_nIndex = Ferryman, m_bAlive = 1, m_bLevel = 1,
            m_zPos = new CNetData.STZonePos(0, _me.Node.Position + new Vector3(1.5f, 0, 0)),
        });
        WorldFixture.Run(2);
        UIBox name = CResManager.s_Instance.FindActor(EObjectBaseType.OT_ACTOR_NPC_NORMAL, 2)!.HudUnitManager!.Node.ActiveBelow<Label>()
            .Single(static text => text.Node.Name == "m_Text").Box;
        // The undisturbed place is remembered. The test compares with it twice: while the box is
        // open and after it has closed.
        Vector2 place = name.ScreenMiddle;
        CMessageBox.Show("Well?", "Notice");
        WorldFixture.Run(2);
        // The name must have moved by more than its own height, otherwise the box didn't disturb
        // it and the return would prove nothing.
        Assert.True(Vector2.Distance(place, name.ScreenMiddle) > name.Size.Y);
        // Confirms the box, which closes it, and the name then has 3 seconds to come back.
        CUIResources.s_Instance.MessageBox.Enter();
        WorldFixture.Run(3);
        Assert.Equal(0, Vector2.Distance(place, name.ScreenMiddle), 1f);
    }

    /// <summary>Speech bubbles of two characters side by side covered each other.</summary>
    [Fact]
    public void WhoeverSpeaksBesideSomebodyIsReadAbove()
    {
        Begin();
        CActorPlayer other = Ada(_me.Node.Position + new Vector3(2, 0, 0));
        _me.HudUnitManager!.SetSpeechBubbleText("Good evening everybody on the square, who wants soup?", fadeTime: 0);
        WorldFixture.Run(0.3f);
        other.HudUnitManager!.SetSpeechBubbleText("I am near the pier. Bring soup.", fadeTime: 0);
        WorldFixture.Run(0.3f);
        (UIBox mine, UIBox hers) = (Words(_me), Words(other));
        // The bubbles must share some width. Side by side they could stand at the same height, and
        // the next check would have no meaning.
        Assert.True(Math.Abs(mine.ScreenMiddle.X - hers.ScreenMiddle.X) < (mine.Size.X + hers.Size.X) / 2);
        // Half of both heights together is the distance at which the bubbles touch. Ada spoke last
        // and stands higher, but by no more than both full heights, so her words stay near her.
        Assert.InRange(hers.ScreenMiddle.Y - mine.ScreenMiddle.Y, (mine.Size.Y + hers.Size.Y) / 2 - 1, mine.Size.Y + hers.Size.Y);

        static UIBox Words(CActorPlayer speaker) =>
            speaker.HudUnitManager!.FindUnit<CSpeechBubble>(CHudUnitManager.EHUD_TYPE.HT_SPEECHBUBBLE)!.Node.Get<UIBox>()!;
    }

    /// <summary>Texts on the screen hid the red ring of an attack from the player who stood in it.</summary>
    [Fact]
    public void WordsHideNoPlaceWhereABlowFalls()
    {
        Begin();
        CActorPlayer other = Ada(_me.Node.Position + new Vector3(3, 0, 0));
        other.HudUnitManager!.SetSpeechBubbleText("Do we stop for soup?", fadeTime: 0);
        CNotice.Refuse("Not ready yet.");
        WorldFixture.Run(0.3f);
        UIBox said = other.HudUnitManager.FindUnit<CSpeechBubble>(CHudUnitManager.EHUD_TYPE.HT_SPEECHBUBBLE)!.Node.Get<UIBox>()!;
        UIBox refused = CUIResources.s_Instance.Notice.Node.ActiveBelow<LogLine>().Single().Node.Get<UIBox>()!;
        // The places are noted before the rings appear, because the texts may move away
        // afterwards.
        Vector2[] struck = [said.ScreenMiddle, refused.ScreenMiddle];
        for (uint ring = 0; ring < struck.Length; ring++)
        {
            // Looks through the text down to the ground. The ray meets the height of the player's
            // feet after (ground - origin) / direction in y: from 10 high and with a direction of
            // -0.5, that is at 20.
            Ray sight = CMainCamera.s_Instance.GetCamera().ScreenRay(struck[ring]);
            CResManager.s_Instance.Signs[ring] = (sight.At((_me.Node.Position.Y - sight.Origin.Y) / sight.Direction.Y), 1);
        }
        WorldFixture.Run(0.3f);
        // The signs are kept in a shared object, so they are removed before the checks, which
        // could end the test early.
        CResManager.s_Instance.Signs.Clear();
        // The notice may not cover either place. The bubble may stay where it is if one of its
        // groups has become fully transparent.
        Assert.All(struck, place =>
            Assert.False(refused.Covers(place)
                || (said.Covers(place) && said.Node.AllBelow<UIGroup>().TrueForAll(static look => look.Alpha > 0))));
    }

    /// <summary>If there was no room for a companion's name when they joined, it never appeared.</summary>
    [Fact]
    public void WhoeverJoinsGetsTheNameThatHadNoRoom()
    {
        Begin();
        CResManager.s_Instance.EnterObject(new CNetData.CPlayerData
        {
            m_nOID = 8, m_bClass = (byte)EPlayerClass.PC_ARCHER, m_strPlayerName = "Bram", m_nCurHP = 10,
            m_nMaxHP = 10, m_bAlive = 1, m_zPos = new CNetData.STZonePos(0, _me.Node.Position + new Vector3(2, 0, 0)),
        });
        _data.Party.Members.Set(8, new CNetData.CPartyMember { m_nPlayerUID = 8, m_SlotIndex = 1, m_PlayerName = "Bram" });
        // Ada stands only 0.2 units beside Bram. His name takes the room, as he is already in the
        // party and she is not.
        CActorPlayer other = Ada(_me.Node.Position + new Vector3(2.2f, 0, 0));
        UIGroup name = other.HudUnitManager!.Node.ActiveBelow<Label>()
            .Single(static text => text.Node.Name == "m_Text").Node.GetAbove<UIGroup>()!;
        WorldFixture.Run(0.5f);
        // Confirms the starting point: without a hidden name, its appearance below would prove
        // nothing.
        Assert.Equal(0, name.Alpha);
        // Joining changes nothing about where anybody stands. Only the rank of the name rises, and
        // within 1.5 seconds it must have found room.
        _data.Party.Members.Set(7, new CNetData.CPartyMember { m_nPlayerUID = 7, m_SlotIndex = 2, m_PlayerName = "Ada" });
        WorldFixture.Run(1.5f);
        Assert.Equal(1, name.Alpha);
    }

    /// <summary>If the companion in the middle was selected, the name of the next one disappeared.</summary>
    [Fact]
    public void WhoStandsBesideAChosenCompanionIsNamed()
    {
        Begin();
        CResManager.s_Instance.EnterObject(new CNetData.CPlayerData
        {
            m_nOID = 8, m_bClass = (byte)EPlayerClass.PC_ARCHER, m_strPlayerName = "Bram", m_nCurHP = 10, m_nMaxHP = 10, m_bAlive = 1,
            m_zPos = new CNetData.STZonePos(0, _me.Node.Position + new Vector3(0.8f, 0, 0)),
        });
        CActorPlayer third = Ada(_me.Node.Position + new Vector3(1.6f, 0, 0));
        // All three are companions, the player with the ID 500 included, so no name takes
        // precedence just because of the party.
        foreach ((uint id, string called) in (ReadOnlySpan<(uint, string)>)[(500, "Iseul"), (8, "Bram"), (7, "Ada")])
        {
            _data.Party.Members.Set(id, new CNetData.CPartyMember { m_nPlayerUID = id, m_SlotIndex = 1, m_PlayerName = called });
        }
        // Bram stands in the middle, 0.8 units from both others, and choosing him draws attention
        // to his label.
        _me.SelectedObject(CResManager.s_Instance.FindPlayer(8));
        WorldFixture.Run(2);
        Label name = third.HudUnitManager!.Node.ActiveBelow<Label>().Single(static text => text.Node.Name == "m_Text");
        Assert.Equal(("Ada", 1), (name.Shown.Plain, name.Node.GetAbove<UIGroup>()!.Alpha));
    }

    /// <summary>A notice covered the button that players need next.</summary>
    [Theory]
    [InlineData((int)UI_UID.Guild)]
    [InlineData((int)UI_UID.Equip)]
    [InlineData((int)UI_UID.Option)]
    public void AnswersKeepOffTheButtonsOfAWindow(int page)
    {
        Begin();
        CUIWindow window = CUIManager.s_Instance.OpenWindow((UI_UID)page)!;
        WorldFixture.Run(0.5f);
        CNotice.Refuse("That didn't work. Try again.");
        WorldFixture.Run(0.5f);
        // Single also requires that the refusal is the only line of the notice.
        UIBox said = CUIResources.s_Instance.Notice.Node.ActiveBelow<LogLine>().Single().Node.Get<UIBox>()!;
        // Buttons of 100 or more in height are left out, as they are whole areas. For the others,
        // an overlap counts only if it is deeper than 4 on both axes, so edges may touch.
        Assert.DoesNotContain(window.Node.ActiveBelow<UIButton>(), button => button.Node.Get<UIBox>() is { Size.Y: < 100 } box
            && Vector2.Abs(box.ScreenMiddle - said.ScreenMiddle) - (box.Size + said.Size) / 2 is { X: < -4, Y: < -4 });
    }

    /// <summary>The name of a fallen player stayed over the empty ground.</summary>
    [Fact]
    public void NameAndLightOfWhoeverFellGoWithTheBody()
    {
        Begin();
        CActorPlayer other = Ada(_me.Node.Position + new Vector3(2, 0, 0));
        // The buff and the place in the ranking bring one light each, which makes the two that are
        // counted.
        other.AddBuff(Known.AmongTheFirst);
        _data.m_ListRankPlayer.Add(other.m_nID);
        other.SetRankEffect(1);
        Assert.Equal(2, Lights());
        other.SetDead();
        WorldFixture.Run(0.3f);
        // The name stays with the body at first. Only when the body has gone, within the next 8
        // seconds, must name and lights go too.
        Assert.True(other.HudUnitManager!.ACTIVE);
        WorldFixture.Run(8);
        Assert.Equal((false, 0), (other.HudUnitManager.ACTIVE, Lights()));
        // Coming back to life has to restore both lights without the buff or the rank being given
        // again.
        other.SetRevival(10, 10, moveZone: false);
        WorldFixture.Run(0.3f);
        Assert.Equal((true, 2), (other.HudUnitManager.ACTIVE, Lights()));

        int Lights() => other.Node.ActiveBelow<CInstFx>().Count;
    }

    /// <summary>
    /// Lets an archer with the ID 7 enter at the given place and waits 0.3 seconds, so that the
    /// label exists when the player is returned.
    /// </summary>
    private static CActorPlayer Ada(Vector3 place)
    {
        CResManager.s_Instance.EnterObject(new CNetData.CPlayerData
        {
            m_nOID = 7, m_bClass = (byte)EPlayerClass.PC_ARCHER, m_strPlayerName = "Ada",
            m_nCurHP = 10, m_nMaxHP = 10, m_bAlive = 1, m_zPos = new CNetData.STZonePos(0, place),
        });
        WorldFixture.Run(0.3f);
        return CResManager.s_Instance.FindPlayer(7)!;
    }

    /// <summary>New names were drawn once before their size was known, and covered each other.</summary>
    [Fact]
    public void ThingsThatFallTogetherAreNeverNamedInOnePlace()
    {
        const float LineOfText = 15;
        Begin();
        // The two things fall at the same point, so their names would coincide if they weren't
        // moved apart. The item's number also serves as the object's ID, which keeps the two
        // distinct.
        foreach (uint item in (ReadOnlySpan<uint>)[CGameTable.GameConfig.HP_POTION_AUTO_INDEX[0], Known.RiverClay])
        {
            CResManager.s_Instance.EnterObject(new CNetData.CMapItemData
            {
                m_nOID = item, m_nItemIndex = item, m_nItemCount = 1, m_nDropTime = GameTimer.GetServerTime(),
                m_zPos = new CNetData.STZonePos(0, _me.Node.Position + new Vector3(2, 0, 0)),
            });
        }
        // AllBelow also finds labels that aren't active yet. That matters because the names are
        // looked up before the first frame.
        UIBox[] names = [.. CObjectBase.GetDicObjects(EObjectBaseType.OT_DROP_ITEM)!.Values
            .Select(static thing => thing.HudUnitManager!.Node.AllBelow<Label>().Single(static text => text.Node.Name == "m_Text").Box)];
        int seen = 0;
        for (int frame = 0; frame < 30; frame++)
        {
            // One frame at a time, since an overlap might last for a single frame and be missed by
            // a longer run.
            WorldFixture.Run(1 / 30f);
            // Frames in which one of the names is still hidden can't show an overlap and are
            // skipped.
            if (Array.TrueForAll(names, static name => name.Node.Active && name.Node.GetAbove<UIGroup>()!.Alpha > 0))
            {
                seen++;
                Vector2 apart = Vector2.Abs(names[0].ScreenMiddle - names[1].ScreenMiddle);
                Assert.True(apart.Y > LineOfText || apart.X > (names[0].Size.X + names[1].Size.X) / 2, $"frame {frame}");
            }
        }
        // Both names must have been visible together at least once, or nothing was compared.
        Assert.True(seen > 0);
    }

    /// <summary>Names of items on the ground took the place of a companion's name.</summary>
    [Fact]
    public void CompanionsAreNamedBeforeThings()
    {
        Begin();
        CActorPlayer companion = Ada(_me.Node.Position + new Vector3(0.7f, 0, 0));
        _data.Party.Members.Set(500, new CNetData.CPartyMember { m_nPlayerUID = 500, m_SlotIndex = 1, m_PlayerName = "Iseul" });
        _data.Party.Members.Set(7, new CNetData.CPartyMember { m_nPlayerUID = 7, m_SlotIndex = 2, m_PlayerName = "Ada" });
        WorldFixture.Run(0.3f);
        UIBox name = companion.HudUnitManager!.Node.Get<UIBox>()!;
        // The height without things nearby is the measure. The name must still be there, within 1,
        // when four things lie close by.
        float alone = name.ScreenMiddle.Y;
        // The four things all lie at one point, 0.3 units to the side of the companion, and
        // compete for the same room.
        foreach (uint item in CGameTable.ItemData.GetKeyList().Take(4))
        {
            CResManager.s_Instance.EnterObject(new CNetData.CMapItemData
            {
                m_nOID = item, m_nItemIndex = item, m_nItemCount = 1, m_nDropTime = GameTimer.GetServerTime(),
                m_zPos = new CNetData.STZonePos(0, _me.Node.Position + new Vector3(0.4f, 0, 0.1f)),
            });
        }
        WorldFixture.Run(0.5f);
        Assert.Equal(alone, name.ScreenMiddle.Y, 1f);
        Assert.Contains(name.Node.ActiveBelow<Label>(), static label => label.Shown.Plain == "Ada" && label.Color.A > 0);

        // Minus the line of sight is towards the camera, so the companion now stands between the
        // camera and the player.
        companion.Node.Position = _me.Node.Position
            - 1.2f * CGameUtility.FlatDirection(CMainCamera.s_Instance.Node.Position, _me.Node.Position);
        WorldFixture.Run(0.3f);
        Assert.Equal(1, name.Node.Get<UIGroup>()!.Alpha); // the name is also visible in front of the player's own character
    }

    /// <summary>Icons of quests left room for a name that wasn't shown.</summary>
    [Fact]
    public void SignsStandOnTheHeadWhereNoNameIs()
    {
        const float LineOfText = 15;
        Begin();
        CActorMonster creature = Creature(8);
        // Gives the creature a quest sign. Its name isn't shown until it becomes the target.
        creature.SetQustObject(1);
        float nameless = HeightOfSign();
        _me.SetAttackTarget(creature, forced: true);
        // The name now needs a line between the head and the sign, so the sign must have risen by
        // more than the height of that line.
        Assert.True(HeightOfSign() > nameless + LineOfText);

        // Waits before measuring, because the sign only moves while frames are run.
        float HeightOfSign()
        {
            WorldFixture.Run(0.3f);
            return creature.HudUnitManager!.FindUnit<CHudMark>(CHudUnitManager.EHUD_TYPE.HT_QUEST_MARK)!.Node.Get<UIBox>()!.ScreenMiddle.Y;
        }
    }

    /// <summary>In a war, crowns mark the masters. Elsewhere, a crown means that a player rules a castle.</summary>
    [Fact]
    public void TheCrownsOfAWarStayThere()
    {
        const uint Castle = 10199;
        Begin();
        _data.SiegeWarManager.m_dicGuildMaster[500] = 2; // the master of a guild that holds a domain
        // The castle comes first, so that the second round also shows that the crown is taken
        // away, although the entry for the player with the ID 500 stays.
        foreach ((uint map, bool crowned) in (ReadOnlySpan<(uint, bool)>)[(Castle, true), (Known.Lateferry, false)])
        {
            WorldFixture.Rename(map);
            // Builds the label again for the map that was just set, and the marks are decided in
            // doing so.
            _me.CreateHud();
            Assert.Equal(crowned, _me.HudUnitManager!.FindUnit<CHudMark>(CHudUnitManager.EHUD_TYPE.HT_LORDOFDOMINION_MARK) != null);
        }
    }

    /// <summary>The mark has to disappear even if the server doesn't remove it.</summary>
    [Fact]
    public void TheMarkOfTheIsletsStaysThere()
    {
        const uint Ladle = 30004;
        Begin();
        // This is set once and stays set. In the second round only the map differs, so only the
        // map can remove the mark.
        _me.EnterPlayer!.PlayerData!.m_blOccupyWanted = true;
        foreach ((uint map, bool marked) in (ReadOnlySpan<(uint, bool)>)[(Ladle, true), (Known.Lateferry, false)])
        {
            WorldFixture.Rename(map);
            _me.CreateHud();
            Assert.Equal(marked, _me.HudUnitManager!.FindUnit<CHudMark>(CHudUnitManager.EHUD_TYPE.HT_WANTED_OCCUPY) != null);
        }
    }

    /// <summary>Players could be recognised by their title when they came out of hiding.</summary>
    [Fact]
    public void WarsKeepTitlesSecret()
    {
        const uint Castle = 10199;
        Begin();
        WorldFixture.Rename(Castle);
        _me.CreateHud();
        CHudUnitManager label = _me.HudUnitManager!;
        // The title is set on purpose after the map, and hiding then starts and ends. None of
        // these steps may bring the title into view.
        label.SetTitle(CGameTable.TitleData.GetKeyList()[0]);
        label.SetStealth(true);
        label.SetStealth(false);
        Assert.False(label.FindUnit<CHudLabel>(CHudUnitManager.EHUD_TYPE.HT_TITLE)!.ACTIVE);
    }

    /// <summary>Each time the player looked away and back, the notice appeared again.</summary>
    [Fact]
    public void ThatSomebodyWatchedIsNearIsSaidOnce()
    {
        Begin();
        // The player has asked to be told when the person with the ID 7 is near.
        _data.m_FriendData.AddAlertFriendInfo(new CNetData.SAlertFriendInfo { m_nTargetID = 7, m_strTargetName = "Ada" });
        CResManager.s_Instance.EnterObject(new CNetData.CPlayerData
        {
            m_nOID = 7, m_bClass = (byte)EPlayerClass.PC_ARCHER, m_strPlayerName = "Ada", m_nCurHP = 10,
            m_nMaxHP = 10, m_bAlive = 1, m_zPos = new CNetData.STZonePos(0, _me.Node.Position + new Vector3(2, 0, 0)),
        });
        for (int look = 0; look < 3; look++)
        {
            WorldFixture.Run(0.3f);
            // Stands for looking away and back: the character is built again, but it is the same
            // person.
            CResManager.s_Instance.FindPlayer(7)!.RestoreResource();
        }
        // Shown separates texts with '|', so splitting there gives the lines of the chat, and only
        // one may mention Ada.
        Assert.Single(Shown(_display.UISmallChat).Split('|'), static line => line.Contains("Ada", StringComparison.Ordinal));
    }

    [Fact]
    public void WhoeverFallsInTheTrialHasNoPlaceAnyMore()
    {
        const uint WorldBoss = 2401;
        Begin();
        WorldFixture.Rename(WorldBoss);
        // The first message lists the player and the second lists nobody, which must take the mark
        // away again.
        foreach (int marked in (int[])[1, 0])
        {
            // The message starts with the number of entries, and that many records follow. With 0
            // there are none.
            var news = new CNetMsg(Protocol.SC_WORLD_BOSS_TRIAL_RANKER_INFO_NOTI);
            news.Add(marked);
            for (int i = 0; i < marked; i++)
            {
                new CNetData.SWorldBossRankInfo { nPlayerUID = (int)_me.m_nID, nRank = 2 }.Add(news);
            }
            // The bytes are put into a fresh message, so that it is read from the start as if it
            // had just arrived.
            new AnswerTable(next: false).Run(CNetHandler.s_Instance, new CNetMsg(news.GetBuffer(out ushort size), size), inWorld: true);
            Assert.Equal(marked == 1, _me.HudUnitManager!.FindUnit<CHudMark>(CHudUnitManager.EHUD_TYPE.HT_WORLDBOSS_RANK_MARK) != null);
        }
    }

    /// <summary>The names of hidden players appeared when one looked away and back.</summary>
    [Fact]
    public void NobodyReadsTheNamesOfThoseWhoHide()
    {
        Begin();
        CActorPlayer other = Ada(_me.Node.Position + new Vector3(2, 0, 0));
        // The name must be visible first, otherwise its absence below could have another cause.
        Assert.True(IsNamed());
        other.SetHide(true);
        // Building the character again is the critical step, as it also renews the label of
        // somebody who is hidden.
        other.RestoreResource();
        // Each of the ten frames is checked, because the name could appear for one frame only.
        for (int frame = 0; frame < 10; frame++)
        {
            WorldFixture.Run(1 / 30f);
            Assert.False(IsNamed(), $"frame {frame}");
        }

        static bool IsNamed() => CUIManager.s_Instance.LabelRoot.ActiveBelow<Label>().Exists(static label => label.Shown.Plain == "Ada");
    }

    [Fact]
    public void MapsNameWhoHoldsATowerAsSoonAsItIsTold()
    {
        const uint Bridges = 3001, Tower = Known.SmallTower;
        Begin();
        WorldFixture.Rename(Bridges);
        CResManager.s_Instance.EnterObject(new CNetData.CObjectDestroyData
        {
            m_nOID = 4, m_nIndex = Tower, m_nCurHP = 100, m_nMaxHP = 100, m_zPos = new CNetData.STZonePos(0, new Vector3(5, 0, 5)),
        });
        CObjectDestroy tower = CResManager.s_Instance.FindDestroyObject(4)!;
        // Nobody holds the tower yet, so there is no sign. After the team is set, the same
        // question must give one at once, without any frame in between.
        Assert.Null(CUIMinimap.WarSign(tower));
        tower.SetOccupationTeamData(EWorldSiegeWarTeam.RED_B);
        Assert.NotNull(CUIMinimap.WarSign(tower));
    }

    [Fact]
    public void WhatTheCharacterDoesByItselfStandsUnderIt()
    {
        Begin();
        // The player is set up again as one who isn't local, before the hunt begins.
        _me.InitPlayer("500", "Iseul", EPlayerClass.PC_ARCHER, isLocal: false);
        _me.Hunt();
        WorldFixture.Run(0.1f);
        // Inactive labels are searched too, so the test asks only for the text and not for its
        // visibility.
        Assert.Contains(CUIManager.s_Instance.LabelRoot.AllBelow<Label>(),
            static label => label.Text.Contains(CLocalization.GetValue("AutoBattleIng"), StringComparison.Ordinal));
    }

    /// <summary>
    /// Each row gives the mode, the goal, whether the goal is coloured, the distance and the
    /// expected text. A distance of 0 is left out, 1240 gets a separator, and the arrow appears
    /// only with a goal.
    /// </summary>
    [Theory]
    [InlineData(0, "", false, 0, "")]
    [InlineData(0, "", false, 1240, "1,240m")]
    [InlineData(0, "River Clay", false, 7, "→ River Clay 7m")]
    [InlineData(2, "Lantern Stag", true, 12, "<color=#ffeb04ff>AutoBattleIng</color>\n→ <color=#ff0000ff>Lantern Stag</color> 12m")]
    [InlineData(1, "", false, 0, "<color=#00ff00ff>AutoQuestIng</color>")]
    public void DoingsAreToldInAFewWords(int mode, string goal, bool coloured, int metres, string text)
    {
        Begin();
        // The rows contain keys instead of words, so that they hold in any language. The keys are
        // exchanged for the localized words before the comparison.
        foreach (string key in (ReadOnlySpan<string>)["AutoBattleIng", "AutoQuestIng"])
        {
            text = text.Replace(key, CLocalization.GetValue(key), StringComparison.Ordinal);
        }
        // Pure red, with 1, 0, 0, must be written as ff0000ff in the text. Without a colour, the
        // goal has no tag.
        Assert.Equal(text, TextOfDoings((EAutoType)mode, goal, coloured ? new Color(1, 0, 0) : null, metres));
    }
}
