/*
 * Turns a text table into the meshes of the weapons that one class can find. The table is split
 * into rows once, when the type is first used. Of picks the rows of a class, works out a size from
 * the rarity and changes the material names to colours with Color. Make then hands name, size and
 * colours to the Weapons builder that suits the class. A new weapon needs one more row; a new
 * material needs a colour in Color as well.
 */
using System.Globalization;

namespace Tiv.Content.Figures;

/// <summary>Makes the weapons that players find. They have the materials of their icons, so that the character holds what the icon shows.</summary>
internal static class FoundWeapons
{
    /// <summary>For each weapon: class, name, rarity, materials.</summary>
    private const string All = """
        Warrior ferry_sword 1 steel brass hide
        Warrior alder_sword 2 wood steel madder
        Warrior squall_sword 3 ice indigo hide
        Warrior ferrymans_spare 4 steel jade night
        Warrior lamplighters_sword 5 brass ember night
        Warrior twice_thrown_blade 7 jade night paper
        Archer basket_bow 1 leaf steel paper
        Archer willow_bow 2 wood steel madder
        Archer drizzle_bow 3 ice steel indigo
        Archer rangers_bow 4 hide jade leaf
        Archer net_menders_bow 5 brass indigo paper
        Archer twice_lent_bow 7 jade night paper
        Sorceress ladle_staff 1 ember steel wood
        Sorceress birch_staff 2 paper leaf wood
        Sorceress moon_staff 3 violet brass wood
        Sorceress storekeepers_staff 4 steel jade brass
        Sorceress tide_readers_staff 5 jade brass indigo
        Sorceress twice_planted_staff 7 jade night paper
        Rogue eel_knife 1 steel wood
        Rogue hazel_knife 2 wood leaf
        Rogue fog_knife 3 ice night
        Rogue cooks_knife 4 brass madder
        Rogue locksmiths_knife 5 jade brass
        Rogue twice_sold_knife 7 jade night
        Paladin mooring_mallet 1 wood brass
        Paladin oak_mallet 2 wood steel
        Paladin thunder_mallet 3 indigo brass
        Paladin auctioneers_hammer 4 violet brass
        Paladin bell_mallet 5 brass jade
        Paladin twice_dropped_mallet 7 jade night
        Warlock tally_stick 1 night paper
        Warlock ash_tally 2 wood paper
        Warlock hail_tally 3 ice indigo
        Warlock toll_keepers_tally 4 brass ember
        Warlock tax_tally 5 jade brass
        Warlock twice_settled_tally 7 jade night
        Lancer punting_spear 1 steel leaf wood
        Lancer rowan_spear 2 wood ember hide
        Lancer north_wind_spear 3 ice steel paper
        Lancer heronbill_glaive 4 ice indigo wood
        Lancer lock_keepers_spear 5 jade brass madder
        Lancer twice_bent_spear 7 jade night paper
        """;

    /// <summary>
    /// Columns are found by single spaces, so a doubled space would shift the ones after it.
    /// Trimming also removes a carriage return, which would otherwise stick to the last material
    /// and make Color throw.
    /// </summary>
    private static readonly string[][] s_rows = [.. All.Split('\n', StringSplitOptions.TrimEntries).Select(static row => row.Split(' '))];

    /// <summary>
    /// The query is lazy: meshes are made, and mistakes in a row show up, while the caller
    /// enumerates, and a second pass makes them again. A class without rows gives an empty
    /// sequence. Rarity 1 gives size 0.97, rarity 7 gives 1.15.
    /// </summary>
    public static IEnumerable<MeshData> Of(string playerClass) =>
        from row in s_rows
        where row[0] == playerClass
        select Make(playerClass, row[1], 0.94f + 0.03f * int.Parse(row[2], CultureInfo.InvariantCulture),
            [.. row[3..].Select(Color)]);

    /// <summary>
    /// A row needs as many materials as its arm reads: three for Warrior, Lancer and the last arm,
    /// which serves Sorceress, and two for the others.
    /// </summary>
    private static MeshData Make(string playerClass, string name, float size, string[] of) => playerClass switch
    {
        "Warrior" => Weapons.Blade(name, 1.22f * size, 0.115f * size * size, of[0], of[1], of[2]),
        "Rogue" => Weapons.Blade(name, 0.66f * size, 0.067f * size, of[0], of[1], of[1]),
        "Archer" => Weapons.Bow(name, of[0], of[1], 0.8f * size),
        "Paladin" => Weapons.Staff(name, Color("hide"), Weapons.Mallet(of[0], of[1])),
        "Warlock" => Weapons.Staff(name, of[0], Weapons.Tally(of[0], of[1])),
        "Lancer" => Weapons.Staff(name, of[2], Weapons.Point(of[0], of[1])),
        _ => Weapons.Staff(name, of[2], name == "ladle_staff" ? Weapons.Ladle(of[1], of[0]) : Weapons.Moon(of[0], of[1])),
    };

    /// <summary>
    /// Paladin rows name two materials, so Make asks here for the hide of the handle itself.
    /// </summary>
    private static string Color(string material) => material switch
    {
        "steel" => "bbcad2",
        "brass" => "e0b865",
        "wood" => "9a6d49",
        "hide" => "764834",
        "madder" => "d9685a",
        "jade" => "6fbfa4",
        "indigo" => "5f76cc",
        "violet" => "ba92e2",
        "paper" => "f3e6cd",
        "leaf" => "7fb452",
        "ember" => "ffb04a",
        "ice" => "a5dcee",
        "night" => "433850",
        _ => throw new ArgumentException($"Nothing is made of {material}."),
    };
}
