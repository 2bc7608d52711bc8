/*
 * Numbers widgets in the order of the scene tree, a parent before its children. A first pass marks
 * the widgets' nodes and their ancestors in a hash table; a second walks down from the root
 * through marked nodes only and tells each widget found its place. Widgets outside the root
 * follow, with the numbers running on.
 */
#include "ui/render/core/TreeOrder.h"

#include "platform/scene/Transform.h"
#include "ui/render/core/UIWidget.h"

namespace {

// The scene objects of the widgets and all above them, up to the root: what lies beside their ways isn't visited.
class Nodes {
public:
    void Reset(std::size_t widgetCount) {
        // Find masks with the size minus one, so it must be a power of two: 10 widgets give 80,
        // rounded up to 128.
        const std::size_t size = std::max<std::size_t>(64, std::bit_ceil(widgetCount * 8));
        slots.assign(size, Slot());
        count = 0;
    }

    struct Slot {
        const Transform* node = nullptr;
        UIWidget* widget = nullptr;
    };
    // False when it was known.
    bool Add(const Transform* node, UIWidget* widget) {
        // Stays at most half full, so that Find meets a free slot and ends. Growing comes first
        // because it would invalidate the reference taken below.
        if ((count + 1) * 2 > slots.size())
            Grow();
        Slot& slot = Find(node);
        const bool isNew = !slot.node;
        slot.node = node;
        // Marking a node as an ancestor must not wipe out the widget it already holds.
        if (widget)
            slot.widget = widget;
        count += isNew;
        return isNew;
    }
    Slot& Find(const Transform* node) {
        std::size_t index = std::size_t(std::uint64_t(std::uintptr_t(node)) * 0x9E3779B97F4A7C15u >> 32);
        for (;; ++index) {
            Slot& slot = slots[index & (slots.size() - 1)];
            if (!slot.node || slot.node == node)
                return slot;
        }
    }

private:
    void Grow() {
        const std::vector<Slot> old = std::exchange(slots, std::vector<Slot>(slots.size() * 2));
        // A slot's index depends on the table's size, so every entry is placed anew.
        for (const Slot& slot : old)
            if (slot.node)
                Find(slot.node) = slot;
    }

    std::vector<Slot> slots;
    std::size_t count = 0;
};

struct Numbering {
    Nodes& nodes;
    void (*tell)(UIWidget& widget, int place);
    int next = 0;

    void Visit(const Transform& node) {
        Nodes::Slot& slot = nodes.Find(&node);
        if (!slot.node)
            return;
        // Taking the widget out prevents a second number when a later walk passes here again, and
        // shows the last loop of Number who is still waiting.
        if (slot.widget)
            tell(*std::exchange(slot.widget, nullptr), next++);
        for (const Transform* child : node.Children())
            Visit(*child);
    }
};

} // namespace

void TreeOrder::Number(std::span<const Ref<UIWidget>> widgets, const Transform& root,
                       void (*tell)(UIWidget& widget, int place)) {
    // One table serves all calls to reuse its memory, so the callback must not call Number itself.
    static auto& nodes = *new Nodes();
    nodes.Reset(widgets.size());
    for (const Ref<UIWidget>& widget : widgets) {
        const Transform* node = &widget->GetTransform();
        nodes.Add(node, widget.Get());
        // Stops at a node that is already known, since the climb that added it has marked
        // everything above.
        while (node != &root && (node = node->Parent()) && nodes.Add(node, nullptr)) {
        }
    }
    Numbering numbering{nodes, tell};
    numbering.Visit(root);
    for (const Ref<UIWidget>& widget : widgets)
        if (Nodes::Slot& slot = nodes.Find(&widget->GetTransform()); slot.widget)
            numbering.Visit(widget->GetTransform().Root());
}
