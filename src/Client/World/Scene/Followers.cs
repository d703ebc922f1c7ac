namespace Tiv;

/// <summary>Turns towards something.</summary>
internal sealed class LookAtTarget : Component
{
    public Node? target;

    protected override void OnFrame()
    {
        if (target != null && target.Position != Node.Position)
        {
            Node.Rotation = CameraAngles.Look(target.Position - Node.Position);
        }
    }
}

/// <summary>Walks after something.</summary>
internal sealed class MoveToTarget : Component
{
    public Node? target;
    public NavAgent? agent;

    protected override void OnFrame()
    {
        if (target != null && agent != null)
        {
            agent.Target = target.Position;
        }
    }
}

/// <summary>Begins its movement somewhere, so that a row of the same things doesn't sway in step.</summary>
internal sealed class RandomStartAnimation : Component
{
    public float Time_Min;
    public float Time_Max = 1;

    protected override void OnStart()
    {
        if (Node.Get<Animator>() is { States: [{ } first, ..] })
        {
            first.Time = Time_Min + Luck.Any.NextSingle() * (Time_Max - Time_Min);
        }
    }
}
