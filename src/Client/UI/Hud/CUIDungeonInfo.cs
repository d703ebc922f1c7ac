using R3;

namespace Tiv;

/// <summary>The points in the colosseum, where damage counts: the player's own, and the three best. Players with enough points can open a shop.</summary>
internal sealed class CUIDungeonInfo : CUIBase
{
    private const uint PointStore = 99917;

    /// <summary>After so many seconds without fighting, the player is told about automatic fighting.</summary>
    private const float Idle = 5;

    [Widget] private Node m_goPanel = null!;
    [Widget] private Label m_Text_MyPointCount = null!;
    [Widget] private Node m_goBest = null!;
    [Widget] private List<Label> m_Text_PlayerName = [];
    [Widget] private List<Label> m_Text_PlayerCount = [];
    [Widget] private UIButton m_btnShop = null!;
    private readonly Dictionary<uint, stColoScore> m_dicPoint = [];

    /// <summary>Damage counts as points. False once the result is known.</summary>
    private bool _counts;
    private double _idleSince;

    private readonly record struct stColoScore(string strName, int nScore);

    /// <summary>The player's points; -1 if they haven't dealt any damage yet.</summary>
    public int MyScore => m_dicPoint.TryGetValue(CActorMyPlayer.MyUID, out stColoScore mine) ? mine.nScore : -1;

    private static CGameTable.SNpcData Keeper => CGameTable.NpcData.GetValue((uint)CGameTable.GameConfig.ClearShop_Colo_NpcIndex);

    public void AddPoint(uint nUID, string strName, int nPoint)
    {
        m_dicPoint[nUID] = new stColoScore(strName, m_dicPoint.GetValueOrDefault(nUID).nScore + nPoint);
        Show();
    }

    protected override void OnCreate()
    {
        m_btnShop.Clicked.Add(OpenShop);
        this.Hear(CNetHandler.s_Instance.ZoneChanged, Open); // not raised when a lost connection comes back, so the points are kept then
        this.Hear(CNetHandler.s_Instance.ColosseumEnded, result => End(result.Score));
        Broker.Receive<WorldMessages.MonsterHit>().Subscribe(OnHit).EndWith(this);
        Open();
    }

    private void Open()
    {
        m_goPanel.ActiveSelf = _counts = CMapManager.On(EMapType.MT_COLOSSEUM_DUNGEON);
        _idleSince = double.MaxValue;
        m_dicPoint.Clear();
        Show();
    }

    protected override void OnFrame()
    {
        if (!_counts || MyScore <= 0 || _idleSince == 0 || CActorMyPlayer.s_Instance.Alive() is not { } player)
        {
            return;
        }
        if (player.ProcessAuto != CActorMyPlayer.EAutoType.AT_NONE)
        {
            _idleSince = 0; // the player knows the button for automatic fighting already
            return;
        }
        _idleSince = player.HaveAttackTarget() || player.IsMoving ? double.MaxValue : Math.Min(_idleSince, Clock.RealNow);
        if (Clock.RealNow > _idleSince + Idle)
        {
            CNotice.Show(CLocalization.GetValue("Text_Colosseum_Auto"), kind: NewsKind.Hint, stillTrue: CNotice.WhileHere());
            _idleSince = 0; // the hint is shown only once
        }
    }

    /// <summary>Shows the player's final result, which may include more than damage. The results of the others aren't known, so they are removed.</summary>
    private void End(int score)
    {
        _counts = false;
        if (m_dicPoint.TryGetValue(CActorMyPlayer.MyUID, out stColoScore mine))
        {
            m_dicPoint.Clear();
            m_dicPoint[CActorMyPlayer.MyUID] = mine with { nScore = score };
            Show();
        }
    }

    private void OnHit(WorldMessages.MonsterHit hit)
    {
        int each = CGameTable.GameConfig.ColosseoScore;
        if (_counts && each != 0 && hit.Attacker != null)
        {
            AddPoint(hit.AttackerID, hit.Attacker.GetName(), hit.Damage / each);
        }
    }

    private void Show()
    {
        m_Text_MyPointCount.Text = StringHelper.GroupSeparator(Math.Max(0, MyScore));
        stColoScore[] best = [.. m_dicPoint.Values.Where(static entry => entry.nScore > 0).OrderByDescending(static entry => entry.nScore)];
        m_goBest.ActiveSelf = best.Length > 0;
        for (int line = 0; line < m_Text_PlayerName.Count; line++)
        {
            stColoScore entry = best.ElementAtOrDefault(line);
            m_Text_PlayerName[line].Node.Parent!.ActiveSelf = entry.nScore > 0;
            m_Text_PlayerName[line].Text = entry.strName ?? "";
            m_Text_PlayerCount[line].Text = entry.nScore > 0 ? StringHelper.GroupSeparator(entry.nScore) : "";
        }
    }

    private void OpenShop()
    {
        if (MyScore < CGameTable.GameConfig.ClearShop_Colo_Point)
        {
            CNotice.Refuse(CLocalization.GetValue("Msg_NotEnoughPoint"));
            return;
        }
        (CUIManager.s_Instance.CreateWindow(UI_UID.Shop_Npc, visible: false) as CUINpcShop)?.SetNpcShop(0, PointStore, Keeper);
        if (Keeper.Shop_Open is { Length: > 0 } sound)
        {
            CResManager.s_Instance.AddSoundFX(sound, 1, null, isAdjustVolumeFromMyPlayer: false);
        }
    }
}
