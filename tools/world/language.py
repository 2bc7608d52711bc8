"""The game's words, as the language files beside the world have them."""
from pathlib import Path

TOP = Path(__file__).resolve().parents[2]
FILE = TOP / "assets/Localizations/DefaultLocalization.txt"
OTHERS = sorted((TOP / "tools/texts").glob("??_??.txt"))


def words(file=FILE):
    lines = file.read_text(encoding="utf-8").splitlines()
    return dict(line.rsplit("=", 1) for line in lines if "=" in line and not line.startswith("#"))
