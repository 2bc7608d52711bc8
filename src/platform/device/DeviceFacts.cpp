/*
 * Collects what the game is told about its device from Linux's system calls, environment and the
 * files under /proc, /sys and /etc. The first Get takes the machine's facts and lets the settings
 * file change them, then keeps the result; Set puts other facts in its place. Network and battery
 * are different: unless the facts hold a value for them, the machine is asked at each call. What
 * can't be read turns into an empty text, a zero or a default instead of an error.
 */
#include "platform/device/DeviceFacts.h"

#include "platform/base/Encoding.h"
#include "platform/base/Json.h"
#include "platform/base/Log.h"
#include "platform/base/Parse.h"
#include "platform/base/Text.h"
#include "platform/device/Folders.h"

#include <fstream>
#include <sstream>
#include <thread>

#include <sys/utsname.h>
#include <unistd.h>

namespace {

namespace fs = std::filesystem;

constexpr const char* SettingsFile = "device.json";

// Empty until the first Get or Set. A Set before the first Get means that neither the machine nor
// the settings file is read.
std::optional<DeviceFacts> factsInUse;

// A file that is missing or can't be read gives an empty text, which callers treat like an empty
// first line.
std::string FirstLineOf(const fs::path& path) {
    std::ifstream file(path);
    std::string line;
    std::getline(file, line);
    return std::string(Trim(line));
}

// All the texts are worked out before the call, so a fallback is read even when the first one is
// filled.
std::string FirstFilled(std::initializer_list<std::string> texts) {
    for (const std::string& text : texts)
        if (!text.empty())
            return text;
    return {};
}

std::string FindLocale() {
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(variable);
        // A variable that is set but empty counts as unset, and the next one is tried.
        if (!value || !*value)
            continue;
        const std::string_view text = value;
        // Cuts off encoding and variant: "pt_BR.UTF-8" gives "pt_BR", and "C.UTF-8" gives "C" and
        // so "en_US". The first filled variable decides, even if a later one names a real
        // language.
        const std::string locale(text.substr(0, text.find_first_of(".@")));
        return locale == "C" || locale == "POSIX" ? "en_US" : locale;
    }
    return "en_US";
}

int FindMemory() {
    // Widened before multiplying, because the bytes can exceed a 32-bit long: 2097152 pages of
    // 4096 bytes are 8192 megabytes.
    const std::int64_t bytes = std::int64_t(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGESIZE);
    return int(bytes / (1024 * 1024));
}

// The value of a line such as "model name : ...".
std::string FindInProcessorList(std::string_view key) {
    // The list repeats its lines for each processor; the first match is taken. The whole key must
    // match, so "model" doesn't find "model name", and only the first colon splits, so a value may
    // contain more of them.
    std::ifstream list("/proc/cpuinfo");
    for (std::string line; std::getline(list, line);)
        if (const std::size_t colon = line.find(':'); colon != line.npos && Trim(line.substr(0, colon)) == key)
            return std::string(Trim(line.substr(colon + 1)));
    return {};
}

// Stays the same on this machine, and doesn't give away the machine's own identifier.
std::string IdentifierFor(const std::string& purpose) {
    // The last byte stays zero, so a name that is cut off still ends. The host's name only matters
    // where the machine has no identifier file. The purpose goes into the hash so that the
    // device's and the advertising identifier differ; changing any part of this text changes both
    // for existing players.
    char host[256] = "";
    gethostname(host, sizeof host - 1);
    return Md5Of("free-kick-football " + purpose + FirstFilled({FirstLineOf("/etc/machine-id"), host}));
}

std::string WithHyphens(std::string digits) {
    // From back to front, so that an inserted hyphen doesn't move the places still to come: 32
    // digits become groups of 8, 4, 4, 4 and 12. Fewer than 20 would make insert throw.
    for (const std::size_t place : {20, 16, 12, 8})
        digits.insert(place, "-");
    return digits;
}

