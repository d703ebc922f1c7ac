using R3;

namespace Tiv;

internal sealed partial class CNetData
{
    public CPropertyData m_PropertyData { get; } = new();

    /// <summary>The character's currencies and points. Windows can subscribe to the amounts, as these objects are never replaced.</summary>
    public sealed class CPropertyData
    {
        public ReactiveProperty<long> ReGold { get; } = new();
        public ReactiveProperty<long> ReDia { get; } = new();
        public ReactiveProperty<long> ReHonorCoin { get; } = new();
        public ReactiveProperty<long> ReGuildCoin { get; } = new();
        public ReactiveProperty<long> ReMileage { get; } = new();
        public ReactiveProperty<int> ReNormalSoul { get; } = new();
        public ReactiveProperty<int> ReNatureSoul { get; } = new();
        public ReactiveProperty<int> ReNormalSoulLimit { get; } = new();
        public ReactiveProperty<long> ReLastNormalSoulResetTime { get; } = new();
        public ReactiveProperty<int> ReRestoreSoulLimit { get; } = new();
        public ReactiveProperty<long> ReExp { get; } = new();
        public ReactiveProperty<long> ReGuildFund { get; } = new();
        public ReactiveProperty<long> ReAdventureMileage { get; } = new();
        public ReactiveProperty<long> ReWoridCoin { get; } = new();
        public ReactiveProperty<long> ReSeasonCoin { get; } = new();
        public ReactiveProperty<long> ReRedGem { get; } = new();

        public long Gold { get => ReGold.Value; set => ReGold.Value = value; }
        public long Dia { get => ReDia.Value; set => ReDia.Value = value; }
        public long HonorCoin { get => ReHonorCoin.Value; set => ReHonorCoin.Value = value; }
        public long GuildCoin { get => ReGuildCoin.Value; set => ReGuildCoin.Value = value; }
        public long Mileage { get => ReMileage.Value; set => ReMileage.Value = value; }
        public int NormalSoul { get => ReNormalSoul.Value; set => ReNormalSoul.Value = value; }
        public int NatureSoul { get => ReNatureSoul.Value; set => ReNatureSoul.Value = value; }
        public int NormalSoulLimit { get => ReNormalSoulLimit.Value; set => ReNormalSoulLimit.Value = value; }
        public long LastNormalSoulResetTime { get => ReLastNormalSoulResetTime.Value; set => ReLastNormalSoulResetTime.Value = value; }
        public int RestoreSoulLimit { get => ReRestoreSoulLimit.Value; set => ReRestoreSoulLimit.Value = value; }
        public long Exp { get => ReExp.Value; set => ReExp.Value = value; }
        public long GuildFund { get => ReGuildFund.Value; set => ReGuildFund.Value = value; }
        public long AdventureMileage { get => ReAdventureMileage.Value; set => ReAdventureMileage.Value = value; }
        public long WorldCoin { get => ReWoridCoin.Value; set => ReWoridCoin.Value = value; }
        public long SeasonCoin { get => ReSeasonCoin.Value; set => ReSeasonCoin.Value = value; }
        public long RedGem { get => ReRedGem.Value; set => ReRedGem.Value = value; }

        /// <summary>Takes over the amounts from the character's record.</summary>
        public void Take(CPlayerGameData player)
        {
            Gold = player.m_lGold;
            Exp = player.m_lExp;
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
