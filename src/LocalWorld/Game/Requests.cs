using System.Reflection;

namespace Tiv.LocalWorld.Game;

/// <summary>Marks the operation that answers a request: <c>void Name(Session session, CNetMsg msg)</c>.</summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
internal sealed class RequestAttribute(int id) : Attribute
{
    public int Id { get; } = id;

    /// <summary>Answered before a login, too.</summary>
    public bool Anyone { get; init; }
}

/// <summary>The requests of one subject. The world makes one of each derived class and finds its operations.</summary>
internal abstract class Requests(World world)
{
    protected World World { get; } = world;

    /// <summary>Called every 100 ms.</summary>
    public virtual void Tick(double seconds) { }

    /// <summary>A client has gone.</summary>
    public virtual void Leave(Session session) { }
}

internal sealed class RequestTable
{
    private readonly Dictionary<int, (Action<Session, CNetMsg> Answer, bool Anyone)> _answers = [];

    public RequestTable(World world)
    {
        foreach (Type type in typeof(Requests).Assembly.GetTypes().Where(static type => type.IsSubclassOf(typeof(Requests)) && !type.IsAbstract))
        {
            var subject = (Requests)Activator.CreateInstance(type, world)!;
            Subjects.Add(subject);
            foreach (MethodInfo method in type.GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic))
            {
                foreach (RequestAttribute request in method.GetCustomAttributes<RequestAttribute>())
                {
                    _answers.Add(request.Id, (method.CreateDelegate<Action<Session, CNetMsg>>(subject), request.Anyone));
                }
            }
        }
    }

    public List<Requests> Subjects { get; } = [];

    public bool Run(Session session, CNetMsg msg)
    {
        if (!_answers.TryGetValue(msg.MsgID, out (Action<Session, CNetMsg> Answer, bool Anyone) entry))
        {
            return false;
        }
        if (entry.Anyone || session.Account != null)
        {
            entry.Answer(session, msg);
        }
        return true;
    }
}
