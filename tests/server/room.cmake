# Is the world what its design says, and does it keep its rules?
add_test(NAME World COMMAND python3 ${CMAKE_SOURCE_DIR}/tools/world/check.py)
