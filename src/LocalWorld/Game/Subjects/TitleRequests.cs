/*
 * Finds out which titles a character has earned, lets the player wear one and gives rewards for
 * their number. Receive loads the stored titles, Begin sends them and enters the hero in _told,
 * and from then on Tick compares the data with the hero's titles and passes new ones to Earn.
 * Begin needs loaded titles, so Receive must have run before it. The wear requests are independent
 * of this and change just the title shown.
 */
using static Tiv.Protocol.ErrorCode;

namespace Tiv.LocalWorld.Game;

/// <summary>Titles. They are earned by achievements, quests and seasons, and a number of them gives rewards.</summary>
internal sealed partial class TitleRequests(World world) : Requests(world)
{
    /// <summary>
    /// Seconds between two looks for new titles, so that the search through all titles doesn't run
    /// on every tick.
    /// </summary>
    private const double LooksEvery = 1;
    /// <summary>
    /// Heroes whose list was sent. Others are skipped by Tick, so no title is announced as new
    /// before the client has the list.
    /// </summary>
    private readonly HashSet<Hero> _told = [];
    private double _untilLook = LooksEvery;

    private GameData Data => World.Data!;

    /// <summary>Loads the titles before the character enters the world, because they make it stronger. Later, that would look like a gain.</summary>
    public override void Receive(Hero hero, Zone zone)
    {
        // Null means not loaded yet, so entering a further zone doesn't replace titles earned
        // since.
        if (hero.Character.Titles == null)
        {
            hero.Character.Titles = [.. WorldText.List(hero.Written("Titles")).Select(static title => (uint)WorldText.Number(title))];
            hero.Character.TitleStep = (int)WorldText.Number(hero.Written("TitleRewards"));
            hero.Refresh();
            hero.GetUp();
        }
    }

    /// <summary>Sends the titles. Those that are earned from now on are announced as new.</summary>
    public void Begin(Hero hero)
    {
        _told.Add(hero);
        HashSet<uint> titles = hero.Character.Titles!;
        hero.Send(Answers.SC_TITLE_LIST_ACK([.. titles.Select(static title => new CNetData.StTitle { m_nTitleIndex = title })],
            hero.Character.TitleStep));
    }

    public override void Tick(double seconds)
    {
        // The time is counted down even while there is no data, so the first tick with data looks
        // at once.
        if ((_untilLook -= seconds) > 0 || World.Data == null)
        {
            return;
        }
        _untilLook = LooksEvery;
        // Drops heroes who are no longer in the field, which keeps the set from holding on to
        // them.
        _told.IntersectWith(World.Get<Field>().Heroes);
        foreach (Hero hero in _told.Where(static hero => hero.IsInField))
        {
            // The loop runs over the data and not over the hero's titles, so Earn can add to those
            // meanwhile.
            foreach (CGameTable.STitle title in Data.Titles.Values
                .Where(title => !hero.Character.Titles!.Contains(title.Index) && IsEarned(hero, title)))
            {
                Earn(hero, title.Index);
            }
        }
    }

    /// <summary>Whether a title is earned. Achievements are checked here, because clients don't report those of a season.</summary>
    private bool IsEarned(Hero hero, in CGameTable.STitle title)
    {
        // The link is the index of a quest or of an achievement, depending on the type. A link to
        // an unknown achievement counts as not earned.
        uint link = title.Get_Link_ID;
        return title.Get_Type == ETitleGetType.TGT_QUEST
            ? hero.Character.Quests.Exists(quest => quest.Index == link && quest.State == EQuestState.QS_DONE)
            : Data.Achievements.TryGetValue(link, out CGameTable.SAchievementData goal)
                && GoalRequests.Record(hero, goal).m_nState >= GoalRequests.Reached;
    }

    [Request(Protocol.CS_TITLE_EQUIP_REQ)]
    private void Wear(Hero hero, uint title) => Wear(hero, title, Answers.SC_TITLE_EQUIP_ACK);

    [Request(Protocol.CS_TITLE_UNEQUIP_REQ)]
    private void TakeOff(Hero hero) => Wear(hero, 0, Answers.SC_TITLE_UNEQUIP_ACK);

    /// <summary>
    /// Title 0 stands for none and is accepted without being owned, which is how TakeOff works. A
    /// success is told to those around, but a refusal goes to the player alone and leaves the worn
    /// title as it was.
    /// </summary>
    private static void Wear(Hero hero, uint title, Func<uint, Protocol.ErrorCode, uint, CNetMsg> say)
    {
        bool owned = title == 0 || hero.Character.Titles?.Contains(title) == true;
        hero.Character.Title = owned ? title : hero.Character.Title;
        CNetMsg answer = say(hero.Id, owned ? ERR_SUCCESS : ERR_INVALID_TITLE, title);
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
        hero.Send(Answers.SC_TITLE_NEW_ACK(new CNetData.StTitle { m_nTitleIndex = title }));
        ProfileRequests.Earn(hero, title);
        // The old maximum must be read before Refresh. If it rises from 1000 to 1050, the
        // character gets 50 health and so stays at full health if it was there.
        int before = hero.MaxHealth;
        hero.Refresh();
        if (hero.IsAlive)
        {
            hero.Restore(hero.MaxHealth - before, 0); // titles are often earned with a level up, which has just healed the character
        }
        // Titles from category TC_EVENT upwards don't count towards the rewards.
        int owned = hero.Character.Titles.Count(own => Data.Titles[own].Category < ETitleCategory.TC_EVENT);
        // Several steps can be reached at once. With step 2 stored and steps 3 and 4 needing 10
        // and 15 titles, 16 titles give both gifts. The ascending order makes the highest step the
        // one that remains stored, so no gift is sent twice.
        foreach (CGameTable.STitleRegister step in Data.TitleSteps.Values
            .Where(step => step.TitleRegister_Index > hero.Character.TitleStep && step.TitleRegister_Count <= owned)
            .OrderBy(static step => step.TitleRegister_Index))
        {
            hero.Character.TitleStep = (int)step.TitleRegister_Index;
            hero.Send(Answers.SC_TITLE_REGISTER_NOTI(hero.Character.TitleStep));
            Letter gift = Letter.Present("post_titles", CNetData.EPostAttachType.PAT_ITEM,
                step.Complete_Reward_Title, step.Complete_Reward_Count);
            World.Get<PostRequests>().Send(hero, gift);
        }
    }
}
