namespace Tiv;

/// <summary>What a row of a scroll view shows; the views hand it on without looking inside.</summary>
internal class CBaseScrollItem;
