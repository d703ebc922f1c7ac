namespace Tiv.LocalWorld.Game;

/// <summary>Puzzles that only people solve bring souls, the first of an account more than the others.</summary>
internal sealed class PersonCheckRequests(World world) : Requests(world)
{
    private const int Solved = 0;

    public static void Tell(Hero hero)
    {
        hero.Send(Answers.SC_USER_CAPTCHA_FIRST_REWARD_CHECk_NOTI(hero.Account.PersonSeen != 0, hero.Account.PersonSeen));
    }

    /// <summary>Failures stay unanswered: every answer counts as passed.</summary>
    [Request(Protocol.CS_USER_CAPTCHA_REWARD_REQ, MayStaySilent = true)]
    private void Reward(Hero hero, int wanted)
    {
        if (wanted != Solved)
        {
            return;
        }
        CGameTable.CGameConfig config = hero.Zone.Data.Config;
        Souls.Give(hero, hero.Account.PersonSeen == 0 ? config.Captcha_Reward_First : config.Captcha_Reward_Normal);
        hero.Account.PersonSeen = ServerClock.Now;
        hero.Send(Answers.SC_USER_CAPTCHA_REWARD_ACK(Protocol.ErrorCode.ERR_SUCCESS));
    }

    /// <summary>How somebody plays is only read by whoever looks for machines; nobody does here.</summary>
    [Request(Protocol.CS_PLAYER_MACRO_CHECK_REQ)]
    [Request(Protocol.CS_PLAYER_MACRO_HIT_CLICK_REQ)]
    [Request(Protocol.CS_PLAYER_MACRO_UI_CHECK_REQ)]
    private void HearHabits(Hero hero) { }
}
