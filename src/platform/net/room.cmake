# Boost's templates take the address sanitizer four times as long as the compiler alone.
if(SANITIZE)
    set_source_files_properties(${folder}/SocketIoTransport.cpp PROPERTIES COMPILE_OPTIONS -fno-sanitize=all SKIP_PRECOMPILE_HEADERS ON)
endif()
