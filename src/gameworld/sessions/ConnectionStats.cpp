#include "gameworld/sessions/ConnectionStats.h"

#include <algorithm>
#include <cmath>

ConnectionStats::ConnectionStats() {
    for (const double limit : {30.0, 50.0, 100.0, 200.0, 300.0, 500.0, 1000.0, 9223372036854775808.0})
        LatencyStats.emplace_back(limit);
}

void ConnectionStats::OnPacketReceived(std::int64_t latency) {
    ++PacketsReceived;
    const auto bucket = std::find_if(LatencyStats.begin(), LatencyStats.end(),
                                     [latency](const MeanLatency& one) { return one.UpperLimit > double(latency); });
    if (bucket != LatencyStats.end())
        bucket->Add(latency);
    GlobalLatencyStats.Add(latency);
}

double ConnectionStats::PackageDrop() const {
    return PacketsSent == 0 ? 0 : double(PacketsSent - PacketsReceived) / PacketsSent;
}

void ConnectionStats::MeanLatency::Add(std::int64_t latency) {
    ++SampleSize;
    totalSumLatency += double(latency);
    totalSquareSumLatency += double(std::int64_t(std::uint64_t(latency) * std::uint64_t(latency)));
    Min = std::min(Min, double(latency));
    Max = std::max(Max, double(latency));
}

double ConnectionStats::MeanLatency::Mean() const {
    return SampleSize == 0 ? 0 : totalSumLatency / SampleSize;
}

double ConnectionStats::MeanLatency::StdDev() const {
    if (SampleSize == 0)
        return 0;
    const double mean = Mean();
    return std::sqrt((totalSquareSumLatency - 2 * mean * totalSumLatency + mean * (mean * SampleSize)) / SampleSize);
}
