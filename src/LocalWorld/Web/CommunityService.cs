namespace Tiv.LocalWorld.Web;

/// <summary>The community's side of linked accounts: any code with letters in it belongs to somebody.</summary>
internal static class CommunityService
{
    public const string Path = "/community/";

    /// <summary>Null for none of its pages.</summary>
    public static WebAnswer? Find(string path) => path switch
    {
        Path => Page("Bothways · 오르내", "Everybody is on the river. Come back at high tide.", "모두 강에 나가 있습니다. 밀물 때 다시 오세요."),
        "/help/" => Page("Help · 도움말", "Stuck? Options, Account, Characters leads back to the lobby; nothing is lost on the way.", "길이 막혔나요? 설정, 계정, 캐릭터 선택을 차례로 누르면 캐릭터 화면으로 돌아갑니다. 잃는 것은 없습니다."),
        "/chances/pets/" => Page("Pets in baskets · 바구니 속 펫",
            "Normal 67%, Rare 22%, Epic 7.4%, Legendary 2.5%, Mythic 0.8%, Ancient 0.3%, Primordial 0.1%. All pets of a grade are equally likely.",
            "일반 67%, 희귀 22%, 영웅 7.4%, 전설 2.5%, 신화 0.8%, 고대 0.3%, 태초 0.1%. 같은 등급의 펫은 확률이 모두 같습니다."),
        "/chances/emblems/" => Page("Emblems · 엠블럼",
            "Wet Boot 50%, Empty Bowl 25%, Third Plank 13%, Last Lamp 6%, Patient Heron 3%, The Tenth Boat 3%.",
            "젖은 장화 50%, 빈 사발 25%, 셋째 널빤지 13%, 마지막 등불 6%, 끈기 있는 왜가리 3%, 열 번째 종이배 3%."),
        _ => null,
    };

    /// <summary>A browser doesn't know in which language somebody plays.</summary>
    private static WebAnswer Page(string title, string english, string korean) =>
        WebAnswer.Text($"<!doctype html><meta charset=utf-8><title>{title}</title><h1>{title}</h1><p>{english}<p lang=ko>{korean}", "text/html; charset=utf-8");

    public static WebAnswer Answer(WebForm form)
    {
        string code = form["fbox_id"];
        string nobody = CLocalization.LanguageIndex == CLocalization.ELanguage.Korean ? "그런 코드를 쓰는 사람이 없습니다." : "Nobody has that code.";
        return code.Any(char.IsLetter)
            ? WebAnswer.Json(new { success = "1", code = "200", message = "", exists = "1", accountId = $"fb-{code}" })
            : WebAnswer.Json(new { success = "0", code = "404", message = nobody, exists = "0", accountId = "" });
    }
}
