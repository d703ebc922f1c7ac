/*
 * Shows the picture, job and name of a shop's keeper, hiding the picture when no sprite is found
 * and leaving missing texts empty.
 */
namespace Tiv;

/// <summary>The keeper of the shop.</summary>
internal sealed class KeeperPanel : CUIBase
{
    [Widget] private Picture m_imgNpc = null!;
    [Widget] private Label m_txtJob = null!;
    [Widget] private Label m_txtNpcName = null!;

    public void Show(CGameTable.SNpcData keeper)
    {
        m_imgNpc.Sprite = CSpriteAtlas.GetNpcSprite(keeper.Res_Img_Patch ?? "");
        m_imgNpc.Node.ActiveSelf = m_imgNpc.Sprite != null;
        (m_txtJob.Text, m_txtNpcName.Text) = (keeper.JobName ?? "", keeper.Name ?? "");
    }
}
