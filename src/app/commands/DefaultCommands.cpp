#include "app/commands/DefaultCommands.h"

#include "core/logger/NLog.h"
#include "core/text/StringExtensions.h"
#include "engine/debug/Commands.h"
#include "platform/base/Format.h"
#include "platform/render/Camera.h"
#include "platform/render/Material.h"
#include "platform/render/Renderer.h"
#include "platform/render/Screen.h"
#include "platform/render/Shader.h"
#include "platform/scene/SceneObject.h"
#include "store/payments/PaidPremiumCurrencyModelTX.h"
#include "ui/components/NRoot.h"

#include <cmath>
#include <malloc.h>

using Kavrin::Payments::PaidPremiumCurrencyModel;
using Kavrin::Payments::TokenOffer;

DESCRIBE(DefaultCommands) {
    type COMMANDS(DefaultCommands, GetScreenSize, SetScreenResolution, SetDebugShader, DebugShaderOff,
                                   DebugShaderPropertyFloat, DeactivateObject, ActivateObject, ActivateAllObjects,
                                   DeactivateObjectExact);
}

DESCRIBE(DefaultTrunbexGuiCommands) {
    type COMMANDS(DefaultTrunbexGuiCommands, HideUI, ShowUI);
}

DESCRIBE(ProfilerCommands) {
    type MEMBER_COMMANDS(ProfilerCommands, GetTotalAllocatedMemory, GetTotalReservedMemory,
                                           GetTotalUnusedReservedMemory);
}

DESCRIBE(PaymentCommands) {
    type COMMANDS(PaymentCommands, ListAllPaymentProducts, PurchaseOffer, FinishAllTransactions);
}

std::string DefaultCommands::GetScreenSize() {
    return FormatInvariant("{0}x{1}", Screen::Width(), Screen::Height());
}

std::string DefaultCommands::SetScreenResolution(int width, int height) {
    Screen::SetResolution(width, height, Screen::IsFullScreen());
    return FormatInvariant("Screen resolution set to {0}x{1}", width, height);
}

std::string DefaultCommands::SetDebugShader(const std::string& shaderName, bool renderTransparent) {
    const Ref<Camera> camera = Camera::Main();
    const Ref<Shader> shader = shaderName.empty() ? nullptr : Shader::Find(shaderName);
    if (!shaderName.empty() && !shader)
        return "Shader " + shaderName + " is unknown. No changes.";
    if (camera)
        camera->SetReplacementShader(shader, renderTransparent ? "" : "RenderType");
    return shader ? "Main camera shader set to " + shaderName : "Main camera using default shader";
}

std::string DefaultCommands::DebugShaderPropertyFloat(const std::string& property, float value) {
    for (const Ref<Renderer>& renderer : FindAll<Renderer>())
        if (const Ref<Material> material = renderer->SharedMaterial())
            material->SetFloat(property, value);
    return {};
}

static bool StartsWithIgnoreCase(std::string_view text, std::string_view beginning) {
    return EqualsIgnoreCase(text.substr(0, beginning.size()), beginning);
}

static std::vector<Ref<SceneObject>>& DeactivatedObjects() {
    static auto& objects = *new std::vector<Ref<SceneObject>>;
    return objects;
}

std::string DefaultCommands::DeactivateObject(const std::string& name) {
    std::vector<Ref<SceneObject>> found;
    for (const Ref<Transform>& transform : FindAll<Transform>())
        if (StartsWithIgnoreCase(transform->GetSceneObject().Name(), name))
            found.push_back(&transform->GetSceneObject());
    for (const Ref<SceneObject>& object : found) {
        object->SetActive(false);
        DeactivatedObjects().push_back(object);
    }
    return "Objects deactivated: " + std::to_string(found.size());
}

// Those that are gone meanwhile are only forgotten.
static int Reactivate(const std::string& name) {
    int count = 0;
    std::erase_if(DeactivatedObjects(), [&](const Ref<SceneObject>& object) {
        if (!object)
            return true;
        if (!StartsWithIgnoreCase(object->Name(), name))
            return false;
        object->SetActive(true);
        ++count;
        return true;
    });
    return count;
}

std::string DefaultCommands::ActivateObject(const std::string& name) {
    return "Objects activated: " + std::to_string(Reactivate(name));
}

std::string DefaultCommands::ActivateAllObjects() {
    return "Activated all " + std::to_string(Reactivate({})) + " objects.";
}

std::string DefaultCommands::DeactivateObjectExact(const std::string& name) {
    const Ref<SceneObject> object = SceneObject::Find(name);
    if (!object)
        return "Object not found!";
    object->SetActive(false);
    return "Object successfully deactivated.";
}

static void ShowInterface(bool value) {
    for (const Ref<NRoot>& root : FindAll<NRoot>())
        root->SetVisibleAndEnabled(value);
}

std::string DefaultTrunbexGuiCommands::HideUI() {
    ShowInterface(false);
    return "UI hidden";
}

std::string DefaultTrunbexGuiCommands::ShowUI() {
    ShowInterface(true);
    return "UI shown";
}

std::string ProfilerCommands::GetTotalAllocatedMemory() {
    const struct mallinfo2 memory = mallinfo2();
    return HumanReadableByteCount(std::int64_t(memory.uordblks + memory.hblkhd));
}

std::string ProfilerCommands::GetTotalReservedMemory() {
    const struct mallinfo2 memory = mallinfo2();
    return HumanReadableByteCount(std::int64_t(memory.arena + memory.hblkhd));
}

std::string ProfilerCommands::GetTotalUnusedReservedMemory() {
    return HumanReadableByteCount(std::int64_t(mallinfo2().fordblks));
}

std::string ProfilerCommands::HumanReadableByteCount(std::int64_t bytes) {
    if (bytes < 1024)
        return ToText(bytes) + " B";
    const int exponent = (std::bit_width(std::uint64_t(bytes)) - 1) / 10;
    return ToText(double(bytes) / std::pow(1024, exponent), "0.0") + "KMGTPE"[exponent - 1] + "B";
}

void PaymentCommands::ListAllPaymentProducts() {
    for (const Ptr<TokenOffer>& offer : PaidPremiumCurrencyModel::Instance().InAppPurchases())
        NLog::Logger().Error("Token offer: " + offer->ProductId + " price = " + offer->Price);
}

void PaymentCommands::PurchaseOffer(const std::string& productId) {
    for (const Ptr<TokenOffer>& offer : PaidPremiumCurrencyModel::Instance().InAppPurchases())
        if (offer->ProductId == productId)
            return PaidPremiumCurrencyModel::Instance().Purchase(*offer);
    NLog::Logger().Error("Token offer not found for " + productId);
}
