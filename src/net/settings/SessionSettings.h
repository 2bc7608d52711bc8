#pragma once

#include "platform/base/Reflect.h"

#include <cstdint>

// How the session with one server behaves. Times are in milliseconds unless they say otherwise.
struct SessionSettings {
    static constexpr std::int32_t Unbounded = std::numeric_limits<std::int32_t>::max();

    bool UseSessionLayerLogic = false; // handshake, acknowledgements, resending and pings
    int ConnectTimeout = 10000;
    int RequestTimeout = 15000;
    int PingInterval = 15000;
    int ReconnectInterval = 10000; // below 1: at once
    int SessionLength = 15;        // minutes in the background until the session is dropped
    int UDPPingInterval = 200;
    int UDPConnectionLostInterval = 600;
    // The server's clock.
    bool SynchronizeTime = false;
    int DesiredTimeAccuracy = 1000; // from there on it isn't asked again
    int RequiredTimeAccuracy = Unbounded;
    float TimeMarginMultiplier = 1;
    int TimeSyncTries = 10;
    std::vector<int> TimeSyncRetryDelays = {2, 5, 5, 10}; // seconds; the last one repeats

    REFLECT(SessionSettings, UseSessionLayerLogic, ConnectTimeout, RequestTimeout, PingInterval, ReconnectInterval,
            SessionLength, UDPPingInterval, UDPConnectionLostInterval, SynchronizeTime, DesiredTimeAccuracy,
            RequiredTimeAccuracy, TimeMarginMultiplier, TimeSyncTries, TimeSyncRetryDelays);
};
