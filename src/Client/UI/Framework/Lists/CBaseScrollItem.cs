namespace Tiv;

/// <summary>Data of one row. Lists pass it on to the row without knowing its content.</summary>
internal class CBaseScrollItem;
