namespace Tiv.Content.Figures;

/// <summary>Makes somebody who moves.</summary>
/// <param name="Movements">The files that say how.</param>
internal sealed record Figure(string[] Movements, Func<ModelData> Make);

/// <summary>Everybody who moves, by the path under which the tables name their models.</summary>
internal static class FigureModels
{
    private const string FineForm = "_HP";
    private const string OtterForm = "rope_otter_form";

    /// <summary>How much room each creature takes. That is known much sooner than all of its model is made.</summary>
    public static Dictionary<string, Lazy<Vector3>> Sizes { get; } = Creatures.Names.Select(static name => (name, Size: new Lazy<Vector3>(() => Creatures.SizeOf(name))))
        .Concat(Stag.Names.Select(static name => (name, Size: new Lazy<Vector3>(() => Stag.SizeOf(name))))).ToDictionary(static kind => $"Actor/{kind.name}", static kind => kind.Size);

    public static Dictionary<string, Figure> All(Movements movements)
    {
        Dictionary<string, Figure> models = [];
        foreach (string name in Classes.Names)
        {
            models.Add($"Player/{name}/{name}", new Figure(Classes.MovementsOf(name), () => Classes.Make(name, movements)));
        }
        foreach (string name in Townspeople.Names)
        {
            models.Add($"Actor/Npc/{name}", new Figure(Townspeople.MovementsOf(name), () => Townspeople.Make(name, movements)));
        }
        foreach (string name in Creatures.Names)
        {
            models.Add($"Actor/{name}", new Figure(Creatures.MovementsOf(name), () => Creatures.Make(name, movements)));
            if (name.StartsWith("Pet/", StringComparison.Ordinal))
            {
                models.Add($"Actor/{name}{FineForm}", models[$"Actor/{name}"]);
            }
        }
        foreach (string name in Stag.Names)
        {
            models.Add($"Actor/{name}", new Figure(Stag.MovementsOf(name), () => Stag.Make(name, movements)));
        }
        models.Add($"Actor/Pet/{OtterForm}", new Figure(Creatures.MovementsOf("Pet/rope_otter"), () => Worn(Creatures.Make("Pet/rope_otter", movements), OtterForm)));
        return models;
    }

    /// <summary>Players put forms on like clothes: by the name of the part.</summary>
    private static ModelData Worn(ModelData model, string name) => model with { Parts = [.. model.Parts.Select(part => part with { Name = name })] };
}
