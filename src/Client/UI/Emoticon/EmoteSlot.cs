namespace Tiv;

/// <summary>An emote in the list. Some have to be bought first, others can't be bought any more.</summary>
internal sealed class EmoteSlot : CUIBase
{
    [Widget] private UIButton m_btnCommnad = null!;
    [Widget] private Picture m_imgEmoticon = null!;
    [Widget] private Node m_goLock = null!;
    [Widget] private Node m_goSoldOut = null!;
    private int m_nDataID;
    private Action<int> _chosen = static _ => { };

    public void SetData(int id, string image, Action<int> chosen, bool locked = false, bool soldOut = false)
    {
        (m_nDataID, _chosen) = (id, chosen);
        m_imgEmoticon.Sprite = CSpriteAtlas.GetIconSprite(image);
        m_goLock.ActiveSelf = locked;
        m_goSoldOut.ActiveSelf = soldOut;
    }

    protected override void OnCreate() => m_btnCommnad.Clicked.Add(() => _chosen(m_nDataID));
}
