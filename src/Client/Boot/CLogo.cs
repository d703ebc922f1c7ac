namespace Tiv;

/// <summary>The logo at the start. It stays until the first screen takes its place.</summary>
internal sealed class CLogo : CUIBase
{
    /// <summary>Short, because the screens before and after show the same sign.</summary>
    private const float BackgroundTime = 0.1f;
    private const float SequenceTime = 1.3f;

    protected override void OnCreate()
    {
        CallAfter(BackgroundTime, Intro_BG_End);
        CallAfter(SequenceTime, MoveNextScenes);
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
