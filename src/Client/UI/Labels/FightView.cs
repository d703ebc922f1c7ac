namespace Tiv;

/// <summary>What the eyes are on in a fight: both who fight, and where a blow is about to fall. Words that can stand elsewhere keep clear of it.</summary>
[Lasts(Life.Program)]
internal static class FightView
{
    private static readonly List<(Vector2 Middle, Vector2 Half, bool IsRound)> s_seen = [];

    /// <param name="own">The own character and what stands at it.</param>
    public static void Refresh(params ReadOnlySpan<(Vector2 From, Vector2 To)> own)
    {
        s_seen.Clear();
        if (!CActorMyPlayer.HasInstance || CActorMyPlayer.s_Instance.Node == null || !CMainCamera.HasInstance || !CUIManager.HasInstance)
        {
            return;
        }
        foreach ((Vector2 From, Vector2 To) place in own)
        {
            Add(place);
        }
        if (CActorMyPlayer.s_Instance.GetAttackTarget().Alive() is { } fought and not CActorMonster { IsGreat: true }) // there is hardly any room beside a great one
        {
            Add(CUILabel.FigureOf(fought));
        }
        Vector3 right = Vector3.Transform(Vector3.UnitX, CMainCamera.s_Instance.Node.Rotation), ahead = Vector3.Cross(right, Vector3.UnitY);
        foreach ((Vector3 place, float reach) in CResManager.s_Instance.Signs.Values)
        {
            Vector2 middle = CUILabel.OnCanvas(place);
            s_seen.Add((middle, Vector2.Abs(new Vector2(CUILabel.OnCanvas(place + right * reach).X, CUILabel.OnCanvas(place + ahead * reach).Y) - middle), true));
        }
    }

    /// <summary>How much of it would lie under words there.</summary>
    /// <param name="from">The lower left, in units from the middle of the screen's lower edge.</param>
    /// <param name="to">The upper right.</param>
    public static int Covered(Vector2 from, Vector2 to)
    {
        int covered = 0;
        foreach ((Vector2 middle, Vector2 half, bool isRound) in s_seen)
        {
            Vector2 away = Vector2.Abs(Vector2.Clamp(middle, from, to) - middle) / half;
            covered += (isRound ? away.Length() : Math.Max(away.X, away.Y)) < 1 ? 1 : 0;
        }
        return covered;
    }

    private static void Add((Vector2 From, Vector2 To) place) => s_seen.Add(((place.From + place.To) / 2, (place.To - place.From) / 2, false));
}
