namespace Tiv.LocalWorld.Game;

/// <summary>A war or another event that begins automatically.</summary>
internal interface IEvent
{
    Appointment When { get; }
    bool IsOn { get; }
    void Begin();
}

/// <summary>Begins each event at its time, unless it is already running.</summary>
internal sealed class Calendar(World world) : Requests(world)
{
    public override void Tick(double seconds)
    {
        if (World.Data == null || !World.Get<Field>().Heroes.Any())
        {
            return;
        }
        foreach (IEvent next in World.Subjects.OfType<IEvent>())
        {
            if (next.When.HasCome() && !next.IsOn)
            {
                next.Begin();
            }
        }
    }
}
