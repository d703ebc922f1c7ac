using static Tiv.CUIChatting.EChatType;

namespace Tiv;

/// <summary>Rules of the chat that can be tested without a window.</summary>
public sealed class ChatTests
{
    /// <summary>Party, guild and alliance only exist in the first three rows.</summary>
    [Theory]
    [InlineData(EMapType.MT_TOWN, 20, true, CT_PARTY, CT_PARTY)]
    [InlineData(EMapType.MT_TOWN, 2, true, CT_PARTY, CT_DEFAULT)] // new players write to those nearby
    [InlineData(EMapType.MT_CASTLE_BATTLE, 20, true, CT_PARTY, CT_COMBAT)]
    [InlineData(EMapType.MT_TOWN, 20, false, CT_PARTY, CT_WORLD)]
    [InlineData(EMapType.MT_TOWN, 20, false, CT_MAPTYPE, CT_WORLD)]
    [InlineData(EMapType.MT_CROSSWORLD_TOWN, 20, false, CT_WORLD, CT_MAPTYPE)]
    [InlineData(EMapType.MT_OCCUPY_FIELD, 20, false, CT_WORLD, CT_DEFAULT)]
    [InlineData(EMapType.MT_WORLD_SIEGE_WAR, 20, true, CT_WHISPER, CT_GUILD)]
    public void AChannelThatIsClosedHereHandsOver(object map, int level, bool company, object chosen, object shown)
    {
        TestWorld.LoadTables();
        Assert.Equal((CUIChatting.EChatType)shown,
            new ChatPlace((EMapType)map, level, company, company, company).Choose((CUIChatting.EChatType)chosen));
    }

    /// <summary>The filters of the channels for everybody and for players nearby, and of the messages on the display.</summary>
    [Theory]
    [InlineData(CT_PARTY, true, false, true)]
    [InlineData(CT_DEFAULT, true, true, true)]
    [InlineData(CT_COMBAT, false, false, true)]
    [InlineData(CT_ALLFILTERSKIP, true, true, false)]
    [InlineData(CT_SYSTEM_ITEM, true, true, true)]
    [InlineData(CT_SYSTEM_GOLD, false, false, false)] // off until the player switches it on
    [InlineData(CT_SYSTEM_GMMESSAGE, true, true, false)]
    public void LinesGoWhereTheyBelong(object type, bool all, bool nearby, bool display)
    {
        var line = new CNetData.CChatMessage { m_eChatType = (CUIChatting.EChatType)type };
        Assert.Equal((all, nearby, display),
            (CUIChattingView.Takes(line, (int)CT_WORLD), CUIChattingView.Takes(line, (int)CT_DEFAULT),
                ChattingHelper.IsChattingFilter(line.m_eChatType)));
    }

    /// <summary>After ten minutes of hunting, messages about found items had pushed a friend's words out of the chat.</summary>
    [Fact]
    public void FindsDontDrownWords()
    {
        TestWorld.LoadTables();
        var data = new CNetData();
        foreach (string line in (ReadOnlySpan<string>)["Clay", "Clay", "Soup", "Clay", "Wait for me!", "Clay", "Clay"])
        {
            bool said = line.EndsWith('!');
            data.AddChatMessage((byte)(said ? CT_PARTY : CT_SYSTEM_ITEM), "", 0, 0, said ? "Sorrel" : "", line, 0, 0, false, "", 0, 0, 0);
        }
        Assert.Equal([("Soup", 1), ("Clay", 3), ("Wait for me!", 1), ("Clay", 2)],
            data.ChatOf(CT_WORLD).Select(static line => (line.m_strFilterMsg, line.Times)));
    }

    [Theory]
    [InlineData("EMS=2", true)]
    [InlineData("EMS=99", false)] // there is no such emote
    [InlineData("EMS=x", false)]
    [InlineData("EMS", false)]
    [InlineData("EMS=-1", false)]
    public void OnlyKnownPicturesAreShownAsSuch(string text, bool picture)
    {
        TestWorld.LoadTables();
        Assert.Equal(picture, ChattingHelper.EmoticonOf(text) != null);
    }

    [Fact]
    public void EveryClassHasFourFeelingsOfItsOwn()
    {
        Assert.Equal([1, 8, 28, 0], new[]
        {
            CUIChatEmoticonPopup.ConvertJobEmoticon(EPlayerClass.PC_WARRIOR, CUIChatEmoticonPopup.EEmoticonType.E_EmoticonGreetings),
            CUIChatEmoticonPopup.ConvertJobEmoticon(EPlayerClass.PC_ARCHER, CUIChatEmoticonPopup.EEmoticonType.E_EmoticonCry),
            CUIChatEmoticonPopup.ConvertJobEmoticon(EPlayerClass.PC_LANCER, CUIChatEmoticonPopup.EEmoticonType.E_EmoticonCry),
            CUIChatEmoticonPopup.ConvertJobEmoticon(EPlayerClass.PC_COMMON, CUIChatEmoticonPopup.EEmoticonType.E_EmoticonBest),
        });
    }
}
