#pragma once

#include "platform/base/Reflect.h"

// For developers: the screen, the main camera, and scene objects that they want out of the way. The texts tell what was
// done.
class DefaultCommands {
public:
    static std::string GetScreenSize();
    static std::string SetScreenResolution(int width, int height);

    // Draws everything that the shader is made for with it, or really everything.
    static std::string SetDebugShader(const std::string& shaderName, bool renderTransparent);
    static std::string DebugShaderOff() { return SetDebugShader({}, false); }
    static std::string DebugShaderPropertyFloat(const std::string& property, float value);

    // By the beginnings of their names, whatever the case.
    static std::string DeactivateObject(const std::string& name);
    static std::string ActivateObject(const std::string& name);
    static std::string ActivateAllObjects();
    // By name or path. The others don't bring it back.
    static std::string DeactivateObjectExact(const std::string& name);

    REFLECTED(DefaultCommands);
};

// The whole interface.
class DefaultTrunbexGuiCommands {
public:
    static std::string HideUI();
    static std::string ShowUI();

    REFLECTED(DefaultTrunbexGuiCommands);
};

// What the game's own memory amounts to.
class ProfilerCommands {
public:
    static std::string GetTotalAllocatedMemory();
    static std::string GetTotalReservedMemory();
    static std::string GetTotalUnusedReservedMemory();

    // "512 B", "1.5KB".
    static std::string HumanReadableByteCount(std::int64_t bytes);

    REFLECTED(ProfilerCommands);
};

// What the store sells, in the log.
class PaymentCommands {
public:
    static void ListAllPaymentProducts();
    static void PurchaseOffer(const std::string& productId);
    static void FinishAllTransactions() {}

    REFLECTED(PaymentCommands);
};
