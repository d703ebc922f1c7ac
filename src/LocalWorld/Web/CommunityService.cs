using Tiv.LocalWorld.Game;

namespace Tiv.LocalWorld.Web;

/// <summary>The community's side of linked accounts: any code with letters in it belongs to somebody.</summary>
internal static class CommunityService
{
    public const string Path = "/community/";

    private static bool IsKorean => CLocalization.LanguageIndex == CLocalization.ELanguage.Korean;

    /// <summary>Null for none of its pages.</summary>
    public static WebAnswer? Find(string path) => path switch
    {
        Path => Page("Bothways", "오르내", "Everybody is on the river. Come back at high tide.", "모두 강에 나가 있습니다. 밀물 때 다시 오세요."),
        "/help/" => Page("Help", "도움말", "Stuck? Open Options, then Account, then Characters to go back to the lobby. Nothing is lost on the way.", "길이 막혔으면 설정, 계정, 캐릭터 선택을 차례로 눌러 캐릭터 화면으로 돌아가세요. 잃는 것은 없습니다."),
        "/chances/pets/" => Page("Pets", "펫",
            $"""
            In baskets: Normal 67%, Rare 22%, Epic 7.4%, Legendary 2.5%, Mythic 0.8%, Ancient 0.3%, Primordial 0.1%. All pets of a grade are equally likely.
            Until you have four kinds of pet, you get a new one, Rare or better, that isn't sold for gold.
            <p>Drawing again: another pet of the same grade. You may have it already.
            <p>Fusion: {Chance(PetGainRequests.BetterOneIn)} chance of a pet of the next grade. Otherwise you get one of the same grade.
            """,
            $"""
            바구니: 일반 67%, 희귀 22%, 영웅 7.4%, 전설 2.5%, 신화 0.8%, 고대 0.3%, 태초 0.1%. 같은 등급의 펫은 확률이 모두 같습니다.
            펫이 네 종류가 될 때까지는 골드로 팔지 않는 희귀 등급 이상의 새 펫이 나옵니다.
            <p>다시 뽑기: 같은 등급의 다른 펫이 나옵니다. 이미 있는 펫일 수도 있습니다.
            <p>합성: {Chance(PetGainRequests.BetterOneIn)} 확률로 한 등급 높은 펫이 나옵니다. 그 밖에는 같은 등급의 펫이 나옵니다.
            """),
        "/chances/emblems/" => Page("Emblems", "엠블럼",
            $"""
            New emblems: Wet Boot 50%, Empty Bowl 25%, Third Plank 13%, Last Lamp 6%, Patient Heron 3%, The Tenth Boat 3%.
            <p>Fusion: {Chance(EmblemRequests.BetterOneIn)} chance of an emblem of the next grade. Otherwise you get one of the same grade.
            <p>Levelling up never fails up to +{EmblemRequests.SureLevel}. From there on, it succeeds {EmblemRequests.RaisesInHundred}% of the time.
            """,
            $"""
            새 엠블럼: 젖은 장화 50%, 빈 사발 25%, 셋째 널빤지 13%, 마지막 등불 6%, 끈기 있는 왜가리 3%, 열 번째 종이배 3%.
            <p>합성: {Chance(EmblemRequests.BetterOneIn)} 확률로 한 등급 높은 엠블럼이 나옵니다. 그 밖에는 같은 등급의 엠블럼이 나옵니다.
            <p>레벨 업: +{EmblemRequests.SureLevel}까지는 실패하지 않습니다. 그다음부터는 성공 확률이 {EmblemRequests.RaisesInHundred}%입니다.
            """),
        "/chances/cards/" => Page("Creature cards", "몬스터 카드",
            $"""
            Effects: Normal 50%, Good 25%, Rare 15%, Epic 8%, Legendary 2%.
            <p>Fusion: {Chance(CardRequests.BetterOneIn)} chance of a card of the next grade. Otherwise you get one of the same grade.
            """,
            $"""
            효과: 일반 50%, 고급 25%, 희귀 15%, 영웅 8%, 전설 2%.
            <p>합성: {Chance(CardRequests.BetterOneIn)} 확률로 한 등급 높은 카드가 나옵니다. 그 밖에는 같은 등급의 카드가 나옵니다.
            """),
        _ => null,
    };

    private static string Chance(int oneIn) => $"{100 / oneIn}%";

    private static WebAnswer Page(string englishTitle, string koreanTitle, string english, string korean)
    {
        (string language, string title, string text) = IsKorean ? ("ko", koreanTitle, korean) : ("en", englishTitle, english);
        return WebAnswer.Text($"<!doctype html><html lang={language}><meta charset=utf-8><title>{title}</title><h1>{title}</h1><p>{text}", "text/html; charset=utf-8");
    }

    public static WebAnswer Answer(WebForm form)
    {
        string code = form["fbox_id"];
        string nobody = IsKorean ? "그런 코드를 쓰는 사람이 없습니다." : "Nobody has that code.";
        return code.Any(char.IsLetter)
            ? WebAnswer.Json(new { success = "1", code = "200", message = "", exists = "1", accountId = $"fb-{code}" })
            : WebAnswer.Json(new { success = "0", code = "404", message = nobody, exists = "0", accountId = "" });
    }
}
