namespace Runemarch.Engine;

/// <summary>Passwords and the like. They never lie in a plain file; where the system has no safe place, they last as long as the program.</summary>
public interface ICredentialStore
{
    /// <summary>Null when there is none.</summary>
    string? Get(string key);

    void Set(string key, string value);

    void Delete(string key);
}

public sealed class CredentialsInMemory : ICredentialStore
{
    private readonly Dictionary<string, string> values = [];

    public string? Get(string key) => values.GetValueOrDefault(key);

    public void Set(string key, string value) => values[key] = value;

    public void Delete(string key) => values.Remove(key);
}
