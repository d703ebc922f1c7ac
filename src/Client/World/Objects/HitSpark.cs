using static Tiv.EPlayerClass;

namespace Tiv;

/// <summary>The spark of a normal hit, and how far from the body's middle it may appear.</summary>
internal readonly record struct HitSpark(string Path, float Spread)
{
    public static HitSpark Of(EPlayerClass attacker, bool critical) => attacker switch
    {
        PC_ARCHER => new(critical ? "Effects/Hit/Fx_Hit_Common_Archer_Cri" : "Effects/Hit/Fx_Hit_Basic_Archer", 0.1f),
        PC_SORCERESS => new(critical ? "Effects/Hit/Fx_Hit_Common_Sorceress_Cri" : "Effects/Hit/Fx_Hit_Basic_Sorceress", 0.1f),
        >= PC_WARRIOR and <= PC_LANCER =>
            new(critical ? "Effects/Hit/Fx_Hit_Common_Warrior_Cri" : "Effects/Hit/Fx_Hit_Basic_Warrior", 0.5f),
        _ => new("Effects/Hit/Fx_Hit", 0.2f),
    };
}
