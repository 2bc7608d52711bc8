#include "settings/gui/GuiSettingsZU.h"

#include "content/addresses/Url.h"
#include "content/cache/NCache.h"
#include "content/cache/WebAddress.h"
#include "content/downloads/DownloadManager.h"
#include "ui/components/NRoot.h"

DESCRIBE(GuiSettingsZU) { type.Base<GuiSettings>(); }

GuiSettingsZU::GuiSettingsZU() {
    MadeForHeight = 1422;
    AspectRatioInEditor = 800.0f / 1422;
    ProcessNTemplatesOnBuild = false;
    CommonAtlasName = "NewUIAtlas";
    DefaultSpriteName = "empty.jpg";
    UseOrthographicCamera = false;
    GuiLayer = 23;
    DefaultGuiCameraDepth = 90;
    CameraPosition = {0, 0, -2.157f};
    NearClipPlane = 0.5f;
    FarClipPlane = 5;
    InputBlockMaxFrameCount = 20000;
    DisableAudioListeners = true;
    HoldTimeThreshold = 0.1f;
    HoldPeriod = 0.1f;
}

Ptr<Url> GuiSettingsZU::DownloadAndGetTexture(const Ptr<Url>& url, TextureHandler callback) {
    DownloadManager::Instance().LoadFromCacheOrDownloadTexture(url->URL(), std::move(callback), 0,
                                                               UrlToRelativeCachePath(url->URL(), 0).value_or(""));
    return url;
}

void GuiSettingsZU::StopDownload(const Ptr<Url>& request) {
    DownloadManager::Instance().RemoveRequest(request->URL());
}

static std::vector<Ref<NGroup>>& ClickableStuff() {
    static auto& groups = *new std::vector<Ref<NGroup>>;
    return groups;
}

void GuiSettingsZU::Add(const Ref<NGroup>& group) {
    ClickableStuff().push_back(group);
}

void GuiSettingsZU::Remove(const Ref<NGroup>& group) {
    auto& groups = ClickableStuff();
    const auto found = std::find(groups.begin(), groups.end(), group);
    if (found != groups.end())
        groups.erase(found);
}

std::vector<Ref<NGroup>> GuiSettingsZU::RaycastingOrder() const {
    std::erase_if(ClickableStuff(), [](const Ref<NGroup>& group) { return !group; });
    std::vector<Ref<NGroup>> order = ClickableStuff();
    NRoot::AllInstances().ForceSort(); // panels may have changed their depths
    const std::vector<Ref<NGroup>> roots = GuiSettings::RaycastingOrder();
    order.insert(order.end(), roots.begin(), roots.end());
    return order;
}

// Without what changes from one request to the next.
static std::string FoldQuery(std::string query) {
    std::erase_if(query, [](char character) { return std::string_view("?=%.").find(character) != std::string_view::npos; });
    std::string folded;
    for (std::string_view rest = query; !rest.empty();) {
        const std::string_view piece = rest.substr(0, rest.find('&'));
        rest.remove_prefix(std::min(piece.size() + 1, rest.size()));
        if (piece.find("hash") == piece.npos && piece.find("ext") == piece.npos)
            folded += piece;
    }
    return folded;
}

std::optional<std::string> GuiSettingsZU::UrlToRelativeCachePath(const std::string& url, int version) {
    const std::optional<WebAddress> address = WebAddress::Parse(url);
    if (!address)
        return std::nullopt;
    const std::string query = address->path.ends_with('/') ? FoldQuery(address->query) : "";
    return NCache::ToRelativeCachePath(address->host, address->path + query, version);
}
