list(APPEND sources ${CMAKE_SOURCE_DIR}/tests/ui/InterfaceTest.cpp)
