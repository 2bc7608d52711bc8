#pragma once

#include <functional>
#include <string>

// A figure of ./bench: how long our way takes, as a ratio to a reference that runs beside it.
struct Figure {
    std::string name;
    std::function<void()> ours;
    std::function<void()> reference;
    double mostRatio = 1;
    std::string referenceText; // "a vector of std::function"
};

// Makes its two functions when it is run, so that figures cost nothing when another is asked for.
struct FigureRegistration {
    FigureRegistration(std::string name, std::function<Figure()> make);
};

// Keeps the compiler from dropping a computation.
template <class T>
void Keep(const T& value) {
    asm volatile("" : : "r,m"(value) : "memory");
}
