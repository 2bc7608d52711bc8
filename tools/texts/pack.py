#!/usr/bin/env python3
"""Packs the language files as the game downloads them: FOLDER/locales/v111/engine/de_DE.zip and so on.

usage: pack.py FOLDER [VERSION]      the version that VersionSettingsZU names, or one that the settings service tells
"""
import pathlib, sys, zipfile

HERE = pathlib.Path(__file__).resolve().parent
ENGLISH = HERE.parent.parent / "assets/Localizations/DefaultLocalization.txt"

folder = pathlib.Path(sys.argv[1]) / f"locales/v{(sys.argv[2:] or ['111'])[0]}/engine"
folder.mkdir(parents=True, exist_ok=True)
files = {path.stem: path for path in HERE.glob("??_??.txt")} | {"en_GB": ENGLISH, "en_US": ENGLISH}
for code, path in files.items():
    with zipfile.ZipFile(folder / f"{code}.zip", "w") as archive:
        # Without a date, the same texts give the same bytes.
        archive.writestr(zipfile.ZipInfo(f"{code}.txt"), path.read_bytes(), zipfile.ZIP_DEFLATED, 9)
