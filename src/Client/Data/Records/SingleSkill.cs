namespace Runemarch.Client.Data;

/// <summary>A summoner skill, and whether the player has it.</summary>
public sealed class SingleSkill(SkillGameData row)
{
    public int ID { get; set; } = row.id;
    public string Name { get; set; } = row.Name;
    public string Description { get; set; } = row.Description;
    public bool State { get; set; }

    public void Clear() => State = false;

    public bool IsMatch(IEnumerable<string> matches) => SearchWords.AllIn(Name, matches);
}
