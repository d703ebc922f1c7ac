namespace Tiv;

/// <summary>Players and their pets.</summary>
internal sealed partial class CResManager
{
    private const string PATH_RES_PET_SPAWN_EFFECT = "Effects/Pet/Pet_Spawn";
    private const float Crowded = 1;

    /// <summary>Creates the player's own character. A new object is made each time.</summary>
    public bool EnterMyPlayer(CNetData.CPlayerGameData myData)
    {
        CNetData.CPlayerData data = CNetData.CPlayerData.Of(myData);
        DeletePlayer(data.m_nOID, restore: false);
        CActorMyPlayer player = new Node("MyPlayer").Add<CActorMyPlayer>();
        (Vector3 at, float yaw) = Start(myData.m_ZonePos);
        Introduce(player, data, at, yaw);
        if (CMainCamera.HasInstance)
        {
            CMainCamera.s_Instance.SetTarget(player.Node);
        }
        player.ChangePlayerCurrentParts();
        return true;
    }

    /// <summary>Creates another player's character. Its model is loaded when it comes into view.</summary>
    public bool EnterPlayer(uint id, string name, EPlayerClass playerClass, Vector3 vPos, float fRot, CNetData.CPlayerData? playerData)
    {
        if (playerData == null)
        {
            return false;
        }
        DeletePlayer(id, restore: true);
        CActorPlayer player = TakeShell<CActorPlayer>(PATH_RES_PLAYER);
        (Vector3 at, float yaw) = Start(new CNetData.STZonePos(fRot, vPos));
        Introduce(player, playerData, at, yaw);
        player.UpdateSyncTime();
        if (playerData.m_nPetIdx != 0)
        {
            EnterPetOf(id, playerData);
        }
        StepAside(player);
        return true;
    }

    /// <summary>Moves other players who stand where the player's own character has just been placed.</summary>
    public void MakeRoom() =>
        EnterPlayers.Values.Select(static entry => entry.ActorObj).OfType<CActorPlayer>()
            .Where(static player => !player.IsMyPlayer).ToList().ForEach(StepAside);

    /// <summary>Returns a free place nearby if somebody stands at this one. Of two characters inside each other, only one name could be read.</summary>
    public Vector3 FreeBeside(Vector3 place)
    {
        return IsTaken(place)
            ? Standing.Places(Navigation.Ground, place, place + Elbows.Arrival * Vector3.UnitX, IsTaken).FirstOrDefault(place)
            : place;

        bool IsTaken(Vector3 at) =>
            EnterPlayers.Values.Any(entry =>
                entry.ActorObj is CActorPlayer { IsMyPlayer: false } other
                && CGameUtility.Flat(other.Node.Position - at).Length() < Elbows.Inside);
    }

    /// <summary>Creates a pet, if pets are shown. It replaces an existing pet with the same number.</summary>
    public bool EnterPet(uint id, CNetData.CPetData? petData)
    {
        if (!COption.OutputPetModeling || (CMapManager.HasInstance && CMapManager.s_Instance.IsNotPet))
        {
            DeletePet(id, restore: true);
            return true;
        }
        if (petData == null || !CGameTable.PetData.IsKey(petData.m_nIndex))
        {
            DeletePet(id, restore: true);
            return false;
        }
        if (FindPet(id) is { } known && known.TablePetIndex.Index == petData.m_nIndex)
        {
            EnterPets[id].ActorData = petData;
            ShowPetSpawn(known, petData);
            return true;
        }
        DeletePet(id, restore: true);
        CGameTable.SPetData row = CGameTable.PetData.GetValue(petData.m_nIndex);
        CActorPet pet = TakeShell<CActorPet>(PATH_RES_PET);
        pet.SetPosition(CGameUtility.s_vInvalidPos); // its owner calls it to their side
        pet.SetTableIndex(petData.m_nIndex);
        pet.EnterPet = EnterPets[id] = new CEnterPet { ActorObj = pet, ActorData = petData, ResPath = row.ResPatch };
        pet.InitPet(Text(id), row.Name, isLocal: false, petData.m_nOwnerOID);
        ShowPetSpawn(pet, petData);
        return true;
    }

    /// <summary>Shows or hides all pets, as the player has chosen.</summary>
    public void ShowPets(bool visible)
    {
        if (!visible)
        {
            DeleteAll(EObjectBaseType.OT_ACTOR_PET);
            return;
        }
        ReEnterAllPet(isExceptMyPet: true);
        CNetData.CPetData mine = CNetData.s_Instance.m_MyPetData;
        if (mine.m_nIndex != 0)
        {
            EnterPet(mine.m_nOID, mine);
        }
    }

