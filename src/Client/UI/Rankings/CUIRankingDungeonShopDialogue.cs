/*
 * Shows a shopkeeper's name and picture with a fixed line of talk; whoever opens the window
 * supplies the keeper through SetTalk, and the skip button closes it.
 */
namespace Tiv;

/// <summary>The keeper of the point shop tells the player that the shop has opened.</summary>
[Window(UI_UID.ClearShopDialogue, "UI/ClearShopDialogue", Layer.Full, ShowsWorld = true)]
internal sealed class CUIRankingDungeonShopDialogue : CUIWindow
{
    [Widget] private Picture m_NpcImage = null!;
    [Widget] private Label m_NpcNameText = null!;
    [Widget] private Label m_TalkText = null!;
    [Widget] private UIButton m_SkipButton = null!;

    /// <summary>
    /// A keeper without a name or picture path is handled as an empty string. The talk text is the
    /// same for each keeper.
    /// </summary>
    public void SetTalk(CGameTable.SNpcData keeper)
    {
        m_NpcNameText.Text = keeper.Name ?? "";
        m_NpcImage.Sprite = CSpriteAtlas.GetNpcSprite(keeper.Res_Img_Patch ?? "");
        m_TalkText.Text = CLocalization.GetValue("Text_ClearShopApear");
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_SkipButton.Clicked.Add(Close);
    }
}
