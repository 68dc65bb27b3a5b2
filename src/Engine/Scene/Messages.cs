/*
 * Finds the first active object of a name or path and calls, on the first of its components that
 * has one, the method of the given name that accepts a string; a miss is only logged.
 */
using System.Reflection;

namespace Runemarch.Engine;

/// <summary>Texts that plug-ins send to an object by name.</summary>
internal static class Messages
{
    public static void Deliver(Host host, string objectName, string method, string text)
    {
        if (host.FindObject(objectName) is not { } target)
        {
            Log.Warn("No active object {0} takes the message {1}", objectName, method);
            return;
        }
        foreach (var component in target.Components)
        {
            var found = component.GetType().GetMethod(method, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, [typeof(string)]);
            // The name Equals would otherwise match object.Equals, which accepts a string too.
            if (found is null || found.DeclaringType == typeof(object))
                continue;
            // The method's own exception reaches the caller, without a TargetInvocationException
            // around it.
            found.Invoke(component, BindingFlags.DoNotWrapExceptions, null, [text], null);
            return;
        }
        Log.Warn("{0} has no method {1} for a message", objectName, method);
    }
}
