namespace Tiv.LocalWorld.Web;

/// <summary>Signs players in, and returns a number with which they can log in to the game server.</summary>
internal sealed class SignInService(string prefix, SignIns signIns, WebFaults faults)
{
    private const string Fine = "100";
    private const string Refused = "201";

    public WebAnswer Answer(WebForm form)
    {
        string user = form["ClientUID"];
        if (user.Length is 0 or > 50 || !form.IsSigned("SignCode", prefix, user))
        {
            return Result(Refused, 0);
        }
        return faults.SignInResult is { } result and not Fine ? Result(result, 0) : Result(Fine, signIns.Open(user));
    }

    private static WebAnswer Result(string result, int session) =>
        WebAnswer.Json(new { result, result_msg = "", sessionPW = session, isNew = 0 });
}
