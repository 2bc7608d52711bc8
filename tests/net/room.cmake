find_package(Protobuf REQUIRED)
list(APPEND libraries protobuf::libprotobuf)
