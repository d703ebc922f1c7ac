/*
 * Keeps the community code of the signed-in player and uses it to report purchases. Code changes
 * only in TakeCode, which runs when the net handler raises FanCodeChanged; the routines only send
 * requests. To link, the community's web service is asked first, and the account ID from its
 * answer goes to the game server. SetPaymentRegist needs a known code, so purchases are reported
 * only after the game server has told one. Failed web answers end in ErrorState, which shows a
 * message box.
 */
using System.Collections;
using System.Globalization;
using System.Text.Json;
using static Tiv.CLocalization;

namespace Tiv;

/// <summary>Links the game account to an account of the fan community.</summary>
internal sealed class ZadadiDivUdavod : MonoSingleton<ZadadiDivUdavod>
{
    private const int FDBoxSuccessCode = 1;
    private const int FDBoxRecvCode = 200;
    private const float Patience = 10;

    /// <summary>
    /// True from the moment the game server is asked until TakeCode gets an answer;
    /// CoCheckExistFandomBoxAccount waits on it.
    /// </summary>
    private bool m_blChecking;

    /// <summary>The linked account's code at the community; empty if there is no link.</summary>
    public string Code { get; private set; } = "";

    /// <summary>The community's answers. It sends every value as text.</summary>
    private sealed record FBoxMemberInfo(string? success, string? code, string? message, string? exists, string? accountId);
    private sealed record FBoxPaymentInfo(string? success, string? code, string? message);

    /// <summary>
    /// A world on this computer never has the link, and other development servers always do.
    /// Elsewhere the Google market, a Korean server and a UI_Hide_FandomBox of 1 are needed
    /// together; despite its name, 1 switches the feature on here.
    /// </summary>
    public static bool IsEnableFandomBox() => !ProjectSetting.IsHere && (ProjectSetting.IsDevServer()
        || (ProjectSetting.MaketType == ProjectSetting.EMaketType.Google
            && ProjectSetting.IsKoreaServer() && CGameTable.GameConfig.UI_Hide_FandomBox == 1));

    /// <summary>Asks the game server which community account is linked.</summary>
    public IEnumerator CoCheckExistFandomBoxAccount()
    {
        using IDisposable busy = CLoading.Busy();
        // Set before the request goes out. Set afterwards, it could overwrite an answer that came
        // at once, and the routine would wait the full ten seconds.
        m_blChecking = true;
        CNetHandler.s_Instance.cs_user_fandombox_code_req();
        double end = Clock.RealNow + Patience;
        // Without an answer the wait ends after ten seconds, and Code keeps its earlier value.
        yield return Wait.Until(() => !m_blChecking || Clock.RealNow > end);
    }

    /// <summary>Lets the community check the code, then has the game server save it.</summary>
    public IEnumerator CoLinkingFandomBoxAccount(string strCode)
    {
        if (strCode.Length == 0)
        {
            yield break;
        }
        CGameTable.CGameConfig config = CGameTable.GameConfig;
        string page = ProjectSetting.IsLiveServer() ? config.Fdmbox_Member_Inquiry_Live : config.Fdmbox_Member_Inquiry_QA;
        Task<Web.Reply> request = Web.Post(ProjectSetting.Address(page), new Dictionary<string, string> { ["fbox_id"] = strCode });
        yield return Wait.For(request);
        if (Read<FBoxMemberInfo>(request.Result.Content) is not { } answer)
        {
            // No readable answer means nothing to quote; two zeros make ErrorState show its
            // general text.
            ErrorState(0, 0, "");
        }
        else if (Number(answer.success) == FDBoxSuccessCode && Number(answer.code) == FDBoxRecvCode
            && answer.accountId is { Length: > 0 and <= (int)CNetData.MAX_FANDOMBOX_CODE_SIZE } account)
        {
            // Reached only with an account ID of 1 to MAX_FANDOMBOX_CODE_SIZE characters; a longer
            // one is refused below even if the community reported success.
            CNetHandler.s_Instance.cs_user_fandombox_code_set_req(account);
        }
        else
        {
            CNotice.Refuse(GetValue("Text_UI_Fdmbox_Connect_Fail"));
            ErrorState(Number(answer.success), Number(answer.code), answer.message ?? "");
        }
        // The window closes after success and failure alike, so a new attempt starts by opening it
        // again.
        if (CUIManager.HasInstance)
        {
            CUIManager.s_Instance.CloseWindow(UI_UID.FandomBoxPopup);
        }
    }

    /// <summary>Reports a purchase to the community, which rewards linked players for it.</summary>
    public void SetPaymentRegist(string orderID, int price)
    {
        if (price != 0 && orderID.Length > 0 && IsEnableFandomBox() && Code.Length > 0)
        {
            StartRoutine(CoPaymentRegist(orderID, price));
        }
    }

    protected override void Init()
    {
        base.Init();
        CNetHandler.s_Instance.FanCodeChanged.Add(TakeCode);
    }

    protected override void OnDestroyed()
    {
        if (CNetHandler.HasInstance)
        {
            // The net handler may be gone before this object is, so its instance is used only if
            // it still exists.
            CNetHandler.s_Instance.FanCodeChanged.Remove(TakeCode);
        }
        base.OnDestroyed();
    }

    /// <summary>
    /// Trimming makes an answer of only spaces count as no link. Clearing the flag in the same step
    /// releases the waiting check.
    /// </summary>
    private void TakeCode(string code) => (Code, m_blChecking) = (code.Trim(), false);

    private static IEnumerator CoPaymentRegist(string orderID, int price)
    {
        CGameTable.CGameConfig config = CGameTable.GameConfig;
        string page = ProjectSetting.IsLiveServer() ? config.Fdmbox_Payment_Registration_Live : config.Fdmbox_Payment_Registration_QA;
        Task<Web.Reply> request = Web.Post(ProjectSetting.Address(page), new Dictionary<string, string>
        {
            ["fbox_id"] = s_Instance.Code,
            ["order_id"] = orderID,
            ["market"] = "1",
            ["price"] = price.ToString(CultureInfo.InvariantCulture),
        });
        yield return Wait.For(request);
        FBoxPaymentInfo? answer = Read<FBoxPaymentInfo>(request.Result.Content);
        // A missing or unreadable answer is null here; Number turns that into 0, which matches
        // neither expected code, so it is reported as a failure too.
        if (Number(answer?.success) != FDBoxSuccessCode || Number(answer?.code) != FDBoxRecvCode)
        {
            ErrorState(Number(answer?.success), Number(answer?.code), answer?.message ?? "");
        }
    }

    /// <summary>
    /// With message "Unknown", result 0 and code 404, the box shows "Unknown result=0 code=404".
    /// </summary>
    private static void ErrorState(int result, int code, string msg) =>
        CMessageBox.Show(result != 0 || code != 0 ? $"{msg} result={result} code={code}" : GetValue("Text_UI_Fdmbox_Connect_Fail"),
            CMessageBox.EButtonType.OK);

    /// <summary>
    /// Null or text that isn't a whole number becomes 0, which is no success code: "200" gives 200,
    /// "ok" gives 0.
    /// </summary>
    private static int Number(string? text) => int.TryParse(text, CultureInfo.InvariantCulture, out int number) ? number : 0;

    /// <summary>
    /// Gives null for absent bytes as well as for JSON that doesn't fit the type, so callers need
    /// only one test for an unusable answer.
    /// </summary>
    private static T? Read<T>(byte[]? answer) where T : class
    {
        try
        {
            return answer == null ? null : JsonSerializer.Deserialize<T>(answer);
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
