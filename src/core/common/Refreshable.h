#pragma once

namespace Kavrin::Util::BaseLib {

// Shows its data anew.
class Refreshable {
public:
    virtual ~Refreshable() = default;

    virtual void Refresh() = 0;
};

} // namespace Kavrin::Util::BaseLib
