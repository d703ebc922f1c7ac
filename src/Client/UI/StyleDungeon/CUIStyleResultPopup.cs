using System.Collections;

namespace Tiv;

/// <summary>
/// Opens after the victory over a boss. It shows the rewards that everybody gets, and cards of which each player chooses one.
/// The server then leads the players out.
/// </summary>
[Window(UI_UID.StyleDungeonResultPopup, "UI/StyleDungeon_Result", Layer.Popup)]
internal sealed class CUIStyleResultPopup : CUIPopup
{
    private const float Delay = 3;

    [Widget] private CUIListView m_FixedRewardTr = null!;
    [Widget] private CUIListView m_SelectableRewardModel = null!;
    [Widget] private Label m_txtChoose = null!;
    [Widget] private Label m_txtRemainCloseTime = null!;
    private uint m_nMapIndex;
    private double _ends;
    private bool m_bReceivedReward;

    /// <summary>Stays open if the connection is lost and comes back.</summary>
    public CUIStyleResultPopup() => m_blCloseMoveScene = false;

    public override Busy Holds => Busy.Result;

    private static CNetHandler Net => CNetHandler.s_Instance;
    private IEnumerable<CUISelectRewardSlot> Cards => m_SelectableRewardModel.List.Select(static card => card.Get<CUISelectRewardSlot>()!);

    /// <summary>
    /// Opens the popup a moment after the boss has fallen. If the server repeats the message after a lost connection, the time
    /// to choose begins anew.
    /// </summary>
    public static void OpenFor(uint map)
    {
        double ends = Clock.RealNow + CGameTable.GameConfig.Choice_Reward_Time;
        if (Prolong(ends))
        {
            return;
        }
        CUIManager.s_Instance.StartRoutine(OpenOnceRead());

        IEnumerator OpenOnceRead()
        {
            yield return Wait.Seconds(Delay);
            yield return Wait.Until(static () => !CUIManager.s_Instance.IsTellingEnd);
            if (CUIManager.s_Instance.IsCountingGains)
            {
                yield return Wait.Until(static () => !CUIManager.s_Instance.IsCountingGains);
                yield return Wait.Seconds(CUIRewardFXObject.Life); // otherwise the popup would cover the last of the gains
            }
            if (Net.MapID == map && !Prolong(ends)) // the message may have come twice during the pause
            {
                CUIManager.s_Instance.OpenWindow<CUIStyleResultPopup>()?.SetStyleDungeonResultPopup(map, ends);
            }
        }
    }

    public override bool Escape() => IsVisible;

    protected override void UIInitial()
    {
        base.UIInitial();
        this.Hear(Net.ChoiceRewardGiven, OnGiven);
        this.Hear(Net.ZoneChanged, Close);
    }

    protected override void OnFrame()
    {
        long left = (long)Math.Ceiling(Math.Max(0, _ends - Clock.RealNow));
        m_txtRemainCloseTime.Text = $"{StringHelper.GroupSeparator(left)}{CLocalization.GetValue("sys_second")}";
    }

    /// <summary>Gives the player more time, unless they have their reward already. Returns false if the popup isn't open.</summary>
    private static bool Prolong(double ends)
    {
        if (CUIManager.s_Instance.GetWindow<CUIStyleResultPopup>() is not { IsVisible: true } open)
        {
            return false;
        }
        open._ends = open.m_bReceivedReward ? open._ends : ends;
        return true;
    }

    private void SetStyleDungeonResultPopup(uint map, double ends)
    {
        (m_nMapIndex, _ends) = (map, ends);
        var dungeon = new SStyleDungeonUIInfo(map);
        CDungeonInfo.Fill(m_FixedRewardTr, dungeon.arrClearReward);
        (int Number, CGameTable.SDungeonReward_DataItem Reward)[] cards =
            [.. dungeon.arrSelectReward.Select(static (reward, at) => (at + 1, reward))];
        Luck.Any.Shuffle(cards);
        m_SelectableRewardModel.ReleaseAllObject();
        foreach ((int number, CGameTable.SDungeonReward_DataItem reward) in cards)
        {
            m_SelectableRewardModel.AddObject<CUISelectRewardSlot>().SetSlotData(number, reward, Pick);
        }
    }

    private void Pick(int card)
    {
        if (!m_bReceivedReward)
        {
            Mark(card);
            Net.cs_choice_reward_pick_req(CGameTable.MapDataDungeon.GetValue(m_nMapIndex).Choice_reward_ID, card);
        }
    }

    private void Mark(int card)
    {
        foreach (CUISelectRewardSlot other in Cards)
        {
            other.SetSelected(other.TableIndex == card);
        }
    }

    /// <summary>Called when the server has given the reward of a card, whether the player has chosen it or not. All cards are turned over.</summary>
    private void OnGiven((int Card, bool Chosen) given)
    {
        if (m_bReceivedReward)
        {
            return;
        }
        m_bReceivedReward = true;
        _ends = Clock.RealNow + CGameTable.GameConfig.CHOICE_REWARD_AFTER_DELAY_TIME;
        m_txtChoose.Text = CLocalization.GetValue("Msg_StyleDunRewardGetDefault");
        Mark(given.Card);
        foreach (CUISelectRewardSlot card in Cards)
        {
            card.PlaySpinCardAnim();
        }
    }
}

/// <summary>A card that lies face down until the reward is given.</summary>
internal sealed class CUISelectRewardSlot : CUIBase
{
    private const float TurnTime = 0.5f;

    [Widget] private Node m_Card = null!;
    [Widget] private RewardSlot m_ItemSlot = null!;
    [Widget] private Node m_GoSelectedEffect = null!;
    [Widget] private Node m_GoBackOfCard = null!;
    [Widget] private Node m_GoArrowEffect = null!;
    [Widget] private UIButton m_btn = null!;
    private Action<int>? _pick;

    /// <summary>The number of the card, from 1, as the server counts them.</summary>
    public int TableIndex { get; private set; }

    public void SetSlotData(int number, CGameTable.SDungeonReward_DataItem reward, Action<int> pick)
    {
        TableIndex = number;
        _pick = pick;
        NAME = $"Card{number}";
        m_ItemSlot.Show(reward);
        m_GoBackOfCard.ActiveSelf = true;
        SetSelected(false);
    }

    public void SetSelected(bool selected) => m_GoSelectedEffect.ActiveSelf = m_GoArrowEffect.ActiveSelf = selected;

    public void PlaySpinCardAnim() => StartRoutine(Turn());

    protected override void OnCreate() => m_btn.Clicked.Add(() => _pick?.Invoke(TableIndex));

    private IEnumerator Turn()
    {
        for (float time = 0; time < TurnTime; time += Clock.Delta)
        {
            m_GoBackOfCard.ActiveSelf = time < TurnTime / 2;
            m_Card.LocalScale = new Vector3(Math.Abs(MathF.Cos(MathF.PI * time / TurnTime)), 1, 1);
            yield return null;
        }
        m_GoBackOfCard.ActiveSelf = false;
        m_Card.LocalScale = Vector3.One;
    }
}
