-- The first caller after its end opens the next season, and on a hosted backend a request may name a time zone. Where
-- clocks change within the 90 days, the season began or ended an hour off for everybody.
alter function private.current_season() set timezone = 'UTC';
