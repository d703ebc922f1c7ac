/*
 * Keeps a node's position, rotation and scale relative to its parent and derives the world matrix
 * when it is read. Changed local values go through MarkMoved, which marks the node and those below
 * it; ToWorld rebuilds marked matrices, parents first, and clears their marks. Below a marked
 * node, all nodes are therefore marked too, which lets MarkMoved stop early.
 */
namespace Tiv.Engine;

/// <summary>Where the node stands: x points to the right, y up, z forward.</summary>
public sealed partial class Node
{
    private Vector3 _localPosition;
    private Quaternion _localRotation = Quaternion.Identity;
    private Vector3 _localScale = Vector3.One;
    private Matrix4x4 _toWorld = Matrix4x4.Identity;
    private bool _moved = true;

    /// <summary>Goes up when the node or one of its parents has moved, at most once until its place is read again.</summary>
    public int PlacementVersion { get; private set; }

    public Vector3 LocalPosition
    {
        get => _localPosition;
        set
        {
            if (_localPosition != value)
            {
                _localPosition = value;
                MarkMoved();
            }
        }
    }

    public Quaternion LocalRotation
    {
        get => _localRotation;
        set
        {
            if (_localRotation != value)
            {
                _localRotation = value;
                MarkMoved();
            }
        }
    }

    public Vector3 LocalScale
    {
        get => _localScale;
        set
        {
            if (_localScale != value)
            {
                _localScale = value;
                MarkMoved();
            }
        }
    }

    public Vector3 Position
    {
        get => ToWorld.Translation;
        // Undoes the parent's placement: under an unrotated parent at x = 10 with scale 2, world x
        // = 12 becomes local x = (12 - 10) / 2 = 1. If the parent's matrix has no inverse, as with
        // scale 0, the value itself becomes the local position.
        set =>
            LocalPosition = Parent is null || !Matrix4x4.Invert(Parent.ToWorld, out Matrix4x4 back)
                ? value
                : Vector3.Transform(value, back);
    }

    public Quaternion Rotation
    {
        get => Parent is null ? _localRotation : Parent.Rotation * _localRotation;
        set => LocalRotation = Parent is null ? value : Quaternion.Inverse(Parent.Rotation) * value;
    }

    public Matrix4x4 ToWorld
    {
        get
        {
            if (_moved)
            {
                Matrix4x4 local = Matrix4x4.CreateScale(_localScale) * Matrix4x4.CreateFromQuaternion(_localRotation);
                local.Translation = _localPosition;
                // Vectors are rows, so the left matrix applies first.
                _toWorld = Parent is null ? local : local * Parent.ToWorld;
                _moved = false;
            }
            return _toWorld;
        }
    }

    private void MarkMoved()
    {
        if (_moved)
        {
            return; // already marked as moved, and so are all nodes below it
        }
        _moved = true;
        PlacementVersion++;
        Canvas?.Redraw();
        foreach (Node child in _children)
        {
            child.MarkMoved();
        }
    }

    /// <summary>
    /// Writes the fields without marking anything, so the caller must call MarkMoved afterwards, as
    /// SetParent does.
    /// </summary>
    private void PlaceInWorld(Matrix4x4 world)
    {
        Matrix4x4 local = world;
        if (Parent is not null && Matrix4x4.Invert(Parent.ToWorld, out Matrix4x4 back))
        {
            local = world * back;
        }
        if (Matrix4x4.Decompose(local, out Vector3 scale, out Quaternion rotation, out Vector3 position))
        {
            _localScale = scale;
            _localRotation = rotation;
        }
        else
        {
            // A sheared matrix can't be split: scale and rotation stay as they were.
            position = local.Translation;
        }
        _localPosition = position;
    }
}
