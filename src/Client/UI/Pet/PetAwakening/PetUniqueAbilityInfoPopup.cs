/*
 * Fills the popup with the name, type, duration and effects of one buff. OpenPopup returns early
 * for an index that isn't in the table, which leaves the popup as it was, and makes it visible
 * only after all texts are set.
 */
namespace Tiv;

/// <summary>The ability that only this pet has.</summary>
internal sealed class PetUniqueAbilityInfoPopup : PetLayer
{
    [Widget] private Label nameText = null!;
    [Widget] private Label typeText = null!;
    [Widget] private Label effectText = null!;
    [Widget] private Label timeText = null!;
    [Widget] private Label optionScrollView = null!;

    public void OpenPopup(uint buffIndex)
    {
        if (!CGameTable.BuffData.TryGet(buffIndex, out var buff))
        {
            return;
        }
        nameText.Text = buff.Name;
        typeText.Text = CLocalization.GetValue(buff.Buff_Type);
        effectText.Text = buff.Buff_Disc;
        timeText.Text = Lasts(buff);
        optionScrollView.Text = CGameUtility.AddEffectOptionListtoString([.. buff.Effect_Id], "\n", floatConvert: false);
        ACTIVE = true;
    }

    /// <summary>
    /// The order of the cases matters. A time of 0 means no limit, with a separate text for domain
    /// buffs. A time that differs from its maximum is shown as a range, as with 10 and 20, even for
    /// a server event, so the event text is reached only by a fixed time other than 0.
    /// </summary>
    private static string Lasts(CGameTable.SBuffData buff) => buff switch
    {
        { Buff_Time: 0, BuffCategoryType: EBuffCategoryType.BCT_DOMAIN } => CLocalization.GetValue("Txt_Domain_Buff_Time"),
        { Buff_Time: 0 } => CLocalization.GetValue("Text_BuffTime_Infinity"),
        _ when buff.Buff_Time != buff.Buff_Time_Max =>
            $"{StringHelper.TimeFormatString(buff.Buff_Time)}~{StringHelper.TimeFormatString(buff.Buff_Time_Max)}",
        { BuffCategoryType: EBuffCategoryType.BCT_SERVER_EVENT } => CLocalization.GetValue("Buff_Event_Remain"),
        _ => StringHelper.TimeFormatString(buff.Buff_Time),
    };
}
