namespace Tiv;

/// <summary>What a place that is fought for looks like.</summary>
internal abstract class CUIBidMapHelpPopup : InnerPopup
{
    [Widget] private Label m_txtDetailInfo = null!;
    [Widget] private TexturePicture m_imgMap = null!;

    public abstract void SetMapId(int map);

    /// <param name="picture">Empty for none.</param>
    protected void Show(string text, string picture)
    {
        m_txtDetailInfo.Text = text;
        m_imgMap.Texture = picture.Length == 0 ? null : Scenes.Assets?.Get<Texture>($"UITexture/Map/Battle/{picture}");
        m_imgMap.Node.ActiveSelf = m_imgMap.Texture != null;
        Open();
    }
}
