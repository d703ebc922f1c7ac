using static Tiv.SPlayDesc.eWRAP_MODE;

namespace Tiv;

/// <summary>An animation that plays on a layer.</summary>
internal sealed class SAnimation(SPlayDesc playInfo)
{
    public SPlayDesc PlayInfo => playInfo;

    /// <summary>How far it has faded in, from 0 to 1.</summary>
    public float Weight { get; private set; } = playInfo.blendinTime > 0 ? 0 : 1;
    public float Time { get; set; }
    public float Speed { get; set; } = 1;

    private bool Loops => playInfo.WrapMode == LOOP && playInfo.length > 0;

    /// <summary>The present time within the clip: repeated from the start, or held at its end.</summary>
    public float ClipTime => Loops ? Time % playInfo.length : Math.Min(Time, playInfo.length);

    /// <summary>Advances the animation. False when it has ended and faded out.</summary>
    public bool Step(float seconds, Node model)
    {
        float before = Time;
        Time += seconds * Speed;
        TellEvents(before, model);
        if (playInfo.blendinTime > 0 && Weight != 1)
        {
            Weight = Time < playInfo.blendinTime ? Time / playInfo.blendinTime : 1;
        }
        if (playInfo.WrapMode != ONCE)
        {
            return true;
        }
        if (Time > playInfo.blendOutStartTime && playInfo.blendoutTime > 0)
        {
            Weight = Math.Clamp(1 - (Time - playInfo.blendOutStartTime) / playInfo.blendoutTime, 0, 1);
        }
        return Time < playInfo.lifeTime;
    }

    private void TellEvents(float before, Node model)
    {
        List<ClipEvent> events = playInfo.clip.Events;
        for (int i = 0; i < events.Count; i++)
        {
            ClipEvent happens = events[i];
            float at = happens.Time;
            if (Loops)
            {
                at += MathF.Floor(Time / playInfo.length) * playInfo.length; // in the present repetition, or in the one that has just ended
                at -= at > Time ? playInfo.length : 0;
            }
            if (at >= before && at < Time)
            {
                model.Call(happens.Method, happens.Text);
            }
        }
    }
}
