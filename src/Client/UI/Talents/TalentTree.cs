namespace Tiv;

/// <summary>One of the two talent trees of the present equipment set, with the changes that aren't saved yet. Cells that are in no table count as closed.</summary>
internal readonly record struct TalentTree(CNetData.CTalentData Talents, int Set, int View)
{
    private static CGameTable.CTalentTreeSlotDetailData Rows => CGameTable.TalentTreeSlotDetail;

    public int Free => Talents.GetData_Point(Set);

    public static int Highest(int cell) => Rows.TryGet(cell, out var row) ? row.Max_Bufflv : 0;

    /// <summary>How many points it takes to reach this level from the one below.</summary>
    public static int Cost(int cell, int level) => Rows.TryGet(cell, out var row) ? row.Buffs.ElementAtOrDefault(level).RequirePoint : 0;

    /// <summary>The effects of a talent at each of its levels.</summary>
    public static string Describe(int cell) => string.Join('\n', Rows.GetValue(cell).Buffs
        .Where(static level => CGameTable.BuffData.IsKey((uint)level.BuffIndex))
        .Select(static level => CLocalization.Format("Text_Talent_buff_content", level.BuffLevel,
            CGameUtility.EffectListtoString([.. CGameTable.BuffData.GetValue((uint)level.BuffIndex).Effect_Id], ""))));

    public int Level(int cell) => Math.Clamp(Talents.GetData_Level(Set, View, cell), 0, Highest(cell));

    /// <summary>True if the cell can get points. Some cells first need one of the cells above them at its highest level.</summary>
    public bool IsOpen(int cell) => Rows.TryGet(cell, out var row) && (row.PrecedingBuffIndexes.Count == 0 || Openers(cell).Any());

    public bool CanRaise(int cell) => IsOpen(cell) && Level(cell) < Highest(cell) && Free > 0 && Free >= Cost(cell, Level(cell) + 1);

    /// <summary>True if the level was raised since the last save. Saved points can only be taken back all at once, for a price.</summary>
    public bool CanLower(int cell) => Level(cell) > Talents.GetData_BaseLevel(Set, View, cell);

    /// <summary>True if a cell below has points and is open only because of this cell.</summary>
    public bool IsNeeded(int cell)
    {
        TalentTree tree = this;
        return Rows.GetKeyList().Any(other => tree.Level(other) > 0 && tree.Openers(other).ToArray() is [int only] && only == cell);
    }

    public void Raise(int cell) => Talents.SetData(Set, View, cell, Level(cell) + 1, Cost(cell, Level(cell) + 1));
    public void Lower(int cell) => Talents.SetData(Set, View, cell, Level(cell) - 1, -Cost(cell, Level(cell)));

    /// <summary>The effects of all cells.</summary>
    public List<uint> Effects()
    {
        List<uint> effects = [];
        foreach (CNetData.STalentTreeData cell in Talents.GetData_TreeData(Set, View) ?? [])
        {
            uint buff = Rows.TryGet(cell.nIndex, out var known) ? (uint)known.Buffs.ElementAtOrDefault(cell.nLevel).BuffIndex : 0;
            effects.AddRange(CGameTable.BuffData.TryGet(buff, out var row) ? row.Effect_Id.Where(static effect => effect != 0) : []);
        }
        return effects;
    }

    private IEnumerable<int> Openers(int cell)
    {
        TalentTree tree = this;
        return Rows.GetValue(cell).PrecedingBuffIndexes.Where(above => Highest(above) > 0 && tree.Level(above) >= Highest(above));
    }
}
