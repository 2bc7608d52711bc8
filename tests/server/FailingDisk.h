#pragma once

#include <array>
#include <atomic>

#include <sqlite3.h>

// Between a players' store and its disk for as long as it lives: there is room for no more, or reading fails so many times.
class FailingDisk {
public:
    FailingDisk() {
        failing.zName = "failing";
        failing.xOpen = Open;
        sqlite3_vfs_register(&failing, true);
    }
    ~FailingDisk() {
        sqlite3_vfs_unregister(&failing);
        sqlite3_vfs_register(disk, true);
    }
    FailingDisk(const FailingDisk&) = delete;

    inline static std::atomic<bool> isFull = false;
    inline static std::atomic<int> failingReads = 0;

private:
    static int Open(sqlite3_vfs*, sqlite3_filename name, sqlite3_file* file, int flags, int* result) {
        const int code = disk->xOpen(disk, name, file, flags, result);
        if (code != SQLITE_OK)
            return code;
        const std::size_t kind = flags & SQLITE_OPEN_MAIN_DB ? 1 : 0; // each has methods of its own
        whole[kind] = file->pMethods;
        methods[kind] = *file->pMethods;
        methods[kind].xWrite = kind == 1 ? Write<1> : Write<0>;
        methods[kind].xRead = kind == 1 ? Read<1> : Read<0>;
        file->pMethods = &methods[kind];
        return code;
    }
    template <std::size_t Kind>
    static int Write(sqlite3_file* file, const void* from, int size, sqlite3_int64 offset) {
        return isFull ? SQLITE_FULL : whole[Kind]->xWrite(file, from, size, offset);
    }
    template <std::size_t Kind>
    static int Read(sqlite3_file* file, void* to, int size, sqlite3_int64 offset) {
        constexpr int FirstPage = 4096;
        return offset >= FirstPage && failingReads > 0 && failingReads-- > 0 ? SQLITE_IOERR_READ : whole[Kind]->xRead(file, to, size, offset);
    }

    inline static sqlite3_vfs* const disk = sqlite3_vfs_find(nullptr);
    inline static std::array<const sqlite3_io_methods*, 2> whole{};
    inline static std::array<sqlite3_io_methods, 2> methods{};
    inline static sqlite3_vfs failing = *disk; // stores that are still open go on using it
};
