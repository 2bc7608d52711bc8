"""The English words, as the language files beside the world have them."""
from pathlib import Path

FILE = Path(__file__).resolve().parents[2] / "assets/Localizations/DefaultLocalization.txt"


def words():
    lines = FILE.read_text(encoding="utf-8").splitlines()
    return dict(line.rsplit("=", 1) for line in lines if "=" in line and not line.startswith("#"))
