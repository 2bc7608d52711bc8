#pragma once

#include "ui/components/NComponent.h"

// Keeps a control in a state that otherwise only a finger brings about.
class GalleryState final : public Kavrin::Util::EngineLib::BehaviourProxy {
protected:
    void HandleStart() override;

private:
    NComponent::UIState state = NComponent::UIState::Normal;

    REFLECTED(GalleryState);
};

// Has a button glow every other second.
class GalleryGlow final : public Kavrin::Util::EngineLib::BehaviourProxy {
protected:
    void HandleStart() override;

private:
    REFLECTED(GalleryGlow);
};

// Has an animated bar show a gain again and again.
class GalleryGain final : public Kavrin::Util::EngineLib::BehaviourProxy {
protected:
    void HandleStart() override;

private:
    REFLECTED(GalleryGain);
};

// Shows the first of the pages beside it.
class GalleryPages final : public Kavrin::Util::EngineLib::BehaviourProxy {
protected:
    void HandleStart() override;

private:
    REFLECTED(GalleryPages);
};

// A tap opens the dialog beside it, and closes it again.
class GalleryDialog final : public Kavrin::Util::EngineLib::BehaviourProxy {
protected:
    void HandleStart() override;

private:
    REFLECTED(GalleryDialog);
};

// Somebody writes into the field beside it.
class GalleryTyping final : public Kavrin::Util::EngineLib::BehaviourProxy {
protected:
    void HandleStart() override;

private:
    REFLECTED(GalleryTyping);
};
