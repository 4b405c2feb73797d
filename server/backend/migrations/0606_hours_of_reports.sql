-- On a hosted backend a request may name a time zone. In India an hour begins at half past, so visitors who changed between
-- two zones began a new hour each time, and filled the tables of reports.
alter function private.limit_reports() set timezone = 'UTC';
alter function private.count_reports() set timezone = 'UTC';
