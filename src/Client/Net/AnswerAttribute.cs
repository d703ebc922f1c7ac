using System.Reflection;

namespace Tiv;

/// <summary>
/// Makes an operation of <see cref="CNetHandler"/> the one that reads a message. To add a message, write one file
/// <c>CNetHandler.Subject.cs</c> with the requests and the answers of the subject; nothing else has to know of it:
/// <code>
/// [Answer(Protocol.SC_USER_BANK_DEPOSIT_ACK)]
/// private void sc_user_bank_deposit_ack(BankDeposited news) { … }
/// </code>
/// The record names the fields for both sides (<see cref="SentAttribute"/>). Where the message itself comes in its place, the first lines read all fields in
/// wire order; it goes back to its pool when the operation returns.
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
    private readonly Dictionary<int, Entry> _entries = [];

    public AnswerTable(bool next)
    {
        foreach (MethodInfo method in typeof(CNetHandler).GetMethods(BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
        {
            foreach (AnswerAttribute answer in method.GetCustomAttributes<AnswerAttribute>())
            {
                if (answer.Next == next)
                {
                    _entries.Add(answer.Id, new Entry(Reader(method), answer.InWorld, answer.Done));
                }
            }
        }
    }

    /// <summary>All messages that are read.</summary>
    public IReadOnlyCollection<int> Ids => _entries.Keys;

    /// <summary>Takes the message, or the record that it holds.</summary>
    private static Action<CNetHandler, CNetMsg> Reader(MethodInfo method)
    {
        Type news = method.GetParameters()[0].ParameterType;
        return news == typeof(CNetMsg) ? Reader<CNetMsg>(method)
            : (Action<CNetHandler, CNetMsg>)((Delegate)RecordReader<Totals>).Method.GetGenericMethodDefinition().MakeGenericMethod(news).Invoke(null, [method])!;
    }

    private static Action<CNetHandler, CNetMsg> RecordReader<T>(MethodInfo method) where T : IWireRecord, new()
    {
        Action<CNetHandler, T> read = Reader<T>(method);
        return (handler, msg) => read(handler, msg.Get<T>());
    }

    private static Action<CNetHandler, T> Reader<T>(MethodInfo method)
    {
        if (!method.IsStatic)
        {
            return method.CreateDelegate<Action<CNetHandler, T>>();
        }
        var read = method.CreateDelegate<Action<T>>();
        return (_, news) => read(news);
    }

    /// <summary>False when nothing reads messages of this id.</summary>
    public bool Run(CNetHandler handler, CNetMsg msg, bool inWorld)
    {
        if (!_entries.TryGetValue(msg.MsgID, out Entry entry))
        {
            return false;
        }
        if (inWorld || !entry.InWorld)
        {
            News.IsQuiet = entry.InWorld;
            News.Tell();
            entry.Read(handler, msg);
            if (entry.Done != null && handler.WasAsked && !msg.MayEnd)
            {
                CNotice.Log(CLocalization.GetValue(entry.Done));
            }
        }
        return true;
    }

    private readonly record struct Entry(Action<CNetHandler, CNetMsg> Read, bool InWorld, string? Done);
}
