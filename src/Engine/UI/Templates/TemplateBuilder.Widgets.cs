/*
 * Gives the node of a template element the components, pictures and child nodes that make it a
 * working widget. Widget runs before the element's children are made, so that a scroll area
 * already has a content node to put them in. Own runs after them, adds the inner parts of a
 * control and ends with Begin, which sets starting values on those parts. Captions and input lines
 * are built from small XML elements made on the spot and passed to Write, so they follow the same
 * rules as text written in a template.
 */
using System.Globalization;
using System.Xml.Linq;

namespace Tiv.Engine;

internal sealed partial class TemplateBuilder
{
    /// <summary>Adds the component for the element. If the field of that name expects a more special class, that class is used.</summary>
    private void Widget(XElement element, Node node, string kind, TemplateScope? scope)
    {
        // Containers such as Row have no widget type of their own and leave here with nothing
        // added.
        if (templates.Widget(kind) is not { } usual)
        {
            return;
        }
        // The field's type is only taken if it derives from the usual widget and can be created. A
        // field declared as a plain base class, or as something unrelated, falls back to the usual
        // type.
        Type? expected = Text(element, "name") is { } name ? scope?.Expected(name) : null;
        Type type = expected != null && usual.IsAssignableFrom(expected) && !expected.IsAbstract ? expected : usual;
        foreach (Component known in node.Components)
        {
            // Class may have added such a component before this runs. Returning here avoids a
            // second one, and also skips the switch below, so the attributes read there are not
            // applied to it.
            if (usual.IsInstanceOfType(known))
            {
                return; // the class given in the element is already such a widget
            }
        }
        Component component = node.Add(type);
        switch (component)
        {
            case Label label: Write(element, label); break;
            case Picture picture: Paint(element, picture); break;
            case TexturePicture picture: picture.Cuts = Text(element, "cut") == "true"; break;
            case ScrollArea scroll: Open(element, node, scroll); break;
        }
    }

    /// <summary>Adds the parts that belong to a control. They come after the element's own children.</summary>
    private void Own(XElement element, Node node, string kind)
    {
        // The kind decides here, not the component. Kinds that aren't listed get no extra parts
        // but still go through Begin.
        switch (kind)
        {
            case "Button": Face(element, node); break;
            case "Toggle": Choice(element, node); break;
            case "Slider": Track(node); break;
            case "Input": Field(element, node); break;
            case "Bar": Progress(element, node); break;
        }
        // Has to come last: a bar may only get its picture in Progress, and Begin looks for that
        // picture to set its fill.
        Begin(element, node);
    }

