/*
 * Lays out one talent tree from the shape table and keeps it up to date. UpdateView destroys the
 * old cells and lines and builds new ones for the player's class and the tree's view; RefreshSlot
 * then only updates levels and lights on what is there. New cells show no level until RefreshSlot
 * has run, so it has to follow UpdateView.
 */
namespace Tiv;

/// <summary>The cells of a talent tree in their rows, and the lines between them.</summary>
internal sealed class CUITalentView : CUIBase
{
    private const float Across = 136;
    private const float Down = 144;

    /// <summary>From the middle of a cell to where lines begin below its name, or end above its picture.</summary>
    private const float Edge = 44;

    private readonly List<CUITalentSlot> m_ListSlot = [];
    private readonly List<TalentSlotLine> m_Lines = [];

    [Widget] private CUITalentSlot sampleSlot = null!;
    [Widget] private TalentSlotLine m_SampleLine = null!;

    public void UpdateView(TalentTree tree)
    {
        m_ListSlot.ForEach(static slot => Destroy(slot.Node));
        m_Lines.ForEach(static line => Destroy(line.Node));
        m_ListSlot.Clear();
        m_Lines.Clear();
        int playerClass = (int)CNetData.s_Instance.GetMyPlayerClass();
        // Views count from 0 but categories from 1, so view 0 takes the rows of category 1.
        CGameTable.STalentTreeShapeData[] rows = [.. CGameTable.TalentTreeShape.GetTalentTreeShapeDataByClass(playerClass)
            .Where(row => row.Category == tree.View + 1)];
        Dictionary<int, Vector2> places = [];
        for (int row = 0; row < rows.Length; row++)
        {
            List<int> cells = rows[row].TrackSlots;
            for (int place = 0; place < cells.Count; place++)
            {
                // Rows are centred on the middle: three cells get X -136, 0 and 136, two get -68
                // and 68. Of three rows, the first gets Y 144 and the last -144.
                places[cells[place]] = new Vector2((place - (cells.Count - 1) / 2f) * Across, ((rows.Length - 1) / 2f - row) * Down);
            }
        }
        // A 0 in a row is a gap: it takes up room in the centring above, but gets no cell, and
        // lines to it are dropped below.
        places.Remove(0);
        foreach (CGameTable.STalentTreeShapeData row in rows)
        {
            foreach ((int place, List<int> targets) in row.TrackLines)
            {
                targets.FindAll(places.ContainsKey)
                    .ForEach(target => Join(row.TrackSlots[place], places[row.TrackSlots[place]], places[target]));
            }
        }
        foreach ((int cell, Vector2 place) in places)
        {
            m_ListSlot.Add(sampleSlot.Node.Copy(Node).Get<CUITalentSlot>()!);
            m_ListSlot[^1].SetSlot(cell, place);
        }
    }

    public void RefreshSlot(TalentTree tree)
    {
        m_ListSlot.ForEach(slot => slot.RefreshData(tree));
        m_Lines.ForEach(line => line.RefreshData(tree));
    }

    private void Join(int cell, Vector2 from, Vector2 to)
    {
        m_Lines.Add(m_SampleLine.Node.Copy(Node).Get<TalentSlotLine>()!);
        // Going down from Y 144 to Y 0, the sign is 1 and the line runs from 100 to 44. Going up,
        // both shifts turn round; within a row the sign is 0 and nothing shifts.
        var edge = new Vector2(0, MathF.Sign(from.Y - to.Y) * Edge);
        m_Lines[^1].SetLine(cell, from - edge, to + edge);
    }
}

/// <summary>The line from a cell to one that it opens. The higher the level of the first cell, the more of the line lights up.</summary>
internal sealed class TalentSlotLine : CUIBase
{
    [Widget] private Picture m_Obj_On = null!;
    private int _cell;

    public void SetLine(int cell, Vector2 from, Vector2 to)
    {
        _cell = cell;
        ACTIVE = true;
        UIBox box = Node.Get<UIBox>()!;
        box.Wide = Length.Of(Vector2.Distance(from, to));
        box.Offset = (from + to) / 2;
        Node.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(to.Y - from.Y, to.X - from.X));
    }

    /// <summary>
    /// Level 2 of 5 fills 0.4. Math.Max keeps a cell without levels from dividing by zero.
    /// </summary>
    public void RefreshData(TalentTree tree) => m_Obj_On.Fill = tree.Level(_cell) / (float)Math.Max(1, TalentTree.Highest(_cell));
}
