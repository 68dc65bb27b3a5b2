using Runemarch.Client.Data;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>Shows a text of the screen texts, in the language of the moment. A screen that writes its own text clears <see cref="enableUIString"/> first.</summary>
public sealed class PYXLabel : Label
{
    public PanelUiDefine UITypeID;

    /// <summary>Counted from 1; negative for none.</summary>
    public int UIStringID = -1;

    public bool enableUIString = true;

    public void SetUIStringID(int id)
    {
        UIStringID = id;
        UpdateString();
    }

    public void SetUITypeID(PanelUiDefine type)
    {
        UITypeID = type;
        UpdateString();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        UpdateString();
    }

    private void UpdateString()
    {
        if (enableUIString && UIStringID >= 0)
            Text = GameData.GetUIString(UITypeID, UIStringID);
    }
}
