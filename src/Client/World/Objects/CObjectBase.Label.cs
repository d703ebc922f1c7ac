namespace Tiv;

/// <summary>The label over its head.</summary>
internal abstract partial class CObjectBase
{
    protected CHudUnitManager? m_UILabelTop;

    public CHudUnitManager? HudUnitManager => m_UILabelTop;

    public virtual Color GetDefaultColor() => Color.White;

    public void SetLabelColor() => m_UILabelTop?.SetLabelColor(GetDefaultColor());

    /// <summary>Takes a label and fills it; without a display there is none.</summary>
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
