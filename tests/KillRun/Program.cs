using System.Globalization;
using Emberhold.KillRun;

// dotnet run --project tests/KillRun -c Release -- 200
if (args is ["play", var folder])
    SavingGame.Play(folder);

var kills = args.Length > 0 ? int.Parse(args[0], CultureInfo.InvariantCulture) : 200;
var seed = args.Length > 1 ? int.Parse(args[1], CultureInfo.InvariantCulture) : Environment.TickCount;
Console.WriteLine($"{kills} kills, seed {seed}");
var (saves, error) = Killer.Run(kills, seed);
Console.WriteLine(error ?? $"No data lost in {saves} saves.");
return error is null ? 0 : 1;
