namespace Tiv;

/// <summary>Connects the server's record of something with the object that shows it.</summary>
internal interface IEntry
{
    CObjectBase? Object { get; }
}

/// <summary>The entry of an object that isn't a character.</summary>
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

/// <summary>The entry of a character. Without a record from the server, its health is kept here.</summary>
internal abstract class CEnterActor : IEntry
{
    private int _curHP = 100;
    private int _maxHP = 100;

    public CNetData.CCreatureData? ActorData;

    /// <summary>The present health. If it is higher than the maximum, that is raised, because the server doesn't announce a higher maximum of others.</summary>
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

/// <summary>The entry of a character whose model is named in a table.</summary>
internal abstract class CEnterModelled : CEnterActor
{
    public string ResPath = "";

    /// <summary>True if the model may have come with the map.</summary>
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

    /// <summary>Head, top, bottoms and weapon.</summary>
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
