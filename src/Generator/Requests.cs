/*
 * Gives each class with marked methods a List method that enters them in a RequestTable. Each mark
 * becomes a Request, whose parameters are compared with messages.txt and whose Entry is the code
 * of one table.Add call. The entries are then grouped by class. At run time the lambda in an entry
 * takes the fields out of the message, calls the method and returns whether the request was
 * accepted.
 */
using Microsoft.CodeAnalysis;

namespace Tiv.Generator;

/// <summary>
/// Writes the code with which the local world reads requests. Their fields are the parameters of a method marked with <c>[Request]</c>.
/// </summary>
[Generator]
public sealed class Requests : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        // A method can carry several marks, and each of them becomes a request of its own.
        var requests = context.SyntaxProvider
            .ForAttributeWithMetadataName("Tiv.LocalWorld.Game.RequestAttribute", static (_, _) => true, static (found, _) =>
                found.Attributes.Select(request => new Request((IMethodSymbol)found.TargetSymbol, request)).ToArray())
            .Collect();
        context.RegisterSourceOutput(requests.Combine(MessageList.Of(context)), static (output, found) =>
        {
            Request[] all = [.. found.Left.SelectMany(static requests => requests)];
            foreach (Request request in all.Where(static request => request.Message != null))
            {
                found.Right.Compare(output, request.Place, request.Message!, request.Spelled);
            }
            if (all.Length > 0)
            {
                // All entries of a class have to share one List, as a second override wouldn't
                // compile. Only the bare class name is written, so the class must be partial and
                // stand directly in this namespace, with a base class that declares List.
                output.AddSource("Requests.g.cs", $"#nullable enable\nnamespace Tiv.LocalWorld.Game;\n{string.Concat(all
                    .GroupBy(static request => request.Subject, static request => request.Entry)
                    .Select(static subject => $$"""
                        partial class {{subject.Key}}
                        {
                        public override void List(RequestTable table)
                        {
                        {{string.Concat(subject)}}}
                        }

                        """))}");
            }
        });
    }

    /// <summary>A method that answers a request.</summary>
    private sealed class Request(IMethodSymbol method, AttributeData mark)
    {
        /// <summary>
        /// The first parameter is the session or its hero and isn't part of the message, so a
        /// marked method needs at least that one.
        /// </summary>
        private readonly IParameterSymbol[] _fields = [.. method.Parameters.Skip(1)];

        public string Subject { get; } = method.ContainingType.Name;
        public string? Message { get; } = Mark.Message(mark);
        /// <summary>
        /// Compare accepts an empty text for any message, so methods that read by hand aren't
        /// checked.
        /// </summary>
        public string Spelled => IsByHand ? "" : Spelling.Of(_fields);
        public Location Place { get; } = method.Locations[0];

        private bool IsByHand => Mark.IsByHand(_fields);

        public string Entry
        {
            get
            {
                // A method that takes a Hero gets session.Hero and is entered with true. The
                // lambda doesn't test for null itself.
                bool waits = method.Parameters[0].Type.Name == "Hero";
                // The parenthesis stays open, because each form below adds its own arguments.
                string call = $"{method.Name}({(waits ? "session.Hero!" : "session")}";
                // For Use(Hero hero, uint item), the code reads item, returns false if IsWhole
                // fails, and only then calls Use, so the method doesn't run with fields from a
                // message that failed the test.
                string run = IsByHand ? $"{call}, msg);\nreturn true;\n"
                    : _fields.Length == 0 ? $"{call});\nreturn true;\n"
                    : $"Wire wire = new(msg, reads: true);\n{FieldCode.Read(_fields)}"
                        + $"if (!msg.IsWhole())\n{{\nreturn false;\n}}\n{call}, {FieldCode.Arguments(_fields)});\nreturn true;\n";
                // A static lambda can't capture this, which an instance method needs for its call.
                return $"table.Add({Mark.Copy(mark)}, {(waits ? "true" : "false")}, "
                    + $"{(method.IsStatic ? "static " : "")}(session, msg) =>\n{{\n{run}}});\n";
            }
        }
    }
}
