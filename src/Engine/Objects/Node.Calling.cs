using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;

namespace Tiv.Engine;

public sealed partial class Node
{
    private static readonly ConcurrentDictionary<(Type, string), MethodInfo?> s_methods = new();

    /// <summary>
    /// Calls a method by name on every component of this node that has it, private methods included; clips and
    /// templates name methods as text. Returns false if none has it.
    /// </summary>
    public bool Call(string method, object? argument = null)
    {
        bool any = false;
        List<Component> asked = Pool<Component>.Take();
        asked.AddRange(_components);
        foreach (Component component in asked)
        {
            any |= Call(component, method, argument);
        }
        Pool<Component>.Give(asked);
        return any;
    }

    internal static bool Call(Component component, string method, object? argument)
    {
        MethodInfo? found = MethodOf(component, method);
        if (found == null)
        {
            return false;
        }
        try
        {
            found.Invoke(component, found.GetParameters().Length == 0 ? null : [Fit(argument, found.GetParameters()[0].ParameterType)]);
        }
        catch (TargetInvocationException error)
        {
            EngineLog.Error($"{component}, {method}", error.InnerException);
        }
        catch (Exception error) when (error is ArgumentException or FormatException or OverflowException or InvalidCastException)
        {
            EngineLog.Error($"{component}, {method}: \"{argument}\" doesn't fit", error);
        }
        return true;
    }

    /// <summary>Finds a method of a component by its name; null if there is none.</summary>
    internal static MethodInfo? MethodOf(Component component, string method) =>
        s_methods.GetOrAdd((component.GetType(), method), static key => FindMethod(key.Item1, key.Item2));

    private static MethodInfo? FindMethod(Type type, string name)
    {
        for (Type? at = type; at != null && at != typeof(Component); at = at.BaseType)
        {
            const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
            // looked up by name, because the runtime keeps everything that was asked for in memory
            foreach (MemberInfo member in at.GetMember(name, MemberTypes.Method, Own))
            {
                if (member is MethodInfo { IsGenericMethod: false } method && method.GetParameters().Length <= 1)
                {
                    return method;
                }
            }
        }
        return null;
    }

    private static object? Fit(object? argument, Type wanted)
    {
        if (argument == null || wanted.IsInstanceOfType(argument))
        {
            return argument ?? (wanted.IsValueType ? Activator.CreateInstance(wanted) : null);
        }
        return wanted.IsEnum
            ? Enum.Parse(wanted, argument.ToString()!)
            : Convert.ChangeType(argument, wanted, CultureInfo.InvariantCulture);
    }
}
