namespace Tiv;

/// <summary>What it wears: a body with a head, a top, bottoms and a weapon, or a form in place of them all.</summary>
internal partial class CActorPlayer
{
    /// <summary>Nothing is worn there.</summary>
    public const int NoPart = -1;
    private const string WeaponBone = "Bip01 Prop1";

    private readonly int[] m_aryPlayerPartIndex = [NoPart, NoPart, NoPart, NoPart];
    private readonly Node?[] _worn = new Node?[(int)EPlayerPart.PP_MAX];
    private EPlayerType m_eWindow;

    /// <summary>The form that it has taken; 0 for none.</summary>
    public int PetTransIndex { get; set; }
    public bool IsPetTrans => PetTransIndex != 0;

    /// <summary>The simple figure that stands in for it from afar.</summary>
    public Node? PlayerDummy { get; set; }

    public int GetPlayerPartIndex(EPlayerPart part) => m_aryPlayerPartIndex[(int)part];

    /// <summary>The registry has put it on.</summary>
    public void WearPart(EPlayerPart part, int index, Node? worn)
    {
        (m_aryPlayerPartIndex[(int)part], _worn[(int)part]) = (index, worn);
        if (part == EPlayerPart.PP_WEAPON)
        {
            SoulFx = SoulFx;
            if (GetPlayerClass is EPlayerClass.PC_WARRIOR or EPlayerClass.PC_ROGUE or EPlayerClass.PC_LANCER && worn?.Get<Renderer>() is { } weapon) // only blades cut the air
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

    /// <summary>Asks for the look that the server last told.</summary>
    public void ChangePlayerCurrentParts()
    {
        if (EnterPlayer is { } entry)
        {
            entry.PartIndices = entry.PlayerData is { } data ? PlayerParts.Worn(data) : entry.PartIndices;
            CResManager.s_Instance.AddPlayerPartsLoading(this, entry.PartIndices, PlayerParts.ShownForm(entry.PlayerData?.m_nPetTransIndex ?? 0));
        }
    }

    /// <summary>A figure of the lobby. The registry dresses it from the presets of its class.</summary>
    public void InitPlayerPreset(EPlayerClass playerClass)
    {
        (m_eObjectType, m_eWindow) = (EObjectBaseType.OT_ACTOR_PLAYER, EPlayerType.PT_PLAYER_UI);
        TakeClass(playerClass);
    }

    /// <summary>A figure that wears items.</summary>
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
