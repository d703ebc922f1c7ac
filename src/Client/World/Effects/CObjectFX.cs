/*
 * Switches an object's parts through two independent pairs of lists, one for being available and
 * one for being on, where each pair shows one list and hides the other.
 */
namespace Tiv;

/// <summary>Shows parts of an object's model depending on its state.</summary>
internal sealed class CObjectFX : Component
{
    public Node[] m_arrActive = [];
    public Effect[] m_arrActiveParticleSystem = [];
    public Node[] m_arrDisable = [];
    public Node[] m_arrOn = [];
    public Node[] m_arrOFF = [];

    public void SetAvailable(bool available)
    {
        Show(m_arrActive, available);
        // Runs after m_arrActive, so a node in both lists ends up as this one says.
        Show(m_arrDisable, !available);
        foreach (Effect effect in m_arrActiveParticleSystem)
        {
            if (effect != null)
            {
                // Only the looping is changed here; the effect's node isn't hidden.
                effect.Loops = available;
            }
        }
    }

    public void SetOn(bool on)
    {
        Show(m_arrOn, on);
        Show(m_arrOFF, !on);
    }

    private static void Show(Node[] parts, bool shown)
    {
        foreach (Node part in parts)
        {
            part.ActiveSelf = shown;
        }
    }
}
