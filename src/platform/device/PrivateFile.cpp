/*
 * Writes the text to a neighbouring file with ".new" added to its name, forces it to the disk and
 * only then renames it over the old one, which POSIX does in one step.
 */
#include "platform/device/PrivateFile.h"

#include "platform/base/Exception.h"

#include <cerrno>
#include <system_error>

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

namespace fs = std::filesystem;

[[noreturn]] static void ThrowSystemError(const std::string& action) {
    throw IOException(action + ": " + std::generic_category().message(errno));
}

void WritePrivateFile(const fs::path& path, std::string_view text) {
    const fs::path unfinished = path.string() + ".new";
    const int file = open(unfinished.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, S_IRUSR | S_IWUSR);
    if (file < 0)
        ThrowSystemError("Opening " + unfinished.string());
    // The mode given to open counts only for a file that it creates; one left by an interrupted
    // run would keep its rights.
    bool isWritten = fchmod(file, S_IRUSR | S_IWUSR) == 0 || errno == EPERM; // some disks know no rights
    while (isWritten && !text.empty()) {
        const ssize_t count = write(file, text.data(), text.size());
        if (count > 0)
            text.remove_prefix(std::size_t(count));
        else
            isWritten = count < 0 && errno == EINTR;
    }
    // Without this the new name could reach the disk before the bytes do.
    isWritten = isWritten && fsync(file) == 0;
    const int error = errno;
    close(file);
    if (!isWritten) {
        errno = error;
        ThrowSystemError("Writing " + unfinished.string());
    }
    fs::rename(unfinished, path);
}
