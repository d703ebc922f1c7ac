using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>What the neighbours call a character. Achievements earn it, and so many of them are worth a present.</summary>
internal sealed class TitleRequests(World world) : Requests(world)
{
    private const double LooksEvery = 1;
    private const long PresentLasts = 7 * 24 * 3600;
    private double _untilLook = LooksEvery;

    private GameData Data => World.Data!;

    public static void Begin(Hero hero)
    {
        Character character = hero.Character;
        if (character.Titles == null)
        {
            character.Titles = [.. WorldText.List(hero.Written("Titles")).Select(static title => (uint)WorldText.Number(title))];
            character.TitleStep = (int)WorldText.Number(hero.Written("TitleRewards"));
            hero.Refresh();
        }
        var list = new CNetMsg(Protocol.SC_TITLE_LIST_ACK);
        list.Add(character.Titles.Count);
        foreach (uint title in character.Titles)
        {
            list.Add(title);
        }
        list.Add(character.TitleStep);
        hero.Send(list);
    }

    public override void Tick(double seconds)
    {
        if ((_untilLook -= seconds) > 0 || World.Data == null)
        {
            return;
        }
        _untilLook = LooksEvery;
        foreach (Hero hero in World.Get<Field>().Heroes.Where(static hero => hero.IsInField && hero.Character.Titles != null))
        {
            foreach (CGameTable.STitle title in Data.Titles.Values.Where(title => title.Get_Type == ETitleGetType.TGT_ACHIEVEMENT && !hero.Character.Titles!.Contains(title.Index)))
            {
                if (Data.Achievements.TryGetValue(title.Get_Link_ID, out CGameTable.SAchievementData goal) && GoalRequests.Record(hero, goal).m_nState >= GoalRequests.Reached)
                {
                    Earn(hero, title.Index);
                }
            }
        }
    }

    [Request(Protocol.CS_TITLE_EQUIP_REQ)]
    private void Wear(Hero hero, CNetMsg msg) => Wear(hero, msg.GetUint(), Protocol.SC_TITLE_EQUIP_ACK);

    [Request(Protocol.CS_TITLE_UNEQUIP_REQ)]
    private void TakeOff(Hero hero, CNetMsg msg) => Wear(hero, 0, Protocol.SC_TITLE_UNEQUIP_ACK);

    private static void Wear(Hero hero, uint title, int answerId)
    {
        bool owned = title == 0 || hero.Character.Titles?.Contains(title) == true;
        hero.Character.Title = owned ? title : hero.Character.Title;
        var answer = new CNetMsg(answerId);
        answer.Add(hero.Id);
        answer.Add((int)(owned ? ERR_SUCCESS : ERR_INVALID_TITLE));
        answer.Add(title);
        if (owned)
        {
            hero.Zone.Tell(hero, answer);
        }
        else
        {
            hero.Send(answer);
        }
    }

    private void Earn(Hero hero, uint title)
    {
        hero.Character.Titles!.Add(title);
        var news = new CNetMsg(Protocol.SC_TITLE_NEW_ACK);
        news.Add(title);
        hero.Send(news);
        ProfileRequests.Earn(hero, title);
        hero.Refresh();
        int owned = hero.Character.Titles.Count(own => Data.Titles[own].Category < ETitleCategory.TC_EVENT);
        foreach (CGameTable.STitleRegister step in Data.TitleSteps.Values.Where(step => step.TitleRegister_Index > hero.Character.TitleStep && step.TitleRegister_Count <= owned).OrderBy(static step => step.TitleRegister_Index))
        {
            hero.Character.TitleStep = (int)step.TitleRegister_Index;
            news = new CNetMsg(Protocol.SC_TITLE_REGISTER_NOTI);
            news.Add(hero.Character.TitleStep);
            hero.Send(news);
            World.Get<PostRequests>().Send(hero, new Letter
            {
                Ends = ServerClock.Now + PresentLasts,
                Sender = 1,
                Memo = "post_titles",
                Kind = CNetData.EPostAttachType.PAT_ITEM,
                Value = step.Complete_Reward_Title,
                Count = step.Complete_Reward_Count,
            });
        }
    }
}
