Console.WriteLine("Content is up to date.");
