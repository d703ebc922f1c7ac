using System.Collections;

namespace Tiv;

/// <summary>A wheel whose sections are as wide as the table says. It turns until the pointer stands in the section that was won.</summary>
internal sealed class RouletteWheel : CUIBase, IPointer
{
    /// <summary>How many degrees the pointer keeps from the edges of a section, so that the result is clear.</summary>
    private const int Margin = 3;

    /// <summary>The icons of the prizes: their distance from the middle, and their size. Narrow sections have no room for one.</summary>
    private const float Outwards = 150, LargestSign = 60, SmallestSign = 20;

    /// <summary>The opacity of the other sections once one was won.</summary>
    private const float Pale = 0.3f;
    private static readonly Curve s_slowing = Curve.Handles(0.15f, 0.55f, 0.25f, 1);

    [Widget] private Node m_Trans_Roulette = null!;
    [Widget] private List<Picture> m_Sections = [];
    [Widget] private List<Picture> _signs = [];
    [Widget] private Node m_SpinSound = null!;
    private (int Middle, int Width)[] _tiers = [];
    private float _angle;
    private float _held;

    /// <summary>Raised when the player has turned the wheel by hand and lets go.</summary>
    public Signal Thrown { get; } = new();
    public bool ByHand { get; set; }
    public int TierCount => _tiers.Length;

    /// <summary>Each section shows the first of its prizes.</summary>
    public void Show(CGameTable.SRouletteData row, IEnumerable<CGameTable.SRouletteReward> prizes)
    {
        _tiers = row.Sections;
        ILookup<int, uint> things = prizes.ToLookup(static prize => prize.Tier - 1, static prize => prize.Reward_Item_index);
        for (int tier = 0; tier < m_Sections.Count; tier++)
        {
            Picture section = m_Sections[tier];
            section.Node.ActiveSelf = tier < _tiers.Length;
            if (tier < _tiers.Length)
            {
                section.Fill = _tiers[tier].Width / 360f;
                section.Node.LocalRotation = Turned(-_tiers[tier].Middle - (_tiers[tier].Width / 2f));
            }
            ShowSign(_signs[tier], tier < _tiers.Length ? _tiers[tier] : default, things[tier].FirstOrDefault());
        }
    }

    private static void ShowSign(Picture sign, (int Middle, int Width) section, uint thing)
    {
        (float sin, float cos) = MathF.SinCos(section.Middle * MathF.PI / 180);
        float size = Math.Min(LargestSign, section.Width * MathF.PI / 180 * Outwards * 0.8f);
        sign.Sprite = CGameTable.ItemData.GetValue(thing) is { } row ? CSpriteAtlas.GetItemSprite(row.m_Icon_Img) : null;
        sign.Node.ActiveSelf = size >= SmallestSign && sign.Sprite != null;
        UIBox box = sign.Node.Get<UIBox>()!;
        box.Wide = Length.Of(size);
        box.High = Length.Of(size);
        box.Offset = new Vector2(sin, cos) * Outwards;
        sign.Node.LocalRotation = Turned(-section.Middle);
    }

    /// <summary>Fades all sections but the one that was won, until the wheel turns again.</summary>
    /// <param name="won">The section that was won; null for none.</param>
    public void Mark(int? won)
    {
        for (int tier = 0; tier < m_Sections.Count; tier++)
        {
            float alpha = won == null || tier == won ? 1 : Pale;
            m_Sections[tier].Color = m_Sections[tier].Color.WithAlpha(alpha);
            _signs[tier].Color = _signs[tier].Color.WithAlpha(alpha);
        }
    }

    /// <summary>An angle at which the pointer stands inside the section.</summary>
    public static int RestingAngle(int middle, int width, Random luck)
    {
        int free = Math.Max(1, (width / 2) - Margin);
        return middle + luck.Next(-free, free);
    }

    /// <param name="skipped">The spin jumps to its end as soon as this returns true.</param>
    public IEnumerator Spin(int tier, float seconds, int turns, Func<bool> skipped)
    {
        (int middle, int width) = _tiers[Math.Clamp(tier, 0, _tiers.Length - 1)];
        float from = _angle % 360;
        float to = RestingAngle(middle, width, Luck.Any) + (360 * turns);
        Mark(null);
        m_SpinSound.ActiveSelf = true;
        for (double begun = Clock.Now; Clock.Now < begun + seconds && !skipped();)
        {
            Turn(from + ((to - from) * s_slowing.At((float)(Clock.Now - begun) / seconds)));
            yield return null;
        }
        Turn(to);
        m_SpinSound.ActiveSelf = false;
    }

    /// <summary>If the window closes, the spin ends, and its sound with it.</summary>
    protected override void OnHidden() => m_SpinSound.ActiveSelf = false;

    public bool TakesTaps => false;

    public void OnPointer(PointerKind kind, PointerEvent pointer)
    {
        if (!ByHand)
        {
            return;
        }
        switch (kind)
        {
            case PointerKind.DragBegin:
                Mark(null);
                _held = _angle - Towards(pointer.PressedAt);
                break;
            case PointerKind.DragStep:
                Turn(_held + Towards(pointer.Position));
                break;
            // a player who turns the wheel back doesn't want to pay
            case PointerKind.DragEnd when Vector2.Distance(pointer.Position, pointer.PressedAt) > UIPointers.DragDistance:
                Thrown.Raise();
                break;
        }
    }

    private float Towards(Vector2 at)
    {
        Vector2 way = at - m_Trans_Roulette.Get<UIBox>()!.ScreenMiddle;
        return MathF.Atan2(way.Y, way.X) * 180 / MathF.PI;
    }

    private void Turn(float angle)
    {
        _angle = angle;
        m_Trans_Roulette.LocalRotation = Turned(angle);
    }

    /// <summary>Turns anticlockwise.</summary>
    private static Quaternion Turned(float degrees) => Quaternion.CreateFromAxisAngle(Vector3.UnitZ, degrees * MathF.PI / 180);
}
