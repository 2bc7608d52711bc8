/*
 * Makes the one Handlers object at its first use and never destroys it.
 */
#include "net/session/Handlers.h"

namespace Kavrin::Communication {

const Handlers& Handlers::Instance() {
    static const Handlers& instance = *new Handlers;
    return instance;
}

} // namespace Kavrin::Communication
