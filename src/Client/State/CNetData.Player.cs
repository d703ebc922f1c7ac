namespace Tiv;

/// <summary>The character that is played.</summary>
internal sealed partial class CNetData
{
    public CPlayerGameData m_MyPlayer { get; } = new();

    /// <summary>When each skill was used last.</summary>
    public Dictionary<uint, stSKillCooltime> m_dicSkillList { get; } = [];

    /// <summary>Time and visits left in groups of maps.</summary>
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

    public void UpdateMyPlayerProfile(int image, int frame) => (m_MyPlayer.m_nProfileImgIdx, m_MyPlayer.m_nProfileFrameIdx) = (image, frame);

    /// <summary>Server time of the last use, and whether the skill has just been learnt.</summary>
    public record struct stSKillCooltime(long lLastUseTime, bool IsNew = false);

    /// <summary>Buffs that the monsters of the present map have.</summary>
    public sealed class CMonsterBuff
    {
        public ObservableList<uint> m_listMonsterBuffId { get; } = [];
    }

    /// <summary>Buffs whose effect is another than their table says.</summary>
    public sealed class CBuffEffectChangeData
    {
        public Dictionary<uint, StBuffEffectChange> m_dicBuffEffChange { get; } = [];

        public int GetBuffEffectChangeValue(uint buff) => m_dicBuffEffChange.GetValueOrDefault(buff).m_nValue;
    }
}
