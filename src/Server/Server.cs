namespace Runemarch.Server;

public static class ServerProduct
{
    public const string Name = "Runemarch server";
}
