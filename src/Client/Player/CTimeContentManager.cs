namespace Tiv;

/// <summary>The timers of buffs and of the cooldowns of items and skills. No timer ends while a map is loading.</summary>
internal sealed class CTimeContentManager : MonoSingleton<CTimeContentManager>
{
    /// <summary>In seconds. Added to all timers, so that they never end before the server's.</summary>
    private const float REMAIN_TIME_WEIGHT = 0.2f;

    /// <summary>In seconds. The server announces the end of a buff; if it doesn't, the buff is removed after this delay.</summary>
    private const float BuffOverTime = 1;

    private readonly Dictionary<uint, Content> m_dicBuff = [];
    private readonly Dictionary<uint, Content> m_dicItemCoolTime = [];
    private readonly Dictionary<uint, Content> m_dicSkillCoolTime = [];
    private readonly List<Content> m_listContent = [];
    private double _writesAt;
    private double _emotesAt;

    public enum EAContentType
    {
        CT_BUFF, CT_ITEM_COOLTIME, CT_SKILL_COOLTIME,
    }

    public IReadOnlyDictionary<uint, Content> DicBuff => m_dicBuff;

    /// <summary>Seconds until the player may chat again after too many messages in a row.</summary>
    public float ChattingSendMsgCoolTime
    {
        get => Left(_writesAt);
        set => _writesAt = Clock.RealNow + value;
    }

    /// <summary>Seconds until the player may use the next emote.</summary>
    public float ChattingEmoticonCoolTime
    {
        get => Left(_emotesAt);
        set => _emotesAt = Clock.RealNow + value;
    }

    public Signal<Content> Started { get; } = new();
    public Signal<Content> Ended { get; } = new();

    public void AddBuff(uint index, float remaining)
    {
        EndBuff(index);
        if (CGameTable.BuffData.TryGet(index, out var row))
        {
            Add(m_dicBuff, new Content(EAContentType.CT_BUFF, index, row.Buff_Group_ID, remaining, row.Buff_Time));
        }
    }

    public void EndBuff(uint index) => End(m_dicBuff, index);

    /// <summary>True if this buff or another of its group is active. In some groups only buffs of at least the same grade count.</summary>
    public bool IsBuffCoolTime(uint index)
    {
        if (m_dicBuff.ContainsKey(index) || !CGameTable.BuffData.TryGet(index, out var row))
        {
            return m_dicBuff.ContainsKey(index);
        }
        return IsBuffGroup(row.Buff_Group_ID, row.BuffCategoryType == EBuffCategoryType.BCT_GRADE_CHECK ? row.Buff_Grade : 0);
    }

    public bool IsBuffGroup(uint group, int grade) => group != 0
        && m_dicBuff.Values.Any(buff =>
            buff.GroupID == group && (grade == 0 || CGameTable.BuffData.GetValue(buff.Index).Buff_Grade >= grade));

    /// <summary>Removes all buffs before the server sends them again.</summary>
    public void BuffClear()
    {
        foreach (uint buff in m_dicBuff.Keys)
        {
            EndBuff(buff);
        }
    }

    /// <summary>The active premium buffs, the highest number first.</summary>
    public uint[] GetPremiumBuffIndexArray() =>
    [
        .. m_dicBuff.Keys
            .Where(static buff => CGameTable.BuffData.GetValue(buff).BuffCategoryType == EBuffCategoryType.BC_PREMIUM_BUFF)
            .OrderDescending(),
    ];

    public void AddItemCoolTime(uint index, float remaining)
    {
        EndItemCoolTime(index);
        if (CGameTable.ItemData.GetValueConsumption(index) is { m_Cool_Time_Value: > 0 } row)
        {
            Add(m_dicItemCoolTime,
                new Content(EAContentType.CT_ITEM_COOLTIME, index, row.m_Cool_Time_Group, remaining, row.m_Cool_Time_Value));
        }
    }

