/*
 * Looks up a reserved character by phone number and code. Find checks the number, posts the
 * request to one address after the other and passes the first answer to Take, which either reports
 * a failure in the window or loads the world list and hands the character to the login window.
 * Each request stores phone and code in CNetData's PreeCharData, which outlives this window.
 * Initialize has to be called before a search can succeed.
 */
using System.Collections;
using System.Text.Json;
using static Tiv.CLocalization;
using static Tiv.PreemptCharHelper;

namespace Tiv;

/// <summary>Finds the character that was reserved for a telephone number.</summary>
internal sealed class CUIPreemptFinderPopup : CUIBase
{
    /// <summary>
    /// Goes into the request and also into the text that is signed, so the two stay in step.
    /// </summary>
    private const string Request = "getCharNameList";

    private CPhonePrefix m_dd010 = null!;
    private TextInput m_inputPhone = null!;
    private TextInput m_inputCode = null!;
    private Label m_txtMessage = null!;
    private UIButton m_btnOk = null!;
    private CUILogin m_uiLogin = null!;

    public void Initialize(CUILogin login) => m_uiLogin = login;

    public void Open()
    {
        ACTIVE = true;
        m_dd010.Refresh();
        Clear();
    }

    /// <summary>
    /// Leaves PreeCharData in place, as the next window needs it after a successful search;
    /// CancelPreeCharCreate is the way out that drops it.
    /// </summary>
    public void Close()
    {
        Clear();
        ACTIVE = false;
    }

    public void CancelPreeCharCreate()
    {
        ClearPreeCharData();
        Close();
    }

    protected override void OnCreate()
    {
        m_inputPhone.Changed.Add(_ => CheckButton());
        m_inputCode.Changed.Add(_ => CheckButton());
        m_btnOk.Clicked.Add(() => StartRoutine(Find()));
    }

    /// <summary>Called from the window's template.</summary>
    private void OnCloseButton() => CancelPreeCharCreate();

    private bool HasInputValue() => m_inputPhone.Value.Length > 0 && m_inputCode.Value.Length > 0;
    private void CheckButton() => CGameUtility.SetButtonActive(m_btnOk, Needs.Words(HasInputValue()));

    private void Clear()
    {
        m_inputPhone.Value = m_inputCode.Value = "";
        Say("");
        CheckButton();
    }

    /// <summary>
    /// An empty text hides the label.
    /// </summary>
    private void Say(string text)
    {
        m_txtMessage.Text = text;
        m_txtMessage.Node.ActiveSelf = text.Length > 0;
    }

    /// <summary>Asks the first address, then the second if the first doesn't answer.</summary>
    private IEnumerator Find()
    {
        if (!IsAllowPhone(m_dd010.Caption, m_inputPhone.Value, out string phone))
        {
            CNotice.Refuse(GetValue("Msg_Login_Phone_Auth_Wrong_Tel_Num"));
            yield break;
        }
        byte[]? answer = null;
        // Without a list of web servers the second address is empty and is skipped below.
        foreach (string address in (string[])[ProjectSetting.ServerUrl, ProjectVersion.s_WebServerList?.GetWorldServerUrl() ?? ""])
        {
            if (answer != null || address.Length == 0)
            {
                continue;
            }
            Task<Web.Reply> request = RequestFindPreemptChar(address, phone, m_inputCode.Value);
            // The loading display covers just the wait for this one request and is released before
            // the next address is tried.
            using (CLoading.Busy())
            {
                yield return Wait.For(request);
            }
            // Stays null if the reply has no content, which lets the loop go on to the next
            // address.
            answer = request.Result.Content;
        }
        if (answer == null)
        {
            CMessageBox.Show(GetValue("msg_request_preeinfo_web_error"), CMessageBox.EButtonType.OK);
            yield break;
        }
        yield return Take(answer);
    }

    private static Task<Web.Reply> RequestFindPreemptChar(string url, string phone, string code)
    {
        // Replaces what an earlier search left. CUIPreemptInfoPopup.Open refuses to show a
        // character without this record, and adds the character to it.
        CNetData.s_Instance.PreeCharData = new CNetData.CPreeCharData(phone, code);
        return Web.Post(url, new Dictionary<string, string>
        {
            ["requestDiv"] = Request,
            ["sign"] = KeyGenerateHelper.GenerateKeyMD5(ProjectSetting.SettingData.WorldListPrefix + Request),
            ["phone"] = phone,
            ["code"] = code.ToLowerInvariant(),
        });
    }

    private IEnumerator Take(byte[] answer)
    {
        CPreeCharInfo? found = null;
        try
        {
            found = JsonSerializer.Deserialize<CPreeCharJsonObject>(answer)?.Character;
        }
        catch (JsonException)
        {
            // told below
        }
        // An unreadable answer, or one without a character, leaves found null and ends in the
        // default case.
        switch (found?.result)
        {
            case EWebResult.SUCCESS:
                // The list has to be there first, because the character carries only the number of
                // its world and CUIPreemptInfoPopup looks that up.
                yield return m_uiLogin.DownloadWorldList();
                m_uiLogin.ShowPromised(found);
                // Not CancelPreeCharCreate, which would discard the data of the character just
                // found.
                Close();
                break;
            case EWebResult.FAILED_PHONE_NUMBER: Say(GetValue("msg_preelogin_not_found_phone")); break;
            case EWebResult.FAILED_AUTH_CODE: Say(GetValue("msg_preelogin_not_found_code")); break;
            case EWebResult.FAILED_ALREADY_CREATED: Say(GetValue("msg_preelogin_already_created")); break;
            default: Say(GetValue("msg_request_preeinfo_web_error")); break;
        }
    }
}
