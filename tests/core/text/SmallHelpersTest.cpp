/*
 * Checks small text helpers by fixed pairs of input and result: paths, JSON escapes and Base64.
 * Each test calls static functions and shares nothing with the others.
 */
#include "core/text/EncodingTools.h"
#include "core/text/JsonUtil.h"
#include "core/text/PathHelper.h"
#include "platform/base/Exception.h"
#include "platform/device/Folders.h"

#include <gtest/gtest.h>

using namespace Kavrin::Util::BaseLib;

TEST(PathHelper, StripsExtensionsAndForbiddenCharacters) {
    EXPECT_EQ(PathHelper::StripExtension("folder/file.tar.gz"), "folder/file.tar");
    // A dot in a folder's name or at the very end starts no extension, so these come back
    // unchanged.
    for (const char* path : {"folder/file", "folder.d/file", "file."})
        EXPECT_EQ(PathHelper::StripExtension(path), path);
    // Nothing would be left before the dot, which counts as no result.
    EXPECT_EQ(PathHelper::StripExtension(".hidden"), std::nullopt);
    EXPECT_EQ(PathHelper::StripExtension("  "), std::nullopt);

    EXPECT_EQ(PathHelper::ReplaceInvalidFileNameChars("a/b:c\té", '_'), "a_b_c_é");
    EXPECT_EQ(PathHelper::ReplaceInvalidPathChars("a/b:c\\", '_'), "a/b_c\\");
}

TEST(PathHelper, FindsTheWayFromAFolder) {
    EXPECT_EQ(PathHelper::GetPathRelativeTo("/x/y/z", "/x/y/"), "z");
    EXPECT_EQ(PathHelper::GetPathRelativeTo("/Dätä/Files/a.txt", "/dÄTÄ/files"), "a.txt");
    // A shared beginning is not enough: the folder's name has to end where the match ends.
    EXPECT_EQ(PathHelper::GetPathRelativeTo("/x/yz", "/x/y"), std::nullopt);
    EXPECT_EQ(PathHelper::GetPathRelativeTo("/x/y", "/x/y"), std::nullopt);
}

TEST(JsonUtil, EscapesToPrintableCharacters) {
    // Non-ASCII text becomes UTF-16 escapes, so the emoji takes two, D83D and DE00. The slash
    // stays as it is.
    EXPECT_EQ(JsonUtil::EscapeJsonString("A\"é/\\\n\v\x7F😀"), "A\\\"\\u00E9/\\\\\\n\\u000B\\u007F\\uD83D\\uDE00");
}

TEST(EncodingTools, Base64) {
    for (const auto& [text, code] : {std::pair("abc", "YWJj"), {"", ""}, {"é", "w6k="}, {"a", "YQ=="}}) {
        EXPECT_EQ(EncodingTools::StringToBase64(text), code);
        EXPECT_EQ(EncodingTools::Base64ToString(code), text);
    }
    // In turn: a length that is no multiple of four, padding inside, a foreign character and too
    // much padding twice.
    for (const char* broken : {"YWJ", "YW=j", "YWJ!", "Y===", "===="})
        EXPECT_THROW(EncodingTools::Base64ToString(broken), FormatException) << broken;
}

TEST(PathHelper, FindsTheWayFromTheGame) {
    const std::filesystem::path content = Folders::Get().packagedContent;
    // The expected path keeps the content folder's own name, so the root lies one level above it.
    EXPECT_EQ(PathHelper::GetPathRelativeToAppRoot((content / "a.txt").string()), (content.filename() / "a.txt").string());
}
