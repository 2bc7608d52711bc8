find_package(Protobuf REQUIRED)
list(APPEND libraries protobuf::libprotobuf)
list(FILTER sources EXCLUDE REGEX LibFuzzerMain) # for scripts/fuzz
