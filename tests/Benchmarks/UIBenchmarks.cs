/*
 * Measures what one frame of the interface costs, and what opening and closing a window costs, on
 * a headless screen. Fill builds 1,000 panels with a text each, plus a hidden window that serves
 * as a template, and then runs one frame. Frame changes some texts and steps the loop, while
 * OpenAndClose works on a copy of the template, so the template stays for the next run.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;

namespace Tiv.Benchmarks;

/// <summary>A full display with 6,000 pictures and 1,000 texts, Latin and Korean. In one case, 50 of them change in every frame.</summary>
[MemoryDiagnoser]
public class UIBenchmarks
{
    private const int Texts = 1000;
    private Screen _screen = null!;
    private Loop _loop = null!;
    private Label[] _labels = [];
    private Node _canvas = null!;
    private Node _window = null!;
    private int _frame;

    /// <summary>Number of texts that change in each frame.</summary>
    [Params(0, 50)]
    public int Changing { get; set; }

    [GlobalSetup]
    public void Fill()
    {
        _screen = new Screen("Benchmark", 1280, 720, headless: true);
        _loop = new Loop(_screen);
        _canvas = Canvas("Display");
        _labels = new Label[Texts];
        for (int i = 0; i < Texts; i++)
        {
            // The panels form 40 columns and 25 rows around the centre: number 999 has column 39
            // and row 24, so it stands at (624, 332).
            Node panel = Box(_canvas, "Panel", new Vector2(i % 40 * 32 - 624, i / 40 * 28 - 340), new Vector2(30, 26));
            panel.Add<Picture>().Color = new Color(0.1f, 0.1f, 0.12f);
            _labels[i] = Box(panel, "Text", default, new Vector2(30, 26)).Add<Label>();
            _labels[i].Text = i % 2 == 0 ? "HP 12" : "체력 12";
        }
        _window = Box(Canvas("Windows"), "Window", default, new Vector2(800, 600));
        for (int i = 0; i < 300; i++)
        {
            Node node = Box(_window, "Widget", new Vector2(i % 20 * 40 - 380, i / 20 * 40 - 280), new Vector2(38, 38));
            node.Add<Picture>();
            node.Add<Button>();
        }
        _window.ActiveSelf = false;
        Frame();
    }

    [GlobalCleanup]
    public void End() => _screen.Dispose();

    [Benchmark]
    public void Frame()
    {
        _frame++;
        for (int i = 0; i < Changing; i++)
        {
            // Steps of 20 spread 50 changes over the 1,000 labels, the last at index 980; a count
            // above 50 would leave the array. The texts alternate with the frame number, so each
            // call writes something other than the call before.
            _labels[i * 20].Text = _frame % 2 == 0 ? "HP 13" : "HP 31";
        }
        _loop.Step(0.016f);
    }

    /// <summary>Creates, shows and removes a window with 300 controls.</summary>
    [Benchmark]
    public void OpenAndClose()
    {
        Node window = _window.Copy(_window.Parent);
        window.ActiveSelf = true;
        EngineObject.DestroyNow(window);
    }

    private static Node Canvas(string name)
    {
        var node = new Node(name);
        node.Add<UIBox>();
        node.Add<Canvas>();
        return node;
    }

    private static Node Box(Node parent, string name, Vector2 at, Vector2 size)
    {
        var node = new Node(name, parent);
        UIBox box = node.Add<UIBox>();
        (box.Offset, box.ExtraSize) = (at, size);
        return node;
    }
}
