#pragma once

#include <utility>

// Gives something another value until the scope ends, however it ends.
template <class T>
class Temporarily {
public:
    Temporarily(T& variable, T value) : variable(variable), before(std::exchange(variable, std::move(value))) {}
    ~Temporarily() { variable = std::move(before); }
    Temporarily(const Temporarily&) = delete;

private:
    T& variable;
    T before;
};
