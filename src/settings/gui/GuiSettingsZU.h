#pragma once

#include "settings/gui/GuiSettings.h"

#include <optional>

class GuiSettingsZU final : public GuiSettings {
public:
    GuiSettingsZU();

    Ptr<Url> DownloadAndGetTexture(const Ptr<Url>& url, TextureHandler callback) override;
    // Whoever else asked for the same picture doesn't get it either.
    void StopDownload(const Ptr<Url>& request) override;

    // What was added comes first: parts of the home screen, and what a tutorial points at.
    std::vector<Ref<NGroup>> RaycastingOrder() const override;
    static void Add(const Ref<NGroup>& group);
    static void Remove(const Ref<NGroup>& group);

    // Where a picture of the network is kept. None for what is no web address. Unlike other files, pictures whose path
    // ends in "/" are told apart by their query.
    static std::optional<std::string> UrlToRelativeCachePath(const std::string& url, int version);

    REFLECTED(GuiSettingsZU);
};
