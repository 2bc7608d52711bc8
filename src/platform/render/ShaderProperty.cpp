#include "platform/render/ShaderProperty.h"

#include <deque>
#include <map>

namespace {

struct Table {
    std::map<std::string, int, std::less<>> ids{{"_MainTex", 0}};
    std::deque<std::string> names{"_MainTex"};
};

Table& Names() {
    static Table& table = *new Table;
    return table;
}

} // namespace

ShaderProperty::ShaderProperty(std::string_view name) {
    Table& table = Names();
    const auto found = table.ids.find(name);
    if (found != table.ids.end()) {
        id = found->second;
        return;
    }
    id = int(table.names.size());
    table.names.emplace_back(name);
    table.ids.emplace(name, id);
}

const std::string& ShaderProperty::Name() const { return Names().names[std::size_t(id)]; }
