/*
 * Runs the client's own table loading to its end and then goes through the loaded tables, counting
 * their rows. Tables that keep only positions are read key by key through GetValue.
 */
using System.Collections;
using System.Reflection;
using static Tiv.CGameTable;

namespace Tiv.Content;

/// <summary>Loads the finished tables as the client does and reads every row.</summary>
internal static class TableCheck
{
    /// <summary>Returns the number of rows. The client logs errors in them.</summary>
    public static int ReadAll()
    {
        for (IEnumerator load = TableLoad(static _ => { }); load.MoveNext();)
        {
        }
        int rows = 0;
        // Several load steps can share one target, which must be counted only once.
        foreach (object? table in LoadOrder("", "").Select(static step => step.Load.Target).Distinct())
        {
            rows += table is Table ? Rows(table) : 0;
        }
        return rows;
    }

    private static int Rows(object table)
    {
        object? Member(string name)
        {
            // Reflection doesn't return private fields of base classes, so each level is searched
            // by itself.
            for (Type? type = table.GetType(); type != null; type = type.BaseType)
            {
                if (type.GetField(name,
                    BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public | BindingFlags.DeclaredOnly) is { } field)
                {
                    return field.GetValue(table);
                }
            }
            return null;
        }

        if (Member("m_dicSrcPosition") is IDictionary places)
        {
            MethodInfo read = table.GetType().GetMethod("GetValue", [places.GetType().GetGenericArguments()[0]])!;
            foreach (object key in places.Keys)
            {
                read.Invoke(table, [key]);
            }
            return places.Count;
        }
        // These tables hold their rows in memory already, so counting is enough.
        return ((ICollection?)(Member("m_dicValue") ?? Member("m_listValue")))?.Count ?? 0;
    }
}
