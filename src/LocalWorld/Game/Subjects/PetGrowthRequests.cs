/*
 * Handles the requests that make a pet stronger or give its owner a form: orbs, the second orb
 * set, awakening, the unique ability and transcendence. Each handler finds the pet in the hero's
 * Companions, settles on an error code, changes the pet only on success, and answers in either
 * case. Which forms a hero knows is not stored but worked out from the pets' levels and
 * awakenings, so TellForms has to run again after either of them changes.
 */
namespace Tiv.LocalWorld.Game;

/// <summary>Orbs, awakening, transcendence, and the forms that characters learn from pets.</summary>
internal sealed partial class PetGrowthRequests(World world) : Requests(world)
{
    /// <summary>
    /// Awakenings that a pet needs before its unique ability can be opened.
    /// </summary>
    private const int AbilityFrom = 3;
    /// <summary>
    /// Chances are counted in hundredths of a percent, so 100 is 1 %, 500 is 5 %, and 10000
    /// succeeds at every roll.
    /// </summary>
    private const int OnePerCent = 100;
    private const int Certain = 100 * OnePerCent;

    /// <summary>Bonus for the next chance after a failed transcendence.</summary>
    private const int Consolation = 5 * OnePerCent;

    /// <summary>Effects of which an orb gets one when it is first worn: some health, attack or defence.</summary>
    private static readonly uint[] s_drawn = [6020, 12002, 13002];

    /// <summary>
    /// Sends only the forms whose recipe is fulfilled at this moment, and marks the one that
    /// matches PetForm.
    /// </summary>
    public static void TellForms(Hero hero)
    {
        Dictionary<uint, CGameTable.SPetTransForm> forms = hero.Zone.Data.Pets.Forms;
        CGameTable.SPetTransForm[] known = [.. forms.Values.Where(form => Knows(hero, form))];
        hero.Send(Answers.SC_PET_TRANSFORM_NOTI([.. known.Select(form => new CNetData.SPetTransActiveInfo
        {
            nIndex = form.nIndex,
            blActive = form.nIndex == hero.Character.PetForm,
        })]));
    }

    /// <summary>
    /// A form is known if each part of its recipe is met by an owned pet with enough levels and
    /// awakenings. Index 0 is an unused part and counts as met. The three recipe lists are read at
    /// the same position, so they have to be equally long.
    /// </summary>
    private static bool Knows(Hero hero, CGameTable.SPetTransForm form)
    {
        bool HasPart(int part) =>
            form.listRecipeIndex[part] == 0
                || (hero.Character.Companions.TryGetValue(form.listRecipeIndex[part], out Pet? pet)
                    && pet.Level >= form.listRecipeLevel[part]
                    && pet.Awakened >= form.listRecipeAwaken[part]);
        return Enumerable.Range(0, form.listRecipeIndex.Count).All(HasPart);
    }

    [Request(Protocol.CS_PET_TRANSFORM_ACTIVE_REQ)]
    private void ChooseForm(Hero hero, int index, bool active)
    {
        bool may = hero.Zone.Data.Pets.Forms.TryGetValue((uint)index, out CGameTable.SPetTransForm form) && Knows(hero, form);
        if (may)
        {
            uint skill = form.nRewardSkillIndex;
            // Zero stands for no form. Switching off clears PetForm whichever known form the
            // request names.
            hero.Character.PetForm = active ? index : 0;
            // The reward skills of all forms are removed before the chosen one is added, so at
            // most one stays. The other way round, the loop would remove the new skill, too.
            foreach (CGameTable.SPetTransForm other in hero.Zone.Data.Pets.Forms.Values)
            {
                hero.Character.Skills.Remove(other.nRewardSkillIndex);
            }
            if (active)
            {
                hero.Character.Skills[skill] = 0;
            }
            TellForms(hero);
        }
        Protocol.ErrorCode result = may ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_PET_TRANS_NO_STATUS;
        hero.Send(Answers.SC_PET_TRANSFORM_ACTIVE_ACK(result, index));
    }

