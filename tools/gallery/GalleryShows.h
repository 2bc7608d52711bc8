#pragma once

#include "ui/addons/SpriteNameAnimation.h"
#include "ui/components/NComponent.h"
#include "ui/effects/FlyingCurrency.h"

// A button that opens a popup of some kind.
class GalleryPopupButton final : public Kavrin::Util::EngineLib::BehaviourProxy {
public:
    enum class Shows { Ok, Question, ThreeKeys, Picture, LongText, Stack, Queue, Spinner, Toast };

protected:
    void HandleStart() override;

private:
    void Show();

    Shows shows = Shows::Ok;

    REFLECT_NESTED_ENUM(Shows, Ok, Question, ThreeKeys, Picture, LongText, Stack, Queue, Spinner, Toast);
    REFLECTED(GalleryPopupButton);
};

// Moves the component beside it in one of the usual ways, again and again.
class GalleryMotion final : public Kavrin::Util::EngineLib::BehaviourProxy {
public:
    enum class Moves { Fade, BounceIn, Pulse, Flash, Ding, Slides, Coins, Backdrop };

protected:
    void HandleStart() override;

private:
    void Move();

    Moves moves = Moves::Fade;
    Ref<NComponent> target; // of coins
    bool isOut = false;
    Ptr<SpriteNameAnimation> slides;

    REFLECT_NESTED_ENUM(Moves, Fade, BounceIn, Pulse, Flash, Ding, Slides, Coins, Backdrop);
    REFLECTED(GalleryMotion);
};

// A purse that coins fly to.
class GalleryPurse final : public Kavrin::Util::EngineLib::BehaviourProxy, public FlyingCurrencyTarget {
public:
    void StartFlyInAnimation(int) override {}
    void EndFlyInAnimation(int) override;
    Vector3 FlyInTarget() const override;
    void ApplyGlow(float) override {}
    int IncomingAmount() const override { return incomingAmount; }
    void SetIncomingAmount(int value) override { incomingAmount = value; }
    void OnFinishedAnimation() override {}
    const Lifetime& GetLifetime() const override { return Component::GetLifetime(); }

private:
    int incomingAmount = 0;

    REFLECTED(GalleryPurse);
};
