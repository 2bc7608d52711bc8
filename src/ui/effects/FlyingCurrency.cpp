/*
 * Throws icons from a point to a target, each with a share of the amount. Throw splits the amount,
 * creates the icons and starts them; HandleUpdate then pulls each towards the target until it
 * comes close enough or flies past, and destroys it. Arrival is settled in HandleDestroy, so an
 * icon removed early counts too while its target exists. Icons of one throw share a Flight, whose
 * counter finds the last of them.
 */
#include "ui/effects/FlyingCurrency.h"

#include "engine/audio/AudioSystem.h"
#include "engine/resources/NResources.h"
#include "platform/math/Random.h"
#include "platform/scene/Time.h"
#include "ui/components/GuiUtil.h"
#include "ui/render/images/UISprite.h"
#include "ui/screen/PanelDepths.h"
#include "ui/screen/TopLayersManager.h"

using Kavrin::Audio::AudioSystem;
using Kavrin::Util::EngineLib::NResources;

DESCRIBE(FlyingCurrency) {
    type.Base<NComponent>()
        FIELDS(FlyingCurrency, GlowRadius, velocityDamping, MaxFadeOutCoefficient, MaxRotationSpeed, MinRotationSpeed,
               Gravity, InitialVelocityNoise, AngleCheck, GlowOverheatLimit, GravityDelay);
}

static Vector3 InPlane(const Vector3& v) { return {v.x, v.y, 0}; }

void FlyingCurrency::ThrowCoins(const Vector3& startPosition, const Ref<FlyingCurrencyTarget>& target, std::int64_t amount,
                                Action callback) {
    // Raised by the whole amount before the first icon starts; Throw itself makes no such call.
    target->SetIncomingAmount(target->IncomingAmount() + int(amount));
    Throw("coin_icon", startPosition, target, int(amount), "", "", std::move(callback), false);
}

void FlyingCurrency::ThrowGems(const Vector3& startPosition, const Ref<FlyingCurrencyTarget>& target, std::int64_t amount,
                               Action callback) {
    target->SetIncomingAmount(target->IncomingAmount() + int(amount));
    Throw("gem_icon", startPosition, target, int(amount), "", "", std::move(callback), false);
}

// Twenty icons at most; the last one carries what is left.
static std::vector<int> Split(int amount) {
    constexpr int Icons = 20;
    // An amount of 5 gives five icons of 1; zero or less gives none.
    if (amount < Icons)
        return std::vector<int>(std::size_t(std::max(amount, 0)), 1);
    std::vector<int> amounts(Icons, amount / Icons);
    // The division drops a remainder: 47 gives nineteen icons of 2 and a last one of 9, which is
    // 47 again.
    amounts.back() = amount - (Icons - 1) * (amount / Icons);
    return amounts;
}

std::vector<Ref<FlyingCurrency>> FlyingCurrency::Throw(const std::string& spriteName, const Vector3& startPosition,
                                                       const Ref<FlyingCurrencyTarget>& target, int amount,
                                                       const std::string& audioEvent, const std::string& audioEventFinal,
                                                       Action callback, bool bigSize) {
    std::vector<Ref<FlyingCurrency>> icons;
    const std::vector<int> amounts = Split(amount);
    if (amounts.empty()) {
        if (callback)
            callback();
        return icons;
    }
    const auto original = NResources::Load<FlyingCurrency>("UITemplates/Torvane/Common/FlyingCurrency");
    const auto* const depths = PanelDepthsZu::Instance();
    const Ref<NGroup> layer = TopLayersManager::GetLayerHolder(depths ? depths->FlyingCurrencyLayer : 195);
    const float size = Dimension(bigSize ? 95 : 50, 0).ActualValue();
    // The counter starts at the number of icons, and each takes one off when it is destroyed.
    const auto flight = std::make_shared<Flight>(Flight{std::move(callback), int(amounts.size())});
    for (const int share : amounts) {
        const Ref<FlyingCurrency> icon = GuiUtil::InstantiateNComponent(layer, original);
        icon->NBaseComponent::Resize(size, size);
        icon->audioEvent = audioEvent;
        icon->audioEventFinal = audioEventFinal;
        icon->flight = flight;
        icon->Sprite()->SetSpriteName(spriteName);
        icon->Start(startPosition, target, share);
        icons.push_back(icon);
    }
    return icons;
}

