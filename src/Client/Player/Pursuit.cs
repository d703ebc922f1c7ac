namespace Tiv;

/// <summary>What the character does by itself: always one of these. The player's figure has it, and whatever asks reads it there.</summary>
internal abstract record Pursuit
{
    /// <summary>The player leads it.</summary>
    public sealed record Nothing : Pursuit;

    /// <summary>Fights whoever is near, and looks for more.</summary>
    /// <param name="Kind">Creatures that it goes to, past all others; 0 for none.</param>
    public sealed record Hunt(uint Kind = 0) : Pursuit;

    /// <summary>Goes to where a quest goes on, and does there what it can.</summary>
    /// <param name="Data">The quest.</param>
    /// <param name="Step">Stays the same on the way: a new day may open the quest's own place.</param>
    /// <param name="Way">How far it has come.</param>
    public sealed record Quest(CQuestManager.QuestData Data, CQuestManager.QuestStep Step, QuestWay Way) : Pursuit
    {
        public Quest(CQuestManager.QuestData quest) : this(quest, quest.Step, new QuestWay.Unknown()) { }

        /// <summary>The hunt that it was begun in: whoever decides against the way there goes back to it.</summary>
        public Hunt? Left { get; init; }

        public uint Index => Data.m_nQuestIndex;
        public EQuestState State => Data.m_eQuestState;
        public EQuestMissionType MissionType => Data.m_QuestTable.Mission_Type;

        /// <summary>It is not left halfway.</summary>
        public bool IsBinding => Data.m_QuestTable.GetGuideType();
    }

    /// <summary>Hunts by a plan.</summary>
    /// <param name="Ground">Which of the plan's it has come to.</param>
    /// <param name="Does">What it does there, or on the way there.</param>
    public sealed record Plan(int Ground, EPlanned Does) : Pursuit;
}

internal enum EPlanned
{
    /// <summary>Waits for what comes next, such as the way home.</summary>
    Waits,

    /// <summary>It has asked for a journey of its own.</summary>
    Travels,

    Hunts,

    /// <summary>On its way to a counter.</summary>
    Shops,
}

/// <summary>The way to where a quest goes on.</summary>
/// <param name="Whom">Somebody who waits there, once they have been seen.</param>
internal abstract record QuestWay(CObjectBase? Whom)
{
    /// <summary>To be looked for, as on another map.</summary>
    public sealed record Unknown() : QuestWay(Whom: null);

    public sealed record To(Vector3 Place, float Stopping, CObjectBase? Whom = null) : QuestWay(Whom);

    /// <summary>What comes now is no walk: a talk, or a journey that has been asked for.</summary>
    public sealed record Walked(CObjectBase? Whom) : QuestWay(Whom);
}
