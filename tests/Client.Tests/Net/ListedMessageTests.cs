/*
 * Checks the client's answer methods against messages built from the field lists in messages.txt.
 * The constructor parses that text into _messages and _records, Write turns one listed entry into
 * a message with lists of a chosen length, and Hear passes its bytes through _answers as if they
 * had been received. A message that counts as broken surfaces as CutOff, while signals show what a
 * handler told the rest of the game. All handlers run on the shared CNetHandler.s_Instance, so the
 * tests that send messages take the errors left behind before they assert.
 */
using System.Collections;
using System.Reflection;
using System.Text.RegularExpressions;

namespace Tiv;

/// <summary>Every message of <c>messages.txt</c>, as a server would send it.</summary>
public class ListedMessageTests
{
    private readonly AnswerTable _answers = new(next: false);
    /// <summary>
    /// Field lists by record name. Field looks a type up here before it treats it as a number, so a
    /// record named like a number type would replace it.
    /// </summary>
    private readonly Dictionary<string, string> _records = [];
    private readonly Dictionary<int, string> _messages = [];

    public ListedMessageTests()
    {
        GameWindows.Use();
        using Stream file = typeof(ListedMessageTests).Assembly.GetManifestResourceStream("messages.txt")!;
        // Comments go first, because a continuation line is joined to the line before it next, and
        // a comment still standing there would swallow the joined fields.
        string text = Regex.Replace(new StreamReader(file).ReadToEnd(), "#.*", "");
        // A line break followed by spaces continues the entry, so both become one space. Each
        // match is then either "number SC_name = fields" or "record name = fields"; a line of
        // another form is passed over silently. A number or record listed twice makes Add throw,
        // which fails all tests of this class.
        foreach (Match line in Regex.Matches(Regex.Replace(text, @"\n +", " "), @"^(?:(\d+) SC_\w+|record (\w+)) = ?(.*)$", RegexOptions.Multiline))
        {
            if (line.Groups[2].Success)
            {
                _records.Add(line.Groups[2].Value, line.Groups[3].Value);
            }
            else
            {
                _messages.Add(int.Parse(line.Groups[1].Value), line.Groups[3].Value);
            }
        }
    }

    /// <summary>The compiler left out a method whose message had no line, so nobody heard that a change of servers had failed.</summary>
    [Fact]
    public void EachMethodThatIsMarkedHears()
    {
        // A mark with Next is looked up in the table for the next version of the answers, any
        // other in _answers. An id missing from its table means that the marked method would not
        // be called.
        int[] next = [.. new AnswerTable(next: true).Ids];
        Assert.Empty(typeof(CNetHandler).GetMethods(BindingFlags.Instance | BindingFlags.Static | BindingFlags.NonPublic)
            .SelectMany(static method => method.GetCustomAttributes<AnswerAttribute>())
            .Where(mark => !(mark.Next ? next : _answers.Ids).Contains(mark.Id))
            .Select(static mark => Protocol.Name(mark.Id)));
    }

    /// <summary>
    /// Client and local world shared mistakes about the fields: with a real server, whoever took off a soul stone lost the connection.
    /// Other answers weren't heard once a newer server had appended a field.
    /// </summary>
    [Fact]
    public void EachMessageIsHeardWholeLongerAndRefused()
    {
        List<string> faults = [];
        int heard = 0;
        // Entries with "..." are not fully described, so no complete message can be written for
        // them.
        foreach (int id in _answers.Ids.Where(id => _messages.TryGetValue(id, out string? fields) && !fields.Contains("...")))
        {
            heard++;
            (string Case, CNetMsg Sent)[] cases =
            [
                ("", Write(id, entries: 2)), ("without entries", Write(id, entries: 0)), ("with a byte more", Write(id, entries: 2, more: 1)),
                .. HasResult(id) ? [("refused", Write(id, entries: 2, refused: true))] : Array.Empty<(string, CNetMsg)>(),
            ];
            foreach ((string name, CNetMsg sent) in cases)
            {
                try
                {
                    Hear(sent);
                }
                catch (CutOff)
                {
                    faults.Add($"{Protocol.Name(id)} {name} counts as broken.");
                }
            }
        }
        // The count of heard messages keeps the test from passing when the list or the table is
        // nearly empty.
        FreshStateAttribute.TakeErrors(); // these messages speak of things that nobody has
        Assert.True(faults.Count == 0 && heard > 700, string.Join('\n', faults));
    }

