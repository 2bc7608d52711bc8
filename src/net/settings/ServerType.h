#pragma once

// The servers that speak the binary protocol, by the numbers that their sessions go by.
struct ServerType {
    static constexpr int Dereroza = 1000; // of the framework's login
    static constexpr int Gameworld = 1001;
    static constexpr int KavrinAnalytics = 1002;
    static constexpr int Chat = 1003;
};
