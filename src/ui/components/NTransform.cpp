/*
 * Keeps the links between parent and children, puts the children into the order of their scene
 * objects when they are read, and walks the tree by level or from the bottom up. SetParent only
 * notes whether the order still holds; the index operator and both walks sort before they read.
 * The links are plain pointers, so Dispose has to cut them on both sides. In a walk, Reset puts in
 * the root and each MoveNext yields one component.
 */
#include "ui/components/NTransform.h"

#include "ui/components/NGroup.h"

#include <unordered_map>

using Kavrin::Util::BaseLib::Enumeration;
using Kavrin::Util::BaseLib::EnumeratorFactory;

void NTransform::SetParent(NTransform* value) {
    // A disposed node takes no new children; whoever asks for it stays with the old parent.
    if (value == parent || (value && value->isDisposed))
        return;
    if (parent)
        std::erase(parent->children, this);
    parent = value;
    if (!parent)
        return;
    // Most come as the last one.
    const Transform* above = nComponent.GetTransform().Parent();
    const bool isLast = above && above->Children().back() == &nComponent.GetTransform();
    // Appending keeps the order only if the scene object is the last of its siblings. A first
    // child is in order by itself, whatever the flag said before.
    parent->isSorted = parent->children.empty() || (parent->isSorted && isLast);
    parent->children.push_back(this);
}

Ref<NGroup> NTransform::ParentNGroup() const {
    // The cast gives null when the parent is a component but no group.
    return parent ? Ref<NGroup>(dynamic_cast<NGroup*>(&parent->nComponent)) : nullptr;
}

void NTransform::Dispose() {
    // Set first, so that a walk which still has this node in its queue or stack doesn't yield it.
    // A second call, as from the destructor, finds no parent and no children and changes nothing.
    isDisposed = true;
    SetParent(nullptr);
    for (NTransform* child : children)
        child->parent = nullptr;
    children.clear();
}

NComponent* NTransform::operator[](int index) const {
    SortIfNeeded();
    // The iterator relies on the null: children may vanish between its comparison with the end and
    // its dereference.
    return index >= 0 && index < Count() ? &children[std::size_t(index)]->nComponent : nullptr;
}

