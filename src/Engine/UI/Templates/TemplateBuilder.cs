/*
 * Turns the XML of a template into a tree of nodes, in small steps that can be spread over several
 * calls. Start pushes an iterator for the root, and Work steps the one on top of the stack,
 * pushing each iterator it yields, so the tree is built depth first. An element gets its
 * components, then its children, then its control parts and its connection to a field of the class
 * around it. Links and tabs may point to things made later, so they wait in a list until the stack
 * is empty, when Finish runs them and checks the scopes for missing parts.
 */
using System.Collections;
using System.Diagnostics;
using System.Globalization;
using System.Xml.Linq;

namespace Tiv.Engine;

/// <summary>Makes the nodes of one template, all at once or a few at a time.</summary>
internal sealed partial class TemplateBuilder(string path, UITemplates templates)
{
    /// <summary>
    /// Kinds that need no widget type. Place also treats their fixed height as a minimum.
    /// </summary>
    private static readonly HashSet<string> s_containers = ["Row", "Column", "Grid", "Layers", "Object", "Template", "Effect"];
    /// <summary>
    /// The iterators in progress, the innermost on top. One that has yielded waits below until the
    /// iterator it yielded has ended.
    /// </summary>
    private readonly Stack<IEnumerator> _open = [];
    /// <summary>
    /// Scopes in the order they were made. Link takes the first whose class name fits, and Finish
    /// checks them all.
    /// </summary>
    private readonly List<TemplateScope> _scopes = [];
    /// <summary>
    /// Connections that need the whole tree. They must not add further ones while they run, since
    /// List.ForEach throws if its list changes.
    /// </summary>
    private readonly List<Action> _later = [];
    /// <summary>
    /// Nodes by the name of their page, for the tabs that show them. If a name is used twice, the
    /// later node replaces the earlier one.
    /// </summary>
    private readonly Dictionary<string, Node> _pages = [];
    /// <summary>
    /// Blocks defined by the template and by files it includes. Block looks here before it asks
    /// templates.
    /// </summary>
    private readonly Dictionary<string, XElement> _ownBlocks = [];

    /// <summary>
    /// Must be called before Work, which otherwise has nothing to do and returns true. Blocks are
    /// read at once, but no node is made yet, since the iterator only starts with its first step.
    /// </summary>
    public void Start(XElement root, Node parent)
    {
        TakeBlocks(root);
        _open.Push(Element(root, parent, null));
    }

    /// <summary>Continues the work until the time is over. True when all nodes have been made.</summary>
    public bool Work(TimeSpan time)
    {
        long start = Stopwatch.GetTimestamp();
        while (_open.TryPeek(out IEnumerator? element))
        {
            // A Row with one Text goes like this: Row makes its node and yields Children, Children
            // yields the Text, the Text ends, Children ends, and Row resumes with its last steps.
            // The time is only checked after a step, so a call with no time left still moves on by
            // one.
            if (!element.MoveNext())
            {
                _open.Pop();
            }
            else
            {
                _open.Push((IEnumerator)element.Current!);
            }
            // Finish runs in one go, whatever time is left, and the loop then ends because the
            // stack is empty.
            if (_open.Count == 0)
            {
                Finish();
            }
            else if (Stopwatch.GetElapsedTime(start) >= time)
            {
                return false;
            }
        }
        return true;
    }

    /// <summary>Connects the elements with each other, then checks that none is missing.</summary>
    private void Finish()
    {
        // Links come first because they fill fields that the check would otherwise report as
        // missing. The faults of all scopes are collected and thrown as one message.
        _later.ForEach(static link => link());
        List<string> faults = [];
        _scopes.ForEach(scope => scope.CheckFilled(faults));
        if (faults.Count > 0)
        {
            throw new TemplateFault(string.Join('\n', faults));
        }
    }

