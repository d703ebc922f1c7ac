/*
 * Shows the player's own stats and leads to the windows around them. Open turns off the four group
 * toggles and may bring up the window for setting stats as well. OnDraw fills the head of the
 * sheet and ends with ShowDetail, which reads from the toggles which group to list, so the toggles
 * are the only record of that choice. The values come from GetCharOptionValue in its display mode.
 * If COption.OutputCharacterInfo is off, the numbers stay blank while the names remain.
 */
using static Tiv.EEffectOptionType;

namespace Tiv;

/// <summary>The character sheet: battle power, the five basic stats, alignment, and on demand all other stats.</summary>
[Window(UI_UID.StatInfoPanel, "UI/CharInfoPopup", Layer.Popup, Button = "Btn_CharInfo")]
internal sealed partial class CUIStatInfoPanel : CUIPopup
{
    /// <summary>
    /// Runs parallel to the labels in m_basicStat: label 0 shows EOT_STR, label 4 EOT_WIZ. A sixth
    /// label would need a sixth type here, or OnDraw would run past the end.
    /// </summary>
    private static readonly EEffectOptionType[] s_basic = [EOT_STR, EOT_DEX, EOT_INT, EOT_CON, EOT_WIZ];
    private static readonly string[] s_titles =
        ["text_ci_totalattack", "text_ci_totaldefense", "text_ci_totalpotential", "text_ci_utility"];

    [Widget] private UIButton m_btnBattlePower = null!;
    [Widget] private UIButton m_btnAlignment = null!;
    [Widget] private UIButton m_btnDistributeStat = null!;
    [Widget] private Label m_txtBattlePower = null!;
    [Widget] private Label m_txtAlignText = null!;
    [Widget] private Label m_txtAlignValue = null!;
    [Widget] private Picture m_imgAlignment = null!;
    [Widget] private CUIPlayerAlignmentPopup m_alignmentPopup = null!;
    [Widget] private Label[] m_basicStat = [];
    [Widget] private CUIListView m_scrollViewGrid = null!;
    [Widget] private UIToggle m_btnAttack = null!;
    [Widget] private UIToggle m_btnDefense = null!;
    [Widget] private UIToggle m_btnPotential = null!;
    [Widget] private UIToggle m_btnUtility = null!;
    [Widget] private Node m_detailView = null!;
    [Widget] private Label m_txtTitleDetail = null!;

    /// <summary>
    /// A toggle's position serves both as index into s_titles and as EBattlePowerType, so the three
    /// orders have to agree: position 1 stands for defence in each.
    /// </summary>
    private UIToggle[] Parts => [m_btnAttack, m_btnDefense, m_btnPotential, m_btnUtility];

    public override void Open()
    {
        base.Open();
        // Drops the group chosen on an earlier visit, so that ShowDetail hides the list at the
        // next draw.
        CloseDetail();
        CUIManager manager = CUIManager.s_Instance;
        // The window for setting stats comes along if m_cAP is above 0, or if the manager reports
        // the guide window. It is told that it came with the sheet; if it can't be opened, nothing
        // more happens.
        if (CNetData.s_Instance.m_MyPlayer.m_cAP > 0 || manager.IsWindow(UI_UID.GuideWindow))
        {
            manager.OpenWindow<CUIStatsSetting>()?.CameWithSheet = true;
        }
    }

    /// <summary>
    /// One press closes one layer: if the alignment view was open, IsEscape has closed it and the
    /// sheet itself stays.
    /// </summary>
    public override bool Escape() => m_alignmentPopup.IsEscape() || base.Escape();

