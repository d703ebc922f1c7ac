namespace Tiv;

/// <summary>Map and character tools for developers: shows the walkable cells, adds test players and changes the parts of the character.</summary>
internal sealed partial class CMainCamera
{
    private const int c_nCellCount = 11;
    private const float MarkerRadius = 0.45f;
    private const float Corner = 0.16f;

    private static readonly Color s_both = new(0, 1, 1, 0.5f);
    private static readonly Color s_ground = Color.White.WithAlpha(0.5f);
    private static readonly Color s_cells = new(0.5f, 0.5f, 0.5f, 0.5f);

    /// <summary>Which cells are shown.</summary>
    [Lasts(Life.Program)] public static ECellView s_nCellMode { get; private set; }

    public enum ECellView
    {
        Off,

        /// <summary>Cells with ground at their middle.</summary>
        Ground,

        /// <summary>Cells with ground at one of their corners.</summary>
        Corners,

        /// <summary>Compares the ground with the map's own cells, in different colours.</summary>
        Both,

        /// <summary>Only the map's own cells.</summary>
        Cells,
    }

    public static ECellView OnChangeCellMode() => s_nCellMode = s_nCellMode == ECellView.Cells ? ECellView.Off : s_nCellMode + 1;

    /// <summary>Adds test players around the player, each farther away than the last.</summary>
    public static void OnPlayerAdd(int count)
    {
        for (int range = 1; range <= count && CActorMyPlayer.HasInstance; range++)
        {
            if (CGameUtility.GetArroundPos(CActorMyPlayer.s_Instance.Node.Position, out Vector3 place, range, 0))
            {
                var playerClass = (EPlayerClass)Luck.Any.Next((int)EPlayerClass.PC_WARRIOR, (int)EPlayerClass.PC_LANCER + 1);
                int head = Luck.Any.Next(CGameTable.PlayerRes.GetPartCount(playerClass, EPlayerPart.PP_HEAD));
                int top = Luck.Any.Next(CGameTable.PlayerRes.GetPartCount(playerClass, EPlayerPart.PP_TOP));
                CResManager.s_Instance.EnterLocalPlayer(playerClass, place, Luck.Any.Next(360), [head, top, top, top]);
            }
        }
    }

    /// <summary>Shows the next variant of one part of the player's character; returns its number.</summary>
    public static int OnChangePart(EPlayerPart part)
    {
        if (!CActorMyPlayer.HasInstance)
        {
            return 0;
        }
        CActorMyPlayer player = CActorMyPlayer.s_Instance;
        int[] parts = [.. Enumerable.Range(0, (int)EPlayerPart.PP_MAX).Select(index => player.GetPlayerPartIndex((EPlayerPart)index))];
        int next = parts[(int)part] + 1;
        parts[(int)part] = next < CGameTable.PlayerRes.GetPartCount(player.GetPlayerClass, part) ? next : 0;
        CResManager.s_Instance.AddPlayerPartsLoading(player, parts, petTransIndex: 0);
        return parts[(int)part];
    }

    private static void UpdateCellView()
    {
        if (s_nCellMode == ECellView.Off || !CActorMyPlayer.HasInstance || !CMapManager.HasInstance)
        {
            return;
        }
        Vector3 player = CActorMyPlayer.s_Instance.Node.Position;
        for (int i = 0; i < c_nCellCount * c_nCellCount; i++)
        {
            var cell = new Vector3(MathF.Round(player.X) + i % c_nCellCount - c_nCellCount / 2,
                0, MathF.Round(player.Z) + i / c_nCellCount - c_nCellCount / 2);
            if (ColorOf(cell) is { } color)
            {
                EffectShapes.Frame.OnGround(cell, MarkerRadius, EffectShape.Plain, color, parts: 1);
            }
        }
    }

    private static Color? ColorOf(Vector3 cell)
    {
        bool ground = s_nCellMode switch
        {
            ECellView.Ground => HasGround(cell),
            ECellView.Corners or ECellView.Both =>
                HasGround(cell + new Vector3(Corner, 0, Corner)) || HasGround(cell + new Vector3(-Corner, 0, Corner))
                || HasGround(cell + new Vector3(Corner, 0, -Corner)) || HasGround(cell + new Vector3(-Corner, 0, -Corner)),
            _ => false,
        };
        bool free = s_nCellMode >= ECellView.Both && CMapManager.s_Instance.GetCellMovable(cell, onlyMap: false, portal: true);
        return (ground, free) switch
        {
            (true, true) => s_both,
            (true, false) => s_ground,
            (false, true) => s_nCellMode == ECellView.Cells ? s_both : s_cells,
            _ => null,
        };
    }

    /// <summary>True if a character could stand right here.</summary>
    private static bool HasGround(Vector3 point) => Navigation.Nearest(point, 0.1f, out _);
}