    public void EndItemCoolTime(uint index) => End(m_dicItemCoolTime, index);

    public bool IsItemCoolTime(uint index) => GetItemCoolTime(index) != null;

    /// <summary>The cooldown of an item; null if it is ready. Items of a group share the longest one.</summary>
    public Content? GetItemCoolTime(uint index) =>
        Longest(m_dicItemCoolTime, index, CGameTable.ItemData.GetValueConsumption(index)?.m_Cool_Time_Group ?? 0);

    public void AddSkillCoolTime(uint index, float remaining)
    {
        EndSkillCoolTime(index);
        if (CGameTable.PlayerSkill.GetValue(index) is { m_Cool_Time: > 0 } row)
        {
            Add(m_dicSkillCoolTime, new Content(EAContentType.CT_SKILL_COOLTIME, index, row.m_Cool_Time_Group, remaining, row.m_Cool_Time));
        }
    }

    public void EndSkillCoolTime(uint index) => End(m_dicSkillCoolTime, index);

    public bool IsSkillCoolTime(uint index) => GetSkillCoolTime(index) != null;

    public Content? GetSkillCoolTime(uint index) =>
        Longest(m_dicSkillCoolTime, index, CGameTable.PlayerSkill.GetValue(index)?.m_Cool_Time_Group ?? 0);

    protected override void OnFrame()
    {
        bool ends = !CSceneLoadManager.s_blLoading && CMapManager.IsMapStart;
        for (int i = m_listContent.Count - 1; i >= 0; i--)
        {
            Content content = m_listContent[i];
            if (ends && content.OverTime > (content.ContentType == EAContentType.CT_BUFF ? BuffOverTime : 0))
            {
                End(content);
            }
        }
    }

    private void End(Content content)
    {
        switch (content.ContentType)
        {
            case EAContentType.CT_BUFF:
                if (CActorMyPlayer.HasInstance)
                {
                    CActorMyPlayer.s_Instance.EndBuff(content.Index);
                }
                EndBuff(content.Index);
                break;
            case EAContentType.CT_ITEM_COOLTIME:
                EndItemCoolTime(content.Index);
                break;
            default:
                EndSkillCoolTime(content.Index);
                break;
        }
    }

    private void Add(Dictionary<uint, Content> kind, Content content)
    {
        kind[content.Index] = content;
        m_listContent.Add(content);
        Started.Raise(content);
    }

    private void End(Dictionary<uint, Content> kind, uint index)
    {
        if (kind.Remove(index, out Content? content))
        {
            m_listContent.Remove(content);
            Ended.Raise(content);
        }
    }

    private static float Left(double until) => (float)Math.Max(0, until - Clock.RealNow);

    private static Content? Longest(Dictionary<uint, Content> kind, uint index, uint group)
    {
        Content? best = kind.GetValueOrDefault(index);
        if (group != 0)
        {
            foreach (Content other in kind.Values)
            {
                best = other.GroupID == group && other.RemainTime > (best?.RemainTime ?? 0) ? other : best;
            }
        }
        return best;
    }

    internal sealed class Content(EAContentType type, uint index, uint group, float remaining, float total)
    {
        public EAContentType ContentType => type;
        public uint Index => index;

        /// <summary>0 means no group.</summary>
        public uint GroupID => group;

        private readonly double _ends = type == EAContentType.CT_BUFF && total <= 0
            ? double.PositiveInfinity
            : Clock.RealNow + remaining + REMAIN_TIME_WEIGHT;

        public bool Infinity => double.IsPositiveInfinity(_ends);
        public float RemainTime => Infinity ? remaining + REMAIN_TIME_WEIGHT : Left(_ends);
        public float TotleTime { get; } = total + REMAIN_TIME_WEIGHT;

        /// <summary>Seconds since the timer should have ended.</summary>
        public float OverTime => (float)Math.Max(0, Clock.RealNow - _ends);
    }
}
