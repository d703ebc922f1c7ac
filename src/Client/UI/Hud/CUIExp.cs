/*
 * Places marks along the experience bar at the shares listed for a level in AchievementEXPData.
 * SetExpMark hides the marks of the previous level, then reuses them and copies the hidden
 * template only when there are too few.
 */
namespace Tiv;

/// <summary>The experience bar, with a mark wherever an achievement will be reached.</summary>
internal sealed class CUIExp : UIBarLong
{
    private readonly List<Node> m_listExpMarks = [];

    [Widget] private Node m_rtPercentMark = null!;
    private int m_nCurLevel;

    public void SetExpMark(int level)
    {
        // The marks depend on the level alone, so repeated calls cost nothing. ExpMarkOff leaves
        // this number as it is, so hidden marks return with a different level.
        if (level == m_nCurLevel)
        {
            return;
        }
        m_nCurLevel = level;
        ExpMarkOff();
        List<CGameTable.SAchievementEXPData> steps = (CGameTable.AchievementEXPData.TryGet(level, out var known) ? known : null) ?? [];
        // A first row at 0 would put a mark on the very start of the bar, so it is left out.
        CGameTable.SAchievementEXPData[] rows = [.. steps.Where(static (row, place) => place > 0 || row.Accumulate_EXP != 0)];
        for (int place = 0; place < rows.Length; place++)
        {
            if (place == m_listExpMarks.Count)
            {
                m_listExpMarks.Add(m_rtPercentMark.Copy(m_rtPercentMark.Parent!));
            }
            // The table holds percentages: 25 becomes 0.25, a quarter of the way along the bar.
            float share = rows[place].Accumulate_EXP * 0.01f;
            UIBox box = m_listExpMarks[place].Get<UIBox>()!;
            box.SetAnchors(new Vector2(share, 0), new Vector2(share, 0));
            m_listExpMarks[place].ActiveSelf = true;
        }
    }

    public void ExpMarkOff() => m_listExpMarks.ForEach(static mark => mark.ActiveSelf = false);

    protected override void OnCreate()
    {
        base.OnCreate();
        m_rtPercentMark.ActiveSelf = false;
    }
}
