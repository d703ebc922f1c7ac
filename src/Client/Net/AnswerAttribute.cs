namespace Tiv;

/// <summary>
/// Marks the method of <see cref="CNetHandler"/> that reads a message. Its parameters are the message's fields, in their order:
/// <code>
/// [Answer(Protocol.SC_USER_BANK_DEPOSIT_ACK)]
/// private void sc_user_bank_deposit_ack(Protocol.ErrorCode result, CNetData.CBankData now) { … }
/// </code>
/// From this the compiler generates the reading, and <c>Answers.SC_USER_BANK_DEPOSIT_ACK(result, now)</c>, with which the local world
/// sends the message. Fields may be missing after a refusal (<see cref="Protocol.ErrorCode"/>), and parameters with a default value at
/// the end. If some fields depend on others, the method takes the <see cref="CNetMsg"/> and reads it itself; the message returns to its
/// pool afterwards.
/// </summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
internal sealed class AnswerAttribute(int id) : Attribute
{
    public int Id { get; } = id;

    /// <summary>
    /// True for frequent messages about movements, hits and characters that come or go. They are ignored unless the player is in
    /// the world, and windows aren't drawn again after them.
    /// </summary>
    public bool InWorld { get; init; }

    /// <summary>True if the answer arrives on the second connection during a change of servers.</summary>
    public bool Next { get; init; }

    /// <summary>The text to show when the request has succeeded, for successes that could be overlooked.</summary>
    public string? Done { get; init; }
}

/// <summary>The methods that read messages, by message number.</summary>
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

    /// <summary>The numbers of all messages that are read.</summary>
    public IReadOnlyCollection<int> Ids => _entries.Keys;

    /// <summary>Calls the method for a message. False if there is none.</summary>
    public bool Run(CNetHandler handler, CNetMsg msg, bool inWorld)
    {
        if (!_entries.TryGetValue(msg.MsgID, out (AnswerAttribute Answer, Action<CNetHandler, CNetMsg> Read) entry))
        {
            return false;
        }
        if (inWorld || !entry.Answer.InWorld)
        {
            Redraw.IsQuiet = entry.Answer.InWorld;
            Redraw.Ask();
            entry.Read(handler, msg);
            if (entry.Answer.Done != null && handler.WasAsked && !msg.MayEnd)
            {
                CNotice.Log(CLocalization.GetValue(entry.Answer.Done));
            }
        }
        return true;
    }
}
