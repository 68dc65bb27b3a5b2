/*
 * Runs the text commands of game masters. The constructor lists the built-in ones, most of them
 * gifts through the purse, and other desks append theirs with Add. List sends names and
 * descriptions to a game master on entry; Execute splits a typed line into a name and numbers and
 * runs the command. Both look at IsGameMaster themselves, so a command's action needs no check of
 * its own.
 */
using System.Globalization;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.Goods;
using Runemarch.Server.Messages;
using Runemarch.Server.People;

namespace Runemarch.Server.Entry;

/// <summary>Text commands, for the accounts that the server was started with as game masters.</summary>
public sealed class ConsoleDesk
{
    private sealed record Command(string Name, string Description, Action<Player, int[]> Run);

    private readonly Realm _realm;
    private readonly List<Command> _commands;

    public ConsoleDesk(Realm realm)
    {
        _realm = realm;
        // The lambda of "help" reads the field only when it runs, so it also shows commands that
        // were added later. For "addgold" the pattern wants exactly two numbers, the second being
        // 1.
        _commands =
        [
            Gift("addgold", "N: that much gold; N 1: as bought gold", static (_, numbers) =>
                Amount(numbers is [_, 1] ? GameDef.REWARD_TYPE_STORE_GOLD : GameDef.REWARD_TYPE_GOLD, numbers)),
            Gift("addmoney", "N: that much silver", static (_, numbers) => Amount(GameDef.REWARD_TYPE_MONEY, numbers)),
            Gift("addexp", "N: that much experience; level 7 begins at 300", static (_, numbers) => Amount(GameDef.REWARD_TYPE_EXP, numbers)),
            Gift("addcrafting", "N: that much crafting material", static (_, numbers) => Amount(GameDef.REWARD_TYPE_CRAFTING, numbers)),
            Gift("addupgradestone", "N: that many upgrade stones", static (_, numbers) => Amount(GameDef.REWARD_TYPE_UPGRADE_STONE, numbers)),
            Gift("powerkvq", "every hero, look, skill, weapon and rune", (player, _) => AllThatIsMissing(player.State)),
            new Command("help", "what each command does", (player, _) => _commands!.ForEach(command => player.Send(Say($"{command.Name} {command.Description}")))),
        ];
        realm.Commands.OnTell(Protocol.CMD_STRCMD, Execute);
        realm.Events.Entered.Tell += List;
    }

    /// <summary>A command of another desk. It gets the numbers behind its name.</summary>
    public void Add(string name, string description, Action<Player, int[]> run) => _commands.Add(new Command(name, description, run));

    /// <summary>
    /// The rewards are worked out in full before the purse gets them, because AllThatIsMissing
    /// reads the same state that the giving changes.
    /// </summary>
    private Command Gift(string name, string description, Func<Player, int[], IEnumerable<Reward>> gives) =>
        new(name, description, (player, numbers) => _realm.Purse.Give(player, [.. gives(player, numbers)]));

    private void List(Player player)
    {
        if (!player.IsGameMaster)
            return;
        // The number of commands travels in one byte, so the list must not grow beyond 255.
        var message = new FlashBaseRequest(Protocol.PRT_GM_CMD_LIST).U8(_commands.Count);
        foreach (var command in _commands)
            message.U8(0).Text(command.Name).Text(command.Description);
        player.Send(message);
    }

    private void Execute(Session from, FlashAsyncResponse body)
    {
        // The first byte isn't used, but must be read to reach the text.
        body.ReadUInt8();
        // Repeated spaces are ignored, and an empty line does nothing. "addgold 500 1" becomes the
        // name "addgold" and the numbers 500 and 1.
        if (!from.Player!.IsGameMaster || body.ReadString().Split(' ', StringSplitOptions.RemoveEmptyEntries) is not [var name, .. var values])
            return;
        // What is no number, or too large for an int, becomes 0 and keeps its place, so the later
        // numbers don't move up.
        var numbers = Array.ConvertAll(values, static value => int.TryParse(value, CultureInfo.InvariantCulture, out var number) ? number : 0);
        // Upper and lower case are alike, the first command of that name wins, and an unknown name
        // is passed over in silence.
        if (_commands.Find(known => known.Name.Equals(name, StringComparison.OrdinalIgnoreCase)) is { } command)
            command.Run(from.Player, numbers);
    }

    /// <summary>The console shows what the client logs.</summary>
    private static FlashBaseRequest Say(string line) => new FlashBaseRequest(Protocol.PRT_NOTE).U16(0).U8(0).U8(1).Text(line);

    /// <summary>
    /// Without a number the reward has the amount 0.
    /// </summary>
    private static Reward[] Amount(int type, int[] numbers) => [new(type, 0, numbers.FirstOrDefault())];

    /// <summary>
    /// Heroes, looks and skills come once, and only if the player lacks them. Weapons and runes are
    /// instead filled up to the room that is left, weapons by no more than WEAPON_COMMON_MAX_NUM at
    /// a time.
    /// </summary>
    private IEnumerable<Reward> AllThatIsMissing(PlayerState state) =>
    [
        .. _realm.Rules.PlayableHeroes.Where(hero => !state.OwnsHero(hero)).Select(static hero => new Reward(GameDef.REWARD_TYPE_HERO, hero, 1)),
        .. SkinDataPacket.Instance.DataList.Where(skin => skin is { HeroID: not 0, IndexInHero: >= 0 } && !state.MayWear(skin))
            .Select(static skin => new Reward(GameDef.REWARD_TYPE_SKIN, skin.id, 1)),
        .. _realm.Rules.SummonSkills.Except(state.SummonSkills).Select(static skill => new Reward(GameDef.REWARD_TYPE_SKILL, skill, 1)),
        .. WeaponDataPacket.Instance.DataList
            .Select(row => new Reward(GameDef.REWARD_TYPE_WEAPON, row.id, Math.Min(GameDef.WEAPON_COMMON_MAX_NUM, ItemRules.RoomFor(state, row)))),
        .. RunesDataPacket.Instance.DataList.Select(row => new Reward(GameDef.REWARD_TYPE_RUNE, row.id, ItemRules.RoomFor(state, row))),
    ];
}
