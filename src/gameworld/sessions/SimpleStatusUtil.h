#pragma once

#include "net/catalogue/SimpleResponse.h"

namespace Kavrin::Ulvat::Communication {

struct SimpleStatusUtil {
    static bool IsSuccess(const Kavrin::Communication::SimpleResponse& response) { return IsSuccess(response.status); }
    static bool IsSuccess(Kavrin::Communication::SimpleStatus status) {
        return status == Kavrin::Communication::SimpleStatus::Success;
    }
};

} // namespace Kavrin::Ulvat::Communication
