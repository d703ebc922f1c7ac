namespace Tiv;

/// <summary>The other pets that a card shows before the real one, and its effects.</summary>
/// <param name="Faces">The pets on the card. The first one was drawn.</param>
/// <param name="Hope">The face at which the card glows; -1 for none.</param>
/// <param name="Again">True if the card turns a second time before it opens.</param>
internal sealed record PetDecoys(List<uint> Faces, int Hope, bool Again)
{
    private const int Thousand = 1000;

    public static PetDecoys Of(CNetHandler.PetDraw draw, uint pet, Random luck)
    {
        EPatGrade grade = GradeOf(pet);
        switch (draw.Type)
        {
            case PetPickType.Repick when CGameTable.PetRePickData.IsKey(draw.Source):
                CGameTable.SPetRePickData terms = CGameTable.PetRePickData.GetValue(draw.Source);
                return new PetDecoys(Draw(pet, terms.DisplayGroupID, terms.DisplayCount, draw.Except, luck), -1, false);
            case PetPickType.Fusion or PetPickType.Fusion_Confirm when CGameTable.PetPickData.IsKey(draw.Source):
                CGameTable.SPetPickData fusion = CGameTable.PetPickData.GetValue(draw.Source);
                return new PetDecoys(Draw(pet, fusion.DisplayGroupID, fusion.DisplayCount, 0, luck),
                    -1, grade > fusion.Pet_Grade && grade >= EPatGrade.EP_RARE);
            case >= PetPickType.Pick_Cash and < PetPickType.Fusion
                when CGameTable.StoreData.GetValue(draw.Source) is CGameTable.SStoreDataInMoney goods
                    && CGameTable.PetPickData.IsKey(goods.Pet_Pick_ID):
                CGameTable.SPetPickData basket = CGameTable.PetPickData.GetValue(goods.Pet_Pick_ID);
                List<uint> faces = Draw(pet, basket.DisplayGroupID, basket.DisplayCount, 0, luck);
                int face = luck.Next(faces.Count);
                bool hopes = GradeOf(faces[face]) >= EPatGrade.EP_RARE;
                return new PetDecoys(faces, hopes && luck.Next(Thousand) < basket.HopeEffect_Prob ? face : -1,
                    hopes && grade >= EPatGrade.EP_RARE && luck.Next(Thousand) < basket.FinalEffect_Prob);
            default:
                return new PetDecoys([pet], -1, false);
        }
    }

    private static EPatGrade GradeOf(uint pet) => CGameTable.PetData.TryGet(pet, out var row) ? row.Grade : EPatGrade.EP_NONE;

    /// <summary>Chooses other pets at random. There can be fewer than <paramref name="count"/>.</summary>
    private static List<uint> Draw(uint pet, List<int> groups, int count, uint except, Random luck)
    {
        uint[] others = [.. groups.Where(CGameTable.PetPickDisplayData.IsKey)
            .SelectMany(static group => CGameTable.PetPickDisplayData.GetValue(group).Pet_Ids)
            .Distinct()
            .Where(other => other != pet && other != except)];
        luck.Shuffle(others);
        return [pet, .. others.Take(count)];
    }
}
