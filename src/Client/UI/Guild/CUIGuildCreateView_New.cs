/*
 * Holds two forms that end in a guild name being sent to the server: one founds a guild, the other
 * renames it. Both limit the length of the input and ask GuildNames for a reason to refuse before
 * they send anything. The founding form also checks mark, level and gold; the renaming one asks
 * the player to confirm.
 */
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Founds a guild: a mark, a name and the price.</summary>
internal sealed class CUIGuildCreateView_New : GuildView
{
    [Widget] private GuildMarkChooser m_Marks = null!;
    [Widget] private Picture m_CostIcon = null!;
    [Widget] private Label m_CostCount = null!;
    [Widget] private TextInput m_NameInputField = null!;
    [Widget] private UIButton m_CreateButton = null!;

    private static bool HasGold => Data.m_PropertyData.Gold >= Rules.Make_Gold;

    public override void Open()
    {
        base.Open();
        // The mark chosen earlier is shown again, while the name starts empty.
        m_Marks.Show(m_Marks.Mark, creating: true);
        m_NameInputField.Value = "";
        m_CostIcon.Sprite = Propert.ItemIcon(EPropertType.GOLD);
        m_CostCount.Text = StringHelper.GroupSeparator(Rules.Make_Gold);
    }

    public void OnCreateButton()
    {
        string name = m_NameInputField.Value;
        // The first unmet condition is the one reported. A mark of 0 means that none is chosen.
        // GuildNames.Delay is asked only when the name itself has passed.
        string? refusal = m_Marks.Mark == 0 ? GetValue("msg_guild_make_not_select")
            : Data.GetMyPlayerLevel() < Rules.Make_Level ? Format("msg_guild_make_level_lack", Rules.Make_Level)
            : !HasGold ? GetValue("msg_guild_make_money_lack")
            : GuildNames.Refusal(name) ?? GuildNames.Delay();
        if (refusal != null)
        {
            CMessageBox.Show(refusal);
        }
        else
        {
            Net.cs_guild_create_req(name, (short)m_Marks.Mark);
        }
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_NameInputField.Limit = GuildNames.Longest;
        m_CreateButton.Clicked.Add(OnCreateButton);
        // Checked at each choice of a mark, so the button follows the mark; the other conditions
        // wait for the click.
        m_Marks.Chosen.Add(slot =>
            CGameUtility.SetButtonActive(m_CreateButton, Needs.That(slot.IsChangeGuildMarkPossible(), "ERR_GUILD_INVALID_LEVEL")));
    }

    /// <summary>
    /// Set at each draw, so the colour follows the player's gold while the view is open.
    /// </summary>
    protected override void OnDraw() => m_CostCount.Color = HasGold ? Color.White : Theme.Current.Color("bad");
}

/// <summary>Asks for a new name if the guild has lost its own.</summary>
internal sealed class CUIGuildNameChangePopup : InnerPopup
{
    [Widget] private TextInput m_inpNewName = null!;
    [Widget] private UIButton m_btnOk = null!;

    public override void Open()
    {
        base.Open();
        m_inpNewName.Value = "";
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_inpNewName.Limit = GuildNames.Longest;
        m_btnOk.Clicked.Add(ConfirmChangeName);
    }

    private void ConfirmChangeName()
    {
        // Read once, so the name that the player confirms is the name that is sent.
        string name = m_inpNewName.Value;
        // A refused name leaves the popup open for another try.
        if (GuildNames.Refusal(name) is { } refusal)
        {
            CMessageBox.Show(refusal);
            return;
        }
        CMessageBox.ShowTwoButton(Format("msg_confirm_guild_name_change", name), GetValue("OkButton"), GetValue("CancelButton"), answer =>
        {
            if (answer == CMessageBox.EButtonResult.Ok)
            {
                Net.cs_guild_name_change_req(name);
            }
            // Reached with either answer, so cancelling closes the popup too.
            Close();
        });
    }
}
