# The servers' side of the binary protocol.
list(APPEND sources ${CMAKE_SOURCE_DIR}/tests/net/session/Peer.cpp)
# The engine's start-up does here, too.
list(APPEND sources ${CMAKE_SOURCE_DIR}/tests/engine/EngineTest.cpp)
