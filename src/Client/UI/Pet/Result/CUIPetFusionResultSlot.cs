/*
 * Shows one drawn pet as a card and runs its opening. SetPetFusionResult lays the card face down
 * with its set of faces, CardOpenClick starts Reveal, and Reveal takes the face and width for each
 * frame from CardSpin. SkipCardEvent puts the card into its open state, whether Reveal has come to
 * its end or the popup cuts it short. Touched makes the popup check its cards again, so
 * GetCardOpen and m_coOpenEvent must be up to date before it is raised.
 */
using System.Collections;

namespace Tiv;

/// <summary>A card that lies face down until it is tapped. It then turns through other pets until it stops at the one that was drawn.</summary>
internal sealed class CUIPetFusionResultSlot : CUIBase
{
    /// <summary>Pets of this grade and above get an additional glow.</summary>
    private const EPatGrade Triumph = EPatGrade.EP_LEGEND;

    [Widget] private Node m_Card = null!;
    [Widget] private Node m_Back = null!;
    [Widget] private PetFace m_imgCard = null!;
    [Widget] private Label m_PetName = null!;
    [Widget] private UIButton m_Toggle = null!;
    [Widget] private Node m_BeforEffect = null!;
    [Widget] private Node m_CardOpenEffect = null!;
    [Widget] private Node m_CardEndEffect = null!;
    [Widget] private EffectPicture m_ExpectEffects = null!;
    [Widget] private EffectPicture m_FinalEffects = null!;
    [Widget] private EffectPicture m_BeforAdvancedEffect = null!;
    [Widget] private EffectPicture m_AfterAdvancedEffect = null!;
    [Widget] private Node m_goAlart = null!;
    private PetDecoys _decoys = new([0], -1, false);
    private Routine? m_coOpenEvent;
    private bool _new;
    private float _nameSize;

    /// <summary>Raised when the card begins to turn, and when it is open.</summary>
    public Signal Touched { get; } = new();
    public bool GetCardOpen { get; private set; }
    public bool IsDoingOpenEvent => m_coOpenEvent != null;

    private uint Pet => _decoys.Faces[0];

    public void SetPetFusionResult(PetDecoys decoys, bool isNew)
    {
        // A turn still running for the previous pet would otherwise go on and open the card.
        StopRoutine(m_coOpenEvent);
        _decoys = decoys;
        _new = isNew;
        m_coOpenEvent = null;
        GetCardOpen = false;
        m_PetName.Text = "";
        m_Card.LocalScale = Vector3.One;
        m_Back.ActiveSelf = m_BeforEffect.ActiveSelf = true;
        m_FinalEffects.Node.ActiveSelf = false;
        m_ExpectEffects.Node.ActiveSelf = false;
        m_CardEndEffect.ActiveSelf = false;
        m_CardOpenEffect.ActiveSelf = false;
        m_goAlart.ActiveSelf = false;
        m_imgCard.ACTIVE = false;
        m_BeforAdvancedEffect.Node.ActiveSelf = m_AfterAdvancedEffect.Node.ActiveSelf = false;
    }

    /// <summary>When the card is enlarged, its name gets a larger font instead, because enlarged letters are blurred.</summary>
    public void WriteLarge(float scale)
    {
        // The first size is kept as the base, so repeated calls don't multiply: 20 at scale 1.8
        // gives 36, and a later call with 1 gives 20 again.
        _nameSize = _nameSize > 0 ? _nameSize : m_PetName.FontSize;
        m_PetName.FontSize = _nameSize * scale;
        m_PetName.Wrap = scale <= 1;
        // Undoes the enlargement that the popup applies to the parent of the cards, since the font
        // size already includes it.
        m_PetName.Node.LocalScale = Vector3.One / scale;
    }

    public void CardOpenClick()
    {
        if (!GetCardOpen && !IsDoingOpenEvent && ACTIVE)
        {
            m_CardOpenEffect.ActiveSelf = true;
            // Set before Touched is raised, because the popup reads IsDoingOpenEvent to see
            // whether its cards are all turning.
            m_coOpenEvent = StartRoutine(Reveal());
            Touched.Raise();
        }
    }

    public void SkipCardEvent()
    {
        if (GetCardOpen)
        {
            return;
        }
        StopRoutine(m_coOpenEvent);
        (m_coOpenEvent, GetCardOpen) = (null, true);
        m_Card.LocalScale = Vector3.One;
        m_Back.ActiveSelf = m_BeforEffect.ActiveSelf = m_ExpectEffects.Node.ActiveSelf = m_FinalEffects.Node.ActiveSelf = false;
        m_imgCard.ACTIVE = m_CardEndEffect.ActiveSelf = true;
        m_imgCard.Show(Pet);
        m_PetName.Text = CGameTable.PetData.TryGet(Pet, out var row) ? row.Name : "";
        if (row.Grade >= EPatGrade.EP_ADVANCED)
        {
            Glow(m_AfterAdvancedEffect, Pet);
        }
        if (row.Grade >= Triumph)
        {
            Glow(m_BeforAdvancedEffect, Pet);
        }
        m_goAlart.ActiveSelf = _new;
        Touched.Raise();
    }

    protected override void OnCreate() => m_Toggle.Clicked.Add(CardOpenClick);

    private IEnumerator Reveal()
    {
        List<int> ways = CGameTable.PetPickEventData.GetKeyList();
        m_Back.ActiveSelf = m_BeforEffect.ActiveSelf = false;
        m_imgCard.ACTIVE = true;
        // Again gives two spins, each with its own random way of turning. With no rows in the
        // table the loop is skipped and the card opens at once.
        for (int turns = _decoys.Again ? 2 : 1; turns > 0 && ways.Count > 0; turns--)
        {
            CGameTable.SPetPickEventData way = CGameTable.PetPickEventData.GetValue(ways[Luck.Any.Next(ways.Count)]);
            var spin = new CardSpin(way, _decoys.Faces.Count);
            // A random moment between the two limits: 1 and 3 with a draw of 0.5 give 2.
            float hopesAt = way.ExpectEffectTimeMin + (way.ExpectEffectTimeMax - way.ExpectEffectTimeMin) * Luck.Any.NextSingle();
            while (!spin.IsDone)
            {
                // A slow frame counts as at most 1/30 s, so a frame of 0.2 s doesn't make the card
                // jump over faces; the spin just takes longer.
                spin.Step(Math.Min(Clock.Delta, 1f / 30));
                m_imgCard.Show(_decoys.Faces[spin.Face], owned: false); // only the pet that was drawn appears in its colours
                m_Card.LocalScale = new Vector3(spin.Width, 1, 1);
                // Once lit, this glow stays on while other faces pass, until SkipCardEvent turns
                // it off.
                if (spin.Face == _decoys.Hope && spin.Time > hopesAt)
                {
                    Glow(m_ExpectEffects, _decoys.Faces[spin.Face]);
                }
                yield return null;
            }
            if (turns > 1)
            {
                Glow(m_FinalEffects, Pet);
            }
        }
        // Cleared first, so that SkipCardEvent doesn't stop the routine it is being called from.
        m_coOpenEvent = null;
        SkipCardEvent();
    }

    private static void Glow(EffectPicture effect, uint pet)
    {
        effect.Color = CGameUtility.GetPetGradeColor(CGameTable.PetData.GetValue(pet).Grade);
        effect.Node.ActiveSelf = true;
    }
}
