using System.Text;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Tiv.Generator;

/// <summary>
/// Writes the client's code for messages: their numbers, the requests, the records whose fields are marked with <c>[Sent]</c>, and the
/// answers, whose fields are the parameters of a method marked with <c>[Answer]</c>. As the compiler runs this, a message is read as fast
/// as with code written by hand.
/// </summary>
[Generator]
public sealed class Messages : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        IncrementalValueProvider<MessageList> list = MessageList.Of(context);
        IncrementalValueProvider<Compilation?> client = context.CompilationProvider
            .Select(static (code, _) => code.AssemblyName == "Client" ? code : null);
        context.RegisterSourceOutput(list.Combine(client), static (output, found) =>
        {
            if (found.Right is { } code)
            {
                found.Left.TellFaults(output);
                output.AddSource("Protocol.g.cs", Numbers(found.Left));
                output.AddSource("Requests.g.cs", RequestCode.Of(found.Left, code));
            }
        });

        var fields = context.SyntaxProvider
            .ForAttributeWithMetadataName("Tiv.SentAttribute",
                static (node, _) => node is VariableDeclaratorSyntax,
                static (found, _) =>
                    new Field((IFieldSymbol)found.TargetSymbol, (VariableDeclaratorSyntax)found.TargetNode, found.SemanticModel))
            .Collect();
        context.RegisterSourceOutput(fields.Combine(list), static (output, found) => Records(output, found.Left, found.Right));

        var answers = context.SyntaxProvider
            .ForAttributeWithMetadataName("Tiv.AnswerAttribute", static (_, _) => true, static (found, _) =>
                found.Attributes.Select(answer => new Answer((IMethodSymbol)found.TargetSymbol, answer)).ToArray())
            .Collect();
        context.RegisterSourceOutput(answers.Combine(list), static (output, found) =>
            Answers(output, found.Left.SelectMany(static answers => answers), found.Right));
    }

    private static string Numbers(MessageList list) => $$"""
        namespace Tiv;
        partial class Protocol
        {
        {{string.Concat(list.Messages.Select(static message =>
            $"/// <summary>{message.Value.Fields?.Replace("<", "&lt;")}</summary>\npublic const int {message.Key} = {message.Value.Id};\n"))}}}
        """;

    private static void Records(SourceProductionContext output, IReadOnlyCollection<Field> fields, MessageList list)
    {
        if (fields.Count == 0)
        {
            return;
        }
        StringBuilder code = new("#nullable enable\nnamespace Tiv;\n");
        foreach (IGrouping<string, Field> record in fields.GroupBy(static field => field.Head))
        {
            Field first = record.First();
            list.CompareRecord(output, first.Place, first.Record,
                string.Join(", ", (first.Base == null ? [] : new[] { first.Base }).Concat(record.Select(static field => field.Spelled))));
            code.Append(record.Key)
                .Append(string.Concat(record.Select(static field => field.Line)))
                .Append('}', record.Key.Count(static letter => letter == '{'))
                .Append('\n');
        }
        output.AddSource("Records.g.cs", code.ToString());
    }

    private static void Answers(SourceProductionContext output, IEnumerable<Answer> all, MessageList list)
    {
        Answer[] answers = [.. all.Where(answer => answer.Message != null && list.Messages.ContainsKey(answer.Message))];
        if (answers.Length == 0)
        {
            return;
        }
        foreach (Answer answer in answers.Where(static answer => !answer.IsByHand))
        {
            list.Compare(output, answer.Place, answer.Message!, answer.Spelled);
        }
        output.AddSource("Answers.g.cs", $$"""
            #nullable enable
            namespace Tiv;
            partial class CNetHandler
            {
            /// <summary>Each operation that reads a message, with the code that takes its parameters out of one.</summary>
            public static void ListAnswers(Action<AnswerAttribute, Action<CNetHandler, CNetMsg>> list)
            {
            {{string.Concat(answers.Select(static answer => answer.Entry))}}}
            {{string.Concat(answers.Select(static answer => answer.Reader))}}}

            /// <summary>Each message that the client hears, with the parameters of the operation that reads it.</summary>
            internal static class Answers
            {
            {{string.Concat(answers
                .Where(answer => answer.Spelled == list.Messages[answer.Message!].Fields)
                .Select(static answer => answer.Writer))}}}
            """);
    }

    /// <summary>A field of a record.</summary>
    private sealed class Field(IFieldSymbol field, VariableDeclaratorSyntax declaration, SemanticModel model)
    {
        public string Record { get; } = field.ContainingType.Name;

        /// <summary>The base class, if it has fields of its own, which then come first.</summary>
        public string? Base { get; } = IsSent(field.ContainingType.BaseType) ? field.ContainingType.BaseType!.Name : null;

        /// <summary>The beginning of the record's code, up to the first line of its method, including the types that contain it.</summary>
        public string Head { get; } = HeadOf(field.ContainingType);

        public string Line { get; } = FieldCode.Move(field, field.Type);
        public string Spelled { get; } = Spelling.Of(field, declaration, model);
        public Location Place { get; } = field.Locations[0];

        private static string HeadOf(INamedTypeSymbol record)
        {
            StringBuilder code = new();
            bool follows = IsSent(record.BaseType);
            for (INamedTypeSymbol? type = record; type != null; type = type.ContainingType)
            {
                string kind = (type.IsRecord ? "record " : "") + (type.IsValueType ? "struct" : "class");
                string does = ReferenceEquals(type, record) && !follows ? " : IWireRecord" : "";
                string name = type.ToDisplayString(SymbolDisplayFormat.MinimallyQualifiedFormat).Split('.').Last();
                code.Insert(0, $"partial {kind} {name}{does}\n{{\n");
            }
            code.Append(follows ? "public override" : record.IsSealed || record.IsValueType ? "public" : "public virtual");
            return code.Append(" void Fields(Wire wire)\n{\n").Append(follows ? "base.Fields(wire);\n" : "").ToString();
        }

        private static bool IsSent(INamedTypeSymbol? type) => type != null
            && (type.Interfaces.Any(static part => part.Name == "IWireRecord")
                || type.GetMembers().Any(static member => member is IFieldSymbol && Mark.Of(member) != null)
                || IsSent(type.BaseType));
    }

    /// <summary>A method that reads a message.</summary>
    private sealed class Answer
    {
        private readonly IMethodSymbol _method;
        private readonly AttributeData _mark;

        /// <summary>A second method may read the same message while the server changes.</summary>
        private readonly bool _isSecond;

        public Answer(IMethodSymbol method, AttributeData mark)
        {
            (_method, _mark) = (method, mark);
            _isSecond = Mark.Names(mark, "Next");
            Message = Mark.Message(mark);
            IsByHand = Mark.IsByHand(method.Parameters);
            Spelled = IsByHand ? "" : Spelling.Of(method.Parameters);
            Place = method.Locations[0];
        }

        public string? Message { get; }
        public bool IsByHand { get; }
        public string Spelled { get; }
        public Location Place { get; }

        private string ReaderName => (_isSecond ? "Next_" : "Read_") + Message;

        /// <summary>Names a method, because a lambda would have to be looked up first and slow down the start.</summary>
        public string Entry => $"list({Mark.Copy(_mark)}, new({ReaderName}));\n";

        public string Reader
        {
            get
            {
                string call = $"{(_method.IsStatic ? "CNetHandler" : "handler")}.{_method.Name}";
                return IsByHand ? $"private static void {ReaderName}(CNetHandler handler, CNetMsg msg) => {call}(msg);\n"
                    : $"private static void {ReaderName}(CNetHandler handler, CNetMsg msg)\n{{\nWire wire = new(msg, reads: true);\n"
                        + $"{FieldCode.Read(_method.Parameters)}{call}({FieldCode.Arguments(_method.Parameters)});\n}}\n";
            }
        }

        /// <summary>Write the whole message, and one that ends after its result or before a field that may be missing.</summary>
        public string Writer => IsByHand || _isSecond ? "" : string.Concat(new[]
            {
                _method.Parameters.Length,
                _method.Parameters.TakeWhile(static part => part.Type.Name != "ErrorCode").Count() + 1,
                _method.Parameters.TakeWhile(static part => !part.IsOptional).Count(),
            }.Where(end => end <= _method.Parameters.Length).Distinct().Select(WriterOf));

        private string WriterOf(int count)
        {
            IParameterSymbol[] fields = [.. _method.Parameters.Take(count)];
            return $"public static CNetMsg {Message}({string.Join(", ", fields.Select(FieldCode.Typed))})\n{{\n"
                + $"CNetMsg msg = new(Protocol.{Message});\nWire wire = new(msg, reads: false);\n"
                + $"{string.Concat(fields.Select(static field => FieldCode.Move(field, field.Type)))}return msg;\n}}\n";
        }
    }
}
