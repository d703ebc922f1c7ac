using static Tiv.CNetData;

namespace Tiv.LocalWorld.Game;

/// <summary>The hired helpers of a guild in a war, and their pay.</summary>
internal sealed class Helpers(uint castle, uint guild)
{
    public uint Castle { get; } = castle;
    public uint Guild { get; } = guild;
    public bool Seeks { get; set; }
    public int Heads { get; set; }
    public CSiegeWarMercenaryRecruitmentSetting.E_RecruitmentType Whom { get; set; }
    public int Pay { get; set; }
    public int VictoryPay { get; set; }
    public List<Helper> Offers { get; } = [];
    public List<Helper> Hired { get; } = [];

    /// <summary>Helpers who left or were dismissed. They are kept until the rewards are paid.</summary>
    public List<Helper> Gone { get; } = [];
    public bool IsPaid { get; set; }
    public bool HasWon { get; set; }
    public int RewardEach => Pay + (HasWon && Hired.Count > 0 ? VictoryPay / Hired.Count : 0);

    public CSiegeWarMercenaryRecruitmentSetting Terms(int held) => new()
    {
        m_nMap = (int)Castle, m_nGuildUID = (int)Guild, m_blRecruitment = Seeks, m_byRecruitmentCnt = (byte)Heads,
        m_eRecruitmentType = Whom, m_nJoinReward = Pay, m_nVictoryReward = VictoryPay, m_nMercTotalReward = held,
    };
}

/// <summary>A player or fighter who is hired by another guild. Names are secret, so a number is shown instead.</summary>
internal sealed record Helper(uint Player, ushort Number, byte Class, int Power)
{
    /// <summary>Score in the war, set when it is over.</summary>
    public int Deeds { get; set; }

    public T Fill<T>(T record) where T : SiegeWarMercenary
    {
        record.Number = Number;
        record.m_nPlayerUID = (int)Player;
        record.m_ePlayerClass = (EPlayerClass)Class;
        record.m_blLogOn = true;
        record.m_nBattlePower = Power;
        return record;
    }
}
