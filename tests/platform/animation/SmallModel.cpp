#include "SmallModel.h"

#include <nlohmann/json.hpp>

#include <fstream>

#include <unistd.h>

namespace {

using nlohmann::json;

class FileMaker {
public:
    json file = json::parse(R"({
        "asset": {"version": "2.0"},
        "nodes": [{"name": "root", "children": [1]}, {"name": "arm", "translation": [0, 1, 0]}],
        "accessors": [], "bufferViews": [], "animations": []
    })");

    int AddNumbers(const char* type, std::size_t size, const std::vector<float>& numbers) {
        const std::size_t index = file["accessors"].size();
        file["bufferViews"].push_back({{"buffer", 0}, {"byteOffset", bytes.size()}, {"byteLength", numbers.size() * 4}});
        file["accessors"].push_back(
            {{"bufferView", index}, {"componentType", 5126}, {"count", numbers.size() / size}, {"type", type}});
        bytes.append(reinterpret_cast<const char*>(numbers.data()), numbers.size() * 4);
        return int(index);
    }

    void AddClip(const char* name, int node, const char* path, const std::vector<float>& values) {
        const int input = AddNumbers("SCALAR", 1, {0, 1});
        const int output = AddNumbers(values.size() == 8 ? "VEC4" : "VEC3", values.size() / 2, values);
        file["animations"].push_back(
            {{"name", name},
             {"samplers", {{{"input", input}, {"output", output}}}},
             {"channels", {{{"sampler", 0}, {"target", {{"node", node}, {"path", path}}}}}}});
    }

    void Write(const std::string& path) {
        file["buffers"] = {{{"byteLength", bytes.size()}}};
        std::string text = file.dump();
        text.resize((text.size() + 3) / 4 * 4, ' ');
        std::ofstream stream(path, std::ios::binary);
        const auto write = [&stream](std::uint32_t number) {
            stream.write(reinterpret_cast<const char*>(&number), sizeof(number));
        };
        write(0x46546C67);
        write(2);
        write(std::uint32_t(12 + 8 + text.size() + 8 + bytes.size()));
        write(std::uint32_t(text.size()));
        write(0x4E4F534A);
        stream << text;
        write(std::uint32_t(bytes.size()));
        write(0x004E4942);
        stream << bytes;
    }

private:
    std::string bytes;
};

} // namespace

void WriteSmallModel(const std::filesystem::path& path) {
    FileMaker maker;
    // Binds the arm where it is at rest.
    const int matrices = maker.AddNumbers("MAT4", 16, {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0,  0, 1,
                                                       1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, -1, 0, 1});
    maker.file["skins"] = {{{"joints", {0, 1}}, {"inverseBindMatrices", matrices}}};
    const float half = std::sqrt(0.5f);
    maker.AddClip("still", 0, "translation", {0, 0, 0, 0, 0, 0});
    maker.AddClip("walk", 0, "translation", {0, 0, 0, 0, 0, 2});
    maker.AddClip("raise", 1, "rotation", {0, 0, 0, 1, 0, 0, -half, half});

    maker.Write(path);
}

std::unique_ptr<Model> MakeSmallModel() {
    const auto path = std::filesystem::temp_directory_path() / ("small_model_" + std::to_string(getpid()) + ".glb");
    WriteSmallModel(path);
    std::unique_ptr<Model> model = Model::Load(path);
    std::filesystem::remove(path);
    return model;
}
