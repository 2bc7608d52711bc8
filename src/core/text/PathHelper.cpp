/*
 * Cleans and cuts paths as plain text. The two cleaning functions share one loop and differ only
 * in whether slashes are replaced, and the app root is just one more parent folder for
 * GetPathRelativeTo.
 */
#include "core/text/PathHelper.h"

#include "platform/base/Text.h"
#include "platform/device/Folders.h"

namespace Kavrin::Util::BaseLib {

namespace {

std::string Replace(std::string_view text, std::string_view unwanted, char32_t replacement) {
    std::string result;
    for (const char character : text) {
        // Where char is signed, the bytes of non-ASCII characters are negative; without the test
        // for >= 0 they would count as control characters.
        if ((character >= 0 && character < 0x20) || unwanted.find(character) != std::string_view::npos)
            result += ToUtf8(replacement);
        else
            result += character;
    }
    return result;
}

} // namespace

std::string PathHelper::ReplaceInvalidFileNameChars(std::string_view inputString, char32_t charToReplaceInvalidChars) {
    return Replace(inputString, "\"<>|:*?\\/", charToReplaceInvalidChars);
}

std::string PathHelper::ReplaceInvalidPathChars(std::string_view inputString, char32_t charToReplaceInvalidChars) {
    return Replace(inputString, "\"<>|:*?", charToReplaceInvalidChars);
}

std::optional<std::string> PathHelper::StripExtension(std::string_view path) {
    if (IsWhiteSpace(path))
        return std::nullopt;
    const std::size_t nameStart = path.rfind('/') + 1; // 0 without a folder
    const std::size_t dot = path.rfind('.');
    // A dot in a folder's name or at the very end starts no extension: "a.b/c" and "name." come
    // back whole.
    if (dot == std::string_view::npos || dot < nameStart || dot == path.size() - 1)
        return std::string(path);
    // ".txt" gives none, but "dir/.txt" gives "dir/".
    return dot == 0 ? std::nullopt : std::optional(std::string(path.substr(0, dot)));
}

std::optional<std::string> PathHelper::GetPathRelativeTo(std::string_view absolutePathOfChild,
                                                         std::string_view absolutePathOfParentFolder) {
    std::string parent(absolutePathOfParentFolder);
    // The closing slash keeps "/data/app2/x" from counting as a child of "/data/app".
    if (parent.empty() || !IsDirectorySeparator(parent.back()))
        parent += '/';
    const std::u16string child = ToUtf16(absolutePathOfChild);
    const int length = Utf16Length(parent);
    // The length is in UTF-16 units, as is the cut below. A child that is no longer than the
    // parent with its slash gives none, so the folder itself does too.
    if (length >= int(child.size()) || !EqualsIgnoreCase(ToUtf8(std::u16string_view(child).substr(0, std::size_t(length))), parent))
        return std::nullopt;
    return Substring(absolutePathOfChild, length);
}

std::optional<std::string> PathHelper::GetPathRelativeToAppRoot(std::string_view path) {
    return GetPathRelativeTo(path, Folders::Get().packagedContent.parent_path().string());
}

} // namespace Kavrin::Util::BaseLib
