namespace Tiv;

/// <summary>A component that exists once, placed in a scene or a template, and outlives scenes. Never made on demand.</summary>
internal abstract class MonoObjectSingleton<T> : Base where T : MonoObjectSingleton<T>
{
    private static T? s_Inst;

    /// <summary>Empty until one has been placed; callers that may come earlier test <see cref="HasInstance"/>.</summary>
    public static T s_Instance => s_Inst!;

    public static bool HasInstance => s_Inst != null;

    /// <summary>Runs once, for the instance that stays. Overrides call it first.</summary>
    protected virtual void Init() => Scenes.Keep(Node);

    protected override void OnCreate()
    {
        if (s_Inst != null && !ReferenceEquals(s_Inst, this))
        {
            DestroyNow(this);
            return;
        }
        s_Inst = (T)this;
        Init();
    }

    protected override void OnDestroyed()
    {
        if (ReferenceEquals(s_Inst, this))
        {
            s_Inst = null;
        }
    }
}
