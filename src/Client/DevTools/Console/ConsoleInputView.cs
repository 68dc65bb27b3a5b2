/*
 * Connects the fields of the console screen with the static Console. OnCreated hooks up the
 * handlers once, and OnEnabled resets the line each time the view comes up. After that a submitted
 * line goes to Console.Eval and the history, typing refreshes the matching commands, and OnFrame
 * serves the keys for history and completion.
 */
using Runemarch.Engine;
using Console = Runemarch.Client.Framework.VardoConsole.Console;

namespace Runemarch.Client.DevTools;

/// <summary>The console's face: what it printed, the line that is being typed, and the commands that begin so.</summary>
public sealed class ConsoleInputView : Component
{
    public TextList textList = null!;
    public Label matchedCommands = null!;
    public TextInput input = null!;
    public bool clearOnSubmit = true;

    public void OnOutput(string line) => textList.Add(line);

    public void OnInput()
    {
        if (input.Text is not { Length: > 0 } line)
            return;
        Console.Eval(line);
        Console.AddHistory(line);
        if (clearOnSubmit)
            input.Text = "";
    }

    public void OnChange()
    {
        // An emptied line clears the matches here, without asking Console to search for an empty
        // prefix.
        if (input.Text.Length == 0)
        {
            matchedCommands.Text = "";
            return;
        }
        Console.CollectMatchCommand(input.Text);
        if (Console.maxMatchedCommandLength > 0)
            matchedCommands.Text = Console.GetMatchedCommandsAsText();
    }

    protected override void OnCreated()
    {
        // Stays subscribed while the view is hidden, so lines printed meanwhile are in the list
        // when it opens.
        Console.OnOutput += OnOutput;
        input.onChange += OnChange;
        // The keypad's Enter submits a field by itself.
        input.onSubmit = OnInput;
    }

    protected override void OnEnabled()
    {
        input.Text = "";
        // Until something is typed, the names of the commands stand where the matches will appear.
        matchedCommands.Text = string.Join("   ", Console.CommandNames);
        Console.resetHistoryPosition();
    }

    protected override void OnFrame()
    {
        // The keys belong to the console only while its line has the focus.
        if (!input.IsFocused)
            return;
        var keys = Object.Host!.Input;
        if (keys.WentDown(Key.Up))
            input.Text = Console.GetPreviousHistory();
        if (keys.WentDown(Key.Down))
            input.Text = Console.GetNextHistory();
        if (keys.WentDown(Key.Tab))
            input.Text = Console.firstMatchedCommand;
    }
}
