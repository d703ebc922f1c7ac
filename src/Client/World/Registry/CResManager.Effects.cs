namespace Tiv;

/// <summary>
/// Shows effects by path. Those that needn't be seen are refused while nobody watches or the picture stutters, so every caller
/// lives with none.
/// </summary>
internal sealed partial class CResManager
{
    /// <summary>Null for those that don't exist, so that nobody looks for them again.</summary>
    private readonly Dictionary<string, Template?> _fxPrefabs = new(StringComparer.OrdinalIgnoreCase);

    /// <param name="resPath">The effect.</param>
    /// <param name="duration">Seconds; 0 until its owner deletes it.</param>
    /// <param name="vPos">In the world.</param>
    /// <param name="vRot">In the world.</param>
    /// <param name="parent">It goes along with that from there.</param>
    /// <param name="speed">Of its movements.</param>
    /// <param name="rotation">How it turns.</param>
    /// <param name="isDetachParent">It only starts there.</param>
    /// <param name="scale">In the world.</param>
    /// <param name="isImmediately">It has to be seen.</param>
    public CInstFx? AddFX(string resPath, float duration, Vector3 vPos, Quaternion vRot, Node? parent = null, float speed = 1,
        CInstFx.EFxRotation rotation = CInstFx.EFxRotation.FR_NONE, bool isDetachParent = false, float scale = 1, bool isImmediately = false)
    {
        if (CreateFXResource(resPath, isImmediately) is not { } node)
        {
            return null;
        }
        node.SetParent(null, keepWorld: false);
        (node.LocalPosition, node.LocalRotation, node.LocalScale) = (vPos, vRot, new Vector3(scale));
        node.SetParent(parent, keepWorld: true);
        return InitFX(node, resPath, duration, parent, speed, rotation, isDetachParent);
    }

    /// <summary>On its parent, and with it.</summary>
    public CInstFx? AddFX(string resPath, float duration, Node parent, float speed = 1,
        CInstFx.EFxRotation rotation = CInstFx.EFxRotation.FR_NONE, bool isDetachParent = false, float scale = 1, bool isImmediately = false)
    {
        if (CreateFXResource(resPath, isImmediately) is not { } node)
        {
            return null;
        }
        node.SetParent(parent, keepWorld: false);
        (node.LocalPosition, node.LocalRotation, node.LocalScale) = (Vector3.Zero, Quaternion.Identity, new Vector3(scale)); // it may have stood elsewhere before
        return InitFX(node, resPath, duration, parent, speed, rotation, isDetachParent);
    }

    private Node? CreateFXResource(string path, bool immediately)
    {
        if (string.IsNullOrEmpty(path) || (!immediately && (!IsWatched || (CGameManager.s_blInGameStart && !IsFluent))))
        {
            return null;
        }
        if (FindRestoreQueue(path) is { } used)
        {
            return used;
        }
        if (!_fxPrefabs.TryGetValue(path, out Template? template))
        {
            _fxPrefabs.Add(path, template = Scenes.Assets?.Get<Template>(path));
        }
        Node? made = template.Alive()?.Create(null);
        if (made != null)
        {
            WorldLayer.Set(made, WorldLayer.InGameFx);
        }
        return made;
    }

    private static CInstFx InitFX(Node node, string path, float duration, Node? parent, float speed, CInstFx.EFxRotation rotation, bool detach)
    {
        CInstFx shown = node.Get<CInstFx>() ?? node.Add<CInstFx>();
        shown.InitFx(path, duration, rotation, detach);
        foreach (Component part in node.ActiveBelow<Component>())
        {
            switch (part)
            {
                case Effect effect:
                    effect.Speed = speed;
                    effect.Play();
                    break;
                case Animator animator:
                    animator.Speed = speed;
                    break;
                case CSoundAdopter sound:
                    sound.ResetSound();
                    break;
                case CParentTopFX place when parent != null:
                    place.SetParent(parent);
                    break;
            }
        }
        return shown;
    }
}
