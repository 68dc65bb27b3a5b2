namespace Runemarch.Client.Data;

/// <summary>One row of a design table. Rows are shared and never changed once their table is loaded.</summary>
public abstract class DesignDataItem
{
    public int id;
}
