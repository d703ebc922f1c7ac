namespace Tiv;

public sealed class MusicTests
{
    /// <summary>On a way that crossed the border between two places several times, the music always started from the beginning.</summary>
    [Fact]
    public void APieceGoesOnWhereItWasLeft()
    {
        (Sound town, Sound field) = (Piece(), Piece());
        CSoundManager music = CSoundManager.s_Instance;
        bool Heard(Sound piece) => music.Node.Components.OfType<SoundSource>().Any(source => source.Sound == piece && source.Playing);
        void Go(Sound piece, float seconds)
        {
            music.ChangeBGM(piece);
            WorldFixture.Run(seconds);
        }
        Go(town, 6);
        Go(field, 8);
        Assert.Equal((false, true), (Heard(town), Heard(field)));
        Go(town, 3);
        Assert.Equal((true, false), (Heard(town), Heard(field)));
        Go(town, 2); // only most of the piece was heard before
        Assert.False(Heard(town));
    }

    /// <summary>The alarm for low health sounded eleven times in a minute and a half, because health rose and fell around one half.</summary>
    [Fact]
    public void AnAlarmIsHeardAgainOnlyAfterARestAndOnceItsCauseHasGone()
    {
        Dictionary<CUISoundManager.ESoundType, double> heard = CNetData.s_Instance.HeardAlarms;
        double At(float percent, float later)
        {
            WorldFixture.Run(later);
            COption.PlayAlramBelowOptionHealth(percent);
            return heard.GetValueOrDefault(CUISoundManager.ESoundType.AlramStamina);
        }
        double first = At(45, 4);
        Assert.True(first > 0);
        Assert.Equal([first, first, first], [At(90, 5), At(45, 5), At(55, 30)]);
        Assert.Equal(0, At(61, 1));
        Assert.True(At(50, 1) > first);
    }

    private static Sound Piece() => new(new short[10 * 1000], 1, 1000);
}
