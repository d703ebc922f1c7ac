namespace Tiv;

/// <summary>What all components of the game derive from.</summary>
internal abstract class Base : Component;
