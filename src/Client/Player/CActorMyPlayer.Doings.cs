using System.Globalization;
using static Tiv.CActorMyPlayer.EAutoType;

namespace Tiv;

/// <summary>The line under the character's feet: what it does automatically, where it is going, and how far that still is.</summary>
internal sealed partial class CActorMyPlayer
{
    private const float FeetOffset = -0.8f;

    private CUILabel? m_UILabelBottom;
    private (EAutoType Mode, CObjectBase? Goal, int Metres) _told;

    /// <param name="mode">The kind of automatic play.</param>
    /// <param name="goal">The name of the object it is going to; empty if it is only a place.</param>
    /// <param name="colour">The colour of that name; null for the label's own colour.</param>
    /// <param name="metres">The distance that is left; 0 if the character stands or has nearly arrived.</param>
    public static string TextOfDoings(EAutoType mode, string goal, Color? colour, int metres)
    {
        string does = mode switch
        {
            AT_BATTLE => $"<color=#ffeb04ff>{CLocalization.GetValue("AutoBattleIng")}</color>",
            AT_QUEST => $"<color=#00ff00ff>{CLocalization.GetValue("AutoQuestIng")}</color>",
            _ => "",
        };
        if (metres == 0)
        {
            return does;
        }
        string name = goal.Length == 0 ? "" : colour is { } own ? $"<color=#{CGameUtility.Color32ToHex(own)}>{goal}</color> " : goal + " ";
        string newLine = does.Length == 0 ? "" : "\n";
        string arrow = goal.Length == 0 ? "" : "→ ";
        return string.Create(CultureInfo.CurrentCulture, $"{does}{newLine}{arrow}{name}{metres:n0}m");
    }

    private void HangDoings()
    {
        if (!CUIManager.HasInstance || m_UILabelBottom != null || CUILabel.CreateLabel(CUIManager.s_Instance.LabelRoot) is not { } label)
        {
            return;
        }
        m_UILabelBottom = label;
        label.Node.Get<UIBox>()!.Pivot = new Vector2(0.5f, 1);
        label.Init(this, FeetOffset, "", "", checkViewport: false, EObjectBaseType.OT_MY_EXCEPTION);
        label.SetLabelColor(new Color(1, 0.5f, 0));
        _told = default;
    }

    private void TellDoings()
    {
        if (m_UILabelBottom == null)
        {
            return;
        }
        float left = IsTargetMoving ? GetTargetMovingRemainDist() : 0;
        int metres = left > GetPlayerData.PlayerStat.Run_Speed / 2 ? (int)MathF.Round(left) : 0;
        CObjectBase? goal = metres == 0 ? null : Wish.Work?.On.Alive() ?? GetAttackTarget() ?? (Pursuit as Pursuit.Quest)?.Way.Whom.Alive();
        bool waits = IsQuestByHand || CUIManager.s_Instance.IsTalking; // the player has to act now; "automatic" would make them wait
        EAutoType mode = waits ? AT_NONE : ProcessAuto;
        if ((mode, goal, metres) is var now && now != _told)
        {
            _told = now;
            m_UILabelBottom.SetLabelText(TextOfDoings(mode, goal?.GetName() ?? "",
                goal is null or CDropitemBase ? null : goal.GetDefaultColor(), metres));
        }
    }

    private void LeaveDoings()
    {
        m_UILabelBottom.Alive()?.RestoreResource();
        m_UILabelBottom = null;
    }
}
