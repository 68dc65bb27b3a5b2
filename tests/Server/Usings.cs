global using Runemarch.Server.Messages;
global using Xunit;
