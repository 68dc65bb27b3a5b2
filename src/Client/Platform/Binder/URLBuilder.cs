using System.Globalization;
using System.Net;
using System.Text;
using Runemarch.Engine;

namespace Runemarch.Client.Platform;

/// <summary>Builds an address with its query, or a form. An address must be finished in the step in which it was begun.</summary>
public static class URLBuilder
{
    /// <summary>Beside letters and digits, these may stand in an address.</summary>
    private const string Allowed = "-._~:/?@!$&'()*+,;=[]";

    private static readonly WorldValue<(string URL, int ParamNum, WebForm? Form)> state = new(static () => ("", 0, null));

    public static string URL => state.Value.URL;

    public static int paramNum => state.Value.ParamNum;

    public static WebForm? postParam
    {
        get => state.Value.Form;
        set => state.Value.Form = value;
    }

    public static string escapeURL
    {
        get
        {
            var escaped = new StringBuilder();
            foreach (var part in Encoding.UTF8.GetBytes(URL))
            {
                if (char.IsAsciiLetterOrDigit((char)part) || Allowed.Contains((char)part))
                    escaped.Append((char)part);
                else
                    escaped.Append(CultureInfo.InvariantCulture, $"%{part:X2}");
            }
            return escaped.ToString();
        }
    }

    public static void Init(string url) => state.Value = (url, 0, new WebForm());

    public static void AddParam(string key, string value) => state.Value.URL += $"{(state.Value.ParamNum++ == 0 ? '?' : '&')}{key}={value}";

    public static void AddParam(string key, int value) => AddParam(key, value.ToString(CultureInfo.InvariantCulture));

    public static void AddParamEscape(string key, string value) => AddParam(key, Escape(value));

    public static void AddParamEscape(string key, int value) => AddParam(key, value);

    public static void AddPostParam(string key, string value) => postParam?.Add(key, value);

    public static void AddHeader(string key, string value) => postParam?.Headers[key] = value;

    /// <summary>As forms do it: a space is a plus.</summary>
    public static string Escape(string value) => WebUtility.UrlEncode(value);
}
