/*
 * Shows one card on a grid of four by three and animates its turning and moving. The turn drives
 * _width and the move drives _middle, and both call Stand, which sets the anchors from the two, so
 * a card can turn and move at once. The owner gives it a pet with InitCard and a place with Put,
 * and hears of a click through Tapped.
 */
namespace Tiv;

/// <summary>A card of the pairs game: a blanket with a pet under it.</summary>
internal sealed class CUIEventMatchCardSlot : CUIBase
{
    public const float TurnTime = 0.45f;
    private const int Columns = 4;
    private const int Rows = 3;
    private const float EffectTime = 1;

    [Widget] private UIButton m_btnOpen = null!;
    [Widget] private Node m_imgCardBack = null!;
    [Widget] private Node m_imgFront = null!;
    [Widget] private Picture m_imgCardGrade = null!;
    [Widget] private Picture m_imgCard = null!;
    [Widget] private Node m_objSelectFx = null!;
    [Widget] private Node m_fxSuccess = null!;
    private Vector2 _middle;
    private float _width = 1;

    public Signal Tapped { get; } = new();
    public bool IsFront { get; private set; }

    /// <summary>
    /// The middle of a slot as a share of the parent, counted from the upper left: slot 5 is column
    /// 1, row 1, so (1.5 / 4, 1 - 1.5 / 3) = (0.375, 0.5).
    /// </summary>
    public static Vector2 PlaceOf(int slot) => new((slot % Columns + 0.5f) / Columns, 1 - (slot / Columns + 0.5f) / Rows);

    public void InitCard(int pet)
    {
        CGameTable.SPetData row = CGameTable.PetData.GetValue((uint)pet);
        m_imgCard.Sprite = CSpriteAtlas.GetPetMarkSprite(row.Pet_Image);
        m_imgCardGrade.Color = CGameUtility.GetPetGradeColor(row.Grade);
        m_objSelectFx.ActiveSelf = m_fxSuccess.ActiveSelf = false;
        SetFlipOverCardAtOnce(false);
    }

    public void SetSelect(bool on) => m_objSelectFx.ActiveSelf = on;

    public void SetFlipOverCardAtOnce(bool front)
    {
        IsFront = front;
        m_imgFront.ActiveSelf = front;
        m_imgCardBack.ActiveSelf = !front;
    }

    /// <summary>Turns the card: it becomes narrower until it is seen from the edge, then shows its other side.</summary>
    public void SetFlipOverCard(bool front)
    {
        if (front == IsFront)
        {
            return;
        }
        // Set when the turn begins, so a second call for the same side does nothing while the card
        // still turns.
        IsFront = front;
        Tween.Run(Node, TurnTime, Ease.InOut, share =>
        {
            // The width falls from 1 to 0 at half time and grows back to 1; a share of 0.25 gives
            // 0.5.
            _width = Math.Abs(1 - 2 * share);
            if (share >= 0.5f)
            {
                SetFlipOverCardAtOnce(IsFront);
            }
            Stand();
        });
    }

    public void Put(Vector2 middle)
    {
        _middle = middle;
        Stand();
    }

    public void MoveTo(Vector2 middle, float time)
    {
        Vector2 from = _middle;
        Tween.Run(Node, time, Ease.InOut, share => Put(Vector2.Lerp(from, middle, share)));
    }

    public void PlaySuccess()
    {
        m_fxSuccess.ActiveSelf = true;
        CallAfter(EffectTime, () => m_fxSuccess.ActiveSelf = false);
    }

    protected override void OnCreate() => m_btnOpen.Clicked.Add(Tapped.Raise);

    private void Stand()
    {
        // Half a cell each way, narrowed by _width, so the card turns about its own middle.
        Vector2 half = new Vector2(_width / Columns, 1f / Rows) / 2;
        Node.Get<UIBox>()!.SetAnchors(_middle - half, _middle + half);
        m_imgCard.Node.LocalScale = m_imgCardBack.LocalScale = new Vector3(_width, 1, 1);
    }
}
