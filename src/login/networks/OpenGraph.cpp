#include "login/networks/OpenGraph.h"

#include "platform/base/Encoding.h"

#include <algorithm>

// Escapes only what no address may hold: "?", "=" and their like stay.
static std::string EscapeUri(const std::string& text) {
    std::string escaped;
    for (const char letter : text) {
        const bool isReserved = std::string_view(";/?:@&=+$,#[]!*'()").find(letter) != std::string_view::npos;
        escaped += isReserved ? std::string(1, letter) : EncodeUrl(std::string_view(&letter, 1));
    }
    return escaped;
}

void OpenGraphObject::AddParameter(std::string name, Parameter value) {
    const auto known = std::find_if(parameters.begin(), parameters.end(), [&](const auto& one) { return one.first == name; });
    if (known != parameters.end())
        known->second = std::move(value);
    else
        parameters.emplace_back(std::move(name), std::move(value));
}

std::string OpenGraphObject::ToString() const {
    std::string text = "og:type=" + type + "&og:title=" + EscapeUri(title()) + "&og:image=" + image +
                       "&og:description=" + EscapeUri(description());
    for (const auto& [name, value] : parameters) {
        text += "&" + name + "=";
        if (const auto* object = std::get_if<OpenGraphObject>(&value))
            text += "%3Fogdata%3D" + object->ToString();
        else
            text += std::get<std::string>(value);
    }
    std::string encoded = ToBase64(text);
    std::replace(encoded.begin(), encoded.end(), '+', '-');
    std::replace(encoded.begin(), encoded.end(), '/', '_');
    return encoded;
}
