using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Framework;

namespace Runemarch.Tests.Client.State;

/// <summary>Notes the notes.</summary>
internal sealed class NotePanel : PanelBase, IMissionNotePanel
{
    public List<int> Notes { get; } = [];

    public IEnumerator ShowMissionNote(MissionNoteParam note)
    {
        yield return null;
        Notes.Add(note.nID);
    }

    protected override void OnPanelAwake()
    {
    }

    protected override void OnPanelStart()
    {
    }

    protected override void OnPanelEnable()
    {
    }

    protected override void OnPanelDisable()
    {
    }

    protected override void OnPanelDestroy()
    {
    }
}
