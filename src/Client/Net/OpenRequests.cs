using System.Reflection;

namespace Tiv;

/// <summary>
/// What is awaited from the server. The same question goes out once until it is answered: a second tap, or one more
/// because nothing seemed to happen, must not pay twice.
/// </summary>
[Lasts(Life.Program)] // each ends with its answer, or with the line
internal sealed class OpenRequests
{
    /// <summary>After that time a request counts as lost.</summary>
    public static readonly TimeSpan Patience = TimeSpan.FromSeconds(10);

    private static readonly Dictionary<int, int> s_answers = Pair();

    private readonly List<OpenRequest> _underWay = [];

    /// <summary>The message that answers a request, by its name; 0 for a report, which has none.</summary>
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

    /// <summary>What was held and has ended stays in the list for a while.</summary>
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

    /// <summary>Its answer is still to come, or has further parts.</summary>
    public void Return(OpenRequest request)
    {
        request.IsUnderWay = true;
        _underWay.Insert(0, request);
    }

    /// <summary>Answers come in the order of the questions.</summary>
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

    /// <summary>Who has waited too long is given up.</summary>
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

    public void LeaveAlone(int before) => _underWay.FindAll(request => request is { Had: not null, WasAwaited: true } && request.Frame < before).ForEach(static deal => deal.IsAlone = true);

    /// <summary>The line is gone, and every answer with it.</summary>
    public OpenRequest[] TakeAll() => Take(static _ => true);

    /// <summary>What is held for questions that are still to be sent.</summary>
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
            .Where(static field => field.IsLiteral && field.FieldType == typeof(int)).ToDictionary(static field => field.Name, static field => (int)field.GetRawConstantValue()!);
        Dictionary<int, int> answers = [];
        foreach ((string name, int id) in ids)
        {
            bool asks = name.EndsWith("_REQ");
            string subject = asks && !ids.ContainsKey($"SC_{name[3..]}_ACK") ? name[..^4] : name;
            if (name.StartsWith("CS_") && (ids.TryGetValue($"SC_{subject[3..]}_ACK", out int answer)
                || (asks && ids.TryGetValue($"SC_{name[3..]}", out answer)))) // one answer is called as its question is
            {
                answers[id] = answer;
            }
        }
        return answers;
    }
}
