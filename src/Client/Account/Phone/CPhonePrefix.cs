namespace Tiv;

/// <summary>The beginning of a telephone number. Each press offers the next one.</summary>
internal sealed class CPhonePrefix : CUIBase
{
    private UIButton m_btnNext = null!;
    private Label m_txtCaption = null!;
    private string[] _options = [""];
    private int _choice;

    public Signal Changed { get; } = new();

    /// <summary>Digits only.</summary>
    public string Caption => m_txtCaption.Text;

    /// <param name="anew">Back to the first one.</param>
    public void Refresh(bool anew = false)
    {
        _choice = anew ? 0 : _choice;
        _options = PreemptCharHelper.GetFirstNumberOptions();
        m_txtCaption.Text = PreemptCharHelper.GetOnlyNumber(_options[_choice %= _options.Length]);
    }

    protected override void OnCreate() => m_btnNext.Clicked.Add(() =>
    {
        _choice++;
        Refresh();
        Changed.Raise();
    });
}
