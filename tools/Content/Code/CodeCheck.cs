using System.Reflection;
using System.Text.RegularExpressions;
using MemoryPack;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Tools.Content.Code;

/// <summary>
/// Whatever the game's code asks for by a constant must be there: texts, sounds, sprites, panels, scenes and other paths.
/// At run time a missing one would only leave an empty place.
/// </summary>
public sealed partial class CodeCheck(Func<IEnumerable<Type>> code) : IContentSource
{
    private ContentBuild build = null!;
    private ILookup<Type, int> groupsOfPanels = null!;
    private HashSet<(int Group, int Number)> texts = [];
    private HashSet<int> systemTexts = [];
    private HashSet<int> sounds = [];
    private HashSet<string> sprites = [];

    public CodeCheck() : this(typeof(GameData).Assembly.GetTypes)
    {
    }

    public void Build(ContentBuild content)
    {
        if (content.Errors.Count > 0)
            return;
        build = content;
        var found = new ConstantCalls(code());
        ListWhatExists();
        groupsOfPanels = found.Calls.Where(static call => call.To.Name == nameof(PanelBase.SetUIStringType))
            .SelectMany(static call => call.Arguments[^1].OfType<int>().Select(group => (Panel: Outermost(call.From), Group: group)))
            .ToLookup(static entry => entry.Panel, static entry => entry.Group);
        foreach (var call in found.Calls)
            Check(call);
        foreach (var (method, text) in found.Texts)
        {
            if (PanelName().IsMatch(text))
                Need(build.Has("gui/panels/" + text), method, $"the panel {text}");
            else if (WholePath().IsMatch(text))
                Need(build.Has(text), method, text);
        }
    }

    private void ListWhatExists()
    {
        var tables = build.Tables;
        texts = [.. tables[nameof(UiStringDataPacket)].Rows.Select(static row => (UiStringGameData)row.Data).Select(static row => (row.ui, row.no))];
        systemTexts = [.. tables[nameof(StringDataPacket)].Rows.Select(static row => row.Data.id)];
        sounds = [.. tables[nameof(AudioDataPacket)].Rows.Select(static row => row.Data.id)];
        sprites = [.. build.ObjectsOf(AssetKinds.Atlas).SelectMany(static atlas => MemoryPackSerializer.Deserialize<AtlasData>(atlas.Data)!.Sprites).Select(static sprite => sprite.Name)];
    }

    private void Check(Call call)
    {
        var (from, given) = (call.From, call.Arguments);
        switch (call.To.Name)
        {
            case nameof(GameData.GetUIString) when call.To.DeclaringType == typeof(GameData):
                NeedTexts(from, given[0].OfType<int>(), given[1]);
                break;
            case nameof(PanelBase.GetUIString) when call.To.DeclaringType == typeof(PanelBase):
                NeedTexts(from, GroupsOf(Outermost(from)), given[1]);
                break;
            case nameof(GameData.GetCommonString):
                NeedTexts(from, [(int)PanelUiDefine.COMMON], given[0]);
                break;
            case nameof(GameDataInternal.GetSystemString):
                foreach (var number in Numbers(given[1]))
                    Need(systemTexts.Contains(number), from, $"system text {number}");
                break;
            case nameof(PanelBase.PlayAudio) or nameof(SceneBase.PlayBgm) or "PlaySound" when call.To.IsStatic:
                foreach (var number in Numbers(given[0]))
                    Need(sounds.Contains(number), from, $"sound {number}");
                break;
            case "set_" + nameof(Sprite.SpriteName):
                foreach (var name in given[1].OfType<string>().Where(static name => name.Length > 0))
                    Need(sprites.Contains(name), from, $"the sprite {name}");
                break;
            case nameof(SceneController.SwitchScene):
                foreach (var name in given[1].OfType<string>())
                    Need(build.Has("scenes/" + name), from, $"the scene {name}");
                break;
        }
    }

    /// <summary>Where the code may mean one of several groups, one of them must have the text.</summary>
    private void NeedTexts(MethodBase from, IEnumerable<int> groups, object[] numbers)
    {
        int[] meant = [.. groups];
        foreach (var number in meant.Length > 0 ? Numbers(numbers) : [])
            Need(Array.Exists(meant, group => texts.Contains((group, number))), from, $"text {number} of {(PanelUiDefine)meant[0]}");
    }

    private IEnumerable<int> GroupsOf(Type? panel) => panel is null ? [] : groupsOfPanels.Contains(panel) ? groupsOfPanels[panel] : GroupsOf(panel.BaseType);

    private void Need(bool isThere, MethodBase from, string what)
    {
        var message = $"{Outermost(from).Name} asks for {what}, which is missing.";
        if (!isThere && !build.Errors.Contains(message))
            build.Errors.Add(message);
    }

    /// <summary>Zero and less stand for "none".</summary>
    private static IEnumerable<int> Numbers(object[] constants) => constants.OfType<int>().Where(static number => number > 0);

    /// <summary>Routines and lambdas are compiled into classes inside the one in which they were written.</summary>
    private static Type Outermost(MethodBase method)
    {
        var type = method.DeclaringType!;
        while (type.DeclaringType is { } around)
            type = around;
        return type;
    }

    [GeneratedRegex("^(Panel|PANEL)_[A-Za-z0-9_]*[A-Za-z0-9]$")]
    private static partial Regex PanelName();

    /// <summary>One that ends in "/" or "_" is only the beginning of a path.</summary>
    [GeneratedRegex("^(gui|asset|atlas|scenes)/[A-Za-z0-9_/]*[A-Za-z0-9]$")]
    private static partial Regex WholePath();
}
