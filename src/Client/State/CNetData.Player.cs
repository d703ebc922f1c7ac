namespace Tiv;

/// <summary>The player's character.</summary>
internal sealed partial class CNetData
{
    public CPlayerGameData m_MyPlayer { get; } = new();

    /// <summary>When each skill was last used.</summary>
    public Dictionary<uint, stSKillCooltime> m_dicSkillList { get; } = [];

    /// <summary>The remaining time and entries for groups of maps.</summary>
    public Dictionary<uint, CMapGroupData> m_dicMapLimitList { get; } = [];

    public CExperienceMoveResult m_ExperienceMoveResult { get; set; } = new();
    public List<CSoulImprintPointInfo> m_mySoulImprintPointInfoData { get; set; } = [];
    public List<CSoulImprintInfo> m_mySoulImprintInfoData { get; set; } = [];
    public CTowerOfChallengeClearInfo m_cTowerChallengeClearInfo { get; } = new();
    public CMonsterBuff MonsterBuff { get; } = new();
    public CBuffEffectChangeData BuffEffectChange { get; } = new();

    public uint MyPlayerID => m_MyPlayer.m_nPlayerUID;
    public uint MyAccountID => m_MyPlayer.m_nAccountUID;
    public bool HasMyPlayer => MyAccountID != 0 && MyPlayerID != 0;

    public EPlayerClass GetMyPlayerClass() => (EPlayerClass)m_MyPlayer.m_bClass;
    public string GetMyPlayerName() => m_MyPlayer.m_strPlayerName;
    public int GetMyPlayerLevel() => m_MyPlayer.m_bLevel;

    public void UpdateMyPlayerProfile(int image, int frame) =>
        (m_MyPlayer.m_nProfileImgIdx, m_MyPlayer.m_nProfileFrameIdx) = (image, frame);

    /// <summary>The server time of the last use, and whether the skill is new.</summary>
    public record struct stSKillCooltime(long lLastUseTime, bool IsNew = false);

    /// <summary>The buffs of the monsters on the present map.</summary>
    public sealed class CMonsterBuff
    {
        public ObservableList<uint> m_listMonsterBuffId { get; } = [];
    }

    /// <summary>Buffs whose effects differ from their table.</summary>
    public sealed class CBuffEffectChangeData
    {
        public Dictionary<uint, StBuffEffectChange> m_dicBuffEffChange { get; } = [];

        public int GetBuffEffectChangeValue(uint buff) => m_dicBuffEffChange.GetValueOrDefault(buff).m_nValue;
    }
}
