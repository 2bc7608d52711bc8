# What comes with the game: lists of its assets, and the application package, in build/PRESET/package.
file(GLOB_RECURSE assets CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/assets/*)
# Changes when a file is gone, too.
file(GENERATE OUTPUT ${CMAKE_BINARY_DIR}/package/assets.list CONTENT "${assets}")
add_custom_command(OUTPUT ${CMAKE_BINARY_DIR}/package/game.zip
    COMMAND python3 ${CMAKE_CURRENT_LIST_DIR}/build.py ${CMAKE_SOURCE_DIR}/assets ${CMAKE_BINARY_DIR}/package
    DEPENDS ${assets} ${CMAKE_BINARY_DIR}/package/assets.list ${CMAKE_CURRENT_LIST_DIR}/build.py VERBATIM)
add_custom_target(game-package ALL DEPENDS ${CMAKE_BINARY_DIR}/package/game.zip)
