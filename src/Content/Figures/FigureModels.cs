namespace Tiv.Content.Figures;

/// <summary>Makes the model of a figure that moves.</summary>
/// <param name="Movements">The files with its movements.</param>
internal sealed record Figure(string[] Movements, Func<ModelData> Make);

/// <summary>All figures that move, by the paths that the tables use for their models.</summary>
internal static class FigureModels
{
    private const string FineForm = "_HP";
    private const string OtterForm = "rope_otter_form";

    /// <summary>Whoever becomes an otter is larger than the pet, so that the others see it.</summary>
    private const float OtterFormSize = 1.8f;

    /// <summary>The space that each creature takes up. This needs only its shape, so it is known long before the whole model.</summary>
    public static Dictionary<string, Lazy<Vector3>> Sizes { get; } = Creatures.Names
        .Select(static name => (name, Size: new Lazy<Vector3>(() => Creatures.SizeOf(name))))
        .Concat(Stag.Names.Select(static name => (name, Size: new Lazy<Vector3>(() => Stag.SizeOf(name)))))
        .ToDictionary(static kind => $"Actor/{kind.name}", static kind => kind.Size);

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
        models.Add($"Actor/Pet/{OtterForm}", new Figure(Creatures.MovementsOf("Pet/rope_otter"),
            () => Worn(Creatures.Make("Pet/rope_otter", movements, OtterFormSize), OtterForm)));
        return models;
    }

    /// <summary>Names the model's parts like clothes, because players put on other forms in the same way as clothes.</summary>
    private static ModelData Worn(ModelData model, string name) =>
        model with { Parts = [.. model.Parts.Select(part => part with { Name = name })] };
}
