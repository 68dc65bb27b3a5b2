using Runemarch.Client.Data;

namespace Runemarch.Client.State;

/// <summary>The player's mails, in the order in which they came.</summary>
public sealed class ManagerMail : ManagerBase<ManagerMail>
{
    private readonly List<SingleMail> _itemList = [];

    public override void OnGameDataLoad()
    {
    }

    public override void OnPlayerLogin() => _itemList.Clear();

    public override void OnPlayerLogout() => _itemList.Clear();

    public bool AddItem(SingleMail TargetItem)
    {
        _itemList.Add(TargetItem);
        return true;
    }

    public bool RemoveItem(SingleMail TargetItem)
    {
        _itemList.Remove(TargetItem);
        return true;
    }

    public SingleMail? GetItem(int id) => _itemList.Find(mail => mail.ID == id);

    public int GetCount() => _itemList.Count;

    public List<SingleMail> GetList() => _itemList;

    /// <summary>Letters that have ended meanwhile. True when there were any.</summary>
    public bool DropEnded() => _itemList.RemoveAll(static mail => mail.HasEnded) > 0;
}
