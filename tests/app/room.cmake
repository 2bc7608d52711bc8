# The devices and languages that everything is looked at on.
list(APPEND sources ${CMAKE_SOURCE_DIR}/tools/show/Devices.cpp)
