#pragma once

#include "platform/render/Texture.h"

#include <string>

// The game's own pictures, by what they show. None when there is no such picture.
struct TextureProviderTX {
    static Ref<Texture> GetCoinsPackageImageUrl(const std::string& packageId);
    static Ref<Texture> GetGemPackageImageUrl(const std::string& packageId); // a product id: its number stands before the last four
    static Ref<Texture> GetGemPackageImageUrl(int id);
    static Ref<Texture> GetPlayerImage(int playerId);
    static Ref<Texture> GetDummyAvatarImage(int avatar);
    // By the event type's name, "FreeKick" or "Saga".
    static Ref<Texture> GetFreeKickStageRendererImage(const std::string& eventType, const std::string& eventId, int stage);
    static std::string GetEventHomeNotificationImage(const std::string& eventType);
};
