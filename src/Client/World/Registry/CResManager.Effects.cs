namespace Tiv;

/// <summary>Shows effects by their path. Less important ones aren't shown while nobody is watching or the frame rate is low, so callers have to expect null.</summary>
internal sealed partial class CResManager
{
    /// <summary>Null for effects that don't exist, so that they aren't searched again.</summary>
    private readonly Dictionary<string, Template?> _fxPrefabs = new(StringComparer.OrdinalIgnoreCase);

    /// <param name="resPath">The path of the effect.</param>
    /// <param name="duration">In seconds; 0 means until its owner deletes it.</param>
    /// <param name="vPos">The position in the world.</param>
    /// <param name="vRot">The rotation in the world.</param>
    /// <param name="parent">The effect moves along with this node.</param>
    /// <param name="speed">How fast the effect plays.</param>
    /// <param name="rotation">How it turns with its parent.</param>
    /// <param name="isDetachParent">True if it only starts at the parent and then stays there.</param>
    /// <param name="scale">The size in the world.</param>
    /// <param name="isImmediately">True if the effect has to be shown in any case.</param>
    public CInstFx? AddFX(string resPath, float duration, Vector3 vPos, Quaternion vRot, Node? parent = null, float speed = 1,
        CInstFx.EFxRotation rotation = CInstFx.EFxRotation.FR_NONE,
        bool isDetachParent = false, float scale = 1, bool isImmediately = false)
    {
        if (CreateFXResource(resPath, isImmediately) is not { } node)
        {
            return null;
        }
        node.SetParent(null, keepWorld: false);
        node.LocalPosition = vPos;
        node.LocalRotation = vRot;
        node.LocalScale = new Vector3(scale);
        node.SetParent(parent, keepWorld: true);
        return InitFX(node, resPath, duration, parent, speed, rotation, isDetachParent);
    }

    /// <summary>Shows an effect at the place of its parent.</summary>
    public CInstFx? AddFX(string resPath, float duration, Node parent, float speed = 1,
        CInstFx.EFxRotation rotation = CInstFx.EFxRotation.FR_NONE,
        bool isDetachParent = false, float scale = 1, bool isImmediately = false)
    {
        if (CreateFXResource(resPath, isImmediately) is not { } node)
        {
            return null;
        }
        node.SetParent(parent, keepWorld: false);
        // the pooled node may have had another position
        node.LocalPosition = Vector3.Zero;
        node.LocalRotation = Quaternion.Identity;
        node.LocalScale = new Vector3(scale);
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

    private static CInstFx InitFX(Node node, string path, float duration,
        Node? parent, float speed, CInstFx.EFxRotation rotation, bool detach)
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
