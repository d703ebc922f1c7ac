namespace Tiv;

/// <summary>Shows what the player has just received. Each page fades away.</summary>
[Window(UI_UID.RewardPopup, "UI/RewardPopup", Layer.TopPopup)]
internal sealed class CUIRewardPopup : RewardPages
{
    private const float ShownTime = 1.5f;
    private const float FadeTime = 1;
    private const float Glance = 0.8f;
    private const float QuickFade = 0.2f;

    [Widget] private Node _given = null!;
    [Widget] private Node _finished = null!;
    private bool _unread;
    private float _stays;
    private float _wait;
    private float _fade;
    private float _left;

    /// <summary>An amount of a currency.</summary>
    public readonly record struct SReward(EPropertType m_ePropertType, long m_nCount);

    public override Busy Holds => base.Holds | Busy.Top | Busy.Gain;

    public void SetReward(EPropertType type, long count) => SetReward([new SReward(type, count)]);

    public void SetReward(List<SReward>? rewards)
    {
        if (rewards is { Count: > 0 })
        {
            SetReward(rewards.Select(static reward => new CGameTable.SDungeonReward_DataItem
            {
                rewardType = (ERewardType)reward.m_ePropertType, count = (int)Math.Min(reward.m_nCount, int.MaxValue),
            }));
        }
    }

    /// <summary>Shows the reward of a quest, which has its own sound.</summary>
    public void SetReward(in CGameTable.SQuestData finished)
    {
        (_given.ActiveSelf, _finished.ActiveSelf) = (false, true);
        SetReward(finished.ToRewardPopupStruct());
    }

    /// <summary>Shows the contents of a box. They stay long enough to be read, because the player didn't know them before.</summary>
    public void Unpack(List<CGameTable.SDungeonReward_DataItem> things)
    {
        _unread = true;
        SetReward(things);
    }

    public void CloseEvent(float fDelay, float fDuration)
    {
        _stays = fDelay;
        _wait = fDelay;
        _fade = fDuration;
        _left = fDuration;
        Node.Get<UIGroup>()!.Alpha = 1;
    }

    /// <summary>Fades quickly, because another window has opened in the same place.</summary>
    public void MakeWay()
    {
        ForgetOthers();
        if (IsVisible && _left > QuickFade)
        {
            CloseEvent(Math.Max(0, _wait - (_stays - Glance)), QuickFade);
        }
    }

    /// <summary>Moves the popup down for now, where it would cover the window it belongs to.</summary>
    public void Lower(float by) => Node.Get<UIBox>()!.Slide(new Vector2(0, -by));

    public override void Close()
    {
        Lower(0);
        (_given.ActiveSelf, _finished.ActiveSelf) = (true, false);
        base.Close();
        _unread &= IsVisible;
    }

    protected override void CloseLater() => CloseEvent(_unread ? CNotice.ReadingTime([.. Node.ActiveBelow<Label>()]) : ShownTime, FadeTime);

    protected override void OnFrame()
    {
        if (_wait > 0)
        {
            _wait -= Clock.Delta;
            return;
        }
        _left -= Clock.Delta;
        if (_left <= 0)
        {
            Close();
            return;
        }
        Node.Get<UIGroup>()!.Alpha = _left / _fade;
    }
}
