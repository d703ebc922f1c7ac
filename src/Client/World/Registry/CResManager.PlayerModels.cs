using System.Collections;
using System.Globalization;

namespace Tiv;

/// <summary>
/// Builds the models of players: a body, and four parts that are attached to its bones by name. Each source model is opened once,
/// and its meshes are shared.
/// </summary>
internal sealed partial class CResManager
{
    private const string TAG_HP = "_HP";
    private const string Dummy = "Dummy";

    /// <summary>Parts that are always shown and stay with the body.</summary>
    public const string Skin = "Body";

    private readonly Dictionary<string, PlayerSource> _playerSources = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>An opened source model: the body without its parts, and the parts' renderers by the names of their nodes.</summary>
    private sealed record PlayerSource(Node Body, Dictionary<string, List<Renderer>> Parts);

    /// <summary>Opens all source models in advance, one in each frame.</summary>
    public IEnumerator PreparePlayerPartsResources()
    {
        List<string> paths =
        [
            .. CGameTable.PlayerRes.m_dicResPath.Values.Concat(CGameTable.PetTransRes.PrefabList.Values)
                .SelectMany(static models => models.Keys),
        ];
        for (int i = 0; i < paths.Count; i++)
        {
            Source(paths[i]);
            CLoading.ProgressIncrease((i + 1f) / paths.Count);
            yield return null;
        }
    }

    /// <summary>The name of a player's body in the pools.</summary>
    public static string GetActorPlayerResPath(EPlayerClass playerClass, int petTransIndex) =>
        petTransIndex != 0 ? petTransIndex.ToString(CultureInfo.InvariantCulture) : playerClass.ToString();

    /// <summary>Builds a detailed figure for a window at once.</summary>
    public Node? UpdatePlayerPartsHP(CActorPlayer? player, int[] partIndices, int petTransIndex)
    {
        if (player == null || partIndices.Length != (int)EPlayerPart.PP_MAX)
        {
            return null;
        }
        UpdatePlayerParts(player, [.. partIndices.Select(static (index, part) => ((EPlayerPart)part, index))], petTransIndex, fine: true);
        player.SoulFx = CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.SoulFx; // follows the option for the glow of weapons
        return player.m_Resource;
    }

    /// <summary>Builds a figure for the lobby from a hairstyle and the three parts of an outfit.</summary>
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
        if (!CGameTable.LobbyPreset.TryGet((int)playerClass, out var known)
            || !known.TryGetElementAt(index, out CGameTable.SLobbyPreset outfit))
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
            parts.ForEach(part => player.WearPart(part.Part, part.Index, null)); // invisible, but able to play
            return;
        }
        foreach ((EPlayerPart part, int index) in parts)
        {
            PutOn(player, body, part, PartName(player.GetPlayerClass, petTransIndex, part, index), index, fine);
        }
        player.UpdateResource(body, GetActorPlayerResPath(player.GetPlayerClass, petTransIndex));
    }

    /// <summary>Shows a simple figure. False if there is none, for example for forms.</summary>
    private bool WearDummy(CActorPlayer player, int petTransIndex)
    {
        List<Renderer>? simple = Sources(player.GetPlayerClass, petTransIndex)
            .Select(static source => source.Parts.GetValueOrDefault(Dummy))
            .FirstOrDefault(static found => found != null);
        if (simple == null || TakeBody(player, player.GetPlayerClass, petTransIndex) is not { } body)
        {
            return false;
        }
        player.PlayerDummy = Hang(body, Dummy, simple);
        player.UpdateResource(body, GetActorPlayerResPath(player.GetPlayerClass, petTransIndex));
        return true;
    }

    /// <summary>The player's present body; a new one if the form changes.</summary>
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

    /// <summary>Attaches a part to the body's bones. Null if no model has this part.</summary>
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
            renderer.Mesh = source.Mesh;
            renderer.SharedMaterials = source.SharedMaterials;
            renderer.Outlined = source.Outlined;
            renderer.BindBones(body);
        }
        return worn;
    }

    /// <summary>Finds a part, first in the player's own model: parts for several classes include hands, which should match the player.</summary>
    private List<Renderer>? Part(CActorPlayer player, string name) =>
        Sources(player.GetPlayerClass, player.PetTransIndex)
            .Concat(_playerSources.Values)
            .Select(source => source.Parts.GetValueOrDefault(name))
            .FirstOrDefault(static found => found != null);

    private static string PartName(EPlayerClass playerClass, int petTransIndex, EPlayerPart part, int index) =>
        petTransIndex != 0
            ? CGameTable.PetTransRes.GetPartName(petTransIndex, part, hp: false) ?? ""
            : CGameTable.PlayerRes.GetPartName(playerClass, part, index, bHP: false);

    private IEnumerable<PlayerSource> Sources(EPlayerClass playerClass, int petTransIndex)
    {
        Dictionary<string, bool>? paths = petTransIndex != 0
            ? CGameTable.PetTransRes.PrefabList.GetValueOrDefault(petTransIndex)
            : CGameTable.PlayerRes.m_dicResPath.GetValueOrDefault((int)playerClass);
        return from path in paths?.Keys.ToArray() ?? [] let source = Source(path) where source != null select source;
    }

    /// <summary>Opens a source model and takes its parts out, so that only the body is left.</summary>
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
