/*
 * Turns links and remote messages from the device into state that the game can ask for. A link is
 * cut into host, path and query; the host and first folder become the path that waits to be
 * fetched, and the query fills the campaign fields. The path is also read from a Java controller
 * at the start and at each return to the foreground. Messages go to the registered actions in the
 * order of their registration.
 */
#include "engine/notifications/DeepLinkManager.h"

#include "core/logger/NLog.h"
#include "engine/device/AndroidHelperLibrary.h"
#include "engine/device/NAndroidJavaClass.h"
#include "engine/frame/NEngineEvents.h"
#include "platform/base/Culture.h"
#include "platform/base/Text.h"

#include <charconv>

using namespace Kavrin::Util::EngineLib;

// The device's side finds these methods by the quoted names, so a renamed method must keep its
// text here.
DESCRIBE(DeepLinkManager) {
    type.Base<Kavrin::Util::Singleton::GenericBehaviourSingletonBase>()
        .Method<&DeepLinkManager::OnGetDeepLinkComplete>("OnGetDeepLinkComplete")
        .Method<&DeepLinkManager::OnDidReceiveRemoteNotification>("OnDidReceiveRemoteNotification");
}

namespace {

constexpr const char* Unknown = "unknown";

// Empty parts are kept: "a&&b" gives "a", "" and "b". Even an empty text gives one part, so
// parts[0] exists. The parts point into the text and must not outlive it.
std::vector<std::string_view> Split(std::string_view text, char separator) {
    std::vector<std::string_view> parts;
    for (std::size_t end = text.find(separator); end != text.npos; end = text.find(separator)) {
        parts.push_back(text.substr(0, end));
        text.remove_prefix(end + 1);
    }
    parts.push_back(text);
    return parts;
}

struct Address {
    std::string host;
    std::string path; // with its first slash
    std::string query;
};

// Throws for a text that is no whole address.
Address ReadAddress(std::string_view url) {
    const std::size_t host = url.find("://");
    if (host == url.npos || host == 0)
        throw FormatException("Not a whole address");
    url.remove_prefix(host + 3);
    // The fragment goes first, then the query, so that a '/' or '?' inside them isn't taken for
    // the start of a path or query. After the scheme, "Host:80/a/b?x=1#t" gives "host", "/a/b" and
    // "?x=1".
    url = url.substr(0, url.find('#'));
    const std::size_t query = std::min(url.find('?'), url.size());
    const std::string_view place = url.substr(0, query);
    const std::size_t path = std::min(place.find('/'), place.size());
    std::string_view name = place.substr(0, path);
    // Without an '@', npos + 1 wraps to 0 and nothing is removed.
    name.remove_prefix(name.rfind('@') + 1);
    name = name.substr(0, name.rfind(':'));
    return {Culture::Invariant().ToLower(name), std::string(place.substr(path)), std::string(url.substr(query))};
}

// The host and the first folder: "h/a/" for /a/b, "h/a" for /a.
std::string PathOf(const Address& link) {
    // A lone "/" counts as no path.
    if (link.path.size() < 2)
        return link.host;
    const std::size_t end = link.path.find('/', 1);
    return link.host + link.path.substr(0, end == std::string::npos ? end : end + 1);
}

std::string DecodeFormValue(std::string_view text) {
    std::string decoded;
    for (std::size_t i = 0; i < text.size(); ++i) {
        unsigned char byte = 0;
        const char* digits = text.data() + i + 1;
        // Both digits must lie inside the text and both must be read: "%41+b" becomes "A b", while
        // "%4G" and a final "%4" stay as they are.
        if (text[i] == '%' && i + 2 < text.size() && std::from_chars(digits, digits + 2, byte, 16).ptr == digits + 2) {
            decoded += char(byte);
            i += 2;
        } else {
            decoded += text[i] == '+' ? ' ' : text[i];
        }
    }
    return decoded;
}

} // namespace

void DeepLinkManager::Init() {
    OnApplicationEnteredForeground();
    NEngineEvents::ApplicationEnteredForeground().Subscribe(
        Bind<&DeepLinkManager::OnApplicationEnteredForeground>(this));
}

// Replaces a path that nobody has fetched yet, also one from SetPath or a link.
void DeepLinkManager::OnApplicationEnteredForeground() {
    path = NAndroidJavaObject::GetSingletonInstanceSafe(Kavrin::Android::DeepLinkControllerName, "getInstance")
               .CallSafe<std::string>("getActivationPath");
}

void DeepLinkManager::CleanUtmValues() {
    Source.clear();
    Medium.clear();
    Campaign.clear();
}

void DeepLinkManager::RegisterActionForRemoteNotification(RemoteNotificationAction action) {
    if (action)
        onReceiveRemoteNotificationActions.push_back(std::move(action));
}

// Takes out the first equal action only, so one registered twice stays once.
void DeepLinkManager::UnregisterActionForRemoteNotification(const RemoteNotificationAction& action) {
    auto& actions = onReceiveRemoteNotificationActions;
    if (const auto found = std::find(actions.begin(), actions.end(), action); found != actions.end())
        actions.erase(found);
}

void DeepLinkManager::OnGetDeepLinkComplete(const std::string& url) {
    try {
        const Address link = ReadAddress(url);
        // Set before the query is read: a link with a repeated name still gives its path, but
        // leaves the campaign fields as they were.
        path = PathOf(link);
        const QueryTable table = ParseQueryString(link.query);
        Source = GetValueWithDefault(table, "utm_source", Unknown);
        Medium = GetValueWithDefault(table, "utm_medium", Unknown);
        Campaign = GetValueWithDefault(table, "utm_campaign", Unknown);
        ViralId = GetValueWithDefault(table, "viral_id", {});
        // A link without any campaign leaves the three fields empty. With only utm_source=a they
        // are "a", "unknown" and "unknown".
        if (Source == Unknown && Medium == Unknown && Campaign == Unknown)
            CleanUtmValues();
    } catch (const std::exception&) {
        // Anyone can write such links. The rest of a broken one doesn't count.
    }
}

void DeepLinkManager::OnDidReceiveRemoteNotification(const std::string& data) {
    // A copy, since an action may register or unregister others while it runs. Such changes count
    // from the next message.
    const auto actions = onReceiveRemoteNotificationActions;
    for (const RemoteNotificationAction& action : actions) {
        // Caught for each action, so that one that fails doesn't keep the message from the rest.
        try {
            action(data);
        } catch (...) {
            NLog::CurrentFatalError("Exception while handling a remote notification");
        }
    }
}

DeepLinkManager::QueryTable DeepLinkManager::ParseQueryString(std::string_view query) {
    QueryTable table;
    if (IsWhiteSpace(query))
        return table;
    if (query.starts_with('?'))
        query.remove_prefix(1);
    for (const std::string_view piece : Split(query, '&')) {
        const auto parts = Split(piece, '=');
        std::string name = Culture::Invariant().ToLower(parts[0]);
        // Only a piece with exactly one '=' has a value; "a" and "a=b=c" both give a an empty one.
        // Values are decoded, names are not.
        if (!table.emplace(name, parts.size() == 2 ? DecodeFormValue(parts[1]) : "").second)
            throw ArgumentException("The name occurs twice: " + name);
    }
    return table;
}

std::string DeepLinkManager::GetValueWithDefault(const QueryTable& table, const std::string& key,
                                                 const std::string& defaultValue) {
    const auto found = table.find(key);
    // A name that is there with an empty value gives that empty value, not the default.
    return found == table.end() ? defaultValue : found->second;
}
