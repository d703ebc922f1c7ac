namespace Tiv;

/// <summary>
/// Makes an operation of <see cref="CNetHandler"/> the one that hears a message. Its parameters are the fields of the message, in their order:
/// <code>
/// [Answer(Protocol.SC_USER_BANK_DEPOSIT_ACK)]
/// private void sc_user_bank_deposit_ack(Protocol.ErrorCode result, CNetData.CBankData now) { … }
/// </code>
/// The compiler reads them from there, and gives the local world <c>Answers.SC_USER_BANK_DEPOSIT_ACK(result, now)</c> to send. A message may
/// end behind a result (<see cref="Protocol.ErrorCode"/>) that refuses, and before a parameter that has a default. Where the fields depend on each other, the
/// operation takes the <see cref="CNetMsg"/> and reads it by hand; that goes back to its pool when the operation returns.
/// </summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
internal sealed class AnswerAttribute(int id) : Attribute
{
    public int Id { get; } = id;

    /// <summary>
    /// A step, a blow, somebody who comes or goes: dropped unless the player stands in the world, and so frequent that
    /// windows don't draw themselves anew for it.
    /// </summary>
    public bool InWorld { get; init; }

    /// <summary>Arrives on the second connection of a server change.</summary>
    public bool Next { get; init; }

    /// <summary>Key of what the player is told once it was granted, where that can be overlooked.</summary>
    public string? Done { get; init; }
}

/// <summary>The operations by message id.</summary>
internal sealed class AnswerTable
{
    private readonly Dictionary<int, (AnswerAttribute Answer, Action<CNetHandler, CNetMsg> Read)> _entries = [];

    public AnswerTable(bool next) => CNetHandler.ListAnswers((answer, read) =>
    {
        if (answer.Next == next)
        {
            _entries.Add(answer.Id, (answer, read));
        }
    });

    /// <summary>All messages that are read.</summary>
    public IReadOnlyCollection<int> Ids => _entries.Keys;

    /// <summary>False when nothing reads messages of this id.</summary>
    public bool Run(CNetHandler handler, CNetMsg msg, bool inWorld)
    {
        if (!_entries.TryGetValue(msg.MsgID, out (AnswerAttribute Answer, Action<CNetHandler, CNetMsg> Read) entry))
        {
            return false;
        }
        if (inWorld || !entry.Answer.InWorld)
        {
            News.IsQuiet = entry.Answer.InWorld;
            News.Tell();
            entry.Read(handler, msg);
            if (entry.Answer.Done != null && handler.WasAsked && !msg.MayEnd)
            {
                CNotice.Log(CLocalization.GetValue(entry.Answer.Done));
            }
        }
        return true;
    }
}
