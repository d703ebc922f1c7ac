/*
 * Plays a short walk of the departing pets across the map and hides itself when the walk
 * completes, whether by itself or by a tap.
 */
namespace Tiv;

/// <summary>Shows pets that set out across the map. A tap skips it.</summary>
internal sealed class PetDeparture : CUIBase
{
    private const float Lasts = 2;
    private const float Steps = 9;
    private const float Hop = 14;

    [Widget] private UIBox m_Way = null!;
    [Widget] private PetFace[] m_Travellers = [];
    [Widget] private UIButton m_btnSkip = null!;
    private Tween? _walk;

    public void Play(IReadOnlyList<int> pets)
    {
        ACTIVE = true;
        for (int i = 0; i < m_Travellers.Length; i++)
        {
            // Faces beyond the number of pets read 0 and are hidden.
            m_Travellers[i].ACTIVE = pets.ElementAtOrDefault(i) != 0;
            m_Travellers[i].Show((uint)pets.ElementAtOrDefault(i));
        }
        // The absolute sine gives nine hops, each 14 high, and ends on the ground.
        _walk = Tween.Run(Node, Lasts, Ease.In,
            share => m_Way.Slide(new Vector2(share * Node.Get<UIBox>()!.Size.X, Hop * MathF.Abs(MathF.Sin(share * Steps * MathF.PI)))));
        _walk.Completed.Add(() => ACTIVE = false);
    }

    protected override void OnCreate() => m_btnSkip.Clicked.Add(() => _walk.Alive()?.Complete());
}
