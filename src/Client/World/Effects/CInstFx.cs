namespace Tiv;

/// <summary>Ends an effect after its time and returns it to its pool. Effects without a time last until their owner ends them.</summary>
internal sealed class CInstFx : Component
{
    private string m_strResPath = "";
    private float m_fDuration;

    /// <summary>When the effect ends, even if it is out of view.</summary>
    private double _ends;
    private EFxRotation m_eFxRotation;
    private bool m_blDetachParent;

    public enum EFxRotation
    {
        /// <summary>Turns with the object it is attached to.</summary>
        FR_NONE,

        /// <summary>Never turns.</summary>
        FR_IGNORE,

        /// <summary>Turns with the whole character.</summary>
        FR_ROOT,
    }

    /// <summary>True if it comes from the player's own character. Its sounds don't fade with the distance then, wherever it hits.</summary>
    public bool IsOwn { get; set; }

    public bool IsDeleted { get; private set; } = true;

    public void InitFx(string path, float duration, EFxRotation rotation, bool detachParent)
    {
        m_strResPath = path;
        m_fDuration = duration;
        _ends = Clock.Now + duration;
        m_eFxRotation = rotation;
        m_blDetachParent = detachParent;
        IsOwn = false;
        IsDeleted = false;
    }

    public void DeleteFx()
    {
        if (IsDeleted)
        {
            return;
        }
        IsDeleted = true;
        if (CResManager.HasInstance)
        {
            CResManager.s_Instance.RestoreResource(Node, m_strResPath, CResManager.ERestoreType.INST_FX);
        }
    }

    /// <summary>Ends the effect after this many seconds.</summary>
    public void SetForceTime(float seconds) => _ends = Clock.Now + seconds;

    protected override void OnFrame()
    {
        if (IsDeleted)
        {
            return;
        }
        if (m_fDuration > 0 && Clock.Now >= _ends)
        {
            DeleteFx();
            return;
        }
        if (m_eFxRotation != EFxRotation.FR_NONE)
        {
            Node.Rotation = m_eFxRotation == EFxRotation.FR_ROOT
                ? Node.GetAbove<CObjectBase>()?.Node.Rotation ?? Node.Rotation
                : Quaternion.Identity;
        }
        if (m_blDetachParent)
        {
            m_blDetachParent = false;
            Node.SetParent(null, keepWorld: true);
        }
    }
}
