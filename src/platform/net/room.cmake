# Boost's templates take the sanitizers four times as long as the compiler alone.
set_source_files_properties(${folder}/SocketIoTransport.cpp PROPERTIES COMPILE_OPTIONS -fno-sanitize=all)
