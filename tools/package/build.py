#!/usr/bin/env python3
"""Packs what comes with the game.

usage: build.py ASSETS FOLDER

ASSETS/AssetBundles/bundles.json says what is packed: the fields of AssetBundleConfiguration, and for each bundle its
"Paths", the files and folders of ASSETS/AssetBundles that it holds. With "shop/" among them, the game finds
ASSETS/AssetBundles/shop/card.png as "shop/card.png". A scene needs a path of its own. Raw files lie in ASSETS/RawFiles.

FOLDER/game.zip           the application package: the bundles, compressed when they say so, and the raw files
FOLDER/resources/         assets of their own: lists of all files, AssetBundleConfiguration, and AppInfo with the game's version
"""
import gzip, json, pathlib, re, sys, zipfile

assets, output = map(pathlib.Path, sys.argv[1:])
PACKED = ("AssetBundles", "RawFiles")


def files_below(path):
    found = [path] if path.is_file() else sorted(file for file in path.rglob("*") if file.is_file())
    if not found:
        sys.exit(f"{path}: there is nothing to pack")
    return found


# As src/platform/assets/FilePack.h reads it.
def pack(files):
    contents = [(file.relative_to(assets).as_posix(), file.read_bytes()) for file in files]
    table = "".join(f"{len(content)} {path}\n" for path, content in contents)
    return f"bundle 1\n{table}\n".encode() + b"".join(content for _, content in contents)


# As docs/scenes.md tells.
def write_value(value):
    if isinstance(value, dict):
        return "{" + write_fields(value) + "}"
    if isinstance(value, list):
        return "[" + " ".join(map(write_value, value)) + "]"
    return json.dumps(value, ensure_ascii=False)


def write_fields(record):
    return " ".join(f"{name}={write_value(value)}" for name, value in record.items())


configuration = json.loads((assets / "AssetBundles/bundles.json").read_text())
version = configuration["embeddedVersion"]
streaming = {}  # what is in the package, by its path there
bundle_list = ""
for bundle in configuration.get("assetBundleConfigs", []):
    paths = bundle.pop("Paths")
    files = sorted({file for path in paths for file in files_below(assets / "AssetBundles" / path)})
    packed = pack(files)
    compressed = bundle.get("IsCompressedOnAndroid", False)
    streaming[f"AssetBundles/{version}/{bundle['Name']}"] = gzip.compress(packed, mtime=0) if compressed else packed
    bundle_list += f"{bundle['Name']}\n{len(paths)}\n" + "".join(f"assets/AssetBundles/{path}\n" for path in paths)
for raw in configuration.get("rawFilesConfig", []):
    streaming[f"RawFiles/{version}/{raw['Path']}"] = (assets / "RawFiles" / raw["Path"]).read_bytes()

version_source = pathlib.Path(__file__).parents[2] / "src/settings/application/VersionSettingsZU.cpp"
application_version = int(re.search(r"SetApplicationVersion\((\d+)\)", version_source.read_text())[1])
deployment = assets / "deployment.json"
app_info = {
    "bundleIdentifier": json.loads(deployment.read_text())["storePackageId"] if deployment.exists() else "",
    "bundleVersion": f"{application_version // 100}.{application_version % 100}",
    "versionCode": str(application_version),
}

resources = {
    "DataAssetSingletons/AppInfo.data": f"AppInfo {write_fields(app_info)}\n",
    "DataAssetSingletons/AssetBundleConfiguration.data": f"AssetBundleConfiguration {write_fields(configuration)}\n",
    "AllAssetBundlesFiles.txt": bundle_list,
    "AllStreamingAssetsFiles.txt": "".join(path + "\n" for path in sorted(streaming)),
    "AllResourcesFiles.txt": "",
}
own = (file.relative_to(assets) for file in assets.rglob("*") if file.is_file())
listed = [path.as_posix() for path in own if path.parts[0] not in PACKED] + list(resources)
resources["AllResourcesFiles.txt"] = "".join(path + "\n" for path in sorted(listed))

for path, text in resources.items():
    target = output / "resources" / path
    target.parent.mkdir(parents=True, exist_ok=True)
    target.write_text(text)
with zipfile.ZipFile(output / "game.zip", "w") as archive:
    for path, content in streaming.items():
        archive.writestr(zipfile.ZipInfo(f"assets/{path}"), content)
