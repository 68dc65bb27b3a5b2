using System.Security.Cryptography;
using System.Text;
using Runemarch.Server.Storage;

namespace Runemarch.Server.Accounts;

/// <summary>A password as it is stored: salted, and slow to try.</summary>
public sealed record PasswordHash(byte[] Salt, int Rounds, byte[] Hash)
{
    private const int Length = 32;

    public static PasswordHash Of(string password, int rounds)
    {
        var salt = RandomNumberGenerator.GetBytes(Length);
        return new PasswordHash(salt, rounds, Derive(password, salt, rounds));
    }

    public bool Fits(string password) => CryptographicOperations.FixedTimeEquals(Hash, Derive(password, Salt, Rounds));

    private static byte[] Derive(string password, byte[] salt, int rounds) => Rfc2898DeriveBytes.Pbkdf2(password, salt, rounds, HashAlgorithmName.SHA256, Length);
}

/// <summary>Something that was handed out and is good for a while. It is long and drawn by chance, so a plain hash hides it.</summary>
/// <param name="Until">Seconds since 1970.</param>
public sealed record Ticket(byte[] Hash, long Until)
{
    public static Ticket Of(string text, long until) => new(HashOf(text), until);

    public bool Fits(string text, long now) => now <= Until && CryptographicOperations.FixedTimeEquals(Hash, HashOf(text));

    private static byte[] HashOf(string text) => SHA256.HashData(Encoding.UTF8.GetBytes(text));
}

/// <summary>What opens one player's account.</summary>
public sealed class AccountKeys : Thing
{
    public uint Player { get; set; }

    /// <summary>Without one, only the game in the server's own process gets in.</summary>
    public PasswordHash? Password { get; set; }

    /// <summary>For the binder, once.</summary>
    public Ticket? Token { get; set; }

    public Ticket? Session { get; set; }

    /// <summary>For binding a name to the account, once.</summary>
    public Ticket? BindToken { get; set; }

    /// <summary>The name that was bound to it.</summary>
    public string? BoundName { get; set; }

    protected internal override string? ShelfKey => BoundName;

    protected internal override long ShelfOwner => Player;
}
