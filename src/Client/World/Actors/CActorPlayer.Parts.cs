namespace Tiv;

/// <summary>The visible parts of a player: head, top, bottoms and weapon, or instead of them the form the player has taken.</summary>
internal partial class CActorPlayer
{
    /// <summary>No part is shown there.</summary>
    public const int NoPart = -1;
    private const string WeaponBone = "Bip01 Prop1";

    private readonly int[] m_aryPlayerPartIndex = [NoPart, NoPart, NoPart, NoPart];
    private readonly Node?[] _worn = new Node?[(int)EPlayerPart.PP_MAX];
    private EPlayerType m_eWindow;

    /// <summary>The form that the player has taken; 0 means none.</summary>
    public int PetTransIndex { get; set; }
    public bool IsPetTrans => PetTransIndex != 0;

    /// <summary>The simple figure shown instead of the player from far away.</summary>
    public Node? PlayerDummy { get; set; }

    public int GetPlayerPartIndex(EPlayerPart part) => m_aryPlayerPartIndex[(int)part];

    /// <summary>Called by the registry when it has attached a part.</summary>
    public void WearPart(EPlayerPart part, int index, Node? worn)
    {
        (m_aryPlayerPartIndex[(int)part], _worn[(int)part]) = (index, worn);
        if (part == EPlayerPart.PP_WEAPON)
        {
            SoulFx = SoulFx;
            // only blades leave a trail in the air
            if (GetPlayerClass is EPlayerClass.PC_WARRIOR or EPlayerClass.PC_ROGUE or EPlayerClass.PC_LANCER
                && worn?.Get<Renderer>() is { } weapon)
            {
                worn.Add<BladeTrail>().Follow(weapon, WeaponBone);
            }
        }
        if (IsMyPlayer && (IsPetTrans || Array.IndexOf(m_aryPlayerPartIndex, NoPart) < 0))
        {
            Inited = true;
        }
    }

    public void RestoreParts(EPlayerPart part)
    {
        DestroyNow(_worn[(int)part]);
        (m_aryPlayerPartIndex[(int)part], _worn[(int)part]) = (NoPart, null);
    }

    public void RestoreDummy()
    {
        DestroyNow(PlayerDummy);
        PlayerDummy = null;
    }

    public void ResetPlayerPartIndex() => Array.Fill(m_aryPlayerPartIndex, NoPart);

    /// <summary>Requests the parts that the server announced last.</summary>
    public void ChangePlayerCurrentParts()
    {
        if (EnterPlayer is { } entry)
        {
            entry.PartIndices = entry.PlayerData is { } data ? PlayerParts.Worn(data) : entry.PartIndices;
            CResManager.s_Instance.AddPlayerPartsLoading(this, entry.PartIndices,
                PlayerParts.ShownForm(entry.PlayerData?.m_nPetTransIndex ?? 0));
        }
    }

    /// <summary>Prepares a figure of the lobby, which shows sample outfits of its class.</summary>
    public void InitPlayerPreset(EPlayerClass playerClass)
    {
        (m_eObjectType, m_eWindow) = (EObjectBaseType.OT_ACTOR_PLAYER, EPlayerType.PT_PLAYER_UI);
        TakeClass(playerClass);
    }

    /// <summary>Prepares a figure that shows the given gear.</summary>
    public void InitPlayerUI(EPlayerClass playerClass, uint hair, uint top, uint bottoms, uint weapon, int petTransIndex)
    {
        InitPlayerPreset(playerClass);
        int[] parts =
        [
            PlayerParts.Head(playerClass, hair),
            PlayerParts.ItemToPartIndex(playerClass, EPlayerPart.PP_TOP, top),
            PlayerParts.ItemToPartIndex(playerClass, EPlayerPart.PP_BOTTOMS, bottoms),
            PlayerParts.ItemToPartIndex(playerClass, EPlayerPart.PP_WEAPON, weapon),
        ];
        CResManager.s_Instance.UpdatePlayerPartsHP(this, parts, petTransIndex);
    }

    public override void RestoreResource()
    {
        RestoreDummy();
        UndressAll();
        base.RestoreResource();
    }

    public override void RestoreResourceParts()
    {
        UndressAll();
        base.RestoreResourceParts();
    }

    protected override void Load(bool shown)
    {
        if (GetPlayerType != EPlayerType.PT_PLAYER)
        {
            return;
        }
        if (!shown)
        {
            RestoreResource();
        }
        else if (m_Resource == null && !m_blInLoading)
        {
            ChangePlayerCurrentParts();
        }
    }

    private void UndressAll()
    {
        for (EPlayerPart part = EPlayerPart.PP_HEAD; part < EPlayerPart.PP_MAX; part++)
        {
            RestoreParts(part);
        }
    }
}
