#pragma once

#include <cstdint>
#include <limits>
#include <vector>

// How good a connection is.
class ConnectionStats {
public:
    // Of the answers that took less than a limit, and more than the limit before it.
    class MeanLatency {
    public:
        explicit MeanLatency(double upperLimit) : UpperLimit(upperLimit) {}

        const double UpperLimit; // milliseconds
        int SampleSize = 0;
        double Min = std::numeric_limits<float>::max();
        double Max = 0;

        void Add(std::int64_t latency);
        double Mean() const;
        double StdDev() const;

    private:
        double totalSumLatency = 0;
        double totalSquareSumLatency = 0;
    };

    int PacketsSent = 0;
    int PacketsReceived = 0;
    int ConnectionLostCnt = 0;
    std::vector<MeanLatency> LatencyStats;
    MeanLatency GlobalLatencyStats{0};

    ConnectionStats();

    void OnPacketSent() { ++PacketsSent; }
    void OnPacketReceived(std::int64_t latency);
    void OnConnectionLost() { ++ConnectionLostCnt; }
    // The part of the packets that nothing came back for.
    double PackageDrop() const;
};
