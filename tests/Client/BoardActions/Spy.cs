using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Tests.Client.BoardActions;

/// <summary>Battle screens that note what they are told and answer questions from a list.</summary>
internal sealed class Spy : IBattleScreens
{
    /// <summary>Texts of the screens become their group and number, with their values.</summary>
    public Spy() => UiStringDataPacket.Fill(
        from ui in new[] { PanelUiDefine.COMMON, PanelUiDefine.PANEL_BATTLE, PanelUiDefine.PANEL_BATTLE_STORE }
        from no in Enumerable.Range(1, 299)
        select new UiStringGameData { ui = (int)ui, no = no, text = $"{(int)ui}/{no} {{0}} {{1}}" });

    public List<string> Told { get; } = [];

    public List<string> Texts { get; } = [];

    public Queue<bool> Answers { get; } = new();

    /// <summary>What was said of the aimed skill once more.</summary>
    public List<string> Reminders { get; } = [];

    public void SetSkillTip(string content, bool forceShow)
    {
        if (forceShow)
            Reminders.Add(content);
    }

    public void SetBigTip(string content) => Told.Add(content.Trim());

    public void AddText(MapVector cell, int volume, string text, Color color, UITextType type) => Texts.Add(text);

    public IEnumerator Tell(string text, Func<bool>? isOutdated)
    {
        Told.Add(text.Trim());
        return PyxCoroutine.Empty;
    }

    public IEnumerator Ask(string text)
    {
        Told.Add(text.Trim());
        yield return PyxCoroutine.Return(Answers.Dequeue());
    }
}
