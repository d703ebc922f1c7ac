namespace Tiv;

/// <summary>Large words across the picture, above or below the player: nobody is hidden by the news of their own victory.</summary>
internal sealed class LargeWords : CUIBase
{
    private const float Higher = 392;

    /// <summary>Small lines stand above them then.</summary>
    public bool AreLow { get; private set; }

    protected override void OnShown()
    {
        const float Top = 0.36f; // of low words, in the picture's height
        AreLow = !CActorMyPlayer.HasInstance || !CMainCamera.HasInstance || CMainCamera.s_Instance.ToViewport(CActorMyPlayer.s_Instance.Node.Position).Y > Top;
        Node.Parent!.Get<UIBox>()!.Offset = new Vector2(0, AreLow ? 0 : Higher);
    }
}
