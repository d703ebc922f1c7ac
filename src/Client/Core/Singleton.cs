namespace Tiv;

/// <summary>A plain object that exists once, made on first use.</summary>
internal abstract class Singleton<T> where T : Singleton<T>, new()
{
    private static T? s_Inst;

    public static T s_Instance => s_Inst ??= new T();
    public static bool HasInstance => s_Inst != null;

    public static void CreateInstance() => s_Inst ??= new T();
}