    /// <summary>Puts an orb on a pet, in the set that is used at the moment. The orb in this place is lost.</summary>
    [Request(Protocol.CS_PET_EQUIP_REQ)]
    private void PutOn(Hero hero, uint index, ulong uid)
    {
        Pet? pet = hero.Character.Companions.GetValueOrDefault(index);
        Belonging? thing = hero.Character.Find(uid);
        // The cast gives null for a missing thing as well as for an item that is no orb, so one
        // test below covers both.
        var orb = hero.Zone.Data.Items.GetValueOrDefault(thing?.Index ?? 0) as CGameTable.SItemPetOrb;
        // The order of the cases matters: the later ones read the pet and the orb, which the first
        // two have shown to exist.
        Protocol.ErrorCode result = pet == null ? Protocol.ErrorCode.ERR_NO_PET
            : orb == null || thing is not { Locked: false } ? Protocol.ErrorCode.ERR_PET_INVALID_EQUIP_ITEM
            : hero.Zone.Data.Pets.Kinds[index].Grade < orb.PetEquipGrade ? Protocol.ErrorCode.ERR_PET_INVALID_EQUIP_GRADE
            : !PetRules.HasOrbPlace(orb.PetEquipSlot, pet.Level, awakened: pet.Awakened > 1)
                ? Protocol.ErrorCode.ERR_PET_INVALID_EQUIP_LEVEL
            : Protocol.ErrorCode.ERR_SUCCESS;
        // Created even for a refusal, because the answer reads its index and effects.
        var worn = new WornOrb { Index = thing?.Index ?? 0 };
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            if (thing!.Drawn.Length > 0)
            {
                worn.Effects = [.. thing.Drawn]; // the orb has been worn before, and keeps its effects
            }
            else
            {
                worn.Effects[0] = s_drawn[hero.Zone.Luck.Next(s_drawn.Length)];
            }
            // Both sets lie in one array, one after the other, so the second set begins at
            // Pet.Places.
            pet!.Orbs[PetRequests.SetOf(hero, pet) * Pet.Places + (int)orb!.PetEquipSlot] = worn;
            hero.Bag.Take(thing!, 1);
        }
        hero.Send(Answers.SC_PET_EQUIP_ACK(result, index, (long)uid, worn.Index, worn.Effects));
        hero.Refresh();
    }

    [Request(Protocol.CS_PETORB_UNEQUIP_REQ)]
    private void TakeOff(Hero hero, int set, int place, uint index)
    {
        Pet? pet = hero.Character.Companions.GetValueOrDefault(index);
        // Set and place come from the client and are checked before they become an array index. A
        // wrong value, an unknown pet and an empty place all end as null, and so as the same
        // error.
        WornOrb? orb = pet != null && set is 0 or 1 && place is >= 0 and < Pet.Places ? pet!.Orbs[set * Pet.Places + place] : null;
        int price = orb == null ? 0 : PetRules.OrbReturnCost(hero.Zone.Data.Config, hero.Zone.Data.Items[orb.Index].Grade);
        // The place is emptied only if this succeeds, otherwise the orb stays on the pet. Its
        // effects go along as Drawn, from which PutOn restores them instead of drawing a new one.
        Protocol.ErrorCode result = orb == null ? Protocol.ErrorCode.ERR_PET_INVALID_EQUIP_ITEM
            : hero.Pay(EPropertType.DIA, price, () => hero.Bag.Give(new Goods(orb.Index, Drawn: orb.Effects)));
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            pet!.Orbs[set * Pet.Places + place] = null;
        }
        hero.Send(Answers.SC_PETORB_UNEQUIP_REQ(result, set, index, orb?.Index ?? 0));
        hero.Refresh();
    }

    [Request(Protocol.CS_PET_EQUIP_PARSET_SLOT_OPEN_REQ)]
    private void BuySecondSet(Hero hero, int index)
    {
        CGameTable.CPetConfig config = hero.Zone.Data.Pets.Config;
        var money = (EPropertType)config.Pet_Orb_PreSet_Open_CostType;
        Pet? pet = hero.Character.Companions.GetValueOrDefault((uint)index);
        // This pattern turns down two cases at once: no such pet, and a pet that already has its
        // second set.
        Protocol.ErrorCode result = pet is not { HasSetB: false } ? Protocol.ErrorCode.ERR_INVALID_PET
            : hero.Pay(money, config.Pet_Orb_PreSet_Open_Cost);
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            // UsesSetB makes PetRequests.SetOf follow the character's WornSet, so that value
            // decides which orbs work from now on.
            pet!.HasSetB = pet.UsesSetB = true;
            hero.Refresh(); // the new set is used at once, and still empty
        }
        hero.Send(Answers.SC_PET_EQUIP_PARSET_SLOT_OPEN_ACK(result, (uint)index));
    }

    [Request(Protocol.CS_PET_EQUIP_PARSET_SLOT_USE_REQ)]
    private void UseSecondSet(Hero hero, int index, byte use)
    {
        Pet? pet = hero.Character.Companions.GetValueOrDefault((uint)index);
        bool may = pet is { HasSetB: true } && use <= 1;
        if (may)
        {
            // With 0 the pet stays on its first set, whatever equipment set the character wears.
            pet!.UsesSetB = use == 1;
        }
        Protocol.ErrorCode result = may ? Protocol.ErrorCode.ERR_SUCCESS : Protocol.ErrorCode.ERR_PET_SLOT_NOT_OPEN;
        hero.Send(Answers.SC_PET_EQUIP_PARSET_SLOT_USE_ACK(result, (uint)index, use));
        hero.Refresh();
    }

    [Request(Protocol.CS_PET_AWAKEN_REQ)]
    private void Awaken(Hero hero, int index)
    {
        PetTables tables = hero.Zone.Data.Pets;
        Pet? pet = hero.Character.Companions.GetValueOrDefault((uint)index);
        int grade = (int)tables.Kinds.GetValueOrDefault((uint)index).Grade;
        // Awakened counts the finished steps, so skipping that many rows of the pet's grade finds
        // the next one: a pet with 2 awakenings gets the third row. The rows have to be in the
        // order of the steps. The cast to a nullable type makes the search return null after the
        // last row, instead of an empty row that would cost nothing.
        CGameTable.SPetAwakening? next = pet == null ? null
            : tables.Awakening
                .Where(row => row.PetGrade == grade)
                .Skip(pet.Awakened)
                .Select(static row => (CGameTable.SPetAwakening?)row)
                .FirstOrDefault();
        Protocol.ErrorCode result = next == null ? Protocol.ErrorCode.ERR_INVALID_PET
            : Pay(hero, next.Value.AwakeningMaterials.Select(static part => (part.ItemIndex, part.ItemAmount)));
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            pet!.Awakened++;
        }
        hero.Send(Answers.SC_PET_AWAKEN_ACK(result, (uint)index, pet?.Awakened ?? 0));
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            // One more awakening may fulfil a part of a form's recipe.
            TellForms(hero);
        }
    }

    [Request(Protocol.CS_PET_UNIQUEABILLITY_OPEN_REQ)]
    private void OpenAbility(Hero hero, int index)
    {
        Pet? pet = hero.Character.Companions.GetValueOrDefault((uint)index);
        bool known = hero.Zone.Data.Pets.Abilities.TryGetValue((uint)index, out CGameTable.SPetUniqueAbility ability);
        // An Ability of 0 means that it is still closed, so it can be opened only once. Of the
        // materials in the table, just the first is charged.
        Protocol.ErrorCode result = !known || pet is not { Ability: 0, Awakened: >= AbilityFrom } ? Protocol.ErrorCode.ERR_INVALID_PET
            : Pay(hero, ability.PetUniqueAbilityMaterials.Take(1).Select(static part => (part.ItemIndex, part.ItemAmount)));
        if (result == Protocol.ErrorCode.ERR_SUCCESS)
        {
            pet!.Ability = ability.BuffIndex;
        }
        hero.Send(Answers.SC_PET_UNIQUEABILLITY_OPEN_ACK(result, (uint)index, pet?.Ability ?? 0));
        hero.Refresh();
    }

    /// <summary>
    /// Rows have a fixed layout in which item 0 marks an unused material, so these entries are left
    /// out of the costs.
    /// </summary>
    private static Protocol.ErrorCode Pay(Hero hero, IEnumerable<(int Item, int Amount)> materials) =>
        hero.Pay(materials.Where(static part => part.Item != 0).Select(static part => new Cost((uint)part.Item, part.Amount)));

    /// <summary>Transcends a pet, which uses up another one of the same grade. All steps have to be taken once before one can be taken twice.</summary>
    [Request(Protocol.CS_PET_TRANSCEND_REQ)]
    private void Transcend(Hero hero, uint index, uint from, bool super, int step)
    {
        PetTables tables = hero.Zone.Data.Pets;
        Pet? pet = hero.Character.Companions.GetValueOrDefault(index);
        Pet? source = hero.Character.Companions.GetValueOrDefault(from);
        // The step has to be the one that PetRules names next, and a negative one is refused
        // before it is used as an index. Transcended holds 0, 1 or 2 for each step, and a super
        // try is required exactly when the step stands at 1.
        bool may = pet is { Awakened: >= Pet.Steps } && source is { Spare: > 0 } && tables.Kinds[index].Grade == tables.Kinds[from].Grade
            && PetRules.NextTranscendence(pet.Transcended) == step && step >= 0 && super == (pet.Transcended[step] == 1);
        CNetMsg answer = Answers.SC_PET_TRANSCEND_ACK(may ? Protocol.ErrorCode.ERR_SUCCESS
            : source is { Locked: true } ? Protocol.ErrorCode.ERR_PET_LOCK
            : Protocol.ErrorCode.ERR_INVALID_PET);
        if (may)
        {
            CGameTable.CGameConfig config = hero.Zone.Data.Config;
            // The spare pet is used up before the roll, so it is lost after a failure, too.
            source!.Count--;
            // One roll from 0 to 9999 decides both results. With a super rate of 100, a normal
            // rate of 3000 and a Patience of 500, a normal try gives 2 below 100, 1 from 100 to
            // 3499, and fails from 3500 on. A super try succeeds only below 100.
            int luck = hero.Zone.Luck.Next(Certain);
            bool far = luck < config.Pet_SuperTranscendRate; // this result is also possible at the first try
            bool success = far || (!super && luck < config.Pet_TranscendRate + pet!.Patience);
            pet!.Transcended[step] = far ? 2 : success ? 1 : pet.Transcended[step];
            // A failed normal try adds 5 % to the next one, and any success sets the bonus back to
            // 0. A failed super try neither uses nor changes it.
            pet.Patience = success ? 0 : pet.Patience + (super ? 0 : Consolation);
            // The code 0 says that the try took place, and the flag after it whether it succeeded.
            // Both entries are made after the changes, so the client sees the new values.
            answer = Answers.SC_PET_TRANSCEND_ACK(0, success, pet.Entry(index), source.Entry(from));
            hero.Refresh();
        }
        hero.Send(answer);
    }
}