    protected override void OnDraw()
    {
        CNetData.CPlayerGameData player = CNetData.s_Instance.m_MyPlayer;
        // Hides the figures and the name of the alignment, but not the alignment's picture, which
        // is set either way.
        bool shown = COption.OutputCharacterInfo;
        m_txtBattlePower.Text = shown ? StringHelper.GroupSeparator(player.m_Ability.m_nToTalPower) : "";
        for (int stat = 0; stat < m_basicStat.Length; stat++)
        {
            GetCharOptionValue(s_basic[stat], null, out float value, _blUseBattlePower: false);
            m_basicStat[stat].Text = shown ? StringHelper.GroupSeparator((long)value) : "";
        }
        var alignment = (EPlayerAlignment)player.m_byAlignment;
        string name = CLocalization.GetValue("text_ci_alignment");
        m_txtAlignText.Text = shown ? $"{name} ({CGameUtility.GetAlignmentStringShrot(alignment)})" : name;
        m_txtAlignValue.Text = shown ? StringHelper.GroupSeparator(player.m_nAlignmentPoint) : "";
        m_txtAlignValue.Color = CGameUtility.GetPlayerAlignmentColor(alignment);
        m_imgAlignment.Sprite = CGameUtility.GetPlayerAlignmentImage(alignment);
        ShowDetail();
    }

    /// <summary>Closes the list of stats. The next tap on any group of stats opens it again.</summary>
    public void CloseDetail()
    {
        foreach (UIToggle part in Parts)
        {
            part.SetQuietly(false);
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        // All four toggles must be able to be off at once, since that is how the sheet stands
        // without a list.
        Node.GetBelow<ToggleGroup>()!.AllowNone = true;
        m_btnBattlePower.Clicked.Add(() => OpenBeside(UI_UID.BattlePowerInfoPopup));
        m_btnDistributeStat.Clicked.Add(static () => CUIManager.s_Instance.OpenWindow(UI_UID.StatWindowPopup));
        m_btnAlignment.Clicked.Add(() =>
        {
            // This view is part of the sheet and not opened through the manager, so it can't use
            // OpenBeside and makes room by itself.
            CloseItemWindows();
            m_alignmentPopup.Open();
        });
    }

    private static void OpenBeside(UI_UID window)
    {
        CloseItemWindows();
        CUIManager.s_Instance.OpenWindow(window);
    }

    /// <summary>Beside the equipment there is only room for one more window.</summary>
    private static void CloseItemWindows()
    {
        if (CUIManager.s_Instance.IsVisible(UI_UID.Equip))
        {
            CUIManager.s_Instance.CloseWindow(UI_UID.ItemInfo);
            CUIManager.s_Instance.CloseWindow(UI_UID.RuneFilter);
        }
    }

    private void ShowDetail()
    {
        // FindIndex gives -1 if no toggle is on, which hides the detail view and ends the method
        // early.
        int part = Array.FindIndex(Parts, static toggle => toggle.On);
        m_detailView.ActiveSelf = part >= 0;
        // Emptied before the early return, so that no rows of the group shown last stay behind.
        m_scrollViewGrid.ReleaseAllObject();
        if (part < 0)
        {
            return;
        }
        m_txtTitleDetail.Text = CLocalization.GetValue(s_titles[part]);
        foreach (CGameTable.SBattlePowerData row in Rows((EBattlePowerType)part))
        {
            string value = GetCharOptionValue(row.Option_Type, null, out _, _blUseBattlePower: false);
            m_scrollViewGrid.AddObject<CUIStatInfoPanelSlot>()
                .SetData(CLocalization.GetValue(row.Option_Type_Name), COption.OutputCharacterInfo ? value : "");
        }
    }

    /// <summary>
    /// A Type_Show_Number of 0 keeps a stat off the sheet; otherwise it sets the place in the list.
    /// OrderBy is stable, so the first sort by key settles ties: keys 12 and 7 with the same number
    /// come out as 7, 12.
    /// </summary>
    private static IEnumerable<CGameTable.SBattlePowerData> Rows(EBattlePowerType part) => CGameTable.BattlePowerData.GetKeyList().Order()
        .Select(CGameTable.BattlePowerData.GetValue)
        .Where(row => row.BP_Type == part && row.Type_Show_Number != 0)
        .OrderBy(static row => row.Type_Show_Number);
}

/// <summary>A stat and its value.</summary>
internal sealed class CUIStatInfoPanelSlot : CUIBase
{
    [Widget] private Label m_txtStatName = null!;
    [Widget] private Label m_txtStatValue = null!;

    public void SetData(string name, string value) => (m_txtStatName.Text, m_txtStatValue.Text) = (name, value);
}
