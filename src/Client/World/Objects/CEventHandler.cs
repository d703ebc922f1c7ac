namespace Tiv;

/// <summary>Hears what happens in a model's clips and tells the object that wears the model.</summary>
internal sealed class CEventHandler : Component
{
    public const float RimLevel = 1.5f;

    /// <summary>This model flashes in its own strength.</summary>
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

    /// <summary>Only the player's own movements change what the camera sees.</summary>
    public void HandleCameraCulling(string text)
    {
        if (Target is { IsMyPlayer: true } player)
        {
            player.MsgCameraCulling(EffectText.Of(text));
        }
    }

    /// <summary>Assets are found in any case, but pools and lists go by the text.</summary>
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
