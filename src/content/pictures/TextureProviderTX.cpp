#include "content/pictures/TextureProviderTX.h"

#include "engine/resources/NResources.h"
#include "platform/base/Format.h"

template <class... T>
static Ref<Texture> LoadPicture(std::string_view path, const T&... values) {
    return Kavrin::Util::EngineLib::NResources::Load<Texture>(FormatInvariant(path, values...));
}

Ref<Texture> TextureProviderTX::GetCoinsPackageImageUrl(const std::string& packageId) {
    return LoadPicture("Torvane/shop/shop_package_{0}.png", packageId);
}
Ref<Texture> TextureProviderTX::GetGemPackageImageUrl(const std::string& packageId) {
    if (packageId.size() < 5)
        return nullptr;
    return LoadPicture("Torvane/shop/shop_gem_package_{0}.png", packageId.substr(packageId.size() - 5, 1));
}
Ref<Texture> TextureProviderTX::GetGemPackageImageUrl(int id) { return LoadPicture("Torvane/shop/shop_gem_package_{0}.png", id); }
Ref<Texture> TextureProviderTX::GetPlayerImage(int playerId) {
    return LoadPicture("Torvane/squad/player_avatar_{0}.png", playerId);
}
Ref<Texture> TextureProviderTX::GetDummyAvatarImage(int avatar) {
    return LoadPicture("Torvane/Avatars/TX_avatar-{0:D2}.png", avatar);
}
Ref<Texture> TextureProviderTX::GetFreeKickStageRendererImage(const std::string& eventType, const std::string& eventId,
                                                              int stage) {
    return LoadPicture("Torvane/events/{0}/stages/arena_{1:D2}_{2}", eventType, stage, eventId);
}
std::string TextureProviderTX::GetEventHomeNotificationImage(const std::string& eventType) {
    return "Torvane/events/" + eventType + "/home_notification_image";
}
