# The other end of the binary protocol.
list(APPEND sources ${CMAKE_SOURCE_DIR}/tests/net/session/Peer.cpp)
