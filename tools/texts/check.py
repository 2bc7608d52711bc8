#!/usr/bin/env python3
"""Checks the game's texts. Finds missing, double and unknown keys, wrong parameters and texts that are too long for their
place, and keys that code or assets name but no language has.

usage: check.py [FILE ...]      without a name: every language file, the code and the assets

A key in the code is found as the first argument of NLocalization::Get, SetKeyTemplate and the like, or as the value of a
constant whose name ends with TextKey; one that the code puts together, as "ball_name_{0}" or "ball_name_" + number, has to
fit some text. In assets it stands in a field "keyTemplate", in the answers of the settings service in "DescriptionKey" and "ActionButtonKey".
"""
import csv, pathlib, re, sys

HERE = pathlib.Path(__file__).resolve().parent
ROOT = HERE.parent.parent
ENGLISH = ROOT / "assets/Localizations/DefaultLocalization.txt"
ICONS = set("c gc t tb tw g speedup lock lock_db hourglass b videoAd videoAdOrange trd trw trd08 trb".split())
BRACES = re.compile(r"\{\{(\w+)\}\}|\{(\d+)(?:,-?\d+)?(?::[^{}]+)?\}|\{(\w+)\}|[{}]")

IN_CODE = re.compile(
    r"""(?:\b(?P<get>NLocalization::Get|localization)\(|\bSetKeyTemplate(?:Alternative)?\(|\b\w*TextKey\s*(?:=|\{|\())\s*
        (?:Format(?:Invariant)?\(\s*)?"(?P<key>(?:[^"\\]|\\.)*)"\s*(?P<next>[^\s])""", re.X)
IN_ASSETS = re.compile(r"\bkeyTemplate(?:Alternative)?=(?:\"(?P<quoted>[^\"]*)\"|(?P<word>[^\s,\"}\]]+))", re.I)
IN_SETTINGS = re.compile(r'"(?:ActionButton|Description)Key"\s*:\s*"(?P<key>[^"]+)"')


def entries(data):
    """Key and text of each line. The last "=" parts them, and nothing is trimmed."""
    for line in re.split(rb"[\r\n]", data):
        key, _, text = line.rpartition(b"=")
        if key and not line.startswith(b"#"):
            yield key.decode("latin-1"), text.decode("utf-8", "replace").replace("\\n", "\n")


def faults(text, parameters, room):
    """{0} is a parameter, "{0}?" in keys.tsv one that may be left out. Icons take double braces beside parameters, single ones alone."""
    given, needed, used = set(re.findall(r"\{(\d)\}", parameters)), set(re.findall(r"\{(\d)\}(?!\?)", parameters)), set()
    for found in BRACES.finditer(text):
        double, number, single = found.groups()
        used.add(number)
        if (number and number not in given) or (not number and (double if given else single) not in ICONS):
            yield f"{found[0]} can't stand here"
    if needed - used:
        yield "leaves out " + ", ".join(f"{{{n}}}" for n in sorted(needed - used))
    if (length := len(BRACES.sub("00", text).replace("\u200b", ""))) > int(room):
        yield f"too long, {length} of {room} characters"
    if not text or text != text.strip() or "\ufffd" in text:
        yield "empty, blank at an end, or not UTF-8"


def check(path, table):
    seen, data = set(), path.read_bytes()
    found = ["begins with a byte-order mark"] if data.startswith(b"\xef\xbb\xbf") else []
    for key, text in entries(data):
        row = table.get(key) or table.get(key.removesuffix("_alt"))
        if key in seen:
            found.append(f"{key}: twice")
        found += [f"{key}: {fault}" for fault in faults(text, *row)] if row else [f"{key}: unknown"]
        seen.add(key)
    found += [f"{key}: missing" for key in table if key not in seen and not key.endswith("_alt")]
    print(*found, f"{path.name}: {len(seen)} keys, {len(found)} faults", sep="\n")
    return not found


def keys_in_code(text):
    """Place, key as a pattern, and whether it is read with parameters (None where that isn't told)."""
    for found in IN_CODE.finditer(text):
        key, following = found["key"], found["next"]
        pattern = re.sub(r"\\\{\d\\\}", r"\\w+", re.escape(key)) + (r"\w*" if following == "+" else "")
        is_told = found["get"] and following in "),"
        yield found.start(), key, pattern, following == "," if is_told and "{" not in key else None


def keys_in_assets(text):
    for found in IN_ASSETS.finditer(text):
        if (key := found["quoted"] or found["word"]) and key != "none":
            yield found.start(), key, re.escape(key), None


def keys_in_settings(text):
    for found in IN_SETTINGS.finditer(text):
        yield found.start(), found["key"], re.escape(found["key"]), None


def check_uses(table):
    found, count = [], 0
    for folder, kinds, keys_in in (("src", (".h", ".cpp"), keys_in_code),
                                   ("assets", (".scene", ".template", ".data"), keys_in_assets),
                                   ("server", (".json",), keys_in_settings)):
        for path in sorted(path for path in (ROOT / folder).rglob("*") if path.suffix in kinds):
            text = path.read_text("utf-8", "replace")
            for place, key, pattern, has_parameters in keys_in(text):
                count += 1
                where = f"{path.relative_to(ROOT)}:{text.count(chr(10), 0, place) + 1}: {key}"
                parameters = table.get(key, [""])[0]
                if not any(re.fullmatch(pattern, known) for known in table):
                    found.append(f"{where}: there is no such text")
                elif has_parameters and not parameters:
                    found.append(f"{where}: takes no parameters")
                elif has_parameters is False and re.search(r"\{\d\}(?!\?)", parameters):
                    found.append(f"{where}: needs parameters")
    print(*found, f"code and assets: {count} keys, {len(found)} faults", sep="\n")
    return not found


with open(HERE / "keys.tsv", encoding="utf-8", newline="") as file:
    table = {row["key"]: (row["parameters"], row["room"]) for row in csv.DictReader(file, delimiter="\t", quoting=csv.QUOTE_NONE)}
files = [pathlib.Path(name) for name in sys.argv[1:]]
results = [check(path, table) for path in files or [ENGLISH, *sorted(HERE.glob("??_??.txt"))]]
if not files:
    results.append(check_uses(table))
sys.exit(not all(results))