// The best of the interfaces that lead to everywhere.
NetworkKind FindNetwork() {
    NetworkKind kind = NetworkKind::None;
    // The loopback interface "lo" is left out. std::max relies on the order of NetworkKind, None
    // below Mobile below LocalArea, so a cable or wireless network wins over a mobile one.
    const auto add = [&kind](std::string_view interface) {
        if (interface != "lo")
            kind = std::max(kind, interface.starts_with("ww") ? NetworkKind::Mobile : NetworkKind::LocalArea);
    };
    std::string line;
    for (std::ifstream routes("/proc/net/route"); std::getline(routes, line);) {
        std::string interface, destination;
        // The first two columns are the interface and the destination in hexadecimal; all zeros is
        // the default route. The heading line fails this comparison and drops out by itself.
        std::istringstream(line) >> interface >> destination;
        if (destination == "00000000")
            add(interface);
    }
    for (std::ifstream routes("/proc/net/ipv6_route"); std::getline(routes, line);)
        if (line.starts_with(std::string(32, '0') + " 00 "))
            add(Trim(line).substr(Trim(line).rfind(' ') + 1));
    return kind;
}

BatteryStatus BatteryStatusFrom(std::string_view text) {
    if (text == "Charging")
        return BatteryStatus::Charging;
    if (text == "Discharging")
        return BatteryStatus::Discharging;
    if (text == "Not charging")
        return BatteryStatus::NotCharging;
    return text == "Full" ? BatteryStatus::Full : BatteryStatus::Unknown;
}

Battery FindBattery() {
    std::error_code error;
    // With an error code, a missing folder gives an empty loop instead of an exception, and the
    // result is a battery with level -1.
    for (const fs::directory_entry& supply : fs::directory_iterator("/sys/class/power_supply", error)) {
        // The scope "Device" marks the battery of something attached, such as a mouse, which says
        // nothing about the computer.
        if (FirstLineOf(supply.path() / "type") != "Battery" || FirstLineOf(supply.path() / "scope") == "Device")
            continue;
        // A capacity of 87 becomes 0.87. A battery without a readable number is passed over for
        // the next one.
        if (const auto percent = TryParse<int>(FirstLineOf(supply.path() / "capacity")))
            return {float(*percent) / 100, BatteryStatusFrom(FirstLineOf(supply.path() / "status"))};
    }
    return {};
}

void ReadSettings(DeviceFacts& facts) {
    const fs::path path = Folders::Get().gameData / SettingsFile;
    std::ifstream file(path);
    if (!file)
        return;
    try {
        // Reads into facts that are already filled, so the file needs to name only what it
        // changes.
        ReadJson(std::string{std::istreambuf_iterator<char>(file), {}}, facts);
    } catch (const FormatException& exception) {
        EngineLog::Error(path.string() + " isn't used. " + exception.Message());
    }
}

} // namespace

DeviceFacts DeviceFacts::Find() {
    utsname kernel{};
    uname(&kernel);
    const fs::path board = "/sys/class/dmi/id";
    DeviceFacts facts;
    facts.manufacturer = FirstFilled({FirstLineOf(board / "sys_vendor"), kernel.sysname});
    facts.model = FirstFilled({FirstLineOf(board / "product_name"), kernel.machine});
    facts.system = std::string(kernel.sysname) + " " + kernel.release;
    facts.systemVersion = kernel.release;
    facts.locale = FindLocale();
    facts.memory = FindMemory();
    facts.processor = FirstFilled({FindInProcessorList("model name"), kernel.machine});
    facts.processorCount = int(std::thread::hardware_concurrency());
    // "2400.12" becomes 2400; where the list has no such line it stays 0.
    facts.processorFrequency = int(TryParse<float>(FindInProcessorList("cpu MHz")).value_or(0));
    facts.deviceId = IdentifierFor("device");
    facts.advertisingId = WithHyphens(IdentifierFor("advertising"));
    return facts;
}

const DeviceFacts& DeviceFacts::Get() {
    if (!factsInUse) {
        // The machine's facts come first, since the file is read over them.
        factsInUse = Find();
        ReadSettings(*factsInUse);
    }
    return *factsInUse;
}

void DeviceFacts::Set(DeviceFacts facts) {
    factsInUse = std::move(facts);
}

NetworkKind DeviceFacts::CurrentNetwork() const {
    return network ? *network : FindNetwork();
}

Battery DeviceFacts::CurrentBattery() const {
    return battery ? *battery : FindBattery();
}
