#!/usr/bin/python3
"""Cuts the fonts of assets/fonts out of the Noto families.

Needs the packages fonts-noto-core, fonts-noto-extra, fonts-noto-cjk-extra and python3-fonttools.
"""
import pathlib

from fontTools import subset
from fontTools.ttLib import TTCollection, TTFont

TRUETYPE = pathlib.Path("/usr/share/fonts/truetype/noto")
CHINESE_JAPANESE_KOREAN = pathlib.Path("/usr/share/fonts/opentype/noto/NotoSansCJK-Black.ttc")
OUT = pathlib.Path(__file__).parents[2] / "assets" / "fonts"

# Latin with Vietnamese, Greek, Cyrillic, punctuation, currencies, arrows and a few signs.
EUROPE = [*range(0x20, 0x7F), *range(0xA0, 0x250), 0x2BC, *range(0x2C6, 0x2DE), *range(0x300, 0x30C), 0x323,
          *range(0x370, 0x530), *range(0x1E00, 0x1F00), *range(0x2000, 0x2070), *range(0x20A0, 0x20C0), 0x2116, 0x2122,
          0x2190, 0x2191, 0x2192, 0x2193, 0x2212, 0x2248, 0x2260, 0x2264, 0x2265]

FACES = {
    "display": ("NotoSans-CondensedBlackItalic.ttf", EUROPE),
    "bold": ("NotoSans-CondensedBold.ttf", EUROPE),
    "text": ("NotoSans-SemiCondensedSemiBold.ttf", EUROPE),
    "arabic": ("NotoSansArabic-Black.ttf", [*range(0x600, 0x700), *range(0xFB50, 0xFE00), *range(0xFE70, 0xFF00)]),
    "hebrew": ("NotoSansHebrew-Black.ttf", range(0x590, 0x600)),
    "thai": ("NotoSansThai-Black.ttf", range(0xE00, 0xE80)),
}

SHARED = [*range(0x3000, 0x3100), *range(0xFF00, 0xFFF0)]


def table(encoding, first_bytes):
    """The characters in some rows of an old two-byte encoding, which has the most used ones first."""
    found = []
    for first in first_bytes:
        for second in range(0x40, 0xFF):
            try:
                found.extend(map(ord, bytes([first, second]).decode(encoding)))
            except UnicodeDecodeError:
                pass
    return found


# What parents like and no old encoding has.
NAMES = ("玥珺瑄璟堃喆祎彧昇烜瑀玙翀赟晞旻昉晅暐曈珣瑨璇珞玹瑗璎琬莛苡芃芊沄沅沚沐洢浠淏湉溦滢漪澍濛瀞灏炘炫烔焓焜煖熤燊燚犇琎琤琨瑢瑱璘璠璨"
         "甯畇皓皙眞禔禛穂筠綵翛芮苒苓茉茗荃莘菀葳蒽蓁蔓蕙薇蘅虓衎裎誠諾贇跱逸邈郗鋆錡鍀韡頔顼颀颉飏馃骅骐骁鹂麒黛龑嫄嫕孜宥尧屹岚峤崟嵘嵩巍彥忞恺"
         "惟慜懿憬抒攸敉斓斌旸旼昂昕昳晁晏晔晙晢晴暄暻曌曦朗朵杍杺柠柯栎栢桁梵棠棣槿樾橦欣毓沛沁")

# Each language draws the same characters a little differently. The rarer rows and letters are for the names of players,
# and for a few of the game's own texts.
COUNTRIES = {
    "chinese_simplified": ("Noto Sans CJK SC", table("gb2312", range(0xB0, 0xF8)), NAMES),
    "chinese_traditional": ("Noto Sans CJK TC", table("big5", range(0xA4, 0xC7)),
                            "饋鈺堯峯昺晧樺淯湞溎滎瀠灃煒珈珉琇琬瑀瑄瑛璟甯畇皜禕秝竑筳芃苡莙菡蘅諠賾鉉鋐錞霆馡騏妤婕蓁彥翊晞晟曄暐旻珮珺瑋璇"),
    "japanese": ("Noto Sans CJK JP", table("shift_jis", [*range(0x88, 0xA0), *range(0xE0, 0xEB)]), ""),
    "korean": ("Noto Sans CJK KR", table("euc_kr", range(0xB0, 0xC9)), ""),
}


def cut(font, characters, name):
    options = subset.Options(layout_features=[], hinting=False, notdef_outline=True, name_IDs=[0, 1, 2, 4, 13, 14],
                             desubroutinize=False)
    options.drop_tables += ["GSUB", "GPOS", "GDEF", "BASE", "vhea", "vmtx", "VORG", "DSIG"]
    subsetter = subset.Subsetter(options)
    subsetter.populate(unicodes=characters)
    subsetter.subset(font)
    path = OUT / (name + (".otf" if "CFF " in font else ".ttf"))
    font.save(path)
    print(f"{path.name}: {len(font.getBestCmap())} characters, {path.stat().st_size // 1024} KB")


def main():
    OUT.mkdir(parents=True, exist_ok=True)
    for name, (file, characters) in FACES.items():
        cut(TTFont(TRUETYPE / file), characters, name)
    for name, (family, characters, rarer) in COUNTRIES.items():
        fonts = TTCollection(CHINESE_JAPANESE_KOREAN).fonts
        font = next(font for font in fonts if font["name"].getDebugName(1).startswith(family)
                    or font["name"].getDebugName(16) == family)
        cut(font, [*characters, *map(ord, rarer), *SHARED], name)


main()
