namespace Tiv;

/// <summary>Choice of a telephone prefix. Each press shows the next one.</summary>
internal sealed class CPhonePrefix : CUIBase
{
    private UIButton m_btnNext = null!;
    private Label m_txtCaption = null!;
    private string[] _options = [""];
    private int _choice;

    public Signal Changed { get; } = new();

    /// <summary>The chosen prefix, digits only.</summary>
    public string Caption => m_txtCaption.Text;

    /// <param name="anew">Returns to the first prefix.</param>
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
