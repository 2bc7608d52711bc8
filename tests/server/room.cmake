# The server knows nothing of the game but their records, so its tests need no more than it does.
set(floors floor_platform)

# Is the world what its design says, and does it keep its rules?
add_test(NAME World COMMAND python3 ${CMAKE_SOURCE_DIR}/tools/world/check.py)
# Do games that start at once find their services?
add_test(NAME Play COMMAND ${CMAKE_SOURCE_DIR}/tests/server/play ${CMAKE_BINARY_DIR}/local-server)
