#include "analytics/batching/SerializedSizeBatchingStrategy.h"

#include "net/catalogue/Event.h"
#include "net/session/SerializationStrategyAnalytics.h"

namespace Kavrin::Analytics {

void SerializedSizeBatchingStrategy::OnEventBatched(const Event& event) {
    static const Communication::SerializationStrategyAnalytics serializationStrategy;
    if (const std::optional<std::string> bytes = serializationStrategy.Serialize(event))
        currentBatchSize += int(bytes->size());
}

} // namespace Kavrin::Analytics
