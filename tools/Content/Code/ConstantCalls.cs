using System.Reflection;
using System.Reflection.Emit;

namespace Runemarch.Tools.Content.Code;

/// <summary>A call in compiled code. Each argument, "this" first, is the constants that it can be; none when it is computed.</summary>
public sealed record Call(MethodBase From, MethodBase To, object[][] Arguments);

/// <summary>Reads what compiled code calls with constants, and which texts it holds, without running it.</summary>
public sealed class ConstantCalls
{
    private const BindingFlags Declared = BindingFlags.DeclaredOnly | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static;

    private static readonly Dictionary<short, OpCode> opCodes = typeof(OpCodes).GetFields().Select(static field => (OpCode)field.GetValue(null)!).ToDictionary(static code => code.Value);

    private readonly Dictionary<int, object[][]> stackAt = [];
    private readonly Dictionary<int, object[]> locals = [];
    private List<object[]> stack = [];
    private MethodBase method = null!;

    public ConstantCalls(IEnumerable<Type> types)
    {
        foreach (var type in types)
        {
            foreach (var member in type.GetMethods(Declared).Concat<MethodBase>(type.GetConstructors(Declared)))
                Read(member);
        }
    }

    public List<Call> Calls { get; } = [];

    public List<(MethodBase In, string Text)> Texts { get; } = [];

    private void Read(MethodBase member)
    {
        (method, stack) = (member, []);
        stackAt.Clear();
        locals.Clear();
        var code = member.GetMethodBody()?.GetILAsByteArray() ?? [];
        for (var at = 0; at < code.Length;)
        {
            if (stackAt.TryGetValue(at, out var arriving))
                stack = [.. Merge(arriving)];
            var op = opCodes[code[at] == 0xFE ? (short)(0xFE00 | code[at + 1]) : code[at]];
            at += op.Size;
            var length = OperandLength(op, code, at);
            var operand = length switch { 1 => (sbyte)code[at], 2 => BitConverter.ToInt16(code, at), 4 => BitConverter.ToInt32(code, at), _ => 0 };
            at += length;
            Step(op, operand);
            if (op.OperandType is OperandType.InlineBrTarget or OperandType.ShortInlineBrTarget)
                stackAt[at + operand] = Merge(stackAt.GetValueOrDefault(at + operand, []));
            if (op.FlowControl is FlowControl.Branch or FlowControl.Return or FlowControl.Throw)
                stack = [];
        }
    }

    private void Step(OpCode op, int operand)
    {
        var name = op.Name!;
        // Short forms carry their number in the name.
        var number = char.IsDigit(name[^1]) && name[^2] == '.' ? name[^1] - '0' : operand;
        if (name.StartsWith("ldc.i4", StringComparison.Ordinal))
            stack.Add([op == OpCodes.Ldc_I4_M1 ? -1 : number]);
        else if (op == OpCodes.Ldstr)
            PushText(method.Module.ResolveString(operand));
        else if (name.StartsWith("stloc", StringComparison.Ordinal))
            locals[number] = [.. locals.GetValueOrDefault(number, []).Union(Pop(1)[0])];
        else if (name.StartsWith("ldloc", StringComparison.Ordinal) && !name.StartsWith("ldloca", StringComparison.Ordinal))
            stack.Add(locals.GetValueOrDefault(number, []));
        else if (op == OpCodes.Call || op == OpCodes.Callvirt || op == OpCodes.Newobj)
            StepCall(operand, isNew: op == OpCodes.Newobj);
        else
            Replace(Count(op.StackBehaviourPop), Count(op.StackBehaviourPush));
    }

    private void PushText(string text)
    {
        Texts.Add((method, text));
        stack.Add([text]);
    }

    private void StepCall(int token, bool isNew)
    {
        var called = method.Module.ResolveMethod(token, method.DeclaringType!.GetGenericArguments(), method.IsGenericMethod ? method.GetGenericArguments() : null)!;
        var arguments = Pop(called.GetParameters().Length + (called.IsStatic || isNew ? 0 : 1));
        if (Array.Exists(arguments, static constants => constants.Length > 0))
            Calls.Add(new Call(method, called, arguments));
        if (isNew || called is MethodInfo { ReturnType: var result } && result != typeof(void))
            stack.Add([]);
    }

    private void Replace(int taken, int given)
    {
        Pop(taken);
        for (; given > 0; given--)
            stack.Add([]);
    }

    private object[][] Pop(int count)
    {
        // A handler finds its exception on the stack; nobody put it there.
        while (stack.Count < count)
            stack.Insert(0, []);
        var taken = stack[^count..].ToArray();
        stack.RemoveRange(stack.Count - count, count);
        return taken;
    }

    /// <summary>Where two ways meet, a value can be what either of them brought.</summary>
    private object[][] Merge(object[][] other) => other.Length != stack.Count
        ? other.Length > stack.Count ? other : [.. stack]
        : [.. stack.Zip(other, static (one, two) => one.Union(two).ToArray())];

    /// <summary>"Popref_popi" takes two, "Push0" gives none.</summary>
    private static int Count(StackBehaviour behaviour) =>
        behaviour is StackBehaviour.Pop0 or StackBehaviour.Push0 or StackBehaviour.Varpop or StackBehaviour.Varpush ? 0 : behaviour.ToString().Split('_').Length;

    private static int OperandLength(OpCode op, byte[] code, int at) => op.OperandType switch
    {
        OperandType.InlineNone => 0,
        OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
        OperandType.InlineVar => 2,
        OperandType.InlineI8 or OperandType.InlineR => 8,
        OperandType.InlineSwitch => 4 + 4 * BitConverter.ToInt32(code, at),
        _ => 4,
    };
}
