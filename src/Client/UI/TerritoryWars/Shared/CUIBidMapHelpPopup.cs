namespace Tiv;

/// <summary>Shows what a castle, a domain or the map of a league looks like.</summary>
internal abstract class CUIBidMapHelpPopup : InnerPopup
{
    [Widget] private Label m_txtDetailInfo = null!;
    [Widget] private TexturePicture m_imgMap = null!;

    public abstract void SetMapId(int map);

    /// <param name="picture">The name of the picture; empty for none.</param>
    protected void Show(string text, string picture)
    {
        m_txtDetailInfo.Text = text;
        m_imgMap.Texture = picture.Length == 0 ? null : Scenes.Assets?.Get<Texture>($"UITexture/Map/Battle/{picture}");
        m_imgMap.Node.ActiveSelf = m_imgMap.Texture != null;
        Open();
    }
}
