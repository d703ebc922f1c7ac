namespace Tiv.LocalWorld.Game;

/// <summary>Anyone who can move, attack and fall.</summary>
internal abstract class Fighter : Entity
{
    protected Fighter(uint id, EObjectBaseType kind) : base(id, kind) => Effects = new RunningEffects(this);

    public byte Level { get; protected set; } = 1;
    public int Health { get; set; }

    /// <summary>The fighter's side in a war; 0 for none.</summary>
    public byte Team { get; set; }

    /// <summary>Everybody sees that this fighter has won several fights in a row.</summary>
    public bool IsWanted { get; set; }
    public int MaxHealth { get; protected set; }
    public bool IsAlive => Health > 0;
    public bool IsHidden => Effects.Has(EEffectOptionType.EOT_Shadow_Hiding);

    /// <summary>The fighter can't walk at the moment. The way is continued afterwards.</summary>
    public bool IsHeld => Effects.Has(EEffectOptionType.EOT_Walk_Block);
    public Way Way { get; } = new();

    /// <summary>Counts sudden changes of place, and ended fights. Hits from before no longer count, neither the fighter's own nor those of others.</summary>
    public int Jumps { get; set; }
    public RunningEffects Effects { get; }

    /// <summary>Radius of the body.</summary>
    public virtual float Radius => 0.5f;
    public virtual int Defence => 0;
    public virtual int Accuracy => 0;
    public virtual bool Runs => true;
    protected abstract float PlainSpeed { get; }
    public virtual float Speed => PlainSpeed * Math.Max(0.1f, 1 + Effects.Sum(EEffectOptionType.EOT_Run_Speed_Rate) / Abilities.Percent);

    /// <summary>Factor for the damage of the fighter's attacks, from effects.</summary>
    public virtual float Force => 1 + Effects.Sum(EEffectOptionType.EOT_Attack_Damage_Rate) / Abilities.Percent;

    /// <summary>Share of damage that effects take away.</summary>
    public virtual float Reduction => Effects.Sum(EEffectOptionType.EOT_Reduce_DMG) / Abilities.Percent;

    public override void Tick(double seconds)
    {
        if (!IsAlive)
        {
            return;
        }
        Effects.Tick(seconds);
        if (Way.Moves && !IsHeld)
        {
            Vector3 before = Position;
            Position = Way.Advance(Position, Speed * (float)seconds, Zone.Map.Ground);
            if (Way.IsPath)
            {
                LookAt(Position + (Position - before));
            }
        }
    }

    public bool IsEnemyOf(Fighter other) => Team != 0 && other.Team != 0 && Team != other.Team;

    /// <summary>Called when the fighter was hit or attacked.</summary>
    public virtual void Struck(Fighter by, int damage) { }

    /// <summary>Called when the fighter has no health left.</summary>
    public abstract void Fall(Fighter by);

    public void Stop()
    {
        Way.Stop();
        Zone.TellMove(this);
    }

    protected T Living<T>(T record) where T : CNetData.CCreatureData
    {
        record.m_bAlive = IsAlive ? (byte)1 : (byte)0;
        record.m_bLevel = Level;
        record.m_nMaxHP = MaxHealth;
        record.m_nCurHP = Health;
        record.m_bTeamID = Team;
        record.m_vecDebuff.AddRange(Effects.Seen);
        return Placed(record);
    }
}
