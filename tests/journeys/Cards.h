#pragma once

#include "platform/scene/SceneObject.h"
#include "squad/cards/PlayerRenderer.h"

// A footballer's card on the team's page.
inline const PlayerRenderer& CardOf(int id, PlayerRenderer::State state) {
    for (const Ref<PlayerRenderer>& card : FindAll<PlayerRenderer>())
        if (card->Player() && card->Player()->Id() == id && (*card->Item())->State == state)
            return *card;
    throw KeyNotFoundException("card " + std::to_string(id) + " isn't shown");
}
