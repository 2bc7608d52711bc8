# The server knows nothing of the game but their records, so its tests need no more than it does.
set(floors floor_platform)

# Is the world what its design says, and does it keep its rules?
add_test(NAME World COMMAND python3 ${CMAKE_SOURCE_DIR}/tools/world/check.py)
