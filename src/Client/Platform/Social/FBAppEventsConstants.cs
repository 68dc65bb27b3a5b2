/*
 * Holds the fixed event names, parameter names and yes/no values that callers hand to
 * FacebookPlatform.LogEvent. That method passes them on unchanged, so altering a value here alters
 * what is reported.
 */
namespace Runemarch.Client.Platform;

/// <summary>Words for <see cref="FacebookPlatform"/>'s app events that the network knows by itself.</summary>
public static class FBAppEventsConstants
{
    /// <summary>
    /// For the eventName argument of LogEvent. Constants are compiled into the code that uses them,
    /// so another assembly must be rebuilt after a change.
    /// </summary>
    public const string EVENT_NAME_ACTIVATED_APP = "fb_mobile_activate_app";
    public const string EVENT_NAME_DEACTIVATED_APP = "fb_mobile_deactivate_app";
    public const string EVENT_NAME_SESSION_INTERRUPTIONS = "fb_mobile_app_interruptions";
    public const string EVENT_NAME_COMPLETED_REGISTRATION = "fb_mobile_complete_registration";
    public const string EVENT_NAME_VIEWED_CONTENT = "fb_mobile_content_view";
    public const string EVENT_NAME_SEARCHED = "fb_mobile_search";
    public const string EVENT_NAME_RATED = "fb_mobile_rate";
    public const string EVENT_NAME_COMPLETED_TUTORIAL = "fb_mobile_tutorial_completion";
    public const string EVENT_NAME_ADDED_TO_CART = "fb_mobile_add_to_cart";
    public const string EVENT_NAME_ADDED_TO_WISHLIST = "fb_mobile_add_to_wishlist";
    public const string EVENT_NAME_INITIATED_CHECKOUT = "fb_mobile_initiated_checkout";
    public const string EVENT_NAME_ADDED_PAYMENT_INFO = "fb_mobile_add_payment_info";
    public const string EVENT_NAME_PURCHASED = "fb_mobile_purchase";
    public const string EVENT_NAME_ACHIEVED_LEVEL = "fb_mobile_level_achieved";
    public const string EVENT_NAME_UNLOCKED_ACHIEVEMENT = "fb_mobile_achievement_unlocked";
    public const string EVENT_NAME_SPENT_CREDITS = "fb_mobile_spent_credits";

    /// <summary>
    /// Keys for the info dictionary of LogEvent, which is serialized to JSON, for example
    /// {"fb_num_items":"2"}. The valueToSum argument carries a bare number, so a currency has to
    /// travel in this dictionary.
    /// </summary>
    public const string EVENT_PARAM_CURRENCY = "fb_currency";
    public const string EVENT_PARAM_REGISTRATION_METHOD = "fb_registration_method";
    public const string EVENT_PARAM_CONTENT_TYPE = "fb_content_type";
    public const string EVENT_PARAM_CONTENT_ID = "fb_content_id";
    public const string EVENT_PARAM_SEARCH_STRING = "fb_search_string";
    public const string EVENT_PARAM_SUCCESS = "fb_success";
    public const string EVENT_PARAM_MAX_RATING_VALUE = "fb_max_rating_value";
    public const string EVENT_PARAM_PAYMENT_INFO_AVAILABLE = "fb_payment_info_available";
    public const string EVENT_PARAM_NUM_ITEMS = "fb_num_items";
    public const string EVENT_PARAM_LEVEL = "fb_level";
    public const string EVENT_PARAM_DESCRIPTION = "fb_description";
    public const string EVENT_PARAM_ORDER_ID = "fb_order_id";

    /// <summary>
    /// Texts and not booleans, because the info dictionary takes only strings as values.
    /// </summary>
    public const string EVENT_PARAM_VALUE_YES = "1";
    public const string EVENT_PARAM_VALUE_NO = "0";
}
