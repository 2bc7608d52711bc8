#pragma once

#include "platform/base/Ptr.h"

#include <functional>
#include <string>

// The address of a picture, with what makes it a key of caches.
class Url {
public:
    explicit Url(std::string url) : url(std::move(url)) {}
    virtual ~Url() = default;

    // None for an empty address.
    static Ptr<Url> Create(const std::string& url) { return url.empty() ? nullptr : MakePtr<Url>(url); }

    const std::string& URL() const { return url; }
    virtual int Version() const { return 0; }
    virtual const std::string& CachingKey() const { return url; }
    const std::string& ToString() const { return url; }

    friend bool operator==(const Url& left, const Url& right) { return left.url == right.url; }

private:
    const std::string url;
};

template <>
struct std::hash<Url> {
    std::size_t operator()(const Url& url) const noexcept { return std::hash<std::string>()(url.URL()); }
};

// For addresses that may be none.
struct UrlExtensions {
    static std::string GetUrl(const Ptr<Url>& url) { return url ? url->URL() : std::string(); }
    static bool EqualsOrBothNull(const Ptr<Url>& a, const Ptr<Url>& b) { return a && b ? *a == *b : !a && !b; }
    static bool IsNullOrWhiteSpace(const Ptr<Url>& url);
};
