namespace Tiv;

/// <summary>Plays a sound of a place, such as a bell or frogs, again and again after pauses of varying length.</summary>
internal sealed class CallNowAndThen : Component
{
    private SoundSource _source = null!;
    private float _left;

    public string Sound { get; set; } = "";
    public float Radius { get; set; } = 10;
    public float Least { get; set; } = 10;
    public float Most { get; set; } = 20;

    protected override void OnCreate()
    {
        _source = Node.Add<SoundSource>();
        _source.Part = SoundPart.Place;
        _left = Pause();
    }

    protected override void OnFrame()
    {
        SoundDistance.Hear(_source, Node.Position, Radius);
        if ((_left -= Clock.Delta) > 0)
        {
            return;
        }
        _left = Pause();
        if (_source.Volume > 0)
        {
            _source.Sound = Scenes.Assets?.Get<Sound>(CResManager.OneTake(Sound));
            _source.Play();
        }
    }

    private float Pause() => float.Lerp(Least, Most, Luck.Any.NextSingle());
}
