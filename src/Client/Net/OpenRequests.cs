using System.Reflection;

namespace Tiv;

/// <summary>All requests that wait for their answers. The same request isn't sent again while it waits, so that an impatient second click can't pay twice.</summary>
[Lasts(Life.Program)] // each ends with its answer or with the connection
internal sealed class OpenRequests
{
    /// <summary>After this time without an answer, a request is given up.</summary>
    public static readonly TimeSpan Patience = TimeSpan.FromSeconds(10);

    private static readonly Dictionary<int, int> s_answers = Pair();

    private readonly List<OpenRequest> _underWay = [];

    /// <summary>The message that answers a request, found by its name; 0 if it has no answer.</summary>
    public static int AnswerTo(int request) => s_answers.GetValueOrDefault(request);

    public OpenRequest? Find(int id, ReadOnlySpan<byte> fields)
    {
        foreach (OpenRequest request in _underWay)
        {
            if (request.Is(id, fields))
            {
                return request;
            }
        }
        return null;
    }

    /// <summary>True if no answer is awaited. Requests that have ended may stay in the list for a while.</summary>
    public bool IsEmpty => !_underWay.Exists(static request => request.IsUnderWay);

    public bool AnySince(int frame) => _underWay.Exists(request => request.IsUnderWay && request.Frame >= frame);

    public OpenRequest? FindDeal(int id) => _underWay.FindLast(request => request.Is(id) && request.Had != null);
    public bool Any(int id) => _underWay.Exists(request => request.Is(id));

    public OpenRequest Add(int id, ReadOnlySpan<byte> fields, object? about, Belongings? had)
    {
        var request = new OpenRequest(id, fields.ToArray(), about, had);
        _underWay.Add(request);
        return request;
    }

    /// <summary>Puts a request back, as its answer is still to come or continues.</summary>
    public void Return(OpenRequest request)
    {
        request.IsUnderWay = true;
        _underWay.Insert(0, request);
    }

    /// <summary>Takes the request that belongs to an answer. Answers come in the order of their requests.</summary>
    public OpenRequest? Take(int answer)
    {
        int at = _underWay.Count == 0 ? -1 : _underWay.FindIndex(request => request.IsAnsweredBy(answer));
        if (at < 0)
        {
            return null;
        }
        OpenRequest answered = _underWay[at];
        _underWay.RemoveAt(at);
        answered.IsUnderWay = false;
        return answered;
    }

    /// <summary>Takes a request that has waited too long; null if there is none.</summary>
    public OpenRequest? TakeOverdue()
    {
        if (_underWay.Count == 0 || _underWay[0].Waits <= Patience)
        {
            return null;
        }
        OpenRequest late = _underWay[0];
        _underWay.RemoveAt(0);
        return late.IsUnderWay ? late : null;
    }

    public void LeaveAlone(int before) =>
        _underWay.FindAll(request => request is { Had: not null, WasAwaited: true } && request.Frame < before)
            .ForEach(static deal => deal.IsAlone = true);

    /// <summary>Takes all requests, as the lost connection won't answer them.</summary>
    public OpenRequest[] TakeAll() => Take(static _ => true);

    /// <summary>Takes the requests that stand for several ones in turn.</summary>
    public OpenRequest[] TakeHeld() => Take(static request => request.Is(0));

    private OpenRequest[] Take(Predicate<OpenRequest> which)
    {
        OpenRequest[] taken = [.. _underWay.FindAll(which)];
        _underWay.RemoveAll(which);
        return taken;
    }

    private static Dictionary<int, int> Pair()
    {
        Dictionary<string, int> ids = typeof(Protocol).GetFields(BindingFlags.Static | BindingFlags.Public)
            .Where(static field => field.IsLiteral && field.FieldType == typeof(int))
            .ToDictionary(static field => field.Name, static field => (int)field.GetRawConstantValue()!);
        Dictionary<int, int> answers = [];
        foreach ((string name, int id) in ids)
        {
            bool asks = name.EndsWith("_REQ");
            string subject = asks && !ids.ContainsKey($"SC_{name[3..]}_ACK") ? name[..^4] : name;
            if (name.StartsWith("CS_") && (ids.TryGetValue($"SC_{subject[3..]}_ACK", out int answer)
                || (asks && ids.TryGetValue($"SC_{name[3..]}", out answer)))) // some answers have the same name as their request
            {
                answers[id] = answer;
            }
        }
        return answers;
    }
}
