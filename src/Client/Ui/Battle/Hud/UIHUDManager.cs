using Runemarch.Client.Battle.Board;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

/// <summary>
/// Lets texts and weapons float up over units. What belongs to one place comes one after the other, so that many hits on a unit
/// read as a cascade.
/// </summary>
public sealed class UIHUDManager : Component
{
    private const int TextsFromTheStart = 5;

    private static readonly WorldValue<UIHUDManager?> instance = new();

    public UIHUDText textInstance = null!;
    public UIHUDWeapon weaponInstance = null!;

    private readonly UIHUDBase[] _objectInstances = new UIHUDBase[(int)UIHUDType.Max];
    private readonly Stack<UIHUDBase>[] _unuseList = [new(), new()];
    private readonly Dictionary<int, Queue<UIHUDParam>> _posShowQueue = [];
    private int index;

    public static UIHUDManager Instance => instance.Value!;

    public void AddText(MapVector pos, int volum, string text, Color c, UITextType type) =>
        AddUIUnit(new UIHUDTextParam(pos, volum) { content = text, textColor = c, textType = type });

    public void AddWeaponIcon(MapVector pos, int volum, int id) => AddUIUnit(new UIHUDWeaponParam(pos, volum) { weaponID = id });

    public void SetActive(bool active) => Object.Active = active;

    public void AddUIUnit(UIHUDParam param)
    {
        var key = param.GetPosHash();
        if (!_posShowQueue.TryGetValue(key, out var queue))
            _posShowQueue[key] = queue = new Queue<UIHUDParam>();
        queue.Enqueue(param);
        if (queue.Count == 1)
            ShowNextUI(key);
    }

    protected override void OnCreated()
    {
        _objectInstances[(int)UIHUDType.Text] = textInstance;
        _objectInstances[(int)UIHUDType.Weapon] = weaponInstance;
        instance.Value = this;
        AddUnuseUI(UIHUDType.Text, TextsFromTheStart);
        BattleDisplay.Install();
    }

    protected override void OnDestroyed()
    {
        if (instance.Value == this)
            instance.Value = null;
    }

    private void AddUnuseUI(UIHUDType type, int num)
    {
        for (; num > 0; num--)
        {
            var copy = _objectInstances[(int)type].Object.Copy(Object);
            copy.Name = $"{type}Unit_{index++}";
            copy.Active = false;
            var item = copy.Get<UIHUDBase>()!;
            item.onAnimTimeUp += OnUIUnitDone;
            item.onDelayTimeUp += OnUIDelayDone;
            _unuseList[(int)type].Push(item);
        }
    }

    private void ShowNextUI(int posHash)
    {
        if (!_posShowQueue.TryGetValue(posHash, out var queue) || !queue.TryPeek(out var param))
            return;
        var idle = _unuseList[(int)param.type];
        if (idle.Count == 0)
            AddUnuseUI(param.type, 1);
        var item = idle.Pop();
        item.SetInfo(param);
        item.AnimStart();
    }

    private void OnUIDelayDone(int posHash)
    {
        _posShowQueue[posHash].TryDequeue(out _);
        ShowNextUI(posHash);
    }

    private void OnUIUnitDone(UIHUDBase unit) => _unuseList[(int)unit.type].Push(unit);
}
