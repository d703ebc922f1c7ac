namespace Tiv;

/// <summary>One request to play a clip. Times are the clip's own and run with its speed.</summary>
internal readonly record struct SPlayDesc(Clip clip, string state, SPlayDesc.eWRAP_MODE WrapMode, float blendinTime, float blendoutTime = 0, bool blendOutAfterEnd = false)
{
    public enum eWRAP_MODE
    {
        /// <summary>As the clip says.</summary>
        AUTO,

        /// <summary>Until something else plays.</summary>
        LOOP,

        /// <summary>Fades out and is gone.</summary>
        ONCE,

        /// <summary>Holds its last pose until something else plays.</summary>
        FREEZE_AT_LAST,
    }

    public float length => clip.Length;
    public float lifeTime => blendOutAfterEnd ? length + blendoutTime : length;
    public float blendOutStartTime => blendOutAfterEnd ? length : Math.Max(0, length - blendoutTime);
}
