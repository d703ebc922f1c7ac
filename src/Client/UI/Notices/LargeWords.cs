namespace Tiv;

/// <summary>Large words across the lower part of the picture. Small lines stand above them meanwhile.</summary>
internal sealed class LargeWords : CUIBase;
