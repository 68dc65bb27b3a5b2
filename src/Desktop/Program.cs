using Runemarch.Engine;

using var host = new Host();
host.Step(1 / 30.0);
Console.WriteLine("Runemarch");
