namespace Tiv.LocalWorld.Web;

/// <summary>The community's side of linked accounts: any code with letters in it belongs to somebody.</summary>
internal static class CommunityService
{
    public const string Path = "/community/";

    public const string HelpPath = "/help/";

    public static WebAnswer Home() => Page("Bothways · 오르내", "Everybody is on the river. Come back at high tide.", "모두 강에 나가 있습니다. 밀물 때 다시 오세요.");
    public static WebAnswer Help() => Page("Help · 도움말", "Stuck? Options, Account, Characters leads back to the lobby; nothing is lost on the way.", "길이 막혔나요? 설정, 계정, 캐릭터 선택을 차례로 누르면 캐릭터 화면으로 돌아갑니다. 잃는 것은 없습니다.");

    /// <summary>A browser doesn't know in which language somebody plays.</summary>
    private static WebAnswer Page(string title, string english, string korean) =>
        WebAnswer.Text($"<!doctype html><meta charset=utf-8><title>{title}</title><h1>{title}</h1><p>{english}<p lang=ko>{korean}", "text/html; charset=utf-8");

    public static WebAnswer Answer(WebForm form)
    {
        string code = form["fbox_id"];
        return code.Any(char.IsLetter)
            ? WebAnswer.Json(new { success = "1", code = "200", message = "", exists = "1", accountId = $"fb-{code}" })
            : WebAnswer.Json(new { success = "0", code = "404", message = "", exists = "0", accountId = "" });
    }
}
