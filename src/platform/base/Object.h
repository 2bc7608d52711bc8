#pragma once

#include "platform/base/Lifetime.h"

#include <string>

class Type;

// Base of what the engine owns: scene objects, components, loaded assets. Everyone else holds a Ref.
class Object {
public:
    Object();
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object() = default;

    virtual const std::string& Name() const { return name; }
    virtual void SetName(std::string value) { name = std::move(value); }

    // Unique in the process.
    int InstanceId() const { return instanceId; }

    const Lifetime& GetLifetime() const { return lifetime; }
    bool IsDestroyed() const { return lifetime.HasEnded(); }

protected:
    // From here on every reference reads as none.
    void EndLifetime() { lifetime.End(); }

private:
    friend class Destruction;

    std::string name;
    int instanceId;
    Lifetime lifetime;
};
