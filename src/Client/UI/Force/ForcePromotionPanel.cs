/*
 * Shows what a force needs for its next level and asks the server to raise it. Open sets the
 * force, the level texts and the list of possible options; OnDraw keeps the material slots, the
 * price and the button up to date. Touching a slot opens the popup for its item, and the request
 * is sent once the player confirms. The completion message sets _done, which freezes the slots and
 * the price, since Level and Row follow the force data.
 */
using R3;

namespace Tiv;

/// <summary>Raises a force to its next level. The force must have all its experience, and the items that it needs are given one by one.</summary>
internal sealed class ForcePromotionPanel : CUIBase
{
    [Widget] private CUIForcePromotionMaterialSlot[] promotionMaterials = [];
    [Widget] private CUIScrollViewBaseUint promotionScrollView = null!;
    [Widget] private Label currentLevelText = null!;
    [Widget] private Label nextLevelText = null!;
    [Widget] private Node resultObject = null!;
    [Widget] private Label optionText = null!;
    [Widget] private Effect _risen = null!;
    [Widget] private Label costText = null!;
    [Widget] private Button promotionButton = null!;
    [Widget] private Button closePanelButton = null!;
    [Widget] private CUIForcePromotionCollectPopup promotionCollectPopup = null!;
    private List<ForceOptionLine> _possible = [];
    private EForceType forceType;

    /// <summary>Set after the force has risen. The panel then shows the new option until it opens again.</summary>
    private bool _done;

    private static CNetData Data => CNetData.s_Instance;
    private int Level => Data.Forces.GetForceLevel(forceType);

    public void Initialize(CUIForceWindow window)
    {
        // Reads the field at each call, so Open can replace the list; an index past its end gives
        // null.
        promotionScrollView.OnGetItem = at => _possible.ElementAtOrDefault(at);
        Array.ForEach(promotionMaterials, slot => slot.Touched.Add(() => promotionCollectPopup.Open(forceType, slot)));
        promotionButton.Clicked.Add(() => ForceQuestion.Ask(CLocalization.GetValue("Force_Up_Info"),
            () => CNetHandler.s_Instance.cs_force_levelup_req(forceType)));
        closePanelButton.Clicked.Add(() => window.OpenPanel(EForcePanelType.Information));
        Broker.Receive<UniRxMessage.CompletedForcePromotion>().Subscribe(OnCompletedPromotion).EndWith(this);
        Broker.Receive<UniRxMessage.UpdateForceMaterials>().Subscribe(_ => promotionCollectPopup.ACTIVE = false).EndWith(this);
        this.Hear(CNetHandler.s_Instance.ChoiceLost, () =>
        {
            if (ACTIVE)
            {
                window.OpenPanel(EForcePanelType.Information); // the force may have risen already
            }
        });
        promotionCollectPopup.ACTIVE = ACTIVE = false;
    }

    public void Open(EForceType kind)
    {
        // Comes first because Level depends on this field.
        forceType = kind;
        _done = false;
        ACTIVE = true;
        resultObject.ActiveSelf = _risen.Node.ActiveSelf = false;
        // Written here and not in OnDraw, so that after a rise from 3 to 4 the texts still say 3
        // and 4.
        currentLevelText.Text = $"{CNetData.ForceContainer.NameOf(kind)} {CUIForceExp.LevelText(Level)}";
        nextLevelText.Text = CUIForceExp.LevelText(Level + 1);
        _possible = ForceOptionLine.Possible(kind, Level + 1);
        promotionScrollView.SetListItems(_possible.Count);
    }

    public void Close() => promotionCollectPopup.ACTIVE = ACTIVE = false;

    /// <summary>Returns false if no popup was open.</summary>
    public bool ClosePopup() => promotionCollectPopup.ACTIVE && !(promotionCollectPopup.ACTIVE = false);

    /// <summary>
    /// Found in two steps: the row of the current level names a group, and that group's row holds
    /// the materials and the price. Null if the group isn't in the table, which OnDraw reports as
    /// ERR_MAX_LEVEL.
    /// </summary>
    private ForceUpData? Row =>
        CGameTable.ForceUpTable.DicContainer.GetValueOrDefault(
            (uint)(CGameTable.ForceLevelTable.GetData(forceType, Level)?.UpGroupIndex ?? 0));

    /// <summary>After the force has risen, the items and the price of this level stay visible.</summary>
    protected override void OnDraw()
    {
        ForceUpData? row = Row;
        bool rises = row != null && Level < CGameTable.ForceLevelTable.GetMaxLevel((int)forceType);
        string? highest = Needs.That(rises, "ERR_MAX_LEVEL");
        if (_done)
        {
            CGameUtility.SetButtonActive(promotionButton, highest ?? CLocalization.GetValue("ERR_NOT_FULL_FORCE_EXP"));
            return;
        }
        for (int at = 0; at < promotionMaterials.Length; at++)
        {
            // A slot that the row has no items for gets an empty list, and Show then hides it.
            // PromotionMaterials is still indexed for it, so it needs an entry for every slot.
            List<uint> items = row?.Materials.ElementAtOrDefault(at) ?? [];
            promotionMaterials[at].Show(at, items,
                row?.RequiredEnchantGrade.ElementAtOrDefault(at) ?? 0, Data.Forces.PromotionMaterials[forceType][at]);
        }
        // Slots that need nothing count as filled: with two lists for three slots, the third
        // passes without an item.
        bool all = Enumerable.Range(0, promotionMaterials.Length)
            .All(at => row?.Materials.ElementAtOrDefault(at) is not { Count: > 0 }
                || Data.Forces.PromotionMaterials[forceType][at] != 0);
        bool affordable = CGameUtility.ShowPrice(costText, row?.Cost ?? 0, Data.m_PropertyData.Gold);
        // The first reason that isn't null wins: highest level, then missing materials, then gold.
        CGameUtility.SetButtonActive(promotionButton, highest ?? Needs.Materials(all) ?? Needs.Gold(affordable));
    }

    private void OnCompletedPromotion(UniRxMessage.CompletedForcePromotion option)
    {
        if (ACTIVE)
        {
            _done = true;
            // The message counts grades from 0 and ForceOptionLine from 1: a 2 is passed as 3, and
            // Color takes the 1 off again.
            new ForceOptionLine(option.EffectID, option.OptionValueColor + 1).Write(optionText);
            resultObject.ActiveSelf = _risen.Node.ActiveSelf = true;
        }
    }
}