    /// <summary>Something was bought, but the game said no, because the list of the goods was empty. So it was paid for a second time.</summary>
    [Fact]
    public void ASuccessWithEmptyListsIsToldUnlikeARefusal()
    {
        List<string> raised = [];
        foreach (PropertyInfo signal in typeof(CNetHandler).GetProperties())
        {
            // Only signals that carry exactly one value match. Their value type is known only at
            // run time, hence the call of Listen through reflection.
            if (signal.PropertyType is { Name: "Signal`1", GenericTypeArguments: [var value] })
            {
                GetType().GetMethod(nameof(Listen), BindingFlags.Static | BindingFlags.NonPublic)!.MakeGenericMethod(value)
                    .Invoke(null, [signal.GetValue(CNetHandler.s_Instance), signal.Name, raised]);
            }
        }
        List<string> faults = [];
        foreach (int id in _answers.Ids.Where(HasResult))
        {
            string[] usual = Raised(Write(id, entries: 2));
            string[] empty = Raised(Write(id, entries: 0));
            string[] refused = Raised(Write(id, entries: 0, refused: true));
            // A signal is suspicious if it comes with empty lists and with a refusal, but not with
            // filled lists. For example, Bought(2), then Bought(0), then Bought(0) is a fault,
            // while a signal that also comes with filled lists is removed by Except.
            faults.AddRange(empty.Except(usual).Intersect(refused).Select(signal => $"{Protocol.Name(id)} raises {signal} in both cases."));
        }
        FreshStateAttribute.TakeErrors();
        Assert.True(faults.Count == 0, string.Join('\n', faults));

        string[] Raised(CNetMsg sent)
        {
            // The listeners stay attached and share this one list, so it is emptied before each
            // message and copied afterwards.
            raised.Clear();
            Hear(sent);
            return [.. raised];
        }
    }

    /// <summary>
    /// Collections are noted by their count, because their own text would be the same whether they
    /// are empty or filled.
    /// </summary>
    private static void Listen<T>(Signal<T> signal, string name, List<string> raised) => 
        signal.Add(value => raised.Add($"{name}({(value is ICollection list ? list.Count : value)})"));

    /// <summary>
    /// The result must be a field of the message itself with only plain "type name" pairs before
    /// it. "i32 a, result" qualifies; "*i32 a, result" does not.
    /// </summary>
    private bool HasResult(int id) => _messages.TryGetValue(id, out string? fields) && Regex.IsMatch(fields, @"^(\w+ \w+, )*result\b");

    private void Hear(CNetMsg sent)
    {
        if (CUIResources.s_Instance == null)
        {
            Scenes.Assets!.Get<Template>("UI/Resources")!.Create(null); // some messages lead to another screen
        }
        // The buffer can be longer than the message, so only the first size bytes are passed on.
        byte[] packet = sent.GetBuffer(out ushort size);
        _answers.Run(CNetHandler.s_Instance, CNetHandler.s_Instance.FreeRecvMsg(packet.AsSpan(0, size)), inWorld: true);
    }

