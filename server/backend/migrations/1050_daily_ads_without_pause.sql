-- Both ads are limited to one a day. Pages say that the next one is available after midnight UTC, but the pause of 24
-- hours lasted longer.
update private.ad_placements set minutes_between = 0
where placement_id in ('lobby_daily_chest', 'lobby_double_wheel_spin');
