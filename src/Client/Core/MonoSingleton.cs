namespace Tiv;

/// <summary>A component that exists once and stays when scenes change. It is made on first use.</summary>
internal abstract class MonoSingleton<T> : Component where T : MonoSingleton<T>, new()
{
    private static T? s_Inst;

    public static T s_Instance
    {
        get
        {
            CreateInstance();
            return s_Inst!;
        }
    }

    public static bool HasInstance => s_Inst != null;

    /// <summary>Makes the instance if there is none yet. Its default name is that of its type.</summary>
    public static void CreateInstance(string? name = null)
    {
        if (s_Inst != null)
        {
            return;
        }
        s_Inst = Node.AnyOf<T>();
        if (s_Inst == null)
        {
            s_Inst = new Node(string.IsNullOrEmpty(name) ? $"Instance {typeof(T)}" : name).Add<T>();
        }
    }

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
        Lifetimes.Begin(this);
    }

    protected override void OnDestroyed()
    {
        if (ReferenceEquals(s_Inst, this))
        {
            s_Inst = null;
            Lifetimes.Forget(this);
        }
    }
}
