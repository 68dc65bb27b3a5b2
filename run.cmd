@echo off
rem Starts Runemarch on Windows. It needs the .NET SDK 10.
rem   run                              the game, with a server of its own
rem   run --server http://HOST:PORT    plays on another server
rem   run --data FOLDER                keeps a second window apart
rem   run --help                       all switches
setlocal
set DOTNET_CLI_TELEMETRY_OPTOUT=1
set DOTNET_NOLOGO=1
rem Windows on ARM keeps the SDK for x64 here, out of its own way.
if exist "%ProgramFiles%\dotnet\x64\dotnet.exe" set "PATH=%ProgramFiles%\dotnet\x64;%PATH%"
dotnet --list-sdks 2>nul | findstr /b "10." >nul
if errorlevel 1 (
    echo The .NET SDK 10 for x64 is missing: install it from its maker's page, then start this again.
    pause
    exit /b 1
)
rem There, global.json says which SDK.
pushd "%~dp0"
dotnet msbuild tools\Game.proj -nologo -v:m
if %errorlevel% neq 0 (
    echo The game doesn't build: see the lines above. If the game or its server is still running, close that first.
    pause
    exit /b 1
)
popd
dotnet "%~dp0out\game\Runemarch.dll" %*
if %errorlevel% neq 0 (
    pause
    exit /b 1
)