void FlyingCurrency::Start(const Vector3& position, const Ref<FlyingCurrencyTarget>& newTarget, int newAmount) {
    Random& random = Random::Shared();
    amount = newAmount;
    SetPivotPosition(position, 0.5f, 0.5f);
    flyInTarget = newTarget;
    flyInTarget->StartFlyInAnimation(amount);
    const float sideways = random.Range(-InitialVelocityNoise, InitialVelocityNoise);
    velocity = {sideways, -random.Range(-InitialVelocityNoise, InitialVelocityNoise), 0};
    rotationSpeed = random.Range(MinRotationSpeed, MaxRotationSpeed);
    // Gives the first update a direction to compare with when it checks whether the icon has
    // passed.
    oldDistance = InPlane(flyInTarget->FlyInTarget() - PivotPosition(0.5f, 0.5f));
}

void FlyingCurrency::FinishAnimation() { Destroy(&GetSceneObject()); }

void FlyingCurrency::HandleUpdate() {
    NComponent::HandleUpdate();
    if (!flight)
        return; // not thrown
    // With the target gone the icon just vanishes: HandleDestroy then returns before it counts the
    // icon or runs the callback.
    if (!flyInTarget) {
        FinishAnimation();
        return;
    }
    const float time = Time::Delta();
    timeSinceThrow += time;
    const Vector3 place = PivotPosition(0.5f, 0.5f);
    RotateFromCenter(rotationAngle);
    rotationAngle += time * rotationSpeed;

    const Vector3 distance = InPlane(flyInTarget->FlyInTarget() - place);
    // At least 1, so the division below can't blow up close to the target.
    const float length = std::max(Length(distance), 1.0f);
    // The pull falls with the square of the distance beyond 1 and shrinks evenly within it. With a
    // Gravity of 2, it is 0.5 at distance 2 and 1 at distance 0.5.
    if (timeSinceThrow > GravityDelay)
        velocity += distance * (Gravity / (length * length * length) * time);
    // Damping is applied per whole millisecond, so it hardly depends on the frame rate: at 2, a
    // frame of 16 ms keeps 0.998 to the power of 16, about 97 percent. The exponent stops at one
    // second.
    velocity *= std::pow(1 - velocityDamping * 0.001f, std::round(std::min(time, 1.0f) * 1000));
    SetPivotPosition(place + InPlane(velocity) * time, 0.5f, 0.5f);

    // The dot product is the cosine of the angle between the two directions. Below 0.03 the
    // direction to the target has turned by more than about 88 degrees since the last update, as
    // it does when the icon flies past.
    const bool hasPassed = Dot(Normalized(distance), Normalized(oldDistance)) < AngleCheck;
    if (hasPassed) {
        FinishAnimation();
        return;
    }
    // With a radius of 0.25, a distance of 0.1 gives a glow of 0.6 and so a scale of 0.88; outside
    // the radius it is 0.
    const float glow = Clamp01((GlowRadius - Length(distance)) / GlowRadius);
    ApplyGlow(glow);
    ScaleFromCenter(1 - glow * MaxFadeOutCoefficient);
    oldDistance = distance;
}

void FlyingCurrency::ApplyGlow(float glow) {
    if (glow <= 0.0001f)
        return;
    SetAlpha(1 - MaxFadeOutCoefficient * glow);
    flyInTarget->ApplyGlow(glow);
    // At the default limit of 0.8 and radius of 0.25, the icon ends 0.05 away from the target.
    if (glow >= GlowOverheatLimit)
        FinishAnimation();
}

void FlyingCurrency::HandleDestroy() {
    NComponent::HandleDestroy();
    // Emptying the field makes sure that an icon is counted only once, even if this runs again.
    const std::shared_ptr<Flight> thrown = std::exchange(flight, nullptr);
    if (!thrown || !flyInTarget)
        return;
    flyInTarget->EndFlyInAnimation(amount);
    const bool isLastOfThrow = --thrown->left == 0;
    if (isLastOfThrow && thrown->callback)
        thrown->callback();
    // The target is tested again because the callback may have destroyed it.
    const bool isLast = flyInTarget && flyInTarget->IncomingAmount() == 0;
    if (isLast)
        flyInTarget->OnFinishedAnimation();
    AudioSystem::PostEvent(isLast ? audioEventFinal : audioEvent);
}
