#include "content/addresses/Url.h"

#include "platform/base/Text.h"

bool UrlExtensions::IsNullOrWhiteSpace(const Ptr<Url>& url) {
    return !url || ::IsWhiteSpace(url->URL());
}
