namespace Tiv;

/// <summary>A summary of all choices.</summary>
internal sealed class CUIExperienceMoveInfoListPopup : CUIBase
{
    private static readonly Color s_blue = CGameUtility.RGBToColor(45, 152, 255);
    private static readonly Color s_red = CGameUtility.RGBToColor(255, 0, 0);

    /// <summary>The numbers at the end of the text keys, one for each choice. The first choice, the amount of experience, has two texts of its own.</summary>
    private static readonly int[] s_keys = [0, 4, 5, 6, 7, 8, 10];

    [Widget] private Label[] m_Text_InfoSlot = [];
    [Widget] private Button m_Btn_Close = null!;

    public void SetData(int[] choices)
    {
        ACTIVE = true;
        for (int row = 0; row < m_Text_InfoSlot.Length; row++)
        {
            if (choices[row] < 0)
            {
                m_Text_InfoSlot[row].Text = "–";
                m_Text_InfoSlot[row].Color = Theme.Current.Color("text.soft");
                continue;
            }
            bool first = choices[row] == 0;
            m_Text_InfoSlot[row].Text = CLocalization.GetValue(row == 0
                ? $"Text_Store_ExpTransfer_SubTitle{(first ? 4 : 5)}" : $"Text_Store_ExpTransfer_{s_keys[row]}_0{(first ? 2 : 1)}");
            m_Text_InfoSlot[row].Color = (row == 0 ? choices[row] == 1 : first) ? s_blue : s_red;
        }
    }

    protected override void OnCreate() => m_Btn_Close.Clicked.Add(() => ACTIVE = false);
}
