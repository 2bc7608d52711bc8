# The game's own start-up and login, and the other end of the channel.
set(floors ${FLOORS})
list(APPEND sources ${CMAKE_SOURCE_DIR}/tests/platform/net/SocketIoPeer.cpp)
