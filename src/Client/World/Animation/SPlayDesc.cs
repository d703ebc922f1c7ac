namespace Tiv;

/// <summary>A request to play an animation. Times are those of the clip, so they scale with its speed.</summary>
internal readonly record struct SPlayDesc(Clip clip, string state, SPlayDesc.eWRAP_MODE WrapMode,
    float blendinTime, float blendoutTime = 0, bool blendOutAfterEnd = false)
{
    public enum eWRAP_MODE
    {
        /// <summary>As set in the clip.</summary>
        AUTO,

        /// <summary>Repeats until another animation plays.</summary>
        LOOP,

        /// <summary>Plays once and fades out.</summary>
        ONCE,

        /// <summary>Plays once and holds its last pose until another animation plays.</summary>
        FREEZE_AT_LAST,
    }

    public float length => clip.Length;
    public float lifeTime => blendOutAfterEnd ? length + blendoutTime : length;
    public float blendOutStartTime => blendOutAfterEnd ? length : Math.Max(0, length - blendoutTime);
}
