find_package(Protobuf REQUIRED)
list(APPEND libraries protobuf::libprotobuf)
list(FILTER sources EXCLUDE REGEX LibFuzzerMain) # for scripts/fuzz
list(APPEND sources ${CMAKE_SOURCE_DIR}/src/settings/server/ServerCommunicationSettings.cpp) # its room lies above
