#pragma once

#include "platform/base/Exception.h"

#include <functional>

namespace Kavrin::Util::BaseLib {

// Below zero: the first argument comes first.
template <class T>
using Comparison = std::function<int(const T&, const T&)>;

template <class T>
class ComparisonComparer {
public:
    explicit ComparisonComparer(BaseLib::Comparison<T> comparison) { SetComparison(std::move(comparison)); }

    const BaseLib::Comparison<T>& Comparison() const { return comparison; }
    void SetComparison(BaseLib::Comparison<T> value) {
        if (!value)
            throw ArgumentNullException("", "Comparison is null.");
        comparison = std::move(value);
    }

    int Compare(const T& x, const T& y) const { return comparison(x, y); }
    int operator()(const T& x, const T& y) const { return comparison(x, y); }

private:
    BaseLib::Comparison<T> comparison;
};

// Turns an order round.
template <class T>
class ReverseComparer {
public:
    explicit ReverseComparer(Comparison<T> comparison) : comparison(std::move(comparison)) {
        if (!this->comparison)
            throw ArgumentNullException("comparison");
    }

    int Compare(const T& x, const T& y) const { return comparison(y, x); }
    int operator()(const T& x, const T& y) const { return comparison(y, x); }

private:
    Comparison<T> comparison;
};

} // namespace Kavrin::Util::BaseLib
