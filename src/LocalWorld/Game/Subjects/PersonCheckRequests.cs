namespace Tiv.LocalWorld.Game;

/// <summary>The check that a person is playing. Solved puzzles give souls, the first one more than the others.</summary>
internal sealed partial class PersonCheckRequests(World world) : Requests(world)
{
    private const int Solved = 0;

    public static void Tell(Hero hero)
    {
        hero.Send(Answers.SC_USER_CAPTCHA_FIRST_REWARD_CHECk_NOTI(hero.Account.PersonSeen != 0, hero.Account.PersonSeen));
    }

    /// <summary>Rewards a solved puzzle. Failures stay unanswered, because clients take every answer for a success.</summary>
    [Request(Protocol.CS_USER_CAPTCHA_REWARD_REQ, MayStaySilent = true)]
    private void Reward(Hero hero, int outcome)
    {
        if (outcome != Solved)
        {
            return;
        }
        CGameTable.CGameConfig config = hero.Zone.Data.Config;
        Souls.Give(hero, hero.Account.PersonSeen == 0 ? config.Captcha_Reward_First : config.Captcha_Reward_Normal);
        hero.Account.PersonSeen = ServerClock.Now;
        hero.Send(Answers.SC_USER_CAPTCHA_REWARD_ACK(Protocol.ErrorCode.ERR_SUCCESS));
    }

    /// <summary>Receives data about the way somebody plays. It isn't used here.</summary>
    [Request(Protocol.CS_PLAYER_MACRO_CHECK_REQ)]
    [Request(Protocol.CS_PLAYER_MACRO_HIT_CLICK_REQ)]
    [Request(Protocol.CS_PLAYER_MACRO_UI_CHECK_REQ)]
    private void HearHabits(Hero hero) { }
}
