using static Tiv.CHudUnitManager;

namespace Tiv;

/// <summary>A small part beside a name, such as an icon, a button or a speech bubble. Units that are no longer needed are kept for each template and used again.</summary>
internal abstract class CHudUnit : CUIBase
{
    protected CHudUnitManager? m_HudUnitManager;

    /// <summary>Where the unit stands.</summary>
    public enum EEdge
    {
        /// <summary>Below the name.</summary>
        None,

        /// <summary>Left of the name.</summary>
        Center,
        Top_Label,
        Top_Icon,

        /// <summary>Above everything else, for a few seconds.</summary>
        FadeAway,
    }

    public EHUD_TYPE m_eHudType { get; private set; }

    public abstract string GetResPath { get; }

    public void AttachResource(CHudUnitManager manager, EHUD_TYPE type, Node place)
    {
        (m_HudUnitManager, m_eHudType) = (manager, type);
        Node.SetParent(place, keepWorld: false);
    }

    public void RestoreResource()
    {
        ACTIVE = false;
        m_HudUnitManager = null;
        OnReturned();
        if (CResManager.HasInstance)
        {
            CResManager.s_Instance.RestoreResource(Node, GetResPath, CResManager.ERestoreType.UI);
        }
    }

    protected virtual void OnReturned() { }

    /// <summary>Removes the unit when its time is over.</summary>
    protected void OnComplete()
    {
        if (m_eHudType != EHUD_TYPE.HT_NONE && m_HudUnitManager != null)
        {
            m_HudUnitManager.Remove(m_eHudType);
        }
        else
        {
            RestoreResource();
        }
    }
}
