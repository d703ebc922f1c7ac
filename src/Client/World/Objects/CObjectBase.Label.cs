namespace Tiv;

/// <summary>The label above an object's head.</summary>
internal abstract partial class CObjectBase
{
    protected CHudUnitManager? m_UILabelTop;

    public CHudUnitManager? HudUnitManager => m_UILabelTop;

    public virtual Color GetDefaultColor() => Color.White;

    public void SetLabelColor() => m_UILabelTop?.SetLabelColor(GetDefaultColor());

    /// <summary>Creates and fills the label. There is none without the world's display.</summary>
    public virtual void CreateHud()
    {
        if (m_nID != 0)
        {
            m_UILabelTop = m_UILabelTop.Alive() ?? CHudUnitManager.CreateHudUnitManager();
        }
    }

    protected void LeaveLabel()
    {
        m_UILabelTop?.RestoreResource();
        m_UILabelTop = null;
    }
}
