#pragma once

#include <map>
#include <string>
#include <variant>
#include <vector>

// What a player has done, told to his friends in the network.
class OpenGraphAction {
public:
    explicit OpenGraphAction(std::string actionName) : actionName(std::move(actionName)) {}

    const std::map<std::string, std::string>& Parameters() const { return parameters; }
    void AddParameter(const std::string& name, std::string value) { parameters[name] = std::move(value); }
    const std::string& ToString() const { return actionName; }

private:
    std::map<std::string, std::string> parameters;
    std::string actionName;
};

// And what he has done it with.
class OpenGraphObject {
public:
    using LocalizationMethod = std::string (*)();
    using Parameter = std::variant<std::string, OpenGraphObject>;

    OpenGraphObject(std::string type, LocalizationMethod title, LocalizationMethod description, std::string image)
        : type(std::move(type)), title(title), description(description), image(std::move(image)) {}

    const std::string& Type() const { return type; }
    LocalizationMethod TitleLocalizationMethod() const { return title; }
    LocalizationMethod DescriptionLocalizationMethod() const { return description; }
    const std::string& Image() const { return image; }
    void AddParameter(std::string name, Parameter value);

    // For an address.
    std::string ToString() const;

private:
    std::string type;
    LocalizationMethod title;
    LocalizationMethod description;
    std::string image;
    std::vector<std::pair<std::string, Parameter>> parameters;
};