    /// <summary>Makes the node of an element. Each step of the iterator is the work on one element below it.</summary>
    private IEnumerator Element(XElement element, Node parent, TemplateScope? scope, Action<Node>? made = null)
    {
        string kind = element.Name.LocalName;
        // A block may begin with another block, and an included file may have one as its root, so
        // this repeats until a real kind is left. Blocks are asked first and so take precedence
        // over a widget of the same name.
        for (; Block(kind) is not null || kind == "Include"; kind = element.Name.LocalName)
        {
            element = Block(kind) is { } block ? Expand(block, element) : Include(element);
        }
        // Space is only a box, and Bar gets its parts in Progress, so neither needs a widget type.
        if (!s_containers.Contains(kind) && kind != "Space" && kind != "Bar" && templates.Widget(kind) == null)
        {
            throw Fault(element, $"There is neither a widget nor a block \"{kind}\".");
        }
        var node = new Node(Text(element, "object") ?? Text(element, "name") ?? kind, parent);
        UIBox box = node.Add<UIBox>();
        Place(element, box);
        if (Text(element, "canvas") is { } order)
        {
            node.Add<Canvas>().Order = int.Parse(order, CultureInfo.InvariantCulture);
        }
        // The new scope is for what lies below this element. The element's own name still belongs
        // to the scope around it, which is why Helper, Widget and Bind get the outer one.
        TemplateScope? inner = Class(element, node, scope);
        if (Text(element, "with") is { } companion)
        {
            node.Add(templates.Class(companion) ?? throw Fault(element, $"There is no class {companion}."));
        }
        if (Text(element, "record") is { } record)
        {
            inner = (inner ?? throw Fault(element, $"Nothing here takes \"{record}\".")).Inside(record, element);
            _scopes.Add(inner);
        }
        Helper(element, node, scope);
        // Must come before Group, which reads the padding of the same panel and relies on its name
        // having been checked here.
        Panel(element, node);
        Group(element, node, kind);
        if (kind == "Effect")
        {
            Effect effect = node.Add<Effect>();
            effect.Kind = Text(element, "effect") ?? "glint";
            effect.Parts = Theme.Current.Effect(effect.Kind) ?? throw Fault(element, $"The theme has no effect \"{effect.Kind}\".");
            effect.Loops = Text(element, "loop") == "true";
            effect.Waits = Text(element, "waits") == "true";
            node.Add<EffectPicture>().CatchesTouches = false;
        }
        // Must come before the children, since a scroll area makes the node that holds them here.
        Widget(element, node, kind, scope);
        if (element.HasElements)
        {
            yield return Children(element, node, inner);
        }
        // Runs once the whole tree below is finished, so the parts of a control are added after
        // the written children.
        Own(element, node, kind);
        Bind(element, node, scope, inner);
        if (Text(element, "hidden") == "true")
        {
            node.ActiveSelf = false;
        }
        // Called after the hidden attribute has been applied, so Item has the last word on whether
        // a row is visible.
        made?.Invoke(node);
    }

    /// <summary>
    /// An empty attribute counts as missing. Where an empty value means something, as in Setting
    /// and Expand, the attribute is read directly instead.
    /// </summary>
    private static string? Text(XElement element, XName name) => (string?)element.Attribute(name) is { Length: > 0 } text ? text : null;

    private TemplateFault Fault(XObject place, string message) => TemplateFault.At(path, place, message);

    /// <summary>
    /// Falls back only if the attribute is missing. One that is there but can't be read is a fault,
    /// so a misspelt colour or size doesn't pass unnoticed.
    /// </summary>
    private T Value<T>(XElement element, string name, Func<string, T?> read, T otherwise) where T : struct =>
        Text(element, name) is not { } text ? otherwise : read(text) ?? throw Fault(element, $"\"{text}\" is no {name} of the theme.");

    private XElement? Block(string name) => _ownBlocks.GetValueOrDefault(name) ?? templates.Block(name);

    /// <summary>Takes over the blocks that a template defines itself. Templates that it includes can use them, too.</summary>
    private void TakeBlocks(XElement root)
    {
        // Only blocks directly below the root are taken.
        foreach (XElement block in root.Elements("Block"))
        {
            string name = Text(block, "name") ?? throw Fault(block, "The block has no name.");
            XElement known = Block(name) ?? block;
            // The same file may be included more than once. Its blocks then have the same place
            // and are accepted again, while a block of that name from another place is a fault.
            if (Text(known, TemplateFault.Place) != Text(block, TemplateFault.Place))
            {
                throw Fault(block, $"There is another block \"{name}\".");
            }
            _ownBlocks[name] = block;
        }
    }

