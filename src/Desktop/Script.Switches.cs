using System.Globalization;
using System.Reflection;
using Tiv.Engine;

namespace Tiv.Desktop;

/// <summary>One question about the options: is each of them undone by its opposite, also where nothing is as it usually is?</summary>
internal sealed partial class Script
{
    /// <summary>False when something else stands in the options after a switch was pressed and pressed back.</summary>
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
            int found = window.Node.ActiveBelow<CUIOptionSlot>().Where(row => !row.UseType.Equals(CUIOptionEnumSlot.EUseType.EOptionGraphicQuality) && rows.Add(row.UseType)).Sum(PressBack);
            foreach (Toggle tab in window.Node.ActiveBelow<Toggle>().Where(static tab => tab.Group != null && tab.Node.GetAbove<CUIOptionSlot>() == null)
                .OrderByDescending(static tab => tab.Node.Path.Count(static letter => letter == '/')).ToArray()) // a page's own tabs before it is left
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
        foreach (Toggle toggle in row.Node.ActiveBelow<Toggle>().Where(static toggle => toggle.Usable && !(toggle.On && toggle.Group != null)).ToArray())
        {
            Toggle? before = toggle.Group == null ? null : row.Node.ActiveBelow<Toggle>().Find(static other => other.On);
            Dictionary<string, string> was = WhatIsChosen();
            toggle.On = !toggle.On;
            Pass(Moment);
            (before ?? toggle).On = before != null || !toggle.On;
            Pass(Moment);
            string[] differ = [.. WhatIsChosen().Where(now => was[now.Key] != now.Value).Select(now => $"{now.Key} was {was[now.Key]}, and is {now.Value}")];
            found += differ.Length == 0 || Complain($"{row.UseType}, pressed and pressed back: {string.Join(", ", differ)}") ? 0 : 1;
        }
        return found;
    }

    /// <summary>A quality that no longer fits says so by becoming the player's own.</summary>
    private static Dictionary<string, string> WhatIsChosen()
    {
        Dictionary<string, string> all = Options().Where(static option => option.Name != nameof(COption.GraphicQuality))
            .ToDictionary(static option => option.Name, static option => Convert.ToString(option.GetValue(null), CultureInfo.InvariantCulture) ?? "");
        all.Add("the picture", $"{Quality.Lines} lines, {App.TargetRate} times a second");
        return all;
    }

    private static IEnumerable<PropertyInfo> Options() => typeof(COption).GetProperties().Where(static option => option.GetCustomAttribute<COption.OptionAttribute>() != null);

    /// <summary>What all begin with hides most faults.</summary>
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
        COption.SleepChoice = luck.Next(3); // two options, one choice
        COption.Save();
        COption.Reset();
        COption.Load();
    }
}
