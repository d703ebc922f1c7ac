namespace Tiv;

/// <summary>A bell, a hinge, frogs: heard near its place, after a pause that is never quite the same.</summary>
internal sealed class CallNowAndThen : Component
{
    private float _left;

    public string Sound { get; set; } = "";
    public float Radius { get; set; } = 10;
    public float Least { get; set; } = 10;
    public float Most { get; set; } = 20;

    protected override void OnCreate() => _left = Pause();

    protected override void OnFrame()
    {
        if ((_left -= Clock.Delta) > 0)
        {
            return;
        }
        _left = Pause();
        if (CMainCamera.HasInstance && CMainCamera.s_Instance.GetCameraTargetDist(Node.Position) <= Radius)
        {
            CResManager.s_Instance.AddSoundFX(Sound, 1, Node, isAdjustVolumeFromMyPlayer: true);
        }
    }

    private float Pause() => float.Lerp(Least, Most, Luck.Any.NextSingle());
}
