list(FILTER sources EXCLUDE REGEX "/tools/gallery/game/")
