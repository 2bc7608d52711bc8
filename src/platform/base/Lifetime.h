#pragma once

#include <atomic>
#include <utility>

// A counted block that outlives what it speaks for. Counts are atomic: links are copied and dropped on worker threads.
class LinkBlock {
public:
    LinkBlock() = default;
    LinkBlock(const LinkBlock&) = delete;
    LinkBlock& operator=(const LinkBlock&) = delete;

    virtual bool IsAlive() const { return alive.load(std::memory_order_acquire); }
    void End() { alive.store(false, std::memory_order_release); }

    void Retain() { links.fetch_add(1, std::memory_order_relaxed); }
    void Release() {
        if (links.fetch_sub(1, std::memory_order_acq_rel) == 1)
            delete this;
    }

protected:
    virtual ~LinkBlock() = default;

private:
    std::atomic<int> links = 0;
    std::atomic<bool> alive = true;
};

// Tells whether an object is still there, without owning it.
class Link {
public:
    Link() = default;
    explicit Link(LinkBlock* block) : block(block) {
        if (block)
            block->Retain();
    }
    Link(const Link& other) : Link(other.block) {}
    Link(Link&& other) noexcept : block(std::exchange(other.block, nullptr)) {}
    Link& operator=(Link other) noexcept {
        std::swap(block, other.block);
        return *this;
    }
    ~Link() {
        if (block)
            block->Release();
    }

    bool IsSet() const { return block != nullptr; }
    bool IsAlive() const { return block && block->IsAlive(); }
    const void* Identity() const { return block; }

private:
    LinkBlock* block = nullptr;
};

// Member of everything that hands out links to itself. Links read as dead from End() on, at the latest when it goes.
class Lifetime {
public:
    Lifetime() = default;
    Lifetime(const Lifetime&) {}
    Lifetime& operator=(const Lifetime&) { return *this; }
    ~Lifetime() { End(); }

    Link GetLink() const {
        LinkBlock* current = block.load(std::memory_order_acquire);
        if (!current) {
            auto* fresh = new LinkBlock;
            fresh->Retain();
            if (ended)
                fresh->End();
            if (block.compare_exchange_strong(current, fresh))
                current = fresh;
            else
                fresh->Release();
        }
        return Link(current);
    }

    void End() {
        ended = true;
        if (LinkBlock* current = block.load(std::memory_order_acquire))
            current->End();
        if (LinkBlock* held = block.exchange(nullptr))
            held->Release();
    }

    bool HasEnded() const { return ended; }

private:
    mutable std::atomic<LinkBlock*> block = nullptr;
    std::atomic<bool> ended = false;
};