    public void ReEnterAllPet(bool isExceptMyPet)
    {
        foreach ((uint id, CEnterPlayer entry) in EnterPlayers)
        {
            if (entry.PlayerData is { m_nPetIdx: not 0 } data && !(isExceptMyPet && id == CActorMyPlayer.MyUID))
            {
                EnterPetOf(id, data);
            }
        }
    }

    /// <summary>Creates the pet's detailed model for a window.</summary>
    public Node? UpdatePetUI(CActorPet? pet, CGameTable.SPetData tableData)
    {
        if (pet == null)
        {
            return null;
        }
        pet.RemovePetUI();
        if (MakeResource(tableData.ResPatchHP) is not { } model)
        {
            return null;
        }
        pet.UpdateResource(model, tableData.ResPatchHP);
        model.LocalScale = Vector3.One;
        return model;
    }

    /// <summary>Creates a test player, who only exists on this computer.</summary>
    public void EnterLocalPlayer(EPlayerClass playerClass, Vector3 position, float yaw, int[] partIndices)
    {
        uint id = GetLocalInstID();
        CActorPlayer player = TakeShell<CActorPlayer>(PATH_RES_PLAYER);
        Stand(player, position, yaw);
        player.SetTableIndex((uint)playerClass);
        player.EnterActor = EnterPlayers[id] = new CEnterPlayer { ActorObj = player, PartIndices = partIndices };
        player.InitPlayer(Text(id), $"Player_{unchecked(id + 0x10000000)}", playerClass, isLocal: true);
    }

    public void DeleteAllLocalPlayer()
    {
        foreach (uint id in EnterPlayers.Where(static entry => entry.Value.ActorObj is { m_blIsLocalObject: true })
            .Select(static entry => entry.Key).ToArray())
        {
            DeletePlayer(id, restore: true);
        }
    }

    private void EnterPetOf(uint owner, CNetData.CPlayerData data) => EnterPet(PetOf(owner), new CNetData.CPetData
    {
        m_nOID = PetOf(owner),
        m_nIndex = data.m_nPetIdx,
        m_nOwnerOID = owner,
        m_nLevel = data.m_nPetLevel,
    });

    private void Introduce(CActorPlayer player, CNetData.CPlayerData data, Vector3 position, float yaw)
    {
        var playerClass = (EPlayerClass)data.m_bClass;
        Stand(player, position, yaw);
        player.SetTableIndex(data.m_bClass);
        (player.m_nTeam, player.m_nOriginWorld) = (data.m_bTeamID, data.m_nOriginWorld);
        player.EnterActor = EnterPlayers[data.m_nOID] = new CEnterPlayer
        {
            ActorObj = player,
            ActorData = data,
            PartIndices = PlayerParts.Worn(data),
        };
        player.InitPlayer(Text(data.m_nOID), data.m_strPlayerName, playerClass, isLocal: false);
        player.ShowBest();
    }

    /// <summary>The place and direction from the record. Without a place, it is the map's first one.</summary>
    private static (Vector3, float) Start(CNetData.STZonePos place) =>
        place.IsZero && CMainCamera.HasInstance && CMainCamera.s_Instance.GetSpawn() is { } spawn
            ? (spawn.Position, CObjectBase.YawOf(spawn))
            : (place.m_vPos, place.m_fDir);

    /// <summary>Moves a player aside who would appear inside the player's own character.</summary>
    private static void StepAside(CActorPlayer player)
    {
        if (CActorMyPlayer.HasInstance && CActorMyPlayer.s_Instance.Node.Position is var mine
            && Vector3.Distance(mine, player.Node.Position) < Crowded
            && CGameUtility.GetArroundPos(mine, out Vector3 beside, Crowded, Crowded)) // placed farther away, it would be corrected back
        {
            player.SetPosition(beside);
        }
    }

    private void ShowPetSpawn(CActorPet pet, CNetData.CPetData data)
    {
        if (data.m_bAppearType != 0 && pet.OwnerPlayer is { } owner && (owner.IsMyPlayer || !owner.IsHide))
        {
            AddFX(PATH_RES_PET_SPAWN_EFFECT, 1, pet.Node.Position, Quaternion.Identity);
        }
    }
}