    /// <summary>
    /// Copies a block for one use: the attributes of the using element fill the placeholders, and its children become
    /// the block's content.
    /// </summary>
    private XElement Expand(XElement block, XElement use)
    {
        Dictionary<string, string> given = [];
        // With params="title hint=Tap_here", a use that gives only title="Shop" gets "Shop" and
        // "Tap here". A placeholder with neither value nor default becomes empty, and an attribute
        // given as empty overrides the default.
        foreach (string param in ((string?)block.Attribute("params") ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            string[] parts = param.Split('=', 2);
            given[parts[0]] = (string?)use.Attribute(parts[0]) ?? (parts.Length > 1 ? parts[1].Replace('_', ' ') : "");
        }
        // Only the first element of a block is used, as a copy, so the block itself stays
        // unchanged for the next use.
        XElement made = new(block.Elements().First());
        // The list is fixed beforehand because replacing Content changes the tree. The children
        // put in there are therefore not visited: they keep their own place, and their text isn't
        // searched for placeholders.
        foreach (XElement element in made.DescendantsAndSelf().ToArray())
        {
            // Faults inside the block are reported at the element that uses it.
            element.SetAttributeValue(TemplateFault.Place, (string?)use.Attribute(TemplateFault.Place));
            foreach (XAttribute attribute in element.Attributes().ToArray())
            {
                string value = attribute.Value;
                foreach ((string name, string text) in given)
                {
                    value = value.Replace($"{{{name}}}", text, StringComparison.Ordinal);
                }
                attribute.Value = value;
            }
            if (element.Name.LocalName == "Content")
            {
                element.ReplaceWith(use.Elements());
            }
        }
        foreach (XAttribute attribute in use.Attributes())
        {
            if (!given.ContainsKey(attribute.Name.LocalName))
            {
                // attributes that aren't placeholders, such as a name, apply to the block as a whole
                made.SetAttributeValue(attribute.Name, attribute.Value);
            }
        }
        return made;
    }

    /// <summary>
    /// Loads a file and takes over its blocks. The caller gets a copy, because Include and Item
    /// write attributes into it that must not reach the tree templates returned.
    /// </summary>
    private XElement File(string name)
    {
        XElement root = templates.File(name);
        TakeBlocks(root);
        return new XElement(root);
    }

    private XElement Include(XElement element)
    {
        XElement file = File(Text(element, "file") ?? throw Fault(element, "It names no file."));
        foreach (XAttribute attribute in element.Attributes())
        {
            // The other attributes override those of the file's root. The place is left alone, so
            // faults in the root are reported in the included file.
            if (attribute.Name != "file" && attribute.Name != TemplateFault.Place)
            {
                file.SetAttributeValue(attribute.Name, attribute.Value);
            }
        }
        return file;
    }

    private void Place(XElement element, UIBox box)
    {
        string? size = Text(element, "size");
        // A size sets both directions at once, and width and height are then not read.
        box.Wide = Value(element, size != null ? "size" : "width", TemplateValues.Length, Length.Content);
        box.High = Value(element, size != null ? "size" : "height", TemplateValues.Length, Length.Content);
        if (box.High.Kind == LengthKind.Fixed && size == null && s_containers.Contains(element.Name.LocalName))
        {
            box.High = Length.AtLeast(box.High.Value); // the row may become higher if its text needs it
        }
        box.Margin = Value(element, "margin", TemplateValues.Sides, default);
        // A Space takes up what is left in each direction for which no width or height is given.
        if (element.Name.LocalName == "Space")
        {
            box.Wide = Text(element, "width") == null ? Length.Fill : box.Wide;
            box.High = Text(element, "height") == null ? Length.Fill : box.High;
        }
        string anchor = Text(element, "anchor") ?? "fill";
        if (anchor == "fill")
        {
            // The box spans its parent where its size isn't fixed and is centred where it is. A
            // fixed width with a height from the content gives anchors from (0.5, 0) to (0.5, 1).
            bool wide = box.Wide.Kind != LengthKind.Fixed;
            bool high = box.High.Kind is not (LengthKind.Fixed or LengthKind.AtLeast);
            box.SetAnchors(new Vector2(wide ? 0 : 0.5f, high ? 0 : 0.5f), new Vector2(wide ? 1 : 0.5f, high ? 1 : 0.5f));
        }
        else
        {
            Vector2 place = TemplateValues.Place(anchor) ?? throw Fault(element, $"\"{anchor}\" is no anchor.");
            // Anchors and pivot share one point, so the box touches that corner or edge of its
            // parent with its own corner or edge.
            box.SetAnchors(place, place);
            box.Pivot = place;
        }
    }

    /// <summary>
    /// Without a class attribute the surrounding scope is handed on, so elements further down still
    /// fill the fields of the nearest class above. A new scope keeps the outer one, so that Connect
    /// can climb.
    /// </summary>
    private TemplateScope? Class(XElement element, Node node, TemplateScope? scope)
    {
        if (Text(element, "class") is not { } name)
        {
            return scope;
        }
        Type type = templates.Class(name) ?? throw Fault(element, $"There is no class {name}.");
        var inner = new TemplateScope(node.Add(type), scope, path);
        _scopes.Add(inner);
        return inner;
    }

    /// <summary>
    /// Adds the component that the field of that name expects, if it is one of the game's own classes. Its parts are
    /// found below the element.
    /// </summary>
    private static void Helper(XElement element, Node node, TemplateScope? scope)
    {
        // Graphics, controls and scroll areas are left to Widget, which runs later and picks the
        // expected class itself. Components of the engine's own assembly are skipped, and so is a
        // class that the node already has.
        if (Text(element, "name") is { } name
            && scope?.Expected(name) is { IsAbstract: false } type
            && type.IsSubclassOf(typeof(Component))
            && type.Assembly != typeof(Component).Assembly
            && !type.IsSubclassOf(typeof(Graphic))
            && !type.IsSubclassOf(typeof(Control))
            && !type.IsSubclassOf(typeof(ScrollArea))
            && TemplateScope.Widget(node, type) == null)
        {
            node.Add(type);
        }
    }

    private void Panel(XElement element, Node node)
    {
        if (Text(element, "panel") is not { } name)
        {
            return;
        }
        (Sprite? sprite, _) = Theme.Current.Panel(name) ?? throw Fault(element, $"The theme has no panel \"{name}\".");
        node.Add<Picture>().Sprite = sprite;
        if (Text(element, "hides") == "world")
        {
            node.Add<Curtain>();
        }
    }

    private void Group(XElement element, Node node, string kind)
    {
        // Widgets, Space and Effect have no arrangement and get no layout group here. Buttons,
        // toggles and scroll areas add their own.
        Arrangement? arrangement = kind switch
        {
            "Row" => Arrangement.Row,
            "Column" => Arrangement.Column,
            "Grid" => Arrangement.Grid,
            "Layers" or "Template" or "Object" => Arrangement.Layers,
            _ => null,
        };
        if (arrangement is { } found)
        {
            LayoutGroup group = node.Add<LayoutGroup>();
            group.Kind = found;
            group.Gap = Value(element, "gap", Theme.Current.Size, 0);
            // A panel brings its own padding, which applies unless the element gives another. The
            // panel exists at this point, because Panel has already thrown a fault for unknown
            // names.
            group.Padding = Value(element, "padding", TemplateValues.Sides,
                Text(element, "panel") is { } panel ? Theme.Current.Panel(panel)!.Value.Padding : default);
            group.Columns = Text(element, "columns") is { } columns ? int.Parse(columns, CultureInfo.InvariantCulture) : 1;
            group.Align = Text(element, "align") switch { "left" or "bottom" => 0, "right" or "top" => 1, _ => 0.5f };
        }
        if (Text(element, "group") == "one")
        {
            node.Add<ToggleGroup>();
        }
        if (Text(element, "shape") == "picture")
        {
            node.Add<PictureFrame>();
        }
        if (Text(element, "alpha") is { } alpha)
        {
            node.Add<UIGroup>().Alpha = float.Parse(alpha, CultureInfo.InvariantCulture);
        }
        // Uses the UIGroup that alpha may have added just before, so that the node has only one.
        if (Text(element, "touches") == "none")
        {
            (node.Get<UIGroup>() ?? node.Add<UIGroup>()).CatchesTouches = false;
        }
    }

    private IEnumerator Children(XElement element, Node node, TemplateScope? scope)
    {
        // The children of a scroll area go into its content node, while Item also gets the area's
        // own node, since that is where the list component sits.
        Node into = node.Get<ScrollArea>() is { Content: { } content } ? content.Node : node;
        foreach (XElement child in element.Elements())
        {
            switch (child.Name.LocalName)
            {
                // Blocks make no nodes where they are written. They only appear where an element
                // uses them.
                case "Block":
                    break;
                case "Link":
                    Link(child, scope);
                    break;
                case "Set":
                    Setting(child, scope);
                    break;
                case "Tween":
                    Movement(child, node, scope);
                    break;
                case "Item":
                    yield return Item(child, node, into, scope);
                    break;
                default:
                    yield return Element(child, into, scope);
                    break;
            }
        }
    }

    private void Setting(XElement element, TemplateScope? scope) =>
        (scope ?? throw Fault(element, "Nothing here has fields."))
            .Set(Text(element, "field")!, (string?)element.Attribute("value") ?? "", element);

    /// <summary>Fills a field with a component of another class in this template, or with one of its elements: <c>to="Class.field"</c>.</summary>
    private void Link(XElement element, TemplateScope? scope) => _later.Add(() =>
    {
        // For to="Shop.title" the field gets what Shop holds under title; for to="Shop" it gets
        // the Shop component itself. This runs from Finish, so the target may stand further down
        // in the template.
        string[] target = (Text(element, "to") ?? throw Fault(element, "It names no target.")).Split('.');
        TemplateScope source = _scopes.Find(known => known.Owner.GetType().Name == target[0])
            ?? throw Fault(element, $"There is no {target[0]} in this template.");
        object value = target.Length == 1
            ? source.Owner
            : source.Value(target[1]) ?? throw Fault(element, $"{target[0]}.{target[1]} is empty.");
        scope!.Set(Text(element, "field")!, value);
    });

    /// <summary>
    /// Makes the row of a list, written here or in a file of its own, from which the list makes copies. The row itself
    /// is only visible in pictures with sample data.
    /// </summary>
    private IEnumerator Item(XElement element, Node list, Node into, TemplateScope? scope)
    {
        // A row written in place becomes a Layers element with copies of the attributes and
        // children.
        XElement row = Text(element, "file") is { } file ? File(file) : new XElement("Layers", element.Attributes(), element.Elements());
        foreach (XAttribute attribute in element.Attributes())
        {
            if (attribute.Name != "file" && attribute.Name != "count" && attribute.Name != TemplateFault.Place)
            {
                row.SetAttributeValue(attribute.Name, attribute.Value);
            }
        }
        if (Text(element, "count") is { } count)
        {
            // With a count the rows are ordinary visible children, and no list is told about them.
            // A count of zero makes none.
            for (int i = int.Parse(count, CultureInfo.InvariantCulture); i > 0; i--)
            {
                yield return Element(row, into, scope);
            }
            yield break;
        }
        // Without a count a single row is made as a pattern. Once it is complete it is hidden,
        // unless samples are shown, and handed to the components of the list that copy rows.
        yield return Element(row, into, scope, made =>
        {
            made.ActiveSelf = templates.ShowSamples;
            foreach (Component component in list.Components)
            {
                (component as IRowSource)?.UseRow(made);
            }
        });
    }

    private void Bind(XElement element, Node node, TemplateScope? scope, TemplateScope? inner)
    {
        if (Text(element, "name") is { } name)
        {
            (scope ?? throw Fault(element, $"Nothing here takes \"{name}\".")).Fill(name, node, element);
        }
        if (Text(element, "page") is { } page)
        {
            // The same attribute has two meanings: on a toggle it names the page to show, on other
            // nodes it makes the node that page. The toggle waits for Finish because its page
            // often comes after it.
            if (node.Get<Toggle>() is { } tab)
            {
                _later.Add(() =>
                {
                    Node shown = _pages.GetValueOrDefault(page) ?? throw Fault(element, $"There is no page \"{page}\".");
                    new TemplateScope(tab, null, path).Fill("m_GroupView", shown, element);
                });
            }
            else
            {
                _pages[page] = node;
            }
        }
        if (Text(element, "view") is { } view)
        {
            new TemplateScope(node.Get<Toggle>()!, null, path).Set("m_nGroupViewID", view, element);
        }
        if (Text(element, "sound") is { } sound)
        {
            Control tapped = node.Get<Control>() ?? throw Fault(element, "Only what is tapped has a sound.");
            new TemplateScope(tapped, null, path).Set("m_eSoundType", sound, element);
        }
        foreach (string happened in (ReadOnlySpan<string>)["click", "change", "submit"])
        {
            if (Text(element, happened) is { } call)
            {
                // The search for the method starts at the element's own class, if it has one, and
                // only then goes outwards.
                Connect(element, node, inner ?? scope, call);
            }
        }
    }

    private void Connect(XElement element, Node node, TemplateScope? scope, string written)
    {
        // "Buy(3)" becomes the method Buy with the argument "3". "Close" and "Close()" both have a
        // null argument.
        string[] parts = written.TrimEnd(')').Split('(');
        // Climbs from the nearest class outwards until one has the method. If none has it, the
        // scope ends up null and the fault below is thrown.
        while (scope != null && Node.MethodOf(scope.Owner, parts[0]) == null)
        {
            scope = scope.Outer;
        }
        TemplateCall call = node.Add<TemplateCall>();
        call.Receiver = scope?.Owner ?? throw Fault(element, $"No class around it has an operation {parts[0]}.");
        call.Method = parts[0];
        call.Argument = parts.Length > 1 && parts[1].Length > 0 ? parts[1] : null;
    }
}

/// <summary>A list that copies its rows from a template.</summary>
public interface IRowSource
{
    /// <summary>
    /// Called once by the builder when the row and its children are complete. The row is inactive
    /// then unless samples are shown, so copies may have to be made active.
    /// </summary>
    void UseRow(Node row);
}
