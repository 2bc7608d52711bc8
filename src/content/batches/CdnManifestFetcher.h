#pragma once

// Fetches the list of what the content network has, then what the first start needs.
class CdnManifestFetcher {
public:
    enum class Status { NotStarted = 0, Started = 1, Failed = 2, Complete = 3 };

    // Again after a failure; nobody else tries again.
    static void Fetch();

    static Status FetchStatus() { return fetchStatus; }
    static bool IsDone() { return fetchStatus == Status::Complete; }
    static bool HasFailed() { return fetchStatus == Status::Failed; }
    static int TryCount() { return tryCount; } // failed ones

private:
    static void Finish();

    inline static Status fetchStatus = Status::NotStarted;
    inline static int tryCount = 0;
};
