namespace Tiv;

/// <summary>Places a large notice above or below the player's character, so that it doesn't cover them.</summary>
internal sealed class LargeWords : CUIBase
{
    private const float Higher = 392;

    /// <summary>Place during a talk: the speaker's portrait is at the left, and only the upper part is free.</summary>
    private static readonly Vector2 s_inTalk = new(110, 502);

    private static LargeWords? s_last;
    private bool _low;

    /// <summary>The large notice is at the bottom of the screen. The chat is hidden meanwhile, because the notice would cover it.</summary>
    public static bool AreLow => s_last.Alive() is { Node.Active: true, _low: true };

    protected override void OnShown()
    {
        s_last = this;
        const float Top = 0.36f; // upper edge of a notice at the bottom, as a share of the screen's height
        _low = !CActorMyPlayer.HasInstance
            || !CMainCamera.HasInstance
            || CMainCamera.s_Instance.ToViewport(CActorMyPlayer.s_Instance.Node.Position).Y > Top;
        OnFrame();
    }

    protected override void OnFrame() => Node.Parent!.Get<UIBox>()!.Offset = CUIManager.s_Instance.IsTalking ? s_inTalk
        : new Vector2(0, _low ? CUIManager.s_Instance.m_UIMainHUD?.UIQuickSlotManager.SecondRow ?? 0 : Higher);
}
