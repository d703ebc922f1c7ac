using System.Globalization;
using System.IO.Hashing;
using System.Text;
using Xunit.Sdk;
using Xunit.v3;

[assembly: TestCollectionOrderer(typeof(Tiv.TestOrder))]
[assembly: TestCaseOrderer(typeof(Tiv.TestOrder))]

namespace Tiv;

/// <summary>
/// Runs the tests in the same order on every computer. By default, the order depends on the folder. ORDER=7 ./test shuffles them,
/// with any number, because no test may depend on another one.
/// </summary>
public sealed class TestOrder : ITestCollectionOrderer, ITestCaseOrderer
{
    private static readonly int s_number = int.Parse(Environment.GetEnvironmentVariable("ORDER") ?? "0",
        CultureInfo.InvariantCulture);

    public IReadOnlyCollection<T> OrderTestCollections<T>(IReadOnlyCollection<T> testCollections) where T : ITestCollection =>
        [.. testCollections.OrderBy(static collection => Place(ClassOf(collection.TestCollectionDisplayName)))];

    public IReadOnlyCollection<T> OrderTestCases<T>(IReadOnlyCollection<T> testCases) where T : notnull, ITestCase =>
        [.. testCases.OrderBy(static test => Place(test.TestCaseDisplayName))];

    /// <summary>The name without the id behind it, which depends on the folder: "Test collection for Tiv.SoundTests (id: 6b0c…)".</summary>
    private static string ClassOf(string collection) => collection.Split(" (id: ")[0];

    private static ulong Place(string name) => XxHash3.HashToUInt64(Encoding.UTF8.GetBytes(name), s_number);
}
