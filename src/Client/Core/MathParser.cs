/*
 * Calculate works on the formula as text: Fill puts numbers in place of names, the loop replaces
 * parentheses by their results from the inside out, and ProcessOperation reduces what is left to
 * one number. DicParameters must hold the values before the call.
 */
using System.Globalization;

namespace Tiv;

/// <summary>Calculates a short formula with named values. All divisions come first, then products, differences and sums.</summary>
internal sealed class MathParser
{
    /// <summary>
    /// Differences can come before sums because a minus takes only the number right after it:
    /// 1+2-3+4 becomes 1+-1+4, then 0+4.
    /// </summary>
    private static readonly string[] m_listOperationOrder = ["/", "*", "-", "+"];

    public enum Parameters
    {
        STR, CON, DEX, INT, WIZ,
        A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    }

    public Dictionary<Parameters, decimal> DicParameters { get; set; } = [];

    /// <summary>The result; 0 if the formula is empty or can't be read, and the log tells why.</summary>
    public decimal Calculate(string formula)
    {
        if (formula.Length == 0)
        {
            return 0;
        }
        try
        {
            string flat = Fill(formula);
            // No other parenthesis opens after the last one, so the next closing one belongs to it
            // and the text between is flat.
            while (flat.LastIndexOf('(') is >= 0 and int open)
            {
                int close = flat.IndexOf(')', open);
                string inner = Text(ProcessOperation(flat[(open + 1)..close]));
                // A number right before a parenthesis multiplies it: 3(1+2) becomes 3*3.
                bool factor = open > 0 && !"(/*-+".Contains(flat[open - 1]);
                flat = flat[..open] + (factor ? "*" : "") + inner + flat[(close + 1)..];
            }
            return ProcessOperation(flat);
        }
        catch (Exception error) when (error is FormatException or ArgumentException or ArithmeticException or InvalidOperationException)
        {
            // Division by zero and overflow also end here, as ArithmeticException.
            Logger.Error($"The formula \"{formula}\" can't be read: {error.Message}");
            return 0;
        }
    }

    private string Fill(string formula)
    {
        string[] pieces = formula.Split(['/', '+', '-', '*', '(', ')'], StringSplitOptions.RemoveEmptyEntries);
        foreach ((Parameters parameter, decimal value) in DicParameters)
        {
            string name = parameter.ToString();
            foreach (string piece in pieces)
            {
                // A number joined to a name is its factor: with STR at 10, 2STR becomes 20. It is
                // multiplied here, so before any division.
                if (piece != name && piece.EndsWith(name, StringComparison.Ordinal))
                {
                    formula = formula.Replace(piece, Text(Number(piece.Replace(name, "")) * value));
                }
            }
            formula = formula.Replace(name, Text(value));
        }
        return formula;
    }

    private static decimal ProcessOperation(string flat)
    {
        List<string> tokens = [];
        int start = 0;
        for (int i = 0; i < flat.Length; i++)
        {
            if ("/*-+".Contains(flat[i]))
            {
                // Two signs in a row leave no empty token between them: 4*-2 gives 4, *, - and 2.
                if (i > start)
                {
                    tokens.Add(flat[start..i]);
                }
                tokens.Add(flat[i].ToString());
                start = i + 1;
            }
        }
        tokens.Add(flat[start..]);
        foreach (string sign in m_listOperationOrder)
        {
            for (int at; (at = tokens.IndexOf(sign)) >= 0;)
            {
                // A minus right after the sign belongs to the right-hand number, so four tokens
                // are replaced instead of three. In 4*-2 they become the single token -8.
                bool negative = tokens[at + 1] == "-";
                decimal right = Number(tokens[negative ? at + 2 : at + 1]);
                string result = Text(CalculateByOperator(Number(tokens[at - 1]), negative ? -right : right, sign));
                tokens.RemoveRange(at - 1, negative ? 4 : 3);
                tokens.Insert(at - 1, result);
            }
        }
        return Number(tokens[0]);
    }

    private static decimal CalculateByOperator(decimal left, decimal right, string sign) => sign switch
    {
        "/" => left / right,
        "*" => left * right,
        "-" => left - right,
        "+" => left + right,
        _ => 0,
    };

    /// <summary>
    /// The invariant culture keeps the point as decimal sign in whatever language the game runs.
    /// </summary>
    private static decimal Number(string text) => decimal.Parse(text, NumberStyles.Number, CultureInfo.InvariantCulture);
    private static string Text(decimal value) => value.ToString(CultureInfo.InvariantCulture);
}
