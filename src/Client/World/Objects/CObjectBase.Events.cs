namespace Tiv;

/// <summary>Handles the events in a model's animations: effects, sounds and changes of its surface.</summary>
internal abstract partial class CObjectBase
{
    /// <summary>Shows an effect. The text has its path, frames, speed, whether it moves along, and an offset.</summary>
    public void MsgFx(EffectText text) => MsgFx(text, this, Node.Rotation);

    /// <param name="text">The same text.</param>
    /// <param name="maker">Who causes the effect, for example by hitting this object.</param>
    /// <param name="rotation">Its rotation in the world.</param>
    public void MsgFx(EffectText text, CObjectBase maker, Quaternion rotation)
    {
        if (text.Count < 2 || !ShowsEffects || !SkillEffects.IsShown(LastEffectType))
        {
            return;
        }
        Vector3 at = Node.Position + (text.Count == 5 ? Turned(text.Offset(2)) : Vector3.Zero);
        (float speed, bool attached) = text.Count is 3 or 4 ? (text.Number(2, 1), text.Count == 4 && text.Flag(3)) : (1, false);
        CInstFx? effect =
            CResManager.s_Instance.AddFX(text.Path, text.Seconds(1), at, rotation, attached ? Node : null, speed, scale: m_fLocalScale);
        Aim(effect, Node.Rotation, at, Node, maker);
    }

    /// <summary>Shows an effect that stays attached to a bone. The text has its path, the bone, frames, and speed or offset.</summary>
    public void MsgFxAttach(EffectText text) => OnBone(text, detach: false);

    /// <summary>Shows an effect that begins at a bone and then moves freely. The text is the same.</summary>
    public void MsgFxTrans(EffectText text) => OnBone(text, detach: true);

    public void MsgSound(EffectText text)
    {
        bool voice = text.Count >= 1 && text.Path.Contains(Voices, StringComparison.OrdinalIgnoreCase);
        if (text.Count < 1 || !ShowsEffects || (voice && IsAlive && Clock.Now < _speaksAgain))
        {
            return;
        }
        SoundSource? heard =
            CResManager.s_Instance.AddSoundFX(text.Path, text.Count == 2 ? text.Number(1, 1) : 1, Node, isAdjustVolumeFromMyPlayer: true);
        _speaksAgain = voice && heard?.Sound is { } said ? Clock.Now + Calm * said.Length : _speaksAgain;
    }

    private const string Voices = "/s_Mob/";

    /// <summary>After a cry or roar, the character is silent for this many times its length.</summary>
    private const float Calm = 4;
    private double _speaksAgain;

    // The same events for one skill only; the text begins with the skill's number.
    public void MsgSkillSound(EffectText text) => ForSkill(text, 2, MsgSound);
    public void MsgSkillFx(EffectText text) => ForSkill(text, 3, MsgFx);
    public void MsgSkillFxAttach(EffectText text) => ForSkill(text, 4, MsgFxAttach);
    public void MsgSkillFxTrans(EffectText text) => ForSkill(text, 4, MsgFxTrans);

    /// <summary>Changes the surface. After a number come groups of a time, a property and either two values (from, to) or three (a colour).</summary>
    public void MsgFxMaterial(EffectText text)
    {
        int figures = text.Count - 1;
        if (figures < 4 || (figures % 4 != 0 && figures % 5 != 0))
        {
            return;
        }
        foreach (Renderer renderer in m_Renderers)
        {
            (renderer.Node.Get<CMaterialFx>() ?? renderer.Node.Add<CMaterialFx>()).Run(text, figures % 4 == 0 ? 4 : 5);
            MaterialFxRunning = true;
        }
    }

    public virtual void MsgAttack(string text) { }

    /// <summary>A foot touches the ground.</summary>
    public virtual void MsgStepRun() { }

    /// <summary>Shows only characters, objects or effects for some frames.</summary>
    public void MsgCameraCulling(EffectText text)
    {
        if (InViewport && text.Count == 4 && CMainCamera.HasInstance)
        {
            CMainCamera.s_Instance.SetCullingMask(text.Seconds(0), Yes(1), Yes(2), Yes(3));
        }

        bool Yes(int part) => bool.TryParse(text.Parts[part], out bool yes) && yes;
    }

    /// <summary>True if effects are shown: at a low frame rate only those of the player's own character.</summary>
    private bool ShowsEffects => m_Resource != null && InViewport && (IsMyPlayer || CResManager.s_Instance.IsFluent);

    private void OnBone(EffectText text, bool detach)
    {
        if (text.Count < 3 || !ShowsEffects || !SkillEffects.IsShown(LastEffectType) || FindBone(text.Parts[1]) is not { } bone)
        {
            return;
        }
        Vector3 offset = text.Count == 6 ? text.Offset(3) : Vector3.Zero;
        float speed = text.Count == 4 ? text.Number(3, 1) : 1;
        Vector3 at = bone.Position + (detach ? Turned(offset) : Vector3.Zero);
        CInstFx? effect = CResManager.s_Instance.AddFX(text.Path, text.Seconds(2), at,
            bone.Rotation, bone, speed, isDetachParent: detach, scale: m_fLocalScale);
        if (effect != null && !detach)
        {
            effect.Node.LocalPosition += offset;
        }
        Aim(effect, bone.Rotation, at, bone, this);
    }

    /// <summary>Notes whose effect it is, and lets a projectile fly to the target of the attack.</summary>
    private void Aim(CInstFx? effect, Quaternion rotation, Vector3 at, Node start, CObjectBase maker)
    {
        if (effect == null)
        {
            return;
        }
        effect.IsOwn = maker.IsMyPlayer;
        if (effect.Node.Get<CMoveFx>() is { } projectile)
        {
            projectile.Init(rotation, at);
            projectile.SetMoveDist(start, m_eAttackTargetObjectType, m_nAttackTargetObjectID);
        }
    }

    private void ForSkill(EffectText text, int least, Action<EffectText> show)
    {
        if (text.Count >= least && text.Id(0) == m_nAttackSkillIndex)
        {
            show(text.WithoutFirst());
        }
    }

    private Node? FindBone(string name) => m_Resource?.GetBelow<Animator>()?.Bone(name);
    private Vector3 Turned(Vector3 offset) => Vector3.Transform(offset, Yaw(YawOf(Node)));
}
