namespace Tiv;

/// <summary>Buffs as others see them on a character, and characters that hide.</summary>
internal abstract partial class CActorBase
{
    private const float ShortEffect = 2;
    private const float Translucent = 0.5f;

    /// <summary>Buff groups with an effect for the best players of all.</summary>
    private const uint Exclusive = 49001;
    protected const uint MoreExclusive = 49011;

    private readonly Dictionary<uint, CInstFx> m_dicBuffFX = [];

    /// <summary>In the order in which they began.</summary>
    public List<uint> AppliedBuffs { get; } = [];
    public List<uint> PlayerExclusiveEffects { get; } = [];

    /// <summary>True while the player's own character hides: it is drawn half transparent.</summary>
    public bool IsStealthRender { get; private set; }

    /// <summary>True while another character hides: it isn't drawn.</summary>
    public bool IsHideRender { get; private set; }
    public bool IsHide => IsStealthRender || IsHideRender;

    public static bool IsHideBuff(uint buff) => CGameUtility.IsHideBuffID(CGameTable.BuffData.GetValue(buff).Buff_Group_ID);

    /// <summary>Tells the skill bar the buffs of the new target.</summary>
    public void TellBuffs() => AppliedBuffs.ForEach(buff => TellSkillBar(added: true, CGameTable.BuffData.GetValue(buff)));

    public virtual void AddBuff(uint buff)
    {
        Forget(buff);
        if (!CGameTable.BuffData.TryGet(buff, out var row))
        {
            return;
        }
        if (row.Buff_Group_ID is Exclusive or MoreExclusive)
        {
            PlayerExclusiveEffects.Add(buff);
            SetPlayerExclusiveEffect();
            return;
        }
        AppliedBuffs.Add(buff);
        TellSkillBar(added: true, row);
        LastEffectType = (EOptionScreenOutputEffect)row.Effect_Catergory;
        bool lasts = row.Effect_Broadcasting == 2 || (row.Effect_Broadcasting == 1 && IsMyPlayer);
        bool seen = row.Effect_Broadcasting == 0 || lasts;
        if (!seen || string.IsNullOrEmpty(row.Effect_Path) || !SkillEffects.IsShown(LastEffectType) || (IsHide && !IsMyPlayer))
        {
            return;
        }
        if (CResManager.s_Instance.AddFX(row.Effect_Path, lasts ? 0 : ShortEffect,
            Node.Position, Node.Rotation, Node, isImmediately: lasts) is { } effect
            && lasts) // lasting effects are shown even at a low frame rate
        {
            m_dicBuffFX[buff] = effect;
        }
    }

    public virtual void EndBuff(uint buff)
    {
        Forget(buff);
        if (CGameTable.BuffData.IsKey(buff))
        {
            TellSkillBar(added: false, CGameTable.BuffData.GetValue(buff));
        }
    }

    /// <summary>Only players have this effect.</summary>
    public virtual void SetPlayerExclusiveEffect() { }

    public void StealthRender(bool on)
    {
        IsStealthRender = on;
        foreach (Renderer renderer in m_Renderers)
        {
            Array.ForEach(renderer.Materials, material => material.Set("_Fade", on ? Translucent : 0));
        }
    }

    public void HideRender(bool on)
    {
        IsHideRender = on;
        m_Renderers.ForEach(renderer => renderer.Enabled = !on);
        ShowEffects();
    }

    /// <summary>Hides the effects, too, as a light or a ring would show where a hidden character is.</summary>
    protected void ShowEffects() => Node.AllBelow<CInstFx>().ForEach(effect => effect.Node.ActiveSelf = InViewport && !IsHideRender);

    private void HideNewBody()
    {
        if (IsStealthRender)
        {
            StealthRender(true);
        }
        if (IsHideRender)
        {
            HideRender(true);
        }
    }

    private void ShowBody()
    {
        foreach (Renderer renderer in m_Renderers.Where(static part => part != null)) // parts of former clothes may be destroyed already
        {
            renderer.Enabled = true;
            if (renderer.Fade > 0)
            {
                Array.ForEach(renderer.Materials, static material => material.Set("_Fade", 0));
            }
        }
    }

    /// <summary>Takes over the buffs that the character had when it appeared.</summary>
    private void TakeFirstBuffs()
    {
        if (EnterActor?.ActorData is not { } data)
        {
            return;
        }
        if (data.m_bAppearType != EAppearType.AT_None)
        {
            CResManager.s_Instance.AddFX("Effects/Com/Fx_Teleport_End", ShortEffect, Node.Position, Node.Rotation);
            _appears = true;
        }
        data.m_vecDebuff.ForEach(AddBuff);
        bool hides = data.m_vecDebuff.Exists(IsHideBuff);
        (IsStealthRender, IsHideRender) = (hides && IsMyPlayer, hides && !IsMyPlayer);
        data.m_vecDebuff.Clear();
    }

    private void EndBuffsOfTheLiving()
    {
        foreach (uint buff in m_dicBuffFX.Keys)
        {
            if (CGameTable.BuffData.GetValue(buff).Dead_Delete)
            {
                DeleteEffect(buff);
            }
        }
    }

    private void ClearBuffs()
    {
        foreach (uint buff in m_dicBuffFX.Keys)
        {
            DeleteEffect(buff);
        }
        AppliedBuffs.Clear();
        PlayerExclusiveEffects.Clear();
        IsStealthRender = IsHideRender = false;
    }

    private void Forget(uint buff)
    {
        DeleteEffect(buff);
        AppliedBuffs.Remove(buff);
        if (PlayerExclusiveEffects.Remove(buff))
        {
            SetPlayerExclusiveEffect();
        }
    }

    private void DeleteEffect(uint buff)
    {
        if (m_dicBuffFX.Remove(buff, out CInstFx? effect) && effect != null)
        {
            effect.DeleteFx();
        }
    }

    /// <summary>Tells the skill bar about a buff of the target, as some skills can only be used with it.</summary>
    private void TellSkillBar(bool added, CGameTable.SBuffData row)
    {
        if (row.Condition_Group != 0 && CActorMyPlayer.HasInstance && !IsMyPlayer && CActorMyPlayer.s_Instance.IsAttackTarget(this))
        {
            Broker.Publish(new UniRxMessage.ChangedTargetBuff(isLostTarget: false, added, row.Condition_Group));
        }
    }
}
