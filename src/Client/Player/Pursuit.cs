namespace Tiv;

/// <summary>What the character does by itself. It is always exactly one of these, and only <see cref="CActorMyPlayer.Pursuit"/> holds it.</summary>
internal abstract record Pursuit
{
    /// <summary>Nothing: the player steers the character.</summary>
    public sealed record Nothing : Pursuit;

    /// <summary>Fights nearby enemies and looks for more.</summary>
    /// <param name="Kind">The kind of creature to hunt even if others are closer; 0 means any.</param>
    public sealed record Hunt(uint Kind = 0) : Pursuit;

    /// <summary>Follows a quest and does what can be done automatically.</summary>
    /// <param name="Data">The quest.</param>
    /// <param name="Step">The quest's next step. It isn't updated on the way, as a new day may change where the quest leads.</param>
    /// <param name="Way">How far the character has come on the way there.</param>
    public sealed record Quest(CQuestManager.QuestData Data, CQuestManager.QuestStep Step, QuestWay Way) : Pursuit
    {
        public Quest(CQuestManager.QuestData quest) : this(quest, quest.Step, new QuestWay.Unknown()) { }

        /// <summary>The hunt that the quest interrupted. It is continued if the player decides against the way to the quest.</summary>
        public Hunt? Left { get; init; }

        public uint Index => Data.m_nQuestIndex;
        public EQuestState State => Data.m_eQuestState;
        public EQuestMissionType MissionType => Data.m_QuestTable.Mission_Type;

        /// <summary>True for quests that can't be interrupted.</summary>
        public bool IsBinding => Data.m_QuestTable.GetGuideType();
    }

    /// <summary>Follows a hunting plan.</summary>
    /// <param name="Ground">The plan's present hunting ground.</param>
    /// <param name="Does">What the character does at that ground, or on the way there.</param>
    public sealed record Plan(int Ground, EPlanned Does) : Pursuit;
}

internal enum EPlanned
{
    /// <summary>Waits for the next step, such as the journey home.</summary>
    Waits,

    /// <summary>Has asked for a journey to another map.</summary>
    Travels,

    Hunts,

    /// <summary>Is on its way to a shop.</summary>
    Shops,
}

/// <summary>The way to the place where a quest continues.</summary>
/// <param name="Whom">The person who waits there; null until they have been seen.</param>
internal abstract record QuestWay(CObjectBase? Whom)
{
    /// <summary>The way still has to be looked for, for example on a new map.</summary>
    public sealed record Unknown() : QuestWay(Whom: null);

    public sealed record To(Vector3 Place, float Stopping, CObjectBase? Whom = null) : QuestWay(Whom);

    /// <summary>The walk is over; next comes a conversation or a journey to another map.</summary>
    public sealed record Walked(CObjectBase? Whom) : QuestWay(Whom);
}
