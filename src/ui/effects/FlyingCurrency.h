#pragma once

#include "ui/components/NComponent.h"

// Where coins and gems fly to: a purse that counts up as they arrive.
class FlyingCurrencyTarget {
public:
    virtual ~FlyingCurrencyTarget() = default;

    // An icon with so much has been thrown; it has arrived or vanished.
    virtual void StartFlyInAnimation(int amount) = 0;
    virtual void EndFlyInAnimation(int amount) = 0;
    virtual Vector3 FlyInTarget() const = 0; // in the world
    virtual void ApplyGlow(float glow) = 0;  // from 0 to 1
    // What is still on its way.
    virtual int IncomingAmount() const = 0;
    virtual void SetIncomingAmount(int value) = 0;
    virtual void OnFinishedAnimation() = 0;
    // None once it is destroyed.
    virtual const Lifetime& GetLifetime() const = 0;
};

// A coin on its way into the purse. Lengths are those of the interface's world, which is 2 high.
class FlyingCurrency final : public NComponent {
public:
    // The callback runs once all have arrived; at once when there is nothing to throw.
    static void ThrowCoins(const Vector3& startPosition, const Ref<FlyingCurrencyTarget>& target, std::int64_t amount,
                           Action callback = nullptr);
    static void ThrowGems(const Vector3& startPosition, const Ref<FlyingCurrencyTarget>& target, std::int64_t amount,
                          Action callback = nullptr);
    static std::vector<Ref<FlyingCurrency>> Throw(const std::string& spriteName, const Vector3& startPosition,
                                                  const Ref<FlyingCurrencyTarget>& target, int amount,
                                                  const std::string& audioEvent, const std::string& audioEventFinal,
                                                  Action callback, bool bigSize);
    void FinishAnimation();

    float GlowRadius = 0.25f;
    float velocityDamping = 2;
    float MaxFadeOutCoefficient = 0.2f;
    float MaxRotationSpeed = 400;
    float MinRotationSpeed = 250;
    float Gravity = 2;
    float InitialVelocityNoise = 0.5f;
    float AngleCheck = 0.03f;
    float GlowOverheatLimit = 0.8f;
    float GravityDelay = 0.3f;

protected:
    void HandleUpdate() override;
    void HandleDestroy() override;

private:
    // What icons thrown together share.
    struct Flight {
        Action callback;
        int left = 0; // icons
    };
    void Start(const Vector3& position, const Ref<FlyingCurrencyTarget>& newTarget, int newAmount);
    void ApplyGlow(float glow);

    Ref<FlyingCurrencyTarget> flyInTarget;
    std::string audioEvent;
    std::string audioEventFinal;
    Vector3 velocity;
    Vector3 oldDistance;
    float rotationSpeed = 0; // degrees in a second
    float rotationAngle = 0;
    int amount = 0;
    float timeSinceThrow = 0;
    std::shared_ptr<Flight> flight;

    REFLECTED(FlyingCurrency);
};
