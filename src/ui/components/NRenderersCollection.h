/*
 * Passes one item and the list's notices on to several renderers, in the order in which they were
 * added.
 */
#pragma once

#include "ui/components/NRenderer.h"

// Several renderers of one item.
class NRenderersCollection {
public:
    void AddSubRenderer(const Ref<NRenderer>& renderer) { renderers.push_back(renderer); }
    // False when it wasn't there.
    bool RemoveSubRenderer(const Ref<NRenderer>& renderer) {
        const auto found = std::find(renderers.begin(), renderers.end(), renderer);
        if (found == renderers.end())
            return false;
        // Takes out the first match only; a renderer that was added twice is still called once.
        renderers.erase(found);
        return true;
    }

    void SetData(const Value& item) {
        ForEach([&item](NRenderer& renderer) { renderer.SetData(item); });
    }
    void Select() { ForEach([](NRenderer& renderer) { renderer.Select(); }); }
    void Deselect() { ForEach([](NRenderer& renderer) { renderer.Deselect(); }); }
    void Highlight() { ForEach([](NRenderer& renderer) { renderer.Highlight(); }); }
    void Unhighlight() { ForEach([](NRenderer& renderer) { renderer.Unhighlight(); }); }
    void Refresh() { ForEach([](NRenderer& renderer) { renderer.Refresh(); }); }

private:
    // They may add others meanwhile.
    template <class Call>
    void ForEach(const Call& call) {
        // Goes by index and reads the size anew, because an added renderer may move the vector's
        // storage; it also gets its call in the same pass. The Ref made here holds the renderer
        // while its call runs.
        for (std::size_t i = 0; i < renderers.size(); ++i)
            call(*Ref<NRenderer>(renderers[i]));
    }

    std::vector<Ref<NRenderer>> renderers;
};
