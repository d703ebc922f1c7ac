/*
 * Works out the effect numbers that an owner gets from pets, afresh on each call and without
 * changing the character. Some sources name effects directly, while others name buffs, which are
 * turned into their effects at the end. The result can contain duplicates and 0.
 */
namespace Tiv.LocalWorld.Game;

/// <summary>Effects that pets have on their owner: of the pet that is out, and of the whole collection.</summary>
internal static class PetEffects
{
    public static IEnumerable<uint> Of(Character character, GameData data)
    {
        PetTables tables = data.Pets;
        // A collection counts only when the character has all its pets; one that lists no pets
        // would count for everybody.
        List<uint> effects = [.. tables.Collections.Values
            .Where(collection => collection.ListPetIdx.TrueForAll(character.Companions.ContainsKey))
            .SelectMany(static collection => collection.ListPetEffect)];
        List<uint> buffs = [.. character.Companions.Values.Select(static pet => (uint)pet.Ability), .. Achievements(character, tables)];
        if (character.Companions.TryGetValue(character.LastPet, out Pet? pet))
        {
            CGameTable.SPetData row = tables.Kinds[character.LastPet];
            buffs.Add(row.BuffID);
            for (int step = 0; step < Pet.Steps; step++)
            {
                // Steps {1, 2, 0} give Pet_TranscendBuff[0], Pet_SuperTranscendBuff[1] and 0. The
                // lists are indexed by step, not by the value reached.
                buffs.Add(pet.Transcended[step] switch { 0 => 0, 1 => row.Pet_TranscendBuff[step], _ => row.Pet_SuperTranscendBuff[step] });
            }
            // Orbs of all sets lie in one row. With WornSet 1, the first Pet.Places entries are
            // skipped. Empty places are dropped only after Take, because they still count as
            // positions.
            foreach (WornOrb orb in pet.Orbs.Skip(pet.UsesSetB ? character.WornSet * Pet.Places : 0).Take(Pet.Places).OfType<WornOrb>())
            {
                effects.AddRange(orb.Effects);
                effects.Add((data.Items.GetValueOrDefault(orb.Index) as CGameTable.SItemPetOrb)?.UniqueEffectId ?? 0);
            }
        }
        // Numbers without a row in the buff table are dropped here, so the lists above needn't
        // check them.
        return [.. effects, .. buffs.Where(data.Buffs.ContainsKey).SelectMany(buff => data.Buffs[buff].Effect_Id)];
    }

    /// <summary>
    /// Counts steps, not pets: a pet with steps 1, 2 and 0 adds two to its grade, but only one
    /// where ByoundType is CountsSupers. A grade without steps yields an empty group, not an error.
    /// </summary>
    private static IEnumerable<uint> Achievements(Character character, PetTables tables)
    {
        const int CountsSupers = 2;
        ILookup<EPatGrade, uint> steps = character.Companions
            .SelectMany(pet => pet.Value.Transcended.Select(step => (tables.Kinds[pet.Key].Grade, Step: step)))
            .Where(static entry => entry.Step > 0)
            .ToLookup(static entry => entry.Grade, static entry => entry.Step);
        return tables.Achievements
            .Where(row => steps[row.PetGrade].Count(step => row.ByoundType != CountsSupers || step > 1) >= row.TargetCount)
            .Select(static row => row.Buff_Id);
    }
}
