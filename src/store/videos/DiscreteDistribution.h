#pragma once

#include "platform/base/Exception.h"
#include "platform/math/Random.h"

#include <vector>

// Draws one of several elements by their chances. What they lack to 1 is the chance that there is none.
template <class T>
class DiscreteDistribution {
public:
    void AddElement(T element, float probability) {
        currentTotalRange += probability;
        elements.push_back(std::move(element));
        elementRanges.push_back(currentTotalRange);
    }
    // Nullptr for none.
    const T* GetRandomElement() const {
        if (elements.empty())
            throw InvalidOperationException("There are no elements to pick from");
        const float drawn = float(Random::Shared().NextDouble());
        for (std::size_t i = 0; i < elements.size(); ++i)
            if (elementRanges[i] > drawn)
                return &elements[i];
        return nullptr;
    }

private:
    std::vector<T> elements;
    std::vector<float> elementRanges;
    float currentTotalRange = 0;
};
