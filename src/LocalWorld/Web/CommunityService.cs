/*
 * Builds small HTML pages for GET requests and answers the codes posted for linked accounts. Find
 * matches the whole path and returns null for one it doesn't know, which lets WebServer go on to
 * the downloadable files. Each page hands an English and a Korean text to Page, which keeps one of
 * them. Chance and Table turn numbers from other classes into percentages, so the figures follow
 * those classes, while the names of the grades are written out here and have to be kept in step.
 */
using System.Globalization;
using Tiv.LocalWorld.Game;

namespace Tiv.LocalWorld.Web;

/// <summary>The web pages of the community, including those for linked accounts. Every code with a letter in it is accepted.</summary>
internal static class CommunityService
{
    /// <summary>
    /// Serves both as the address of a page and as the one to which codes are posted. Within this
    /// class, the plain name Path means this constant and not System.IO.Path.
    /// </summary>
    public const string Path = "/community/";

    /// <summary>Style sheet with the colours of the game's windows (theme.json).</summary>
    private const string Look = """
        body { max-width: 34rem; margin: 0 auto; padding: 1.5rem; background: #151014; color: #DCD5CD; }
        body { font: 1.1rem/1.6 sans-serif; word-break: keep-all; }
        h1 { margin: 0; color: #F6F1E8; }
        h2 { margin: 2rem 0 0.5rem; color: #E9C983; font-size: 1.3rem; }
        p { margin: 0.5rem 0; }
        table { width: 100%; border-collapse: collapse; background: #1E171C; }
        th, td { padding: 0.4rem 1rem; border: solid #57484F; border-width: 1px 0; text-align: left; font-weight: normal; }
        td { color: #F3E4C4; text-align: right; font-variant-numeric: tabular-nums; }
        """;

    /// <summary>
    /// Read anew for each page or answer, so a change of language shows at the next request.
    /// Languages other than Korean get the English text.
    /// </summary>
    private static bool IsKorean => CLocalization.LanguageIndex == CLocalization.ELanguage.Korean;

    /// <summary>The answer for a page; null if there is no such page.</summary>
    public static WebAnswer? Find(string path) => path switch
    {
        Path => Page("Bothways", "오르내", "<p>This world has no community page.", "<p>이 월드에는 커뮤니티 페이지가 없습니다."),
        "/help/" => Page("Help", "도움말",
            "<p>Stuck? Open Options, then Account, then Characters to go back to the lobby. Nothing is lost on the way.",
            "<p>길이 막혔으면 설정, 계정, 캐릭터 선택을 차례로 눌러 캐릭터 화면으로 돌아가세요. 잃는 것은 없습니다."),
        "/chances/pets/" => Page("Pets", "펫",
            $"""
            <h2>Baskets</h2>
            {Table(Odds.Pets, "Normal, Rare, Epic, Legendary, Mythic, Ancient, Primordial")}
            <p>All pets of a grade are equally likely.
            <p>Until you have four kinds of pet, each basket you buy holds a new one, Rare or better.
            Those that are sold for gold come later.
            <h2>Drawing again</h2>
            <p>You get another pet of the same grade. You may have it already.
            <h2>Fusion</h2>
            <p>{Chance(PetGainRequests.BetterOneIn)} chance of a pet of the next grade. Otherwise you get one of the same grade.
            """,
            $"""
            <h2>바구니</h2>
            {Table(Odds.Pets, "일반, 희귀, 영웅, 전설, 신화, 고대, 태초")}
            <p>같은 등급의 펫은 확률이 모두 같습니다.
            <p>펫이 네 종류가 될 때까지는 구매한 바구니에서 희귀 등급 이상의 새 펫만 나옵니다. 골드로 파는 펫은 그다음부터 나옵니다.
            <h2>다시 뽑기</h2>
            <p>같은 등급의 다른 펫이 나옵니다. 이미 있는 펫일 수도 있습니다.
            <h2>합성</h2>
            <p>{Chance(PetGainRequests.BetterOneIn)} 확률로 한 등급 높은 펫이 나옵니다. 그 밖에는 같은 등급의 펫이 나옵니다.
            """),
        "/chances/emblems/" => Page("Emblems", "엠블럼",
            $"""
            <h2>New emblems</h2>
            {Table(Odds.Emblems, "Wet Boot, Empty Bowl, Third Plank, Last Lamp, Patient Heron, The Tenth Boat")}
            <h2>Fusion</h2>
            <p>{Chance(EmblemRequests.BetterOneIn)} chance of an emblem of the next grade. Otherwise you get one of the same grade.
            <h2>Levelling up</h2>
            <p>It never fails up to +{EmblemRequests.SureLevel}. From there on, it succeeds {EmblemRequests.RaisesInHundred}% of the time.
            """,
            $"""
            <h2>새 엠블럼</h2>
            {Table(Odds.Emblems, "젖은 장화, 빈 사발, 셋째 널빤지, 마지막 등불, 끈기 있는 왜가리, 열 번째 종이배")}
            <h2>합성</h2>
            <p>{Chance(EmblemRequests.BetterOneIn)} 확률로 한 등급 높은 엠블럼이 나옵니다. 그 밖에는 같은 등급의 엠블럼이 나옵니다.
            <h2>레벨 업</h2>
            <p>+{EmblemRequests.SureLevel}까지는 실패하지 않습니다. 그다음부터는 성공 확률이 {EmblemRequests.RaisesInHundred}%입니다.
            """),
        "/chances/cards/" => Page("Creature cards", "몬스터 카드",
            $"""
            <h2>Effects</h2>
            {Table(Odds.CardEffects, "Normal, Good, Rare, Epic, Legendary")}
            <h2>Fusion</h2>
            <p>{Chance(CardRequests.BetterOneIn)} chance of a card of the next grade. Otherwise you get one of the same grade.
            """,
            $"""
            <h2>효과</h2>
            {Table(Odds.CardEffects, "일반, 고급, 희귀, 영웅, 전설")}
            <h2>합성</h2>
            <p>{Chance(CardRequests.BetterOneIn)} 확률로 한 등급 높은 카드가 나옵니다. 그 밖에는 같은 등급의 카드가 나옵니다.
            """),
        _ => null,
    };

