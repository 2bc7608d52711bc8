#pragma once

#include "records/login/UserRecords.h"

// How a player gets his account back on another device.

enum class RecoverAccountStatus { Ok = 1, NoAccount = 2, Error = 3 };
REFLECT_ENUM(RecoverAccountStatus, Ok, NoAccount, Error);

struct RecoverAccountRequest {
    Kavrin::Torvane::SnIdentity snIdentity;

    REFLECT(RecoverAccountRequest, snIdentity);
};
struct RecoverAccountResponse {
    RecoverAccountStatus status{};
    std::int64_t userId = 0;

    REFLECT(RecoverAccountResponse, status, userId);
};
using Kavrin::Torvane::GetRecoveryCodeResponse;
