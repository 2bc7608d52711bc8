list(APPEND sources ${CMAKE_SOURCE_DIR}/tests/ui/InterfaceTest.cpp ${CMAKE_SOURCE_DIR}/tools/show/Devices.cpp)