    /// <param name="entries">The length of all lists.</param>
    /// <param name="refused">The message ends after its result.</param>
    /// <param name="more">Bytes that a newer server might append.</param>
    private CNetMsg Write(int id, int entries, bool refused = false, int more = 0)
    {
        var msg = new CNetMsg(id);
        string fields = _messages[id];
        if (refused)
        {
            // Cuts after the first result: "i32 a, result, *i32 b" becomes "i32 a, result".
            fields = Regex.Match(fields, @"^.*?result\b").Value;
        }
        Fields(fields);
        msg.Add(new byte[more]);
        return msg;

        // Splits at commas outside brackets and writes the parts in order. "i32 a, *(u8 b, u8 c),
        // bool d" gives three fields, since a bracketed group, nested or not, stays in one piece.
        // An empty list writes nothing.
        void Fields(string list)
        {
            foreach (string field in Regex.Matches(list, @"(?:[^,()\[\]]|\((?>[^()]|(?<open>\()|(?<-open>\)))*\)|\[(?>[^\[\]]|(?<open>\[)|(?<-open>\]))*\])+")
                .Select(static part => part.Value.Trim()))
            {
                Field(field);
            }
        }

        // Writes one field, calling itself or Fields for whatever it contains. Square brackets
        // only group: their content is written like any other field.
        void Field(string field)
        {
            if (field[0] is '[')
            {
                Fields(field[1..^1]);
            }
            else if (Regex.Match(field, @"^(?<count>[\w.]*)\*(?<entry>.*)$") is { Success: true } list)
            {
                string count = list.Groups["count"].Value;
                // A number before the star fixes the length, whatever entries says; anything else
                // takes entries.
                int length = int.TryParse(count, out int fixedLength) ? fixedLength : entries;
                // Without a word before the star, an i32 count precedes the list; u8 or u16 sets a
                // narrower one. With entries 2, "*i32 a" writes 2, 1, 1. "3*u8 a" writes three
                // bytes and no count, and "n*i32 a" writes none either, because field n has
                // already carried it.
                Number(count switch { "" => "i32", "u8" or "u16" => count, _ => "" }, length);
                for (int i = 0; i < length; i++)
                {
                    Field(list.Groups["entry"].Value);
                }
            }
            else if (field[0] is '(')
            {
                // Whatever follows the closing bracket, such as a name, is dropped.
                Fields(field[1..field.LastIndexOf(')')]);
            }
            else
            {
                string[] words = field.Split(' ');
                // True if a list in this message takes its length from this field. Such a field
                // must hold entries, or the reader would expect more or fewer entries than follow.
                bool counts = words.Length > 1 && Regex.IsMatch(_messages[id], $@"\b{words[1]}\*");
                if (words[0].StartsWith("text", StringComparison.Ordinal))
                {
                    // The digits after "text" give the length of the field in characters, which is
                    // filled up with zeros.
                    msg.Add("Ab", uint.Parse(words[0][4..]));
                }
                else if (Regex.Match(words[0], @"^(\w+)(?:<(\w+)>)?$").Groups is var type && _records.TryGetValue(type[1].Value, out string? record))
                {
                    // A record can leave the type of its list open as T. With "i32 a, *T" as its
                    // fields, the use "Name<Item>" writes "i32 a, *Item".
                    Fields(Regex.Replace(record, @"\*T\b", "*" + type[2].Value));
                }
                else
                {
                    // Plain fields hold 1 instead of 0, a result is 0 for success, and a count
                    // matches the lists.
                    Number(words[0], words[0] == "result" ? refused ? (int)Protocol.ErrorCode.ERR_UNKNOWN : 0 : counts ? entries : 1);
                }
            }
        }

        // The cast chooses the overload of Add and thereby how many bytes are written. A type that
        // is neither a number nor a record throws, so a misspelt entry stops the test.
        void Number(string type, int value)
        {
            switch (type)
            {
                case "":
                    break;
                case "bool" or "u8" or "i8":
                    msg.Add((byte)value);
                    break;
                case "u16" or "i16":
                    msg.Add((short)value);
                    break;
                case "u32" or "i32" or "result":
                    msg.Add(value);
                    break;
                case "u64" or "i64":
                    msg.Add((long)value);
                    break;
                case "f32":
                    msg.Add((float)value);
                    break;
                case "f64":
                    msg.Add((double)value);
                    break;
                case "vec3":
                    msg.Add(new Vector3(value));
                    break;
                default:
                    throw new InvalidDataException($"{type} in {_messages[id]}");
            }
        }
    }
}
