namespace Tiv;

/// <summary>A component that exists once and stays when scenes change. It is placed in a scene or a template, never made on demand.</summary>
internal abstract class MonoObjectSingleton<T> : Base where T : MonoObjectSingleton<T>
{
    private static T? s_Inst;

    /// <summary>Null until the component has been placed; code that may run earlier checks <see cref="HasInstance"/>.</summary>
    public static T s_Instance => s_Inst!;

    public static bool HasInstance => s_Inst != null;

    /// <summary>Runs once, for the instance that stays. Overrides call this base method first.</summary>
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
