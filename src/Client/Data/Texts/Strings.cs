using Runemarch.Engine;

namespace Runemarch.Client.Data;

/// <summary>A text of the screens, by group and number.</summary>
public class UiStringGameData : DesignDataItem
{
    public int ui;
    public int no;
    [DesignText(IsRequired = true, Values = 3)] public string text = "";
}

public sealed class UiStringDataPacket : DesignDataTable<UiStringDataPacket, UiStringGameData>
{
    private readonly Dictionary<int, string?[]> _uiList = [];

    public override void OnInit()
    {
        MaxDataId = -1;
        _uiList.Clear();
        // Backwards, so that of two rows with the same number the earlier one stays.
        for (var i = DataList.Count - 1; i >= 0; i--)
            Index(DataList[i]);
    }

    public string? GetString(PanelUiDefine uiType, int strID) =>
        strID > 0 && _uiList.TryGetValue((int)uiType, out var texts) && strID <= texts.Length ? texts[strID - 1] : null;

    /// <summary>The group's texts, number n at n - 1; screens keep the array of their own group.</summary>
    public string?[]? GetStrings(PanelUiDefine uiType) => _uiList.GetValueOrDefault((int)uiType);

    private void Index(UiStringGameData row)
    {
        var texts = _uiList.GetValueOrDefault(row.ui) ?? [];
        if (texts.Length < row.no)
            Array.Resize(ref texts, row.no);
        _uiList[row.ui] = texts;

        if (row.no <= 0)
            Log.Error($"UIString No is Zero id:{row.id} ui:{row.ui}");
        else
            texts[row.no - 1] = row.text;
    }
}

/// <summary>A text that is needed before any content has been fetched.</summary>
public class StringGameData : DesignDataItem
{
    [DesignText(IsRequired = true, Values = 3)] public string text = "";
}

public sealed class StringDataPacket : DesignDataTable<StringDataPacket, StringGameData>;
