using System.Collections;

namespace Tiv;

/// <summary>Transfers experience to another character of the account. Shows the conditions, asks what goes along and who receives it, and names the price.</summary>
[Window(UI_UID.ExperienceMovePopup, "UI/ExperienceMovePopup", Layer.Popup)]
internal sealed class CUIExperienceMovePopup : CUIPopup
{
    private const int AchieveStep = 4;
    private const int ReceiverStep = 8;
    private const float AchieveDelay = 0.3f;

    /// <summary>The numbers at the end of the text keys for the steps' titles.</summary>
    private static readonly int[] s_titles = [1, 2, 4, 5, 6, 7, 8, 10, 3];

    [Widget] private Label m_Text_Title = null!;
    [Widget] private Label m_TextStep = null!;
    [Widget] private Button m_Btn_Next = null!;
    [Widget] private Button m_Btn_Back = null!;
    [Widget] private Button m_Btn_InfoList = null!;
    [Widget] private CUIExperienceMoveInfoListPopup m_InfoListPopup = null!;

    // The first step shows whether the transfer is possible at all.
    [Widget] private Node m_Group_Experience1_Condition = null!;
    [Widget] private CUIExperienceMoveCharacterInfo m_CharacterInfo_Giver = null!;
    [Widget] private CUIListView m_AdviceList = null!;
    [Widget] private Node m_Object_Advice_Possible = null!;
    [Widget] private Node m_Object_Advice_Impossible = null!;

    /// <summary>The choices in order: the amount, then whether imprint, runes, achievements, engraved stones, force and talents go along.</summary>
    [Widget] private List<CUIExperienceMoveChoice> m_Choices = [];

    [Widget] private Node m_Group_Experience1_Result = null!;
    [Widget] private CUIExperienceMoveCharacterInfo m_CharacterInfo_Reciver = null!;
    [Widget] private CUIExperienceMoveCharacterInfo m_CharacterInfo_Result = null!;
    [Widget] private Tween _becomes = null!;
    [Widget] private Node m_Group_List = null!;
    [Widget] private CUIListView m_scList = null!;
    [Widget] private Node m_Object_NoList = null!;

    private CGameTable.SStoreBase? m_SlotData;
    private int m_Step;
    private bool[] _conditions = [];
    private List<CNetData.StProcurerPlayerData> _receivers = [];
    private CNetData.StProcurerPlayerData? m_SelectReciverCharacterData;

    private static CNetHandler Net => CNetHandler.s_Instance;
    private int Choice(int step) => m_Choices[step - 1].Value;
    private bool IsPossible => _conditions.Length > 0 && _conditions.All(static met => met);
    private bool IsDone => m_Step == 0 ? IsPossible : m_Step < ReceiverStep ? Choice(m_Step) >= 0 : m_SelectReciverCharacterData != null;

    /// <summary>Sets the goods that the player is about to buy. The server then tells whether the conditions are met.</summary>
    public void SetStoreData(CGameTable.SStoreBase goods)
    {
        m_SlotData = goods;
        Net.cs_player_exp_transfer_condition_check_req(goods.Index);
    }

    public void BuyExpTransferReq()
    {
        if (m_SlotData is { } goods && m_SelectReciverCharacterData is { } receiver)
        {
            Net.AskAndWait(() => Net.cs_player_buy_exp_transfer_req((int)goods.Index, 1, (byte)Choice(1), receiver.m_nSlotIndex,
                isAchieve: Choice(4) != 0, isTransferSoulImprint: Choice(2) != 0, isStoneEngrave: Choice(5) != 0,
                isForceOpen: Choice(6) != 0, isRune: Choice(3) != 0, isTalent: Choice(7) != 0));
        }
    }

    /// <summary>Closes only the topmost part, so that the player doesn't lose the answers given so far.</summary>
    public override bool Escape()
    {
        if (CloseTop())
        {
            return true;
        }
        Net.cs_player_buy_exp_transfer_cancel();
        return base.Escape();
    }

    public override void OnCloseButton()
    {
        Net.cs_player_buy_exp_transfer_cancel();
        base.OnCloseButton();
    }

    protected override void UIInitial()
    {
        base.UIInitial();
        m_InfoListPopup.ACTIVE = false;
        m_CharacterInfo_Giver.HideSelect();
        m_CharacterInfo_Result.HideSelect();
        m_Btn_InfoList.Clicked.Add(ShowSummary);
        m_Btn_Next.Clicked.Add(OnNext);
        m_Btn_Back.Clicked.Add(OnBack);
        m_CharacterInfo_Reciver.SelectClicked.Add(GetReceiverCharacterList);
        this.Hear(Net.ExpTransferChecked, answer => _conditions = answer.m_bEnableFlag);
        this.Hear(Net.ExpTransferReceivers, SetViewCharacterList);
        m_Group_List.ActiveSelf = false;
    }