    /// <summary>Sets what a control shows before code or the player changes it.</summary>
    private void Begin(XElement element, Node node)
    {
        if (Text(element, "value") is { } text)
        {
            // Read with the invariant culture, so "0.5" means one half whatever the language of
            // the device. An empty attribute counts as missing and leaves the control as it is.
            float value = float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out float number)
                ? number
                : throw Fault(element, $"\"{text}\" is no number.");
            // A slider is asked first because Track gives its node a picture as well, whose fill
            // would otherwise be set instead of the slider's value.
            if (node.Get<Slider>() is { } slider)
            {
                slider.SetQuietly(value);
            }
            else if (node.Get<Picture>() is { } picture)
            {
                picture.Fill = value;
            }
        }
        if (node.Get<Toggle>() is { } toggle && Text(element, "on") == "true")
        {
            toggle.SetQuietly(true);
        }
        if (Text(element, "taps") is { } taps)
        {
            // Without the attribute this block is skipped and the control keeps its own Quick and
            // Free. With it both are written, so at most one of them is true afterwards.
            Control tapped = node.Get<Control>() ?? throw Fault(element, "Only what is tapped takes taps.");
            (tapped.Quick, tapped.Free) = taps switch
            {
                "quick" => (true, false),
                "free" => (false, true),
                _ => throw Fault(element, $"Taps are \"quick\", \"free\" or usual, not \"{taps}\"."),
            };
        }
        if (Text(element, "hint") is { } hint)
        {
            // A control carries its hint itself. Other nodes, such as a plain picture, get a
            // HintArea for it.
            if (node.Get<Control>() is { } sign)
            {
                sign.Hint = hint;
            }
            else
            {
                node.Add<HintArea>().Hint = hint;
            }
        }
        if (node.Get<Control>() is { } control && Text(element, "state") is { } state)
        {
            ControlState wanted = Enum.TryParse(state, ignoreCase: true, out ControlState known)
                ? known
                : throw Fault(element, $"Controls have no state \"{state}\".");
            // The state "off" really disables the control. Other states leave it usable and are
            // only shown, through Sample, when templates are drawn with sample data; otherwise
            // Sample is null.
            control.Interactable = wanted != ControlState.Off;
            control.Sample = templates.ShowSamples ? wanted : null;
        }
    }

    /// <summary>
    /// Sets up a label from the attributes of an element, which is either the template's own or one
    /// put together by Caption or Line. Callers that need other settings change the label after
    /// this returns, as Field does for its counter.
    /// </summary>
    private void Write(XElement element, Label label)
    {
        string name = Text(element, "style") ?? "body";
        TextStyle style = Theme.Current.Text(name) ?? throw Fault(element, $"The theme has no text style \"{name}\".");
        label.FontSize = style.Size;
        label.Font = style.Font;
        label.Bold = style.Bold;
        // The element's colour wins, then the colour of the text style, then "text.body". A colour
        // that is given but unknown is a fault and doesn't fall back.
        label.Color = Value(element, "colour", Theme.Current.TryColor, Theme.Current.Color(style.Color ?? "text.body"));
        label.Outline = Text(element, "outline") == "true" ? Label.UsualOutline : 0;
        label.CatchesTouches = false;
        label.Wrap = Text(element, "wrap") != "false";
        label.Smallest = 0.85f;
        label.Aside = Text(element, "aside") == "true";
        // Only the horizontal place can be chosen here: 0 is left, 0.5 the centre and 1 right.
        // Vertically the text is centred.
        label.Align = new Vector2(Text(element, "align") switch { "centre" => 0.5f, "right" => 1, _ => 0 }, 0.5f);
        // Real text wins over the sample, which only appears with ShowSamples. Because Text treats
        // an empty attribute as missing, Caption can pass text="" and still have its sample shown.
        if ((Text(element, "text") ?? (templates.ShowSamples ? Text(element, "sample") : null)) is { } text)
        {
            new TemplateScope(label, null, path).SetText(text);
        }
    }

    /// <summary>
    /// Sets up a picture from its element. Without a sprite attribute the picture keeps the sprite
    /// it has, while a sprite name that isn't known is a fault.
    /// </summary>
    private void Paint(XElement element, Picture picture)
    {
        if (Text(element, "sprite") is { } sprite)
        {
            picture.Sprite = Sprites.Get(sprite) ?? throw Fault(element, $"There is no drawing \"{sprite}\".");
        }
        picture.Color = Value(element, "colour", Theme.Current.TryColor, Color.White);
        // Pictures catch touches unless told otherwise, so this turns it off for those whose
        // element doesn't ask for it with touches="true".
        picture.CatchesTouches = Text(element, "touches") == "true";
        picture.Aside = Text(element, "aside") == "true";
        // Only a sprite without a border keeps its proportions, since one with a border is made to
        // be stretched. Any stretch attribute ends this as well, and "cover" also sets Covers.
        picture.KeepShape = picture.Sprite is { Border.IsEmpty: true } && Text(element, "stretch") == null;
        picture.Covers = Text(element, "stretch") == "cover";
        picture.FillKind = Text(element, "fill") switch
        {
            "right" => FillKind.Right,
            "up" => FillKind.Up,
            "clock" => FillKind.Clock,
            _ => FillKind.Whole,
        };
    }

    /// <summary>
    /// Builds the inside of a scroll area: a mask, a content node with its own layout and, for
    /// vertical scrolling, a rail with a thumb. Children later puts the element's children below
    /// scroll.Content, so that must be set before they are made.
    /// </summary>
    private void Open(XElement element, Node node, ScrollArea scroll)
    {
        if (node.Get<Graphic>() == null)
        {
            node.Add<Picture>().Color = Color.Clear; // catches touches between the rows, too
        }
        // No direction means vertical only, "across" means horizontal only, and "both" turns on
        // both.
        scroll.Horizontal = Text(element, "direction") is "across" or "both";
        scroll.Vertical = Text(element, "direction") is not "across";
        Mask mask = node.Add<Mask>();
        // a list that scrolls sideways has no rim, because the next page would show there
        mask.Rim = scroll.Horizontal ? 0 : Theme.Current.Size("xs")!.Value;
        mask.WholeLines = Text(element, "lines") == "whole";
        var inside = new Node("Content", node);
        UIBox content = inside.Add<UIBox>();
        // The content hangs from the upper left corner and grows from there as rows are added.
        // When it only scrolls down, its anchors span the width of the area; sideways, both sit at
        // the left edge and the width follows the content.
        content.SetAnchors(new Vector2(0, 1), new Vector2(scroll.Horizontal ? 0 : 1, 1));
        content.Pivot = new Vector2(0, 1);
        content.Wide = scroll.Horizontal ? Length.Content : Length.Own;
        content.High = Length.Content;
        LayoutGroup group = inside.Add<LayoutGroup>();
        int columns = int.Parse(Text(element, "columns") ?? "1", CultureInfo.InvariantCulture);
        // Sideways scrolling gives a single row whatever the columns say. Otherwise columns="3"
        // gives a grid, and 1 or no attribute a column.
        group.Kind = scroll.Horizontal ? Arrangement.Row : columns > 1 ? Arrangement.Grid : Arrangement.Column;
        group.Columns = columns;
        group.Gap = Value(element, "gap", Theme.Current.Size, 0);
        group.Padding = Value(element, "padding", TemplateValues.Sides, default);
        scroll.Content = content;
        // The rest only makes the thumb for vertical scrolling, so scroll.Thumb stays unset for a
        // list that only scrolls sideways or has thumb="false".
        if (!scroll.Vertical || Text(element, "thumb") == "false")
        {
            return;
        }
        var rail = new Node("Rail", node);
        UIBox side = rail.Add<UIBox>();
        // Both anchors lie on the right edge, so the width comes from ExtraSize alone: a strip 6
        // wide over the full height. It belongs to the area's node and not to the content, so it
        // isn't one of the scrolled rows.
        side.SetAnchors(new Vector2(1, 0), Vector2.One);
        (side.Pivot, side.ExtraSize) = (new Vector2(1, 0.5f), new Vector2(6, 0));
        var thumb = new Node("Thumb", rail, active: false); // hidden until the content is known not to fit
        scroll.Thumb = thumb.Add<UIBox>();
        scroll.Thumb.Stretch();
        thumb.Add<Picture>().Sprite = Sprites.Get("scroll.thumb");
    }

    /// <summary>
    /// Gives a button its faces, height, inner spacing and caption. The picture is reused if Panel
    /// or something else has already added one.
    /// </summary>
    private void Face(XElement element, Node node)
    {
        string style = Text(element, "style") ?? "plain";
        Button button = node.Get<Button>()!;
        Picture face = node.Get<Picture>() ?? node.Add<Picture>();
        if (style == "none")
        {
            // A button without a look keeps a transparent picture, which still catches the
            // touches.
            face.Color = Color.Clear;
        }
        else
        {
            // A full sprite name comes before a button style: "plain" is looked up as
            // "plain.normal" first and then as "button.plain.normal". Only the normal face must
            // exist; the other three may be null.
            string prefix = Sprites.Has($"{style}.normal") ? style : $"button.{style}";
            Sprite normal = Sprites.Get($"{prefix}.normal") ?? throw Fault(element, $"The theme has no button \"{style}\".");
            button.Faces = new ControlFaces(normal,
                Sprites.Get($"{prefix}.hover"), Sprites.Get($"{prefix}.press"), Sprites.Get($"{prefix}.off"));
            face.Sprite = button.Faces.Normal;
        }
        UIBox box = node.Get<UIBox>()!;
        // The theme's height is only for buttons that set no height and have no child elements.
        // Those with children stay as high as their content.
        if (box.High.Kind == LengthKind.Content && !element.HasElements && style != "none")
        {
            box.High = Length.Of(Theme.Current.Size("button")!.Value);
        }
        LayoutGroup group = node.Get<LayoutGroup>() ?? node.Add<LayoutGroup>();
        // wider in a row, where the button is only as wide as its text
        float side = box.Wide.Kind == LengthKind.Content && node.Parent?.Get<LayoutGroup>()?.Kind == Arrangement.Row ? 16 : 12;
        // Without a text there is no padding, so an icon or the children reach the edges of the
        // button.
        group.Padding = Text(element, "text") == null ? default : new Sides(side, 4, side, 4);
        if (Text(element, "text") != null && Text(element, "icon") != null)
        {
            group.Kind = Arrangement.Row;
            group.Gap = 8;
            group.Before = 0.5f;
        }
        // A button written as "off" gets the off colour even if it names an ink.
        Caption(element, node, Text(element, "state") == "off" ? "text.off" : Text(element, "ink") ?? "text.face");
    }

    /// <summary>
    /// Adds an icon, a text or both below the node and returns the label, or null if there is
    /// neither text nor sample. The icon is made first, so in a row it stands before the text.
    /// </summary>
    private Label? Caption(XElement element, Node node, string colour)
    {
        if (Text(element, "icon") is { } icon)
        {
            var glyph = new Node("Icon", node);
            UIBox place = glyph.Add<UIBox>();
            place.Wide = place.High = Length.Of(Theme.Current.Size("icon")!.Value);
            Picture picture = glyph.Add<Picture>();
            picture.Sprite = Sprites.Get(icon) ?? throw Fault(element, $"There is no drawing \"{icon}\".");
            // Drawings named "glyph." take a text colour of the theme, the dimmer one when the
            // control is off. Others stay white.
            picture.Color = icon.StartsWith("glyph.", StringComparison.Ordinal)
                ? Theme.Current.Color(Text(element, "state") == "off" ? "text.off" : "text.body")
                : Color.White;
            picture.CatchesTouches = false;
        }
        // A sample alone is enough to make the label, so that code has one to fill later even when
        // the sample itself isn't shown.
        if (Text(element, "text") is { } || Text(element, "sample") is { })
        {
            var caption = new Node("Text", node);
            UIBox place = caption.Add<UIBox>();
            place.Stretch();
            (place.Wide, place.High) = (Length.Content, Length.Content);
            var label = (Label)caption.Add(templates.Widget("Text")!);
            // On a control the style attribute names the look of the control, so its text style
            // comes from "font" instead, with "name" as the usual one.
            Write(new XElement("Text",
                new XAttribute("style", Text(element, "font") ?? "name"),
                new XAttribute("align", "centre"),
                new XAttribute("colour", colour),
                new XAttribute("text", Text(element, "text") ?? ""),
                new XAttribute("sample", Text(element, "sample") ?? "")), label);
            return label;
        }
        return null;
    }

    /// <summary>
    /// Builds a toggle in one of two shapes. Tabs, parts, rows and slots use the whole node as
    /// their face and show a mark when on; other styles draw a small box with the caption beside
    /// it.
    /// </summary>
    private void Choice(XElement element, Node node)
    {
        string style = Text(element, "style") ?? "check";
        Toggle toggle = node.Get<Toggle>()!;
        toggle.Group = GroupAbove(node);
        Picture ground = node.Get<Picture>() ?? node.Add<Picture>();
        UIBox box = node.Get<UIBox>()!;
        if (style is "tab" or "part" or "row" or "slot")
        {
            toggle.Faces = style switch
            {
                "row" => new ControlFaces(Sprites.Get("row.normal"), Sprites.Get("row.hover"), null, Sprites.Get("row.off")),
                "tab" => new ControlFaces(Sprites.Get("blank"), Sprites.Get("tab.hover"), null, null),
                _ => new ControlFaces(Sprites.Get("blank"), Sprites.Get("slot.hover"), null, null),
            };
            ground.Sprite = toggle.Faces.Normal;
            // The element's children already exist by now. Index 0 moves the mark in front of
            // them, and the caption follows later at the end.
            Mark(node, toggle, style == "slot" ? "slot.selected" : $"{style}.on").Node.Index = 0;
            // Slots, and toggles with children of their own, keep their size and arrangement. The
            // rest get the theme's tab height, unless one is given, and a layout for the caption.
            if (style != "slot" && !element.HasElements)
            {
                if (box.High.Kind == LengthKind.Content)
                {
                    box.High = Length.Of(Theme.Current.Size("tab")!.Value);
                }
                _ = node.Get<LayoutGroup>() ?? node.Add<LayoutGroup>();
            }
            toggle.Caption = Caption(element, node, "text.strong");
            if (toggle.Caption != null)
            {
                toggle.Caption.Box.Margin = new Sides(14, 0, 14, 0);
            }
            // These are factors on the caption's own colour, which was set to "text.strong" just
            // above. That is why Share divides by that same colour.
            toggle.CaptionColors = new ControlColors(Share("text.soft"), Share("text.body"), Share("text.body"), Share("text.off"));
            return;
        }
        ground.Color = Color.Clear;
        // This sprite is required because its size also fixes the size of the box.
        Sprite off = Sprites.Get($"{style}.off") ?? throw Fault(element, $"The theme has no toggle \"{style}\".");
        LayoutGroup row = node.Get<LayoutGroup>() ?? node.Add<LayoutGroup>();
        (row.Kind, row.Gap) = (Arrangement.Row, 8);
        var mark = new Node("Box", node);
        UIBox place = mark.Add<UIBox>();
        (place.Wide, place.High) = (Length.Of(off.Size.X), Length.Of(off.Size.Y));
        Picture shown = mark.Add<Picture>();
        shown.Sprite = off;
        // The faces change the small box. The node's own picture is transparent and only serves to
        // catch touches.
        toggle.Target = shown;
        toggle.Faces = new ControlFaces(off, Sprites.Get($"{style}.off.hover"), null, Sprites.Get($"{style}.off.disabled"));
        toggle.OnFaces = new ControlFaces(Sprites.Get($"{style}.on"),
            Sprites.Get($"{style}.on.hover"), null, Sprites.Get($"{style}.on.disabled"));
        toggle.Caption = Caption(element, node, "text.body");
        toggle.CaptionColors = new ControlColors(Color.White, Color.White, Color.White, Share("text.off"));
    }

    /// <summary>The factor that turns the strongest text colour into another one.</summary>
    private static Color Share(string colour)
    {
        // If a channel is 0.8 in the strong colour and 0.4 in the wanted one, the factor is 0.5,
        // and 0.8 times 0.5 gives 0.4 again. No channel of "text.strong" may be zero, and the
        // alpha of the wanted colour isn't carried over.
        Color strong = Theme.Current.Color("text.strong");
        Color wanted = Theme.Current.Color(colour);
        return new Color(wanted.R / strong.R, wanted.G / strong.G, wanted.B / strong.B);
    }

    /// <summary>
    /// Adds the picture that shows a toggle is on and hands it to the toggle. It is returned so
    /// that the caller can move its node among the children.
    /// </summary>
    private static Picture Mark(Node node, Toggle toggle, string sprite)
    {
        var mark = new Node("Mark", node);
        UIBox place = mark.Add<UIBox>();
        place.Stretch();
        place.Wide = place.High = Length.Of(0); // takes up no space of its own
        Picture picture = mark.Add<Picture>();
        (picture.Sprite, picture.CatchesTouches) = (Sprites.Get(sprite), false);
        toggle.Mark = picture;
        return picture;
    }

    /// <summary>
    /// Finds the nearest toggle group among the ancestors. The search starts at the parent, so a
    /// group on the toggle's own node doesn't count; null means the toggle stands alone.
    /// </summary>
    private static ToggleGroup? GroupAbove(Node node)
    {
        for (Node? above = node.Parent; above is not null; above = above.Parent)
        {
            if (above.Get<ToggleGroup>() is { } group)
            {
                return group;
            }
        }
        return null;
    }

    /// <summary>
    /// Builds a slider from a transparent ground, a track, a filling bar and a knob. Only the
    /// ground catches touches, so the whole height of the node can be used and not just the thin
    /// strip.
    /// </summary>
    private static void Track(Node node)
    {
        Slider slider = node.Get<Slider>()!;
        UIBox box = node.Get<UIBox>()!;
        if (box.High.Kind == LengthKind.Content)
        {
            box.High = Length.Of(24);
        }
        (node.Get<Picture>() ?? node.Add<Picture>()).Color = Color.Clear;
        Strip("Track", "slider.track");
        slider.Bar = Strip("Bar", "slider.bar");
        slider.BarFaces = new ControlFaces(slider.Bar.Sprite, null, null, Sprites.Get("slider.bar.off"));
        slider.Bar.FillKind = FillKind.Right;
        var knob = new Node("Knob", node);
        slider.Knob = knob.Add<UIBox>();
        slider.Knob.ExtraSize = new Vector2(18, 22);
        Picture picture = knob.Add<Picture>();
        (picture.Sprite, picture.CatchesTouches) = (Sprites.Get("slider.knob.normal"), false);
        // The slider's faces apply to the knob, while the bar has its own in BarFaces. Pressing
        // shows the same sprite as hovering.
        slider.Target = picture;
        slider.Faces = new ControlFaces(picture.Sprite, Sprites.Get("slider.knob.hover"),
            Sprites.Get("slider.knob.hover"), Sprites.Get("slider.knob.off"));

        // Makes a strip across the full width, 6 high and centred vertically. Both vertical
        // anchors are 0.5, so the height comes from ExtraSize alone.
        Picture Strip(string name, string sprite)
        {
            var strip = new Node(name, node);
            UIBox place = strip.Add<UIBox>();
            place.SetAnchors(new Vector2(0, 0.5f), new Vector2(1, 0.5f));
            place.ExtraSize = new Vector2(0, 6);
            Picture drawn = strip.Add<Picture>();
            (drawn.Sprite, drawn.CatchesTouches) = (Sprites.Get(sprite), false);
            return drawn;
        }
    }

    /// <summary>
    /// Builds a text input: a masked view with the value and the placeholder, a caret that belongs
    /// to the value, and a counter outside the view. The element's text attribute is the
    /// placeholder, not the starting value.
    /// </summary>
    private void Field(XElement element, Node node)
    {
        const float Side = TextInput.Side;
        TextInput input = node.Get<TextInput>()!;
        UIBox box = node.Get<UIBox>()!;
        if (box.High.Kind == LengthKind.Content)
        {
            box.High = Length.Of(Theme.Current.Size("field")!.Value);
        }
        (node.Get<Picture>() ?? node.Add<Picture>()).Sprite = Sprites.Get("field.normal");
        input.Faces = new ControlFaces(Sprites.Get("field.normal"), Sprites.Get("field.hover"), null, Sprites.Get("field.off"));
        input.FocusFaces = new ControlFaces(Sprites.Get("field.focus"), null, null, null);
        input.Limit = int.Parse(Text(element, "limit") ?? "0", CultureInfo.InvariantCulture);
        // Must be set before the first call of Line, which reads it to choose wrapping and
        // alignment.
        input.Lines = Text(element, "lines") == "true";
        input.MarkColor = Theme.Current.Color("jade.on");
        var view = new Node("View", node);
        UIBox visible = view.Add<UIBox>();
        visible.Stretch();
        // The view is narrower than the field by one Side for each edge, and its mask cuts off
        // text that is longer.
        visible.ExtraSize = new Vector2(-2 * Side, 0);
        view.Add<Mask>();
        input.Shown = Line(view, "Value", "text.strong", "");
        input.Placeholder = Line(view, "Placeholder", "text.soft", Text(element, "text") ?? "");
        // As a child of the value's node the caret moves along with the text. It starts hidden,
        // like the counter below.
        var caret = new Node("Caret", input.Shown.Node);
        input.CaretMark = caret.Add<UIBox>();
        input.CaretMark.SetAnchors(new Vector2(0, 0.5f), new Vector2(0, 0.5f));
        input.CaretMark.ExtraSize = new Vector2(2, 20);
        caret.Add<Picture>().Sprite = Sprites.Get("caret");
        caret.ActiveSelf = false;
        input.Count = Line(node, "Count", "text.soft", "");
        // With several lines the counter sits in the lower right corner, raised by the smaller
        // height; with one line it is centred vertically at the right.
        input.Count.Node.Get<UIBox>()!.ExtraSize = new Vector2(-2 * Side, input.Lines ? -Side : 0);
        input.Count.Wrap = false;
        input.Count.FontSize = 13;
        input.Count.Align = new Vector2(1, input.Lines ? 0 : 0.5f);
        input.Count.CatchesTouches = false;
        input.Count.Node.ActiveSelf = false;

        // Makes one label that fills the node above it, less a Side at the top and bottom. Text
        // for several lines wraps and starts in the upper left corner; a single line keeps the
        // alignment from Write.
        Label Line(Node above, string name, string colour, string text)
        {
            var line = new Node(name, above);
            UIBox place = line.Add<UIBox>();
            place.Stretch();
            place.ExtraSize = new Vector2(0, -2 * Side);
            var label = (Label)line.Add(templates.Widget("Text")!);
            Write(new XElement("Text", new XAttribute("colour", colour),
                new XAttribute("wrap", input.Lines ? "true" : "false"), new XAttribute("text", text)), label);
            label.Align = input.Lines ? new Vector2(0, 1) : label.Align;
            return label;
        }
    }

    /// <summary>Adds a bar whose fill is the element's picture, so that code can set how full it is.</summary>
    private void Progress(XElement element, Node node)
    {
        UIBox box = node.Get<UIBox>()!;
        if (box.High.Kind == LengthKind.Content)
        {
            box.High = Length.Of(Theme.Current.Size("bar")!.Value);
        }
        // A bar needs no widget type, so the picture may be missing and is then added here. Begin,
        // which runs next, sets its fill from the value attribute.
        Picture fill = node.Get<Picture>() ?? node.Add<Picture>();
        fill.Sprite = Sprites.Get("bar.fill");
        fill.FillKind = FillKind.Right;
        fill.CatchesTouches = false;
        fill.Color = Value(element, "colour", Theme.Current.TryColor, Theme.Current.Color("bar.action"));
        fill.EndColor = Theme.Current.Color("text.strong") with { A = 0.8f };
    }
}
