using System.Globalization;
using System.Reflection;
using Tiv.Engine;

namespace Tiv.Desktop;

/// <summary>Checks the options: a switch that is pressed and pressed back must leave all options as they were, whatever they are set to.</summary>
internal sealed partial class Script
{
    /// <summary>Checks each switch. False if any option has changed afterwards.</summary>
    private bool Switches(int seed)
    {
        ChooseAnything(new Random(seed));
        if (Look(new Door(UI_UID.Option)) is not { } window)
        {
            return false;
        }
        HashSet<string> tabs = [];
        HashSet<Enum> rows = [];
        int changed = LookAtPage();
        Leave(UI_UID.None);
        Console.WriteLine($"{rows.Count} options, {changed} findings");
        return changed == 0;

        int LookAtPage()
        {
            int found = window.Node
                .ActiveBelow<CUIOptionSlot>()
                .Where(row => !row.UseType.Equals(CUIOptionEnumSlot.EUseType.EOptionGraphicQuality) && rows.Add(row.UseType))
                .Sum(PressBack);
            foreach (Toggle tab in window.Node
                .ActiveBelow<Toggle>()
                .Where(static tab => tab.Group != null && tab.Node.GetAbove<CUIOptionSlot>() == null)
                // the tabs within a page come first, before the page is left
                .OrderByDescending(static tab => tab.Node.Path.Count(static letter => letter == '/'))
                .ToArray())
            {
                if (tab.Node.Active && tabs.Add(tab.Node.Path))
                {
                    tab.On = true;
                    Pass(Moment);
                    found += LookAtPage();
                }
            }
            return found;
        }
    }

    private int PressBack(CUIOptionSlot row)
    {
        int found = 0;
        foreach (Toggle toggle in row.Node
            .ActiveBelow<Toggle>()
            .Where(static toggle => toggle.Usable && !(toggle.On && toggle.Group != null))
            .ToArray())
        {
            Toggle? before = toggle.Group == null ? null : row.Node.ActiveBelow<Toggle>().Find(static other => other.On);
            Dictionary<string, string> was = WhatIsChosen();
            toggle.On = !toggle.On;
            Pass(Moment);
            (before ?? toggle).On = before != null || !toggle.On;
            Pass(Moment);
            string[] differ = [.. WhatIsChosen()
                .Where(now => was[now.Key] != now.Value)
                .Select(now => $"{now.Key} was {was[now.Key]}, and is {now.Value}")];
            found += differ.Length == 0 || Complain($"{row.UseType}, pressed and pressed back: {string.Join(", ", differ)}") ? 0 : 1;
        }
        return found;
    }

    /// <summary>
    /// All options with their values. The graphics quality is left out, because it turns into the player's own if other
    /// options no longer fit it.
    /// </summary>
    private static Dictionary<string, string> WhatIsChosen()
    {
        Dictionary<string, string> all = Options().Where(static option => option.Name != nameof(COption.GraphicQuality))
            .ToDictionary(static option => option.Name,
                static option => Convert.ToString(option.GetValue(null), CultureInfo.InvariantCulture) ?? "");
        all.Add("the picture", $"{Quality.Lines} lines, {App.TargetRate} times a second");
        return all;
    }

    private static IEnumerable<PropertyInfo> Options() =>
        typeof(COption).GetProperties().Where(static option => option.GetCustomAttribute<COption.OptionAttribute>() != null);

    /// <summary>Sets all options to random values, because most errors don't show with the defaults.</summary>
    private static void ChooseAnything(Random luck)
    {
        HashSet<string> shares = [.. Enum.GetValues<CUIUseSliderForm.EUseType>().Select(static use => new OptionLink(use).Name)];
        foreach (PropertyInfo option in Options())
        {
            object? chosen = option.PropertyType == typeof(bool) ? luck.Next(2) == 1
                : option.PropertyType.IsEnum ? luck.GetItems(Enum.GetValues(option.PropertyType).Cast<object>().ToArray(), 1)[0]
                : shares.Contains(option.Name) ? luck.Next(1, 100) : null;
            if (chosen != null)
            {
                option.SetValue(null, chosen);
            }
        }
        COption.SleepChoice = luck.Next(3); // two options that make up one choice
        COption.Save();
        COption.Reset();
        COption.Load();
    }
}
