namespace Tiv;

/// <summary>The sign before the first picture.</summary>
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

    /// <summary>In and out again.</summary>
    protected override void OnFrame()
    {
        _time += Clock.Delta;
        _look.Alpha = Math.Clamp(Math.Min(_time, SequenceTime - _time) / FadeTime, 0, 1);
    }

    /// <summary>In Korea the whole sign is shown.</summary>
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
