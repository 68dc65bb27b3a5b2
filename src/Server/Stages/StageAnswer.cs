namespace Runemarch.Server.Stages;

/// <summary>How a battle against the computer ended, and the connection over which that was told.</summary>
public sealed record StageAnswer(Session Over, int Stage, int WinType, bool IsFirst, int Stars);
