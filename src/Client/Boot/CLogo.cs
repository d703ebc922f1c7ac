namespace Tiv;

/// <summary>The logo at the start.</summary>
internal sealed class CLogo : CUIBase
{
    private const float BackgroundTime = 0.9f;
    private const float SequenceTime = 1.3f;
    private const float FadeTime = 0.4f;

    private UIGroup _look = null!;
    private float _time;

    protected override void OnCreate()
    {
        _look = Node.Add<UIGroup>();
        _look.Alpha = 0;
        CallAfter(BackgroundTime, Intro_BG_End);
        CallAfter(SequenceTime, MoveNextScenes);
    }

    /// <summary>Fades the logo in and out.</summary>
    protected override void OnFrame()
    {
        _time += Clock.Delta;
        _look.Alpha = Math.Clamp(Math.Min(_time, SequenceTime - _time) / FadeTime, 0, 1);
    }

    /// <summary>When the background has ended, the logo is skipped everywhere except in Korea.</summary>
    private void Intro_BG_End()
    {
        if (!ProjectSetting.IsKoreaServer())
        {
            MoveNextScenes();
        }
    }

    private void MoveNextScenes()
    {
        CancelCalls();
        Scenes.Load("Intro", add: false);
    }
}