// The places of all scene objects are read in one go: asked one by one, each would search for its own.
void NTransform::ForceSort() const {
    isSorted = true;
    if (children.size() < 2)
        return;
    std::unordered_map<const Transform*, int> places;
    // The size before each insertion is the child's place: 0 for the first, 1 for the second.
    for (const Transform* child : nComponent.GetTransform().Children())
        places.emplace(child, int(places.size()));
    const auto placeOf = [&places](const NTransform* child) {
        const auto found = places.find(&child->nComponent.GetTransform());
        // A component whose scene object isn't directly below this one is missing from the map and
        // goes by its own sibling index.
        return found == places.end() ? child->nComponent.SiblingIndex() : found->second;
    };
    std::vector<std::pair<int, NTransform*>> sorted;
    sorted.reserve(children.size());
    for (NTransform* child : children)
        sorted.emplace_back(placeOf(child), child);
    // Such indices can equal a place in the map, so the sort is stable: A at 2, B at 0 and C at 2
    // become B, A, C.
    std::stable_sort(sorted.begin(), sorted.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
    std::transform(sorted.begin(), sorted.end(), children.begin(), [](const auto& entry) { return entry.second; });
}

void NTransform::LevelOrderEnumerator::Reuse(NTransform* root, Predicate newPredicate, bool reversed, bool includeRoot) {
    nTransform = root;
    predicate = std::move(newPredicate);
    isReversed = reversed;
    enumerateSelf = includeRoot;
    ReusableEnumerator::Reuse();
}

void NTransform::LevelOrderEnumerator::Reset() {
    queue.clear();
    first = 0;
    // The predicate judges the root only if the root is to be yielded. Otherwise its children are
    // walked even when the predicate would refuse it.
    if (nTransform && (!enumerateSelf || !predicate || predicate(nTransform->nComponent)))
        queue.push_back(nTransform);
}

// Whoever gets the components may change the tree, so each one's children are read when its turn comes.
bool NTransform::LevelOrderEnumerator::MoveNext() {
    while (first < queue.size()) {
        // Taken nodes stay in the vector and first moves past them. With A and B below the root
        // and C below A, the queue yields A, B, C; reversed it yields B, A, C.
        NTransform* const node = queue[first++];
        node->SortIfNeeded();
        const std::size_t count = node->children.size();
        for (std::size_t i = 0; i < count; ++i) {
            NTransform* const child = node->children[isReversed ? count - 1 - i : i];
            if (!predicate || predicate(child->nComponent))
                queue.push_back(child);
        }
        // The root is skipped here only after its children have been queued.
        if (node->isDisposed || (node == nTransform && !enumerateSelf))
            continue;
        current = &node->nComponent;
        return true;
    }
    current = nullptr;
    return false;
}

bool NTransform::LevelOrderEnumerator::MoveNextImplementation() {
    throw NotImplementedException();
}

void NTransform::LevelOrderEnumerator::OnDispose() {
    nTransform = nullptr;
    // Lets go of whatever the predicate captured, as the enumerator may wait long for its next
    // walk.
    predicate = nullptr;
    queue.clear();
}

void NTransform::PostOrderEnumerator::Reuse(NTransform* root, Predicate newPredicate, bool reversed, bool includeRoot) {
    nTransform = root;
    predicate = std::move(newPredicate);
    isReversed = reversed;
    enumerateSelf = includeRoot;
    ReusableEnumerator::Reuse();
}

void NTransform::PostOrderEnumerator::Reset() {
    stack.clear();
    if (nTransform && (!enumerateSelf || !predicate || predicate(nTransform->nComponent)))
        stack.push_back({nTransform, 0});
}

bool NTransform::PostOrderEnumerator::MoveNext() {
    while (!stack.empty()) {
        NTransform* const node = stack.back().nTransform;
        node->SortIfNeeded();
        // Counted anew at each step, so a node whose children were removed meanwhile is finished
        // as soon as its counter reaches the smaller count.
        const int count = node->Count();
        if (stack.back().ChildrenTravested >= count) {
            stack.pop_back();
            if (node->isDisposed || (node == nTransform && !enumerateSelf))
                continue;
            current = &node->nComponent;
            return true;
        }
        // Advanced before push_back, which may move the stack's entries. Reversed with 3 children,
        // indices 0, 1, 2 read children 2, 1, 0.
        const int index = stack.back().ChildrenTravested++;
        NTransform* const child = node->children[std::size_t(isReversed ? count - 1 - index : index)];
        if (!predicate || predicate(child->nComponent))
            stack.push_back({child, 0});
    }
    current = nullptr;
    return false;
}

bool NTransform::PostOrderEnumerator::MoveNextImplementation() {
    throw NotImplementedException();
}

void NTransform::PostOrderEnumerator::OnDispose() {
    nTransform = nullptr;
    predicate = nullptr;
    stack.clear();
}

Enumeration<NTransform::LevelOrderEnumerator>
NTransform::StaticLevelOrderTraversal(NTransform* root, Predicate predicate, bool reversed, bool includeRoot) {
    return Enumeration<LevelOrderEnumerator>(root, std::move(predicate), reversed, includeRoot);
}

Enumeration<NTransform::PostOrderEnumerator>
NTransform::StaticPostOrderTraversal(NTransform* root, Predicate predicate, bool reversed, bool includeRoot) {
    return Enumeration<PostOrderEnumerator>(root, std::move(predicate), reversed, includeRoot);
}

void NTransform::ClearAll() {
    EnumeratorFactory<LevelOrderEnumerator>::Pool().Clear();
    EnumeratorFactory<PostOrderEnumerator>::Pool().Clear();
}