    /// <summary>
    /// Whole-number division drops the remainder: one in 4 gives 25%, one in 3 gives 33%. The
    /// divisor has to be from 1 to 100, because 0 throws and larger values show 0%.
    /// </summary>
    private static string Chance(int oneIn) => $"{100 / oneIn}%";

    /// <param name="odds">Chances of the grades.</param>
    /// <param name="grades">Names of the grades, such as "Wet Boot, Empty Bowl".</param>
    private static string Table(Odds odds, string grades)
    {
        // Names belong to shares by position, so their order matters. With more shares than names
        // the index below throws; with fewer, the surplus names are silently left out.
        string[] names = grades.Split(", ");
        // The shares have to be percentages already, as they are only formatted: 12.5 becomes
        // "12.5%" and 12 becomes "12%". The invariant culture keeps the decimal point on every
        // computer.
        IEnumerable<string> rows = odds.Shares.Select((share, grade) =>
            string.Create(CultureInfo.InvariantCulture, $"<tr><th>{names[grade]}<td>{share:0.#}%"));
        // The rows need no closing tags, because HTML ends a cell or row where the next one
        // begins.
        return $"<table>{string.Concat(rows)}</table>";
    }

    /// <summary>
    /// Title and text enter the markup unescaped, so callers have to pass finished HTML.
    /// </summary>
    private static WebAnswer Page(string englishTitle, string koreanTitle, string english, string korean)
    {
        (string language, string title, string text) = IsKorean ? ("ko", koreanTitle, korean) : ("en", englishTitle, english);
        // The style sheet is inserted as a value, so the braces of its rules aren't taken for
        // placeholders.
        return WebAnswer.Text($"""
            <!doctype html><html lang={language}><meta charset=utf-8><meta name=viewport content="width=device-width"><title>{title}</title>
            <style>{Look}</style><h1>{title}</h1>{text}
            """, "text/html; charset=utf-8");
    }

    public static WebAnswer Answer(WebForm form)
    {
        // A missing field reads as an empty string, which has no letter and is refused just like
        // "1234". A code such as "A12" gives the account "fb-A12".
        string code = form["fbox_id"];
        string nobody = IsKorean ? "그런 코드를 쓰는 사람이 없습니다." : "Nobody has that code.";
        // Both outcomes are sent with HTTP status 200; only the fields in the body tell them
        // apart.
        return code.Any(char.IsLetter)
            ? WebAnswer.Json(new { success = "1", code = "200", message = "", exists = "1", accountId = $"fb-{code}" })
            : WebAnswer.Json(new { success = "0", code = "404", message = nobody, exists = "0", accountId = "" });
    }
}
