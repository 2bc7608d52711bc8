# The devices and languages that everything is looked at on, and what is wrong with what they show.
list(APPEND sources ${CMAKE_SOURCE_DIR}/tools/show/Devices.cpp ${CMAKE_SOURCE_DIR}/tests/app/InterfaceCheck.cpp)
# Servers that behave badly.
list(APPEND sources ${CMAKE_SOURCE_DIR}/tests/platform/net/SocketIoPeer.cpp)
