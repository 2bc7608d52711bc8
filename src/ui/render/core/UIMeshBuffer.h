#pragma once

#include "platform/base/Ref.h"

class Mesh;

// Two meshes that are written in turn, so that the one on the screen is left alone.
class UIMeshBuffer {
public:
    // The one to write next. Emptied when it had another number of corners than are gathered now.
    const Ref<Mesh>& GetMesh(unsigned contentVersion = 0);
    // Whether that one was written with the same content.
    bool NextHas(unsigned contentVersion) const { return versions[even ? 1 : 0] == contentVersion; }
    // The one written last; none before.
    const Ref<Mesh>& PeekMesh() const { return even ? mesh0 : mesh1; }
    void Clear();
    void Reset();

private:
    Ref<Mesh> mesh0;
    Ref<Mesh> mesh1;
    unsigned versions[2] = {};
    bool even = false;
};
