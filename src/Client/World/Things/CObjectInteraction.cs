using static Tiv.CHudUnitManager.EHUD_TYPE;

namespace Tiv;

/// <summary>An object that players can use, such as a lever or a gate. The server decides on its state; here it is only checked whether a request makes sense.</summary>
internal sealed class CObjectInteraction : CMapObjectBase
{
    private const float TurnSpeed = 4 * MathF.PI;

    /// <summary>In seconds. By then the server has announced the result of the work, if there is one.</summary>
    private const float AnswerTime = 2;

    private CGameTable.SObjectDataInteraction m_sObjectDataInteraction;
    private Vector3 m_vKeepDir = Vector3.UnitZ;
    private readonly Pause _answer = new(AnswerTime);

    public EInteractionEventType m_eInteractionEventType { get; private set; }
    public CEnterInteraction? EnterInteraction => EnterObject as CEnterInteraction;
    public string OperationText => CLocalization.GetValue(m_sObjectDataInteraction.OperationText ?? "");
    public override uint BatchIndex => Data?.m_nBatchIdx ?? 0;
    public new bool On => Data is { m_bOn: true };

    public override bool Available
    {
        get => Data is { m_bAvailable: true };
        set
        {
            if (Data is { } data)
            {
                data.m_bAvailable = value;
            }
        }
    }

    /// <summary>True if the player can use the object now. Not directly after using it, when its new state may not have arrived yet.</summary>
    public bool CanInteraction => IsUsable && Rest <= 0 && !_answer.Runs;

    private CNetData.CObjectInteractionData? Data => EnterInteraction?.InteractionData;
    private bool IsUsable => Available && m_sObjectDataInteraction.UserInteraction;

    /// <summary>True if characters walk around it; they walk through things such as grass.</summary>
    public bool IsObstacle => m_blEnableNavObstacle;
    public bool IsSeat => m_sObjectDataInteraction.IsSeat;

    /// <summary>Seconds until it can be used again.</summary>
    private long Rest => Data is { m_LastInteractionTime: not 0 } data && m_sObjectDataInteraction.CoolTime != 0
        ? GameTimer.GetServerRemainTime(data.m_LastInteractionTime, m_sObjectDataInteraction.CoolTime)
        : 0;

    public void InitInteraction(string id, string name, bool isLocal, EInteractionEventType eventType)
    {
        m_vKeepDir = Vector3.Transform(Vector3.UnitZ, Node.Rotation);
        m_blEnableNavObstacle = true;
        m_sObjectDataInteraction = default;
        m_eInteractionEventType = EInteractionEventType.E_NONE;
        if (CGameTable.ObjectDataInteraction.IsKey(m_nTableIndex))
        {
            m_sObjectDataInteraction = CGameTable.ObjectDataInteraction.GetValue(m_nTableIndex);
            m_eInteractionEventType = eventType;
            m_blEnableNavObstacle = m_sObjectDataInteraction.EnableNavObstacle;
            m_fLocalScale = m_sObjectDataInteraction.ModelSizeRatio;
        }
        _answer.End();
        InitObject(id, name, EObjectKind.OK_INTERACTION, EObjectBaseType.OT_OBJECT_INTERACTION, isLocal);
    }

    public override void SetRotation(float degrees)
    {
        base.SetRotation(degrees);
        m_vKeepDir = Vector3.Transform(Vector3.UnitZ, Node.Rotation);
    }

    /// <summary>Turns towards a point during the next frames.</summary>
    public void LookAtTargetDir(Vector3 point) => m_vKeepDir = CGameUtility.FlatDirection(Node.Position, point);

    public override void OnPicking()
    {
        if (!IsUsable)
        {
            return;
        }
        if (Rest > 0)
        {
            CNotice.Refuse(Wait());
        }
        else if (CActorMyPlayer.HasInstance)
        {
            CActorMyPlayer.s_Instance.OnOperateBegin(this, m_nID, m_sObjectDataInteraction.AniTime);
        }
    }

    /// <summary>Called when the character has worked long enough: asks the server for the result.</summary>
    public void OnInteraction()
    {
        if (!IsUsable)
        {
            return;
        }
        string refusal = Rest > 0 ? Wait() : LackingItem();
        if (refusal.Length > 0)
        {
            CNotice.Refuse(refusal);
            Broker.Publish(new WorldMessages.Operated(this, Refused: true));
        }
        else if (m_eInteractionEventType != EInteractionEventType.E_CATAPULT || !On)
        {
            _answer.Begin();
            Broker.Publish(new WorldMessages.Operated(this, Refused: false));
        }
    }

    public void OnStateChange(bool available, bool on, long lastTime)
    {
        if (Data is not { } data)
        {
            return;
        }
        _answer.End();
        data.m_LastInteractionTime = lastTime;
        if (on != data.m_bOn)
        {
            (string wanted, string reverse, string state) = on ? (SwitchOn, SwitchOff, CMapObjectBase.On) : (SwitchOff, SwitchOn, Off);
            bool back = !HaveAnimation(wanted) && HaveAnimation(reverse);
            SelectAnimation(HaveAnimation(wanted) ? wanted : back ? reverse : state, immediately: true, loop: false, playBack: back);
        }
        SetOn(on);
        SetState(available);
    }

    public override void SetState(bool available)
    {
        base.SetState(available);
        if (available && !On && m_sObjectDataInteraction.UserInteraction)
        {
            m_UILabelTop?.AddButton(HT_INTERACTION_BUTTON, "UI_Main_Icon_Pickup", OnPicking);
        }
        else
        {
            m_UILabelTop?.RemoveButton(HT_INTERACTION_BUTTON);
        }
    }

    public override void UpdateResource(Node? model, string path)
    {
        base.UpdateResource(model, path);
        SetOn(On);
    }

    protected override void OnFrame()
    {
        if (InViewport && m_Resource != null && m_vKeepDir != Vector3.Zero)
        {
            Node.Rotation =
                Quaternion.Slerp(Node.Rotation, Turning.Towards(m_vKeepDir, Node.Rotation), Math.Min(1, Clock.Delta * TurnSpeed));
        }
        base.OnFrame();
    }

    private void SetOn(bool on)
    {
        if (Data is not { } data)
        {
            return;
        }
        data.m_bOn = on;
        m_Resource?.GetBelow<CObjectFX>()?.SetOn(on);
        if (m_eInteractionEventType != EInteractionEventType.E_CATAPULT)
        {
            NavObstacle = !on; // an open gate doesn't block the way
        }
        if (m_strCurAni.Length == 0)
        {
            SelectAnimation(on ? CMapObjectBase.On : Off, immediately: true, loop: false);
        }
    }

    private string Wait() =>
        CLocalization.Format("msg_object_delay", StringHelper.TimeFormatString(Rest, blDayInHour: false, blMininuteInSecond: false));

    /// <summary>What to tell the player about a missing item; empty if they have everything needed.</summary>
    private string LackingItem()
    {
        (uint item, uint count) = On
            ? (m_sObjectDataInteraction.ActionNeedItemID, m_sObjectDataInteraction.ActionNeedItemCount)
            : (m_sObjectDataInteraction.ActionOffNeedItemID, m_sObjectDataInteraction.ActionOffNeedItemCount);
        return item == 0 || count == 0 || CGameTable.ItemData.GetValue(item) is not { } row
            || CNetData.s_Instance.GetItemTotleCount(item) >= count
            ? ""
            : CLocalization.Format("msg_object_need_item", row.Name, count);
    }
}
