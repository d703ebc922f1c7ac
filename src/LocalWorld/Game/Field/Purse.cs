namespace Tiv.LocalWorld.Game;

/// <summary>
/// The currencies of a character. Diamonds belong to the whole account. Changes are sent automatically: before the answer to a
/// request, or at the end of the world's step.
/// </summary>
internal sealed class Purse
{
    private readonly Hero _hero;
    private long[] _told;

    public Purse(Hero hero)
    {
        _hero = hero;
        _told = Amounts();
    }

    public long this[EPropertType type] => type switch
    {
        EPropertType.GOLD => _hero.Character.Gold,
        EPropertType.DIA => _hero.Account.Diamonds,
        EPropertType.GUILD_FUND => _hero.Guild?.Fund ?? 0,
        _ => _hero.Character.Coins.GetValueOrDefault(type),
    };

    public void Add(EPropertType type, long amount)
    {
        switch (type)
        {
            case EPropertType.GOLD: _hero.Character.Gold += amount; break;
            case EPropertType.DIA: _hero.Account.Diamonds = (int)Math.Min(int.MaxValue, _hero.Account.Diamonds + amount); break;
            case EPropertType.GUILD_FUND: _hero.Guild?.Fund += amount; break;
            default: _hero.Character.Coins[type] = (int)Math.Min(int.MaxValue, this[type] + amount); break;
        }
    }

    public Protocol.ErrorCode Check(EPropertType type, long price) => this[type] >= price ? Protocol.ErrorCode.ERR_SUCCESS : type switch
    {
        EPropertType.GOLD => Protocol.ErrorCode.ERR_NO_GOLD,
        EPropertType.DIA => Protocol.ErrorCode.ERR_NO_CASH,
        EPropertType.GUILD_COIN => Protocol.ErrorCode.ERR_NO_GUILD_COIN,
        EPropertType.ADVENTURE_MILEAGE => Protocol.ErrorCode.ERR_NO_PET_ADVENTURE_MILEAGE,
        _ => Protocol.ErrorCode.ERR_NO_ITEM_COUNT,
    };

    public void TellChanges()
    {
        if (!_told.AsSpan().SequenceEqual(Amounts()))
        {
            Tell(ExpMoneyAddType.ET_STORE_BUY); // only rewards of fights have to be told apart from other changes
        }
    }

    /// <summary>Sends all amounts, and the experience.</summary>
    public void Tell(ExpMoneyAddType from)
    {
        _told = Amounts();
        _hero.Send(Answers.SC_PLAYER_MY_EXP_INFO_ACK(new Totals
        {
            Reason = from, Exp = _hero.Character.Exp, Gold = _hero.Character.Gold, Diamonds = _hero.Account.Diamonds,
            OfCoins = [.. Totals.Coins.Select(type => (int)this[type])],
        }));
    }

    private long[] Amounts() => [_hero.Character.Gold, _hero.Account.Diamonds, .. Totals.Coins.Select(type => this[type])];
}
