#pragma once

#include "platform/base/Reflect.h"

// What the settings service answers. Reading a text into one of these makes the settings that it names the live ones, each
// once it is whole; nothing else is kept of it. Null leaves the live ones alone.
class SettingsSchema {
protected:
    template <class T>
    void Publish(const Ptr<T>& settings) {
        if (settings)
            T::SetInstance(settings);
    }
};

class SettingsSchemaZU : public SettingsSchema {
    REFLECTED(SettingsSchemaZU);
};

// The answer after the login.
class PaymentsSettingsSchema : public SettingsSchema {
    REFLECTED(PaymentsSettingsSchema);
};
