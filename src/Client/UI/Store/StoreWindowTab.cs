namespace Tiv;

/// <summary>Which goods a tab of the store stands for.</summary>
internal sealed class StoreWindowTab : CUIBase
{
    [Authored] public EStoreCategory tabType;
}
