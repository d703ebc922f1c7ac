using Tiv.LocalWorld.Game;

namespace Tiv;

public class AccountTests
{
    /// <summary>Somebody who asks for it has to be rid of the account, but not at once.</summary>
    [Theory]
    [InlineData(6, true)]
    [InlineData(7, false)]
    public void ADeletedAccountCanBeKeptForSevenDays(int days, bool there)
    {
        using var world = new TestWorld();
        using (LocalWorldPlayer leaving = new LocalWorldPlayer(world).Enter())
        {
            leaving.Send(Protocol.CS_USER_DROP_REQUEST_REQ);
            Assert.Equal(0, leaving.Expect(Protocol.SC_USER_DROP_REQUEST_ACK).GetInt());
        }
        Account account = world.World.Accounts.Accounts.Single();
        account.Leaving -= days * GameTimer.TIME_ONE_DAY_SECOND;
        using LocalWorldPlayer later = new LocalWorldPlayer(world).Login();
        Assert.Equal(there, world.World.Accounts.Accounts.Single() == account);
        later.Send(Protocol.CS_USER_DROP_CANCEL_REQ);
        later.Expect(Protocol.SC_USER_DROP_CANCEL_ACK);
        Assert.Equal(0, world.World.Accounts.Accounts.Single().Leaving);
    }
}
