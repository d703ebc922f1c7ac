namespace Tiv;

/// <summary>Receives the events in a model's animations and passes them to the object that uses the model.</summary>
internal sealed class CEventHandler : Component
{
    public const float RimLevel = 1.5f;

    /// <summary>True if this model has its own strength of flashing.</summary>
    public bool m_blApplyRimValue;
    public float m_fRimLevel = RimLevel;

    private CObjectBase? Target => Node.GetAbove<CObjectBase>();

    public void HandleSound(string text) => Target?.MsgSound(Lower(text));
    public void HandleFx(string text) => Target?.MsgFx(Lower(text));
    public void HandleFxAttach(string text) => Target?.MsgFxAttach(Lower(text));
    public void HandleFxTrans(string text) => Target?.MsgFxTrans(Lower(text));
    public void HandleSkillSound(string text) => Target?.MsgSkillSound(Lower(text));
    public void HandleSkillFx(string text) => Target?.MsgSkillFx(Lower(text));
    public void HandleSkillFxAttach(string text) => Target?.MsgSkillFxAttach(Lower(text));
    public void HandleSkillFxTrans(string text) => Target?.MsgSkillFxTrans(Lower(text));
    public void HandleFxMaterial(string text) => Target?.MsgFxMaterial(Lower(text));
    public void HandleAttack(string text) => Target?.MsgAttack(text);
    public void HandleStepRun() => Target?.MsgStepRun();

    /// <summary>Changes what the camera shows; only for the player's own animations.</summary>
    public void HandleCameraCulling(string text)
    {
        if (Target is { IsMyPlayer: true } player)
        {
            player.MsgCameraCulling(EffectText.Of(text));
        }
    }

    /// <summary>Converts the path to lower case: files are found either way, but pools and lists distinguish it.</summary>
    private static EffectText Lower(string text)
    {
        EffectText read = EffectText.Of(text);
        if (read.Count > 0)
        {
            read.Parts[0] = read.Path.ToLowerInvariant();
        }
        return read;
    }
}
