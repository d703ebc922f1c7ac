namespace Tiv;

/// <summary>Ties what the server tells of something to the object that shows it. The registry keeps one for each.</summary>
internal interface IEntry
{
    CObjectBase? Object { get; }
}

/// <summary>A thing of the world.</summary>
internal abstract class CEnterObject : IEntry
{
    public string ResPath = "";
    public CNetData.CWorldObjData? ObjectData;

    public abstract CObjectBase? Object { get; }
}

internal sealed class CEnterArea : CEnterObject
{
    public CObjectArea? MapObj;
    public CNetData.CObjectAreaData? AreaData => ObjectData as CNetData.CObjectAreaData;
    public override CObjectBase? Object => MapObj;
}

internal sealed class CEnterInteraction : CEnterObject
{
    public CObjectInteraction? MapObj;
    public CNetData.CObjectInteractionData? InteractionData => ObjectData as CNetData.CObjectInteractionData;
    public override CObjectBase? Object => MapObj;
}

internal sealed class CEnterDestroy : CEnterObject
{
    public CObjectDestroy? MapObj;
    public CNetData.CObjectDestroyData? DestroyData => ObjectData as CNetData.CObjectDestroyData;
    public override CObjectBase? Object => MapObj;
}

internal sealed class CEnterDropitem : CEnterObject
{
    public CDropitemBase? MapObj;
    public CNetData.CMapItemData? DropItemData => ObjectData as CNetData.CMapItemData;
    public override CObjectBase? Object => MapObj;
}

/// <summary>Somebody who lives. Without a server's record they keep their health here.</summary>
internal abstract class CEnterActor : IEntry
{
    private int _curHP = 100;
    private int _maxHP = 100;

    public CNetData.CCreatureData? ActorData;

    /// <summary>Nobody has more than the most they can have: others hear only by this that somebody has grown.</summary>
    public int CurHP
    {
        get => ActorData?.m_nCurHP ?? _curHP;
        set
        {
            (ActorData != null ? ref ActorData.m_nCurHP : ref _curHP) = value;
            MaxHP = Math.Max(MaxHP, value);
        }
    }

    public int MaxHP
    {
        get => ActorData?.m_nMaxHP ?? _maxHP;
        set => (ActorData != null ? ref ActorData.m_nMaxHP : ref _maxHP) = value;
    }

    public abstract CObjectBase? Object { get; }
}

/// <summary>Those whose model a table names.</summary>
internal abstract class CEnterModelled : CEnterActor
{
    public string ResPath = "";

    /// <summary>The map may have brought the model.</summary>
    public bool IsBatchRes;
}

internal sealed class CEnterMonster : CEnterModelled
{
    public CActorMonster? ActorObj;
    public CNetData.CMonsterData? MonsterData => ActorData as CNetData.CMonsterData;
    public override CObjectBase? Object => ActorObj;
}

internal sealed class CEnterNpcNormal : CEnterModelled
{
    public CActorNpcNormal? ActorObj;
    public CNetData.CNpcNormalData? NpcData => ActorData as CNetData.CNpcNormalData;
    public override CObjectBase? Object => ActorObj;
}

internal sealed class CEnterNpcAction : CEnterModelled
{
    public CActorNpcAction? ActorObj;
    public CNetData.CNpcActionData? NpcData => ActorData as CNetData.CNpcActionData;
    public override CObjectBase? Object => ActorObj;
}

internal sealed class CEnterPlayer : CEnterActor
{
    public CActorPlayer? ActorObj;

    /// <summary>Head, top, bottoms, weapon.</summary>
    public int[] PartIndices = [0, 0, 0, 0];
    public CNetData.CPlayerData? PlayerData => ActorData as CNetData.CPlayerData;
    public override CObjectBase? Object => ActorObj;
}

internal sealed class CEnterPet : IEntry
{
    public CActorPet? ActorObj;
    public string ResPath = "";
    public CNetData.CPetData ActorData = new();
    public CObjectBase? Object => ActorObj;
}
