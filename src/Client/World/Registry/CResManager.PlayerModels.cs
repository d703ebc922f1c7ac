using System.Collections;

namespace Tiv;

/// <summary>
/// Builds players from a body and four parts that share its bones by name. The models of a class or form are opened once;
/// meshes are never copied.
/// </summary>
internal sealed partial class CResManager
{
    private const string TAG_HP = "_HP";
    private const string Dummy = "Dummy";

    /// <summary>What is always worn stays with the body.</summary>
    public const string Skin = "Body";

    private readonly Dictionary<string, PlayerSource> _playerSources = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>An opened model: the bare body, and the renderers of its parts by their nodes' names.</summary>
    private sealed record PlayerSource(Node Body, Dictionary<string, List<Renderer>> Parts);

    /// <summary>Opens all models of players beforehand, one a frame.</summary>
    public IEnumerator PreparePlayerPartsResources()
    {
        List<string> paths = [.. CGameTable.PlayerRes.m_dicResPath.Values.Concat(CGameTable.PetTransRes.PrefabList.Values).SelectMany(static models => models.Keys)];
        for (int i = 0; i < paths.Count; i++)
        {
            Source(paths[i]);
            CLoading.ProgressIncrease((i + 1f) / paths.Count);
            yield return null;
        }
    }

    /// <summary>The key of a player's body among the pools.</summary>
    public static string GetActorPlayerResPath(EPlayerClass playerClass, int petTransIndex) =>
        petTransIndex != 0 ? petTransIndex.ToString(System.Globalization.CultureInfo.InvariantCulture) : playerClass.ToString();

    /// <summary>A figure for a window: at once, and in its finest form.</summary>
    public Node? UpdatePlayerPartsHP(CActorPlayer? player, int[] partIndices, int petTransIndex)
    {
        if (player == null || partIndices.Length != (int)EPlayerPart.PP_MAX)
        {
            return null;
        }
        UpdatePlayerParts(player, [.. partIndices.Select(static (index, part) => ((EPlayerPart)part, index))], petTransIndex, fine: true);
        player.SoulFx = CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.SoulFx; // as the player wants to see weapons
        return player.m_Resource;
    }

    /// <summary>A figure of the lobby: a hair and three parts of one outfit.</summary>
    public Node? UpdatePlayerPartsPreset(CActorPlayer? player, int[] partIndices)
    {
        if (player == null || partIndices.Length != (int)EPlayerPart.PP_MAX)
        {
            return null;
        }
        EPlayerClass playerClass = player.GetPlayerClass == EPlayerClass.PC_MAX ? EPlayerClass.PC_WARRIOR : player.GetPlayerClass;
        if (TakeBody(player, playerClass, petTransIndex: 0) is not { } body)
        {
            return null;
        }
        for (EPlayerPart part = EPlayerPart.PP_HEAD; part < EPlayerPart.PP_MAX; part++)
        {
            PutOn(player, body, part, PresetPart(playerClass, part, partIndices[(int)part]), partIndices[(int)part], fine: true);
        }
        player.UpdateResource(body, GetActorPlayerResPath(playerClass, 0));
        return body;
    }

    private static string PresetPart(EPlayerClass playerClass, EPlayerPart part, int index)
    {
        if (part == EPlayerPart.PP_HEAD)
        {
            return CGameTable.CustomizeData.TryGet((uint)index, out var row) ? row.Head : "";
        }
        if (!CGameTable.LobbyPreset.TryGet((int)playerClass, out var known) || !known.TryGetElementAt(index, out CGameTable.SLobbyPreset outfit))
        {
            return "";
        }
        return part switch
        {
            EPlayerPart.PP_TOP => outfit.Part.Top,
            EPlayerPart.PP_BOTTOMS => outfit.Part.Bottom,
            _ => outfit.Part.Weapon,
        };
    }

    private void UpdatePlayerParts(CActorPlayer player, List<(EPlayerPart Part, int Index)> parts, int petTransIndex, bool fine = false)
    {
        if (TakeBody(player, player.GetPlayerClass, petTransIndex) is not { } body)
        {
            EngineLog.Error($"No model for a player: {GetActorPlayerResPath(player.GetPlayerClass, petTransIndex)}");
            parts.ForEach(part => player.WearPart(part.Part, part.Index, null)); // unseen, but in the game
            return;
        }
        foreach ((EPlayerPart part, int index) in parts)
        {
            PutOn(player, body, part, PartName(player.GetPlayerClass, petTransIndex, part, index), index, fine);
        }
        player.UpdateResource(body, GetActorPlayerResPath(player.GetPlayerClass, petTransIndex));
    }

