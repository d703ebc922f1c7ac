namespace Tiv;

/// <summary>An object that exists once and is made on first use; it isn't a component.</summary>
internal abstract class Singleton<T> where T : Singleton<T>, new()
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

    public static void CreateInstance()
    {
        if (s_Inst == null)
        {
            s_Inst = new T();
            Lifetimes.Begin(s_Inst);
        }
    }
}
