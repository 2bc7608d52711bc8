# The game's own start-up, and the other end of the channel.
list(APPEND libraries $<TARGET_OBJECTS:app>)
list(APPEND sources ${CMAKE_SOURCE_DIR}/tests/platform/net/SocketIoPeer.cpp)
