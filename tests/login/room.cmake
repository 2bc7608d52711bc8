# The game's own start-up, the other end of the channel, and that of the binary protocol.
list(APPEND libraries $<TARGET_OBJECTS:app>)
list(APPEND sources ${CMAKE_SOURCE_DIR}/tests/platform/net/SocketIoPeer.cpp ${CMAKE_SOURCE_DIR}/tests/net/session/Peer.cpp)
