/*
 * Keeps the character's balances in memory and gives access to them by EPropertType. Take
 * overwrites most of them from a whole character record, while UpdateProperty changes a single one
 * and returns the difference. Reads by type go through GetProperty and writes through Set, and
 * IsAmount decides which types UpdateProperty and PropertyCheck accept as balances. The three have
 * to agree: a type that IsAmount admits but Set lacks would be dropped without an error, although
 * UpdateProperty still reports a change.
 */
using R3;

namespace Tiv;

internal sealed partial class CNetData
{
    public CPropertyData m_PropertyData { get; } = new();

    /// <summary>The character's currencies and points.</summary>
    public sealed class CPropertyData
    {
        public long Gold { get; set; }
        public long Dia { get; set; }
        public long HonorCoin { get; set; }
        public long GuildCoin { get; set; }
        public long Mileage { get; set; }
        public int NormalSoul { get; set; }
        public int NatureSoul { get; set; }
        public int NormalSoulLimit { get; set; }
        public long LastNormalSoulResetTime { get; set; }
        public int RestoreSoulLimit { get; set; }
        public long Exp { get; set; }
        /// <summary>
        /// Has no storage of its own: the value lives in ReGuildFund, so a write from here or from
        /// UpdateProperty reaches the subscribers. Take doesn't touch it.
        /// </summary>
        public long GuildFund { get => ReGuildFund.Value; set => ReGuildFund.Value = value; }
        public long AdventureMileage { get; set; }
        public long WorldCoin { get; set; }
        public long SeasonCoin { get; set; }
        public long RedGem { get; set; }

        /// <summary>The guild's fund also tells when it changes, because somebody may have spent it on a present.</summary>
        public ReactiveProperty<long> ReGuildFund { get; } = new();

        /// <summary>Takes over the amounts from the character's record.</summary>
        public void Take(CPlayerGameData player)
        {
            Gold = player.m_lGold;
            Exp = player.m_lExp;
            // The first balance is widened to long before the addition, so the sum is made in 64
            // bits: 2,000,000,000 + 500,000,000 gives 2,500,000,000, which an int couldn't hold.
            Dia = (long)player.m_nCash + player.m_nCashEvent;
            Mileage = player.m_nMileage;
            HonorCoin = player.m_nHonorCoin;
            GuildCoin = player.m_nGuildCoin;
            NatureSoul = player.m_nNatureSoul;
            NormalSoul = player.m_nNormalSoul;
            NormalSoulLimit = player.m_nNormalSoulLimit;
            LastNormalSoulResetTime = player.m_tLastNormalSoulResetTime;
            RestoreSoulLimit = player.m_nRestoreSoulLimit;
            AdventureMileage = player.m_nPetAdventureMileage;
            WorldCoin = player.m_nWorldCoin;
            SeasonCoin = player.m_nSeasonCoin;
            RedGem = player.m_nRedGem;
        }

        /// <summary>Adds to an amount or sets it. Returns the change.</summary>
        public long UpdateProperty(EPropertType type, long count, bool add)
        {
            if (!IsAmount(type))
            {
                return 0;
            }
            // Has to be read before Set overwrites it. With 500 gold, setting 300 returns -200;
            // adding 300 returns 300 and leaves 800. A negative count with add lowers the balance,
            // and nothing here stops it at 0.
            long before = GetProperty(type);
            Set(type, add ? before + count : count);
            return add ? count : count - before;
        }

        /// <summary>Whether the character can pay. For an item, <paramref name="count"/> is its kind, and one of it is enough.</summary>
        public bool PropertyCheck(EPropertType type, long count) => type switch
        {
            EPropertType.NONE or EPropertType.EXP => true,
            EPropertType.ITEM => s_Instance.GetItemTotleCount((uint)count) > 0,
            _ => IsAmount(type) && GetProperty(type) >= count,
        };

        /// <summary>
        /// A type without an arm gives 0, which looks like an empty balance. PropertyCheck
        /// therefore asks IsAmount first; otherwise such a type would pass for a price of 0.
        /// </summary>
        public long GetProperty(EPropertType type) => type switch
        {
            EPropertType.GOLD => Gold,
            EPropertType.DIA => Dia,
            EPropertType.HONOR_COIN => HonorCoin,
            EPropertType.GUILD_COIN => GuildCoin,
            EPropertType.MILEAGE => Mileage,
            EPropertType.NORMAL_SOUL => NormalSoul,
            EPropertType.NATURE_SOUL => NatureSoul,
            EPropertType.GUILD_FUND => GuildFund,
            EPropertType.ADVENTURE_MILEAGE => AdventureMileage,
            EPropertType.WORLD_COIN => WorldCoin,
            EPropertType.SEASON_COIN => SeasonCoin,
            EPropertType.REDGEM => RedGem,
            EPropertType.EXP => Exp,
            _ => 0,
        };

        /// <summary>
        /// "and" binds tighter than "or", so this is the range, or REDGEM, or EXP. The range rests
        /// on the numeric order of EPropertType: a member inserted between GOLD and SEASON_COIN
        /// counts as an amount at once and then needs an entry in GetProperty and in Set.
        /// </summary>
        private static bool IsAmount(EPropertType type) =>
            type is >= EPropertType.GOLD and <= EPropertType.SEASON_COIN or EPropertType.REDGEM or EPropertType.EXP;

        private void Set(EPropertType type, long amount)
        {
            switch (type)
            {
                case EPropertType.GOLD: Gold = amount; break;
                case EPropertType.DIA: Dia = amount; break;
                case EPropertType.HONOR_COIN: HonorCoin = amount; break;
                case EPropertType.GUILD_COIN: GuildCoin = amount; break;
                case EPropertType.MILEAGE: Mileage = amount; break;
                // Both souls are int properties, unlike the other balances, so the amount has to
                // fit into an int here.
                case EPropertType.NORMAL_SOUL: NormalSoul = (int)amount; break;
                case EPropertType.NATURE_SOUL: NatureSoul = (int)amount; break;
                case EPropertType.GUILD_FUND: GuildFund = amount; break;
                case EPropertType.ADVENTURE_MILEAGE: AdventureMileage = amount; break;
                case EPropertType.WORLD_COIN: WorldCoin = amount; break;
                case EPropertType.SEASON_COIN: SeasonCoin = amount; break;
                case EPropertType.REDGEM: RedGem = amount; break;
                case EPropertType.EXP: Exp = amount; break;
            }
        }
    }
}
