using static Tiv.EPlayerPart;

namespace Tiv;

/// <summary>Lasting effects of the best players, the glow of enchanted weapons, and footsteps.</summary>
internal partial class CActorPlayer
{
    /// <summary>In seconds. How long the effect of a new level is shown.</summary>
    public const float LevelLight = 2;

    private const int c_nRunSoundCount = 4;

    private static readonly string[] s_aRunSoundPath =
        ["Sound/s_Foot/default_*", "Sound/s_Foot/water_*", "Sound/s_Foot/metal_*", "Sound/s_Foot/stone_*", "Sound/s_Foot/snow_*"];

    private CInstFx? m_RankEffect;
    private CInstFx? m_PowerEffect;
    private CInstFx? m_PlayerExclusiveEffectObj;
    private bool _hasSoulEffect;

    /// <summary>True if the weapon has a soul enchant. It glows then, except on maps that hide who players are.</summary>
    public bool SoulFx
    {
        get => _hasSoulEffect;
        set
        {
            _hasSoulEffect = value;
            if (_worn[(int)PP_WEAPON].Alive()?.Get<Renderer>() is { } weapon)
            {
                Array.ForEach(weapon.Materials, material => material.Set("_Glow", value && !CMapManager.HidesPlayers ? 1 : 0));
            }
        }
    }

    public void SetRankEffect(int rank) =>
        Show(ref m_RankEffect, rank > 0 ? CGameTable.RankData.GetRankingEffect(rank) : "", "Effects/Com/");
    public void SetPowerEffect(int rank) =>
        Show(ref m_PowerEffect, rank > 0 ? CGameTable.RankData.GetPowerEffect(GetPlayerClass, rank) : "", "Effects/Com/");

    public void ShineForLevel(int level) =>
        CResManager.s_Instance.AddFX(level < 100 ? "Effects/Com/LevelUp" : "Effects/Com/LevelUp2", LevelLight, Node);

    /// <summary>Shows the effects of the best players. They are removed when the character falls, as no body is left to show them on.</summary>
    public void ShowBest()
    {
        SetRankEffect(CNetData.s_Instance.GetRankerPlayer(m_nID));
        SetPowerEffect(CNetData.s_Instance.GetPowerPlayer(GetPlayerClass, m_nID));
        SetPlayerExclusiveEffect();
    }

    /// <summary>Shows the buff effect of the better group; if there are several, the latest.</summary>
    public override void SetPlayerExclusiveEffect()
    {
        List<uint> buffs = PlayerExclusiveEffects;
        uint best = buffs.FindLast(static buff => CGameTable.BuffData.GetValue(buff).Buff_Group_ID == MoreExclusive);
        best = best != 0 ? best : buffs.LastOrDefault();
        Show(ref m_PlayerExclusiveEffectObj, best != 0 ? CGameTable.BuffData.GetValue(best).Effect_Path : "", "");
    }

    /// <summary>Plays a footstep by the kind of ground. Those of other players are quieter.</summary>
    public override void MsgStepRun()
    {
        if (!InViewport || !CMapManager.HasInstance)
        {
            return;
        }
        CMapManager map = CMapManager.s_Instance;
        if (map.ListCellMaterial.TryGetElementAt(map.GetCellIndex(Node.Position), out int kind)
            && s_aRunSoundPath.TryGetElementAt(kind, out string? path) && path != null)
        {
            m_SndRun = CResManager.s_Instance.AddSoundFX(CResManager.OneTake(path, c_nRunSoundCount),
                this == CActorMyPlayer.s_Instance ? 1 : OthersSteps, Node, isAdjustVolumeFromMyPlayer: true) ?? m_SndRun;
        }
    }

    private const float OthersSteps = 0.4f;

    private SoundSource? m_SndRun;

    protected override void SelectSound(string animation)
    {
        if (animation is not (Run or Walk))
        {
            StopSteps();
        }
    }

    private void StopSteps()
    {
        m_SndRun.Alive()?.Stop();
        m_SndRun = null;
    }

    private void DeleteEffects()
    {
        Show(ref m_RankEffect, "", "");
        Show(ref m_PowerEffect, "", "");
        Show(ref m_PlayerExclusiveEffectObj, "", "");
    }

    private void Show(ref CInstFx? effect, string name, string folder)
    {
        effect.Alive()?.DeleteFx();
        effect = string.IsNullOrEmpty(name) || !IsAlive || CMapManager.HidesPlayers
            ? null
            : CResManager.s_Instance.AddFX(folder + name, 0, Node.Position, Node.Rotation, Node, isImmediately: true);
        ShowEffects();
    }
}
