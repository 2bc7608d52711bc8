# The game's own start-up, and the other end of the binary protocol.
list(APPEND libraries $<TARGET_OBJECTS:app>)
list(APPEND sources ${CMAKE_SOURCE_DIR}/tests/net/session/Peer.cpp)
