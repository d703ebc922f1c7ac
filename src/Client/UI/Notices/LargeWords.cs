namespace Tiv;

/// <summary>Large words across the picture, above or below the player: nobody is hidden by the news of their own victory.</summary>
internal sealed class LargeWords : CUIBase
{
    private const float Higher = 392;

    /// <summary>At the left stands whoever speaks, and only the sky is free.</summary>
    private static readonly Vector2 s_inTalk = new(110, 502);

    private static LargeWords? s_last;
    private bool _low;

    /// <summary>Small lines stand above them then, and the chat waits: they reach over it.</summary>
    public static bool AreLow => s_last.Alive() is { Node.Active: true, _low: true };

    protected override void OnShown()
    {
        s_last = this;
        const float Top = 0.36f; // of low words, in the picture's height
        _low = !CActorMyPlayer.HasInstance || !CMainCamera.HasInstance || CMainCamera.s_Instance.ToViewport(CActorMyPlayer.s_Instance.Node.Position).Y > Top;
        OnFrame();
    }

    protected override void OnFrame() => Node.Parent!.Get<UIBox>()!.Offset = CUIManager.s_Instance.IsTalking ? s_inTalk
        : new Vector2(0, _low ? CUIManager.s_Instance.m_UIMainHUD?.UIQuickSlotManager.SecondRow ?? 0 : Higher);
}
