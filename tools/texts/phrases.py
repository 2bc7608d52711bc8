#!/usr/bin/env python3
"""Marks where a line of Japanese or Chinese may end, for they have no spaces: so no full stop begins a line, and Japanese
words stay whole. The marks are zero-width spaces. Run it after a change of these texts. Marks that stand there already stay:
set more by hand where a text breaks badly, or take out all of a text's to have it marked anew."""
import pathlib, re

HERE = pathlib.Path(__file__).resolve().parent
MARK = "\u200b"
SHORTEST = 9  # letters: less stands in one line
CLOSING, OPENING = "、。，．！？：；）」』】％…ー", "（「『【"
# What fills itself in, icons, line breaks, numbers and Latin words stay whole.
PIECE = re.compile(rf"(\{{+[^{{}}]*\}}+|\\n|<[^<>]*>|[\x21-\x7e]+|[^{MARK}])({MARK}*)")
HIRAGANA = re.compile(r"[ぁ-ゖ]")


def must_go_on(before, after):
    return after[0] in CLOSING or before[-1] in OPENING or "\\n" in (before, after) or " " in (before, after)


def ends_phrase(language, before, after):
    if before[-1] in CLOSING[:-1]:
        return True
    if language == "ja_JP":  # a phrase ends with its particles
        return before[-1] == "を" or bool(HIRAGANA.match(before[-1])) and not HIRAGANA.match(after[0]) and before[-1] not in "おご"
    return len(before) == 1 and len(after) == 1


def marked(language, text):
    pieces = PIECE.findall(text)
    result = ""
    for (piece, mark), (after, _) in zip(pieces, pieces[1:] + [("\\n", "")]):
        may_end = mark or len(pieces) >= SHORTEST and ends_phrase(language, piece, after)
        result += piece + (MARK if may_end and not must_go_on(piece, after) else "")
    return result


for language in "ja_JP", "zh_CN", "zh_TW":
    file = HERE / f"{language}.txt"
    lines = []
    for line in file.read_text("utf-8").split("\n"):
        key, equals, text = line.rpartition("=")
        lines.append(key + equals + marked(language, text) if key and not line.startswith("#") else line)
    file.write_text("\n".join(lines), "utf-8")