    protected override void OnDraw()
    {
        m_TextStep.Text = $"{m_Step}/{ReceiverStep}";
        m_Text_Title.Text = CLocalization.GetValue($"Text_Store_ExpTransfer_Caution_MainTitle{s_titles[m_Step]}");
        CGameUtility.SetButtonActive(m_Btn_Next, m_Step == 0 ? Needs.That(IsPossible, "ERR_NOT_ENOUGH_CONDITION") : Needs.Choice(IsDone));
        m_Btn_Back.Node.ActiveSelf = m_Step > 0;
        m_Group_Experience1_Condition.ActiveSelf = m_Step == 0;
        m_Group_Experience1_Result.ActiveSelf = m_Step == ReceiverStep;
        for (int i = 0; i < m_Choices.Count; i++)
        {
            m_Choices[i].ACTIVE = m_Step == i + 1;
        }
        m_CharacterInfo_Giver.SetData_Giver(CNetData.s_Instance.m_MyPlayer);
        m_AdviceList.ReleaseAllObject();
        for (int i = 0; i < _conditions.Length; i++)
        {
            m_AdviceList.AddObject<CUIWorldMoveConditionSlot>().SetConditionSlot((EExpMoveContentCheckType)i, _conditions[i]);
        }
        m_Object_Advice_Possible.ActiveSelf = IsPossible;
        m_Object_Advice_Impossible.ActiveSelf = _conditions.Length > 0 && !IsPossible;
        m_scList.ReleaseAllObject();
        _receivers.ForEach(character =>
            m_scList.AddObject<CUIExperienceMoveCharacterListSlot>().SetSlot(SetReciverCharacterInfo, character));
        m_Object_NoList.ActiveSelf = _receivers.Count == 0;
        if (m_SelectReciverCharacterData is { } receiver)
        {
            m_CharacterInfo_Reciver.SetData_Reciver(receiver);
            m_CharacterInfo_Result.SetData_Result(receiver);
        }
        else
        {
            m_CharacterInfo_Reciver.SetData_None();
            m_CharacterInfo_Result.SetData_None();
        }
    }

    /// <summary>After a moment, chooses to transfer the achievements, as most players want to.</summary>
    private IEnumerator DelayAchieve()
    {
        yield return Wait.Seconds(AchieveDelay);
        if (m_Step == AchieveStep && Choice(AchieveStep) < 0)
        {
            m_Choices[AchieveStep - 1].Choose(1);
        }
    }

    private void OnNext()
    {
        if (IsDone && m_Step < ReceiverStep)
        {
            m_Step++;
            if (m_Step == AchieveStep)
            {
                StartRoutine(DelayAchieve());
            }
        }
        else if (IsDone && m_SlotData is { } goods)
        {
            CUIManager.s_Instance.GetCreateWindow<CUIStorePopupBuyInfo>()?.OpenPopup(goods);
        }
    }

    /// <summary>Keeps the choices, but not the receiver: what becomes of that character depends on the amount of experience.</summary>
    private void OnBack()
    {
        if (!CloseTop())
        {
            m_Step--;
            m_SelectReciverCharacterData = null;
        }
    }

    /// <summary>Closes what lies on the step: the summary, or the list of characters.</summary>
    private bool CloseTop()
    {
        Node? top = m_InfoListPopup.ACTIVE ? m_InfoListPopup.Node : m_Group_List.ActiveSelf ? m_Group_List : null;
        if (top != null)
        {
            top.ActiveSelf = false;
        }
        return top != null;
    }

    private void GetReceiverCharacterList()
    {
        if (m_SlotData != null)
        {
            Net.cs_player_exp_transfer_procurer_list_req(m_SlotData.Index, (byte)Choice(1));
        }
    }

    /// <summary>Ignores a late answer if the player has gone back to an earlier step.</summary>
    private void SetViewCharacterList(List<CNetData.StProcurerPlayerData> characters)
    {
        if (m_Step == ReceiverStep)
        {
            _receivers = characters;
            m_Group_List.ActiveSelf = true;
        }
    }

    private void SetReciverCharacterInfo(CNetData.StProcurerPlayerData receiver)
    {
        m_SelectReciverCharacterData = receiver;
        m_Group_List.ActiveSelf = false;
        _becomes.Restart();
        ShowSummary();
    }

    private void ShowSummary() => m_InfoListPopup.SetData([.. m_Choices.Select(static choice => choice.Value)]);
}
