/*
 * Sorts the placements of a map's scene into lookup tables, so that callers find them by number
 * instead of searching the nodes. Index has to run first: it passes the root's direct children
 * that carry a CEditorObjectBase to Add, which picks the table, and for a monster zone
 * AddMonstersOf goes one level deeper. The player's path is kept apart, in a field.
 */
using static Tiv.EObjectBaseType;

namespace Tiv;

/// <summary>All placements of the map, by kind and number. If a number occurs twice, the first counts.</summary>
internal sealed class CMapObjectContainer
{
    public readonly Dictionary<uint, CEditorNpc> m_dicNpc = [];
    public readonly Dictionary<uint, CEditorNpcAction> m_dicNpcAction = [];

    /// <summary>Includes those inside zones.</summary>
    public readonly Dictionary<uint, CEditorMonster> m_dicMonster = [];
    public readonly Dictionary<uint, CEditorMonsterZone> m_dicMonsterZone = [];
    public readonly Dictionary<uint, CEditorObject> m_dicObject = [];
    public readonly Dictionary<uint, CEditorZone> m_dicZone = [];
    public readonly Dictionary<uint, CEditorPath> m_dicPath = [];
    public readonly Dictionary<uint, CEditorPortal> m_dicPortal = [];

    private CEditorPath? m_playerPath;
    /// <summary>
    /// Filled from the path's child nodes at the first read of PlayerPath and then reused, so nodes
    /// added later don't appear in it.
    /// </summary>
    private List<Node>? m_listPlayerPath;

    /// <summary>The points for long ways; null if the map has none.</summary>
    public IReadOnlyList<Node>? PlayerPath =>
        m_playerPath == null
            ? null
            : m_listPlayerPath ??= [.. Enumerable.Range(0, m_playerPath.Node.ChildCount).Select(m_playerPath.Node.Child)];

    public void Index(Node root)
    {
        for (int i = 0; i < root.ChildCount; i++)
        {
            if (root.Child(i).Get<CEditorObjectBase>() is { } placed)
            {
                Add(placed);
            }
        }
    }

    /// <summary>The number of the first monster zone that contains the point; 0 if none does.</summary>
    public uint GetMonsterZoneIndex(Vector3 position)
    {
        foreach ((uint index, CEditorMonsterZone zone) in m_dicMonsterZone)
        {
            if (zone != null && zone.Contains(position))
            {
                return index;
            }
        }
        return 0;
    }

    private void Add(CEditorObjectBase placed)
    {
        uint index = placed.m_baseProperties.m_nIndex;
        // Kind and class must both fit: an object marked OT_PORTAL that isn't a CEditorPortal
        // matches no case and is left out.
        switch (placed.m_baseProperties.m_eObjectType, placed)
        {
            case (OT_ACTOR_MONSTER, CEditorMonster monster):
                m_dicMonster.TryAdd(index, monster);
                break;
            case (OT_ACTOR_NPC_NORMAL, CEditorNpc npc):
                m_dicNpc.TryAdd(index, npc);
                break;
            case (OT_ACTOR_NPC_ACTION, CEditorNpcAction npc):
                m_dicNpcAction.TryAdd(index, npc);
                break;
            // The player's path is assigned, not added, so the last of several wins, and it stays
            // out of m_dicPath.
            case (OT_PATH, CEditorPath { m_ePathType: EPathType.PT_PLAYER } path):
                m_playerPath = path;
                break;
            case (OT_PATH, CEditorPath path):
                m_dicPath.TryAdd(index, path);
                break;
            // A zone numbered uint.MaxValue matches no case and gets no entry.
            case (OT_ZONE, CEditorZone zone) when index != uint.MaxValue:
                m_dicZone.TryAdd(index, zone);
                break;
            case (OT_PORTAL, CEditorPortal portal):
                m_dicPortal.TryAdd(index, portal);
                break;
            case (OT_MONSTER_ZONE, CEditorMonsterZone zone):
                m_dicMonsterZone.TryAdd(index, zone);
                AddMonstersOf(zone.Node);
                break;
            case (OT_OBJECT_AREA or OT_OBJECT_INTERACTION or OT_OBJECT_DESTROY, CEditorObject thing):
                m_dicObject.TryAdd(index, thing);
                break;
        }
    }

    private void AddMonstersOf(Node zone)
    {
        for (int i = 0; i < zone.ChildCount; i++)
        {
            if (zone.Child(i).Get<CEditorMonster>() is { } monster)
            {
                // These lie below the zone's node, where Index doesn't look. Their kind isn't
                // checked, and a number already taken, say 7 by a monster placed earlier under the
                // root, keeps its first owner.
                m_dicMonster.TryAdd(monster.m_baseProperties.m_nIndex, monster);
            }
        }
    }
}
