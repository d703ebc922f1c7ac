/*
 * Turns the achievement rows of one grade into steps and shows them in two lists, one for
 * transcended pets and one for super transcended pets. SetData reads both counts from the player's
 * data, Steps compares them with the targets in the table, and Fill puts the results into slots.
 * The effects already reached are listed as one text.
 */
namespace Tiv;

/// <summary>The achievements for transcended pets of a grade, step by step.</summary>
internal sealed class CUIPetTranscendAchieve : CUIBase
{
    /// <summary>
    /// The ByoundType of rows that count super transcended pets. A row with another value belongs
    /// to the ordinary list.
    /// </summary>
    private const int CountsSupers = 2;

    [Widget] private Label m_text_TranscendTitle = null!;
    [Widget] private Label m_text_SuperTranscendTitle = null!;
    [Widget] private CUIListView m_scrollViewGrid_Transcend = null!;
    [Widget] private CUIListView m_scrollViewGrid_SuperTranscend = null!;
    [Widget] private Label m_scrollViewGrid_Achieve = null!;

    public sealed record Step(string Needed, string Gives, bool Reached, float Share);

    /// <summary>The next step shows its progress since the previous one. The first step of all shows none.</summary>
    public static List<Step> Steps(EPatGrade grade, bool super, int count)
    {
        List<Step> steps = [];
        // Holds the target of the previous row if that was reached, otherwise 0. This relies on
        // the table giving the rows of a list with rising targets.
        int before = 0;
        foreach (CGameTable.SPetTranscendAchieve row in CGameTable.PetTranscendAchieve.GetKeyList()
            .Select(CGameTable.PetTranscendAchieve.GetValue)
            .Where(row => row.PetGrade == grade && row.ByoundType == CountsSupers == super))
        {
            bool reached = count >= row.TargetCount;
            // With targets 5, 10 and 20 and a count of 7, the shares are 1, (7 - 5) / (10 - 5) =
            // 0.4, and 0. The cast keeps the division from dropping the fraction.
            float share = reached ? 1 : before > 0 ? (float)(count - before) / (row.TargetCount - before) : 0;
            before = reached ? row.TargetCount : 0;
            steps.Add(new Step(CLocalization.Format("Pet_Grade_Achieve", row.TargetCount),
                string.Join('\n', PetTexts.Effects(row.Buff_Id)), reached, share));
        }
        return steps;
    }

    public void SetData(EPatGrade grade)
    {
        (int transcends, int supers) = CNetData.s_Instance.GetPetTranscendBuff(grade);
        m_text_TranscendTitle.Text = $"{CLocalization.GetValue("Pet_Transcend_Basic")} ({transcends})";
        m_text_SuperTranscendTitle.Text = $"{CLocalization.GetValue("Pet_SuperTranscend_Basic")} ({supers})";
        Fill(m_scrollViewGrid_Transcend, Steps(grade, super: false, transcends));
        Fill(m_scrollViewGrid_SuperTranscend, Steps(grade, super: true, supers));
        List<uint> reached = CNetData.s_Instance.GetPetTranscendBuffList(grade);
        m_scrollViewGrid_Achieve.Text = reached.Count == 0
            ? CLocalization.GetValue("Pet_Transcend_NotYet")
            : CGameUtility.AddEffectOptionListtoString(reached, "\n", floatConvert: false);
    }

    private static void Fill(CUIListView list, List<Step> steps)
    {
        list.ReleaseAllObject();
        steps.ForEach(step => list.AddObject<CUIPetTranscendAchieveSlot>().Show(step));
    }
}

/// <summary>
/// Draws one step; the gauge takes its share directly, from 0 for no progress to 1 for reached.
/// </summary>
internal sealed class CUIPetTranscendAchieveSlot : CUIBase
{
    [Widget] private Node m_Obj_Icon = null!;
    [Widget] private Picture m_SliderGauge = null!;
    [Widget] private Label m_TextAchieve = null!;
    [Widget] private Label m_TextOption = null!;

    public void Show(CUIPetTranscendAchieve.Step step)
    {
        m_Obj_Icon.ActiveSelf = step.Reached;
        m_SliderGauge.Fill = step.Share;
        (m_TextAchieve.Text, m_TextOption.Text) = (step.Needed, step.Gives);
        m_TextAchieve.Color = m_TextOption.Color = Theme.Current.Color(step.Reached ? "text.strong" : "text.soft");
    }
}