    /// <summary>A figure without details. False where there is none, as of other forms.</summary>
    private bool WearDummy(CActorPlayer player, int petTransIndex)
    {
        List<Renderer>? simple = Sources(player.GetPlayerClass, petTransIndex).Select(static source => source.Parts.GetValueOrDefault(Dummy)).FirstOrDefault(static found => found != null);
        if (simple == null || TakeBody(player, player.GetPlayerClass, petTransIndex) is not { } body)
        {
            return false;
        }
        player.PlayerDummy = Hang(body, Dummy, simple);
        player.UpdateResource(body, GetActorPlayerResPath(player.GetPlayerClass, petTransIndex));
        return true;
    }

    /// <summary>The body that is worn, or another when the form changes.</summary>
    private Node? TakeBody(CActorPlayer player, EPlayerClass playerClass, int petTransIndex)
    {
        if (player.PetTransIndex != petTransIndex)
        {
            player.RestoreResource();
            player.PetTransIndex = petTransIndex;
        }
        if (player.m_Resource != null)
        {
            return player.m_Resource;
        }
        string key = GetActorPlayerResPath(playerClass, petTransIndex);
        Node? body = FindRestoreQueue(key) ?? Sources(playerClass, petTransIndex).FirstOrDefault()?.Body.Copy(null);
        if (body != null)
        {
            (body.Name, body.ActiveSelf) = (key, true);
        }
        return body;
    }

    private void PutOn(CActorPlayer player, Node body, EPlayerPart part, string name, int index, bool fine)
    {
        player.RestoreParts(part);
        Node? worn = Attach(player, body, name, fine);
        if (worn == null && !player.IsPetTrans)
        {
            worn = Attach(player, body, CGameTable.PlayerRes.DefPartName(player.GetPlayerClass, part, bHP: false), fine);
        }
        player.WearPart(part, index, worn);
    }

    /// <summary>A node that wears the part on the body's bones; null when no model has it.</summary>
    private Node? Attach(CActorPlayer player, Node body, string name, bool fine)
    {
        if (name.Length == 0)
        {
            return null;
        }
        List<Renderer>? renderers = (fine ? Part(player, name + TAG_HP) : null) ?? Part(player, name);
        return renderers == null ? null : Hang(body, name, renderers);
    }

    private static Node Hang(Node body, string name, List<Renderer> renderers)
    {
        var worn = new Node(name, body) { Layer = body.Layer };
        foreach (Renderer source in renderers)
        {
            Renderer renderer = worn.Add<Renderer>();
            (renderer.Mesh, renderer.SharedMaterials, renderer.Outlined) = (source.Mesh, source.SharedMaterials, source.Outlined);
            renderer.BindBones(body);
        }
        return worn;
    }

    /// <summary>What several classes can wear is taken from the own model first: its hands are the wearer's.</summary>
    private List<Renderer>? Part(CActorPlayer player, string name) =>
        Sources(player.GetPlayerClass, player.PetTransIndex).Concat(_playerSources.Values).Select(source => source.Parts.GetValueOrDefault(name)).FirstOrDefault(static found => found != null);

    private static string PartName(EPlayerClass playerClass, int petTransIndex, EPlayerPart part, int index) =>
        petTransIndex != 0 ? CGameTable.PetTransRes.GetPartName(petTransIndex, part, hp: false) ?? "" : CGameTable.PlayerRes.GetPartName(playerClass, part, index, bHP: false);

    private IEnumerable<PlayerSource> Sources(EPlayerClass playerClass, int petTransIndex)
    {
        Dictionary<string, bool>? paths = petTransIndex != 0
            ? CGameTable.PetTransRes.PrefabList.GetValueOrDefault(petTransIndex)
            : CGameTable.PlayerRes.m_dicResPath.GetValueOrDefault((int)playerClass);
        return from path in paths?.Keys.ToArray() ?? [] let source = Source(path) where source != null select source;
    }

    /// <summary>Takes the parts out of a model, so that only the body is left of it.</summary>
    private PlayerSource? Source(string path)
    {
        if (_playerSources.TryGetValue(path, out PlayerSource? known))
        {
            return known;
        }
        if (MakeResource(path) is not { } body)
        {
            return null;
        }
        body.ActiveSelf = false;
        body.SetParent(_roots[(int)ERestoreType.PLAYER_PART], keepWorld: false);
        Dictionary<string, List<Renderer>> parts = new(StringComparer.OrdinalIgnoreCase);
        var shelf = new Node(path, _roots[(int)ERestoreType.PLAYER_PART], active: false);
        foreach (Renderer renderer in body.AllBelow<Renderer>())
        {
            if (renderer.Node != body && renderer.Node.Name != Skin)
            {
                parts.GetOrCreateValue(renderer.Node.Name).Add(renderer);
                renderer.Node.SetParent(shelf, keepWorld: false);
            }
        }
        return _playerSources[path] = new PlayerSource(body, parts);
    }
}
